#!/bin/sh
# run.sh CLIENT TABLE: plays the tour once for each way in which the table can be spoilt. Whatever the pages
# show then, the client has to get to the end, and the log has to name the table.
set -eu
here=$(cd "$(dirname "$0")" && pwd)
grep -rqF "\"$2\"" "$here/../../Classes" || exit 77  # Only the stand-in server reads it.
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
for damage in ${DAMAGES:-empty rows values}; do
    printf 'expect " "\ndamage %s %s\nplay tour.txt\n' "$2" "$damage" > "$work/steps.txt"
    cp "$here/tour.txt" "$work"
    if ! "$here/../scripts/run.sh" "$1" "$work/steps.txt" > "$work/log" 2>&1; then
        cat "$work/log"
        echo "The tour ended early with $2 spoilt: $damage"
        exit 1
    fi
    grep -q "The table $2" "$work/log" || { echo "The log is silent about $2 spoilt: $damage"; exit 1; }
done
