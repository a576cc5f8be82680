#!/bin/sh
# run.sh CLIENT SCRIPT: plays a script in a folder of its own, in made-up time and without graphics. If
# NAME.restarted lies beside NAME.txt, a second client then plays that on what the first has stored.
set -eu
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
cd "$data"
for script in "$2" "${2%.txt}.restarted"; do
    [ "$script" = "$2" ] || [ -f "$script" ] || break
    "$1" --no-graphics --fast --data "$data/" --drive "$script"
done
