#!/bin/sh
# run.sh CLIENT LARGER SCRIPT [WORD...]: plays a walk in a world whose tables are larger than ours.
# With "other" in $WORLD they are another operator's.
set -eu
client=$(readlink -f "$1") script=$3
world=$(mktemp -d)
trap 'rm -rf "$world"' EXIT
mkdir "$world/tools"
cp "$client" "$world/tools/client"
cp -as "$(readlink -f "$(dirname "$client")/../resources")" "$world/resources"
"$2" "$world/resources/general/download/json" ${WORLD-}
shift 3
"$(dirname "$0")/../scripts/run.sh" "$world/tools/client" "$script" "$@"
