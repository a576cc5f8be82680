#!/bin/sh
# run.sh CLIENT SCRIPT [WORD...]: plays a script in a folder of its own, in made-up time and without graphics,
# unless the words ask for them. If NAME.restarted lies beside NAME.txt, a second client then plays that on
# what the first has stored.
set -eu
client=$1 script=$2
shift 2
[ $# -gt 0 ] || set -- --no-graphics
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
cd "$data"
for steps in "$script" "${script%.txt}.restarted"; do
    [ "$steps" = "$script" ] || [ -f "$steps" ] || break
    "$client" "$@" --fast --data "$data/" --drive "$steps"
done
