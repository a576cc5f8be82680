#!/bin/sh
# run.sh CLIENT LARGER: plays a walk through the rooms in a world whose tables are larger than ours.
set -eu
client=$(readlink -f "$1") here=$(dirname "$(readlink -f "$0")")
world=$(mktemp -d)
trap 'rm -rf "$world"' EXIT
mkdir "$world/tools"
cp "$client" "$world/tools/client"
cp -as "$(readlink -f "$(dirname "$client")/../resources")" "$world/resources"
"$2" "$world/resources/general/download/json"
shift 2
"$here/../scripts/run.sh" "$world/tools/client" "$here/rooms.txt" "$@"
