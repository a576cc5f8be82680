#!/bin/sh
# run.sh CLIENT TABLE...: plays the tour once for each way in which tables can be spoilt. Whatever the pages
# show then, the client has to get to the end, and the log has to name the tables.
set -eu
here=$(cd "$(dirname "$0")" && pwd)
client=$1
shift
# Some are read by the stand-in server alone.
tables=$(for table; do if grep -rqF "\"$table\"" "$here/../../Classes"; then echo "$table"; fi; done)
[ -n "$tables" ] || exit 77

work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
for damage in empty rows values; do
    { printf "damage %s $damage\n" $tables; echo 'expect " "'; cat "$here/tour.txt"; } > "$work/steps.txt"
    if ! "$here/../scripts/run.sh" "$client" "$work/steps.txt" > "$work/log" 2>&1; then
        cat "$work/log"
        echo "The tour ended early ($damage)"
        exit 1
    fi
    for table in $tables; do
        grep -q "The table $table" "$work/log" || { echo "The log is silent about $table ($damage)"; exit 1; }
    done
done
