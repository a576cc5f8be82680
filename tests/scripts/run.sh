#!/bin/sh
# run.sh CLIENT SCRIPT: plays a script in a folder of its own, in made-up time and without graphics.
set -eu
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
cd "$data"
"$1" --no-graphics --fast --data "$data/" --drive "$2"
