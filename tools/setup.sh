#!/bin/sh
# Installs the Debian packages of packages.txt that are missing. Says nothing when all are there.
set -eu
cd "$(dirname "$0")/.."
exec >&2
missing=
for package in $(sed 's/#.*//' packages.txt); do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing="$missing $package"
done
[ -z "$missing" ] && exit 0
echo "Installing:$missing"
as_root=
[ "$(id -u)" = 0 ] || as_root=sudo
$as_root apt-get update -q
$as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends $missing
