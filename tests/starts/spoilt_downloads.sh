#!/bin/bash
# spoilt_downloads.sh CLIENT [KIND...]: an update brings all files that one may bring. Then the disk spoils all of
# a kind, in one way after the other: nothing of that can be seen, and after the next login all are whole again.
# The last one has nothing to fetch. Or the disk only fails to read them, which can't be seen either.
set -eu
client=$(readlink -f "$1")
shift
scripts=$(cd "$(dirname "$0")/../scripts" && pwd)
package=$(cd "$(dirname "$client")/../resources/general" && pwd)
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
. "$(dirname "$0")/update.sh"

play() {  # FOLDER STEPS [OPTION...]: in this folder, whose data lie in data/
    cd "$work/$1"
    printf '%s\n' "$2" > steps.txt
    ${disk:-} "$client" --fast --data data/ --drive steps.txt "${@:3}" > log 2>&1 ||
        { tail -n 60 log | cut -c1-200; echo "This run failed: $2"; exit 1; }
}
arrive='tap m_pMenuItemStart
until VPlayerDataCreate 60'
return='expect "is damaged"
until m_pMenuItemSaved 20
tap m_pMenuItemSaved
until VGameServer 10'
look='expect "is damaged"
expect "can'"'"'t read"
player veteran
wait 2
shot city.png
open VHeroCollection
wait 2
shot album.png
battle 0 {"stage": "dungeon_1_2_3"}
wait 2
shot battle.png'

cc -shared -fPIC -o "$work/worn_disk.so" "$scripts/../starts/worn_disk.c"
# The package as an update, in the folders that it has there.
cd "$work"
mkdir -p files first
cp -r "$package/." files
rm -r files/served files/platform_res files/download/check_file.json
# With a list of versions whole packages would give way, and pictures be read anew: on another place of their
# texture they differ by one or two of 255, which can't be seen, but compared.
echo {} > files/download/json/resource_version.json
cp -r files/download/. files
rm -r files/download
offer "$work/files" "$work/first/data/server/resources" 2
play first "play \"$scripts/entry/register.txt\"
$arrive" --no-graphics

areWhole "$work/files" "$work/first/data"
# The downloads themselves are only ever replaced, so they needn't be there twice.
copyOf() {
    mkdir -p "$work/$2"
    cp -r --link "$work/$1/data" "$work/$2/data"
    find "$work/$2/data" -path "$work/$2/data/download" -prune -o -path "$work/$2/data/server/resources" -prune \
        -o -type f -exec cp {} {}.own \; -exec mv {}.own {} \;
}
copyOf first healthy
play healthy "$look" --offscreen

spoil() {  # FILE WAY
    cp "$1" "$1.new"
    case $2 in
        empty) truncate -s 0 "$1.new" ;;
        cut) truncate -s $(($(stat -c %s "$1") / 2)) "$1.new" ;;
        garbage) head -c "$(stat -c %s "$1")" /dev/urandom > "$1.new" ;;
        unreadable) rm "$1.new"; return ;;
        flipped) printf '\x5a\xa5' | dd of="$1.new" bs=1 seek=$(($(stat -c %s "$1") / 3)) conv=notrunc status=none ;;
    esac
    mv "$1.new" "$1"
}
tryKind() {  # KIND WAY
    local name=$1-$2
    copyOf first "$name"
    cd "$work/$name/data/download"
    while read -r file; do spoil "$file" "$2"; done < <(grep "\.$1\$" "$work/names")
    # Prepared players come in past the update, so in a copy.
    copyOf "$name" "$name-seen"
    local disk=
    [ "$2" != unreadable ] || disk="env LD_PRELOAD=$work/worn_disk.so UNREADABLE=.$1"
    play "$name-seen" "$look" --offscreen
    disk=
    for picture in city album battle; do
        cmp "$work/$name-seen/$picture.png" "$work/healthy/$picture.png" ||
            { echo "$name can be seen: $picture"; exit 1; }
    done
    if [ "$2" = unreadable ]; then
        rm -rf "${work:?}/$name" "${work:?}/$name-seen"
        return
    fi
    # The login itself reads the tables.
    play "$name" "$return
$([ "$1" = json ] || echo read_downloads)
$arrive" --no-graphics
    grep -q "succeed downloading package" log || { echo "$name: no update came"; exit 1; }
    areWhole "$work/files" "$work/$name/data"
    play "$name" "$return
$arrive" --no-graphics
    ! grep -q "succeed downloading package" log || { echo "$name: an update too many"; exit 1; }
    rm -rf "${work:?}/$name" "${work:?}/$name-seen"
}
export -f play areWhole copyOf spoil tryKind
export client work arrive return look
kinds=${*:-$(sed 's/.*\.//' "$work/names" | sort -u)}
for kind in $kinds; do
    for way in empty cut garbage flipped unreadable; do echo "$kind $way"; done
done | xargs -P "${JOBS:-$(nproc)}" -n 2 bash -euc 'tryKind "$0" "$1"'
