#!/bin/sh
# setup.sh [NAME]: installs the Debian packages of packages.txt that are missing, with NAME also those under that
# heading. Says nothing when all are there.
set -eu
cd "$(dirname "$0")/.."
exec >&2
wanted=$(awk -v also="[${1-}]" 'BEGIN { on = 1 } /^\[/ { on = $1 == also; next } on { sub(/#.*/, ""); print }' packages.txt)
missing=
for package in $wanted; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing="$missing $package"
done
[ -z "$missing" ] && exit 0
echo "Installing:$missing"
as_root=
[ "$(id -u)" = 0 ] || as_root=sudo
[ -z "$as_root" ] || command -v sudo >/dev/null || { echo "There is no sudo. As root: apt-get install$missing"; exit 1; }
$as_root apt-get update -q
$as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends $missing
rm -f build/*/build.ninja  # The build looks for them anew.
