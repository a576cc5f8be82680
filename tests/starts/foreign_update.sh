#!/bin/sh
# foreign_update.sh CLIENT: an update as an operator's own tools make it. Its list counts kilobytes and has a remark in
# another encoding, its zip names the files from a root, and the formula script begins as one for a whole interpreter.
# It is taken, a fight goes as before, and the store charges the new price that the page shows.
set -eu
client=$(readlink -f "$1")
register=$(cd "$(dirname "$0")/../scripts/entry" && pwd)/register.txt
package=$(cd "$(dirname "$client")/../resources/general" && pwd)
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cd "$work"

mkdir -p _json _platform_res _formula new/server/resources
sed 's/"price": "5"/"price": "3"/' "$package/download/json/gold_shop_android.json" > _json/gold_shop_android.json
sed 's/rmb="5"/rmb="3"/' "$package/platform_res/kestrum.xml" > _platform_res/kestrum.xml
(echo 'local os = os math.randomseed(os.time() + os.date("*t").sec)' && cat "$package/download/formula/formula.lua") \
    > _formula/formula.lua
head -c 200000 /dev/urandom > _json/noise.bin  # No zip makes it smaller.
served=new/server/resources
cmake -E tar cf $served/update.zip --format=zip _json _platform_res _formula
LC_ALL=C sed -i -E 's:_(json|platform_res|formula)/:/\1/:g' $served/update.zip
printf '{"1": {"w": "update.zip", "m": "%s", "s": %s, "note": "\261\270\327\242"}, "2": {"w": ""}}' \
    "$(md5sum < $served/update.zip | cut -d' ' -f1)" $(($(stat -c %s $served/update.zip) / 1024)) \
    > $served/check_file.json

play() {  # DATA STEPS
    printf 'play "%s"\ntap m_pMenuItemStart\nuntil VPlayerDataCreate 60\n%s\n' "$register" "$2" > steps.txt
    "$client" --no-graphics --fast --data "$1" --drive steps.txt > log 2>&1 ||
        { tail -n 60 log | cut -c1-200; echo "The $1 client failed"; exit 1; }
}
fight='player veteran {"player": {"pay": {"money": 0}}}
battle 0 {"stage": "dungeon_1_2_3"}
fight won 300'
play old "$fight"
play new "$fight
player again
tap m_pMenuItemPay
tap \"前往充值\"
tap \"¥ 3\"
until \"测试商店\" 3
until \"¥ 3\" 1"
cmp old/dungeon_1_2_3_1_battle.txt new/dungeon_1_2_3_1_battle.txt
