#!/bin/bash
# failing_disk.sh CLIENT [fails|ends N]: a player registers, has an update brought and pays for something of which
# only the client can tell. Meanwhile one operation of the disk fails, or is the client's last: each in its turn, or
# with STEP=7 every seventh; JOBS of them at a time. At the next start, on a healthy disk, all has to be there.
set -eu
client=$(readlink -f "$1")
again="$0 $1"
shift
starts=$(cd "$(dirname "$0")" && pwd)
scripts=$starts/../scripts
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
. "$starts/update.sh"

worn="until m_pMenuItemSaved 30
tap m_pMenuItemRequest
until VLoginAccountRegister 3
wait 0.3
tap 655,490
type \"guanyu\"
tap 655,410
type \"peach2\"
tap 655,330
type \"peach2\"
key return
tap m_pUIMenuItemRegister
until VGameServer 10
tap m_pMenuItemStart
follow to VPlayerDataCreate 90 past \"重试\"
player veteran {\"player\": {\"gold\": 1000}, \"kept\": {\"notify_self\": true}}
server error 7 channel/notify.html
tap m_pMenuItemPay
tap \"¥ 25\"
play \"$scripts/shop/steps/pay.txt\"
wait 1"
healthy='until m_pMenuItemExpand 30
tap m_pMenuItemExpand
wait 0.3
tap "liubei" by "其他账号登录"
wait 0.3
tap m_pMenuItemSaved
until VGameServer 10
tap m_pMenuItemStart
until VPlayerDataCreate 60'
paid='player veteran again
until "1275" 10
player veteran again
server has {"player": {"gold": 1275}}'

play() {  # FOLDER NAME STEPS: on the data in that folder
    printf 'expect " "\n%s\n' "$3" > "$1/$2.txt"
    ${disk:-} "$client" --no-graphics --fast --data "$1/data" --drive "$1/$2.txt" > "$1/$2.log" 2>&1
}
wear() {  # FOLDER fails|ends N
    local ends=
    [ "$2" = fails ] || ends=ENDS=1
    disk="env LD_PRELOAD=$work/worn_disk.so DISK=$1/data FAULT=$3 $ends" play "$1" worn "$worn" 2> /dev/null
}
tryOne() {  # fails|ends N
    local run=$work/$1-$2 steps=$healthy status=0 tried="$1 $2" operation
    cp -r "$work/before" "$run"
    wear "$run" "$@" || status=$?
    operation=$(grep -m 1 "^disk $2: " "$run/worn.log") || operation="no such operation"
    complain() {  # NAME WHAT
        grep -v '^disk \|^Node \|^      ' "$run/$1.log" | tail -n 20 | cut -c1-200
        echo "$2 ($operation). Once more: $again $tried"
        exit 1
    }
    # A client that can't write at all says so, and never begins.
    [ "$1" = ends ] || [ $status = 0 ] || ! grep -q "Server: " "$run/worn.log" ||
        complain worn "The player was held up"
    # Between the store's word and its note the payment is lost with the client.
    if grep -qs '"sold":true' "$run/data/server/server.json" &&
        { [ "$1" = fails ] || grep -qs '"result"\|"word"' "$run/data/settings.json" "$run"/data/payments/*.json; }; then
        steps="$steps
$paid"
    fi
    play "$run" healthy "$steps" || complain healthy "Something was lost"
    (areWhole "$run/files" "$run/data") || complain healthy "The update was lost"
    cmp "$run"/{earlier,data/download}/images/hero/card_5002.png || complain healthy "Earlier art was lost"
    rm -r "$run"
}

cc -shared -fPIC -o "$work/worn_disk.so" "$starts/worn_disk.c"
mkdir "$work/before"
cd "$work/before"
served=$PWD/data/server/resources
files() {  # FOLDER PICTURE LIST
    mkdir -p "$1/json" "$1/images/hero"
    echo "$3" > "$1/json/resource_version.json"
    head -c 20000 /dev/urandom > "$1/images/hero/$2.png"
}
# Before all this there were another account and another update, whose art stays.
files earlier card_5002 '{"card_5002": {"ver": 6}}'
offer "$PWD/earlier" "$served" 2
play . register "play \"$scripts/entry/register.txt\"
tap m_pMenuItemStart
until VPlayerDataCreate 60"
files files card_5001 '{"card_5001": {"ver": 7}, "card_5002": {"ver": 6}}'
cp -r earlier all
cp -r files/. all
offer "$PWD/all" "$served" 3  # In place of what the disk has spoilt.
mv "$served/update.zip" "$served/all.zip"
all=$(sed 's/update/all/; s/, "3".*//' "$served/check_file.json")
offer "$PWD/files" "$served" 3
sed -i "s/{\"1\"/$all, \"2\"/" "$served/check_file.json"
rm data/server/port  # Each run has a server of its own.

if [ $# = 2 ]; then
    tryOne "$@"
    exit
fi
cp -r . "$work/all"
wear "$work/all" fails 0
export -f play wear tryOne areWhole
export client again work worn healthy paid
for number in $(seq 1 "${STEP:-1}" "$(grep -c '^disk ' "$work/all/worn.log")"); do
    echo "fails $number"
    echo "ends $number"
done | xargs -P "${JOBS:-$(nproc)}" -n 2 bash -euc 'tryOne "$0" "$1"'
