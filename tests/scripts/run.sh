#!/bin/sh
# run.sh CLIENT SCRIPT: plays a script in a folder of its own, in made-up time and without graphics. If
# NAME.restarted lies beside NAME.txt, a second client then plays that on what the first has stored.
set -eu
client=$(readlink -f "$1") first=$(readlink -f "$2") data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
cd "$data"
for script in "$first" "${first%.txt}.restarted"; do
    [ "$script" = "$first" ] || [ -f "$script" ] || break
    "$client" --no-graphics --fast --data "$data/" --drive "$script"
done
