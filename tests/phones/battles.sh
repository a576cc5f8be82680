#!/bin/bash
# Server and phone have to reach the same numbers: plays battles on an ARM64 processor, in emulation, and compares
# each line of their logs with those of this machine.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/../.."
tools/setup.sh phones
tools/build.sh release workbench replay resources

work=$PWD/build/arm64
rm -rf "$work/battles"
mkdir -p "$work"/{objects,battles,lists/partial,cache/archives/partial}

# The formulas' interpreter for that processor, without making this machine one of two kinds.
if [ ! -d "$work/root" ]; then
    apt="apt-get -qq -o APT::Architecture=arm64 -o APT::Architectures=arm64 -o Dir::State=$work
        -o Dir::State::status=/dev/null -o Dir::Cache=$work/cache -o APT::Sandbox::User=$(id -un)"
    $apt update
    (cd "$work" && $apt download libluajit-5.1-dev)
    dpkg -x "$work"/libluajit*.deb "$work/root"
fi

find Classes/Battle/Rules engine/core/lua tools/replay engine/core/{JsonValue,Text,Number,Log,Files}.cpp -name '*.cpp' |
    xargs -P "$(nproc)" -I{} sh -c 'aarch64-linux-gnu-g++ -std=c++20 -O1 -ffp-contract=off -I. -idirafter /usr/include \
        -isystem "$0/root/usr/include/luajit-2.1" -c "$1" -o "$0/objects/$(echo "$1" | tr / _).o"' "$work" {}
aarch64-linux-gnu-g++ -static -Wl,--no-warnings "$work"/objects/*.o "$work"/root/usr/lib/aarch64-linux-gnu/libluajit-5.1.a -o "$work/replay"

downloads=$PWD/build/release/resources/general/download
for kind in 0 1 4 5 7 8 9 13 14; do
    battle=$work/battles/$kind
    mkdir "$battle"
    printf 'player veteran {"kept": {"foes": 400}}\nbattle %d {"stage": "dungeon_1_2_4"}\nuntil BattleHeroPannel 60\n' \
        $kind >"$battle/steps.txt"
    build/release/tools/workbench --no-graphics --fast --data "$battle" --drive "$battle/steps.txt" >"$battle/log" 2>&1 ||
        { cat "$battle/log"; exit 1; }
    # What the server sent for it is kept among the client's files: {"data": …}
    reply=$(grep '^{' "$battle"/*_Team.txt)
    printf '{"kind": %d, "auto": true, "formula": "%s", "skills": %s, %s' $kind "$downloads/formula/formula.lua" \
        "$(cat "$downloads/json/skill_list.json")" "${reply#\{}" >"$battle/case.json"
    build/release/tools/replay "$battle/case.json" --log >"$battle/here" 2>&1
    qemu-aarch64-static "$work/replay" "$battle/case.json" --log >"$battle/there" 2>&1
    cmp "$battle/here" "$battle/there"
    echo "Battle $kind is the same on ARM64: $(wc -l <"$battle/here") lines"
done
