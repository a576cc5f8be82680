#!/bin/sh
# second_client.sh CLIENT: one that finds another at work in its folder ends before it has touched anything.
set -eu
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
echo 'wait 60' > "$data/idle.txt"
"$1" --no-graphics --data "$data" --drive "$data/idle.txt" > "$data/log" 2>&1 &
first=$!
while [ ! -f "$data/settings.json" ]; do
    kill -0 $first
    sleep 0.1
done
if "$1" --no-graphics --data "$data" --drive "$data/idle.txt"; then exit 1; fi
kill $first
