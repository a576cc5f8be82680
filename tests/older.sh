#!/bin/sh
# older.sh CLIENT SCRIPT WORD...: plays a script as who put an update off. The client's tables lack a hero, an item
# and a piece of equipment that the veteran owns, and so their pictures.
set -eu
here=$(cd "$(dirname "$0")" && pwd)
client=$1 script=${2%.txt}
shift 2
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
for ending in txt restarted; do
    [ ! -f "$script.$ending" ] || cat >"$work/steps.$ending" <<END
damage json/samurai_list.json without card_3003
damage json/item.json without item_3402
damage json/equip.json without equip_3302
expect "hero/."
play "$script.$ending"
END
done
"$here/scripts/run.sh" "$client" "$work/steps.txt" "$@"
