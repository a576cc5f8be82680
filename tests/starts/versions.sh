#!/bin/bash
# versions.sh CLIENT: ten versions come out one after the other, each with a package for all before it. The seventh
# is taken back, and what it had spoilt is put right under a new number. Whoever looks in has the right files each
# time: a player who never misses one, and others who were away.
set -eu
client=$(readlink -f "$1")
register=$(cd "$(dirname "$0")/../scripts/entry" && pwd)/register.txt
package=$(cd "$(dirname "$client")/../resources/general/download" && pwd)
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
cd "$work"

# In N/ are the files of version N as a client should find them; in 1/ those that the client itself brings.
mkdir -p served 1/json
cp "$package"/json/{samurai_list,hint,item}.json 1/json
write() {  # VERSION BEFORE
    cp -r "$2" "$1"
    sed "s/燃锋/燃锋$1/" 1/json/samurai_list.json > "$1/json/samurai_list.json"
    echo "{\"since\": $1}" > "$1/json/new_$1.json"
}
publish() {  # VERSION
    local old list=
    for old in $(seq $(($1 - 1))); do
        (cd "$1" && find . -type f -printf '%P\n' | while read -r file; do
            cmp -s "$file" "../$old/$file" || echo "$file"
        done > ../names && cmake -E tar cf "../served/$old-$1.zip" --format=zip --files-from=../names)
        list+="\"$old\": {\"w\": \"$old-$1.zip\", \"m\": \"$(md5sum < "served/$old-$1.zip" | cut -d' ' -f1)\"}, "
    done
    echo "{$list\"$1\": {\"w\": \"\"}}" > served/check_file.json
}
look() {  # PLAYER VERSION
    local file here way="play \"$register\""
    [ ! -d "$1" ] || way='until m_pMenuItemSaved 20
tap m_pMenuItemSaved
until VGameServer 10'
    mkdir -p "$1/server"
    rm -rf "$1/server/resources"
    cp -r served "$1/server/resources"
    printf '%s\ntap m_pMenuItemStart\nuntil VPlayerDataCreate 60\nuntil "燃锋%s" 5\n' "$way" "$2" > steps.txt
    "$client" --no-graphics --fast --data "$1" --drive steps.txt > log 2>&1 ||
        { tail -n 60 log | cut -c1-200; echo "$1 player, version $2: not seen"; exit 1; }
    while read -r file; do
        here=$1/download/$file
        [ -f "$here" ] || here=$package/$file
        cmp "$here" "$2/$file" || { echo "$1 player, version $2: the wrong $file"; exit 1; }
    done < <(cd "$2" && find . -type f -printf '%P\n')
}

for version in 2 3 4 5 6; do
    write $version $((version - 1))
    publish $version
    look faithful $version
    [ $version != 3 ] || look early 3
done
write 7 6
sed -i 's/"sell"/"sold"/g' 7/json/item.json
echo '{"hint_01": {"hint": "7"}}' > 7/json/hint.json
publish 7
look faithful 7
look unlucky 7
publish 6
look faithful 6
write 8 6
publish 8
look faithful 8
for version in 9 10 11; do
    write $version $((version - 1))
    publish $version
    look faithful $version
done
for player in early unlucky new; do look $player 11; done
