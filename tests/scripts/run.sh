#!/bin/sh
# run.sh CLIENT SCRIPT [WORD...]: plays a script in a folder of its own, in made-up time (with an empty $PACE in
# real time) and without graphics, unless the words ask for them. If NAME.restarted lies beside NAME.txt, a
# second client then plays that on what the first has stored.
set -eu
client=$(readlink -f "$1") first=$(readlink -f "$2")
shift 2
[ $# -gt 0 ] || set -- --no-graphics
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
cd "$data"
for script in "$first" "${first%.txt}.restarted"; do
    [ "$script" = "$first" ] || [ -f "$script" ] || break
    "$client" "$@" ${PACE---fast} --data "$data/" --drive "$script"
done
