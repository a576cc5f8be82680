#!/bin/sh
# other.sh CLIENT LARGER [WORD...]: through all the rooms of the walks in another operator's world.
set -eu
here=$(cd "$(dirname "$0")" && pwd)
client=$1 larger=$2
shift 2
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
ln -s "$here/steps" "$work"
{
    cat "$here/steps/rich.txt"
    grep -h '^play steps/at.txt' "$here"/*.txt
} > "$work/steps.txt"
WORLD=other "$here/run.sh" "$client" "$larger" "$work/steps.txt" "$@"
