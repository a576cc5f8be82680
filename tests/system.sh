#!/bin/bash
# system.sh NAME [PATTERN]: makes a minimal Debian of that name, as trixie or sid, plays the client there and runs
# ./test [PATTERN], all with what is committed here. It wants root, half an hour, and some 5 GB below $TMPDIR.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."
tools/setup.sh system
name=$1
shift
system=$(mktemp -d)
# What is mounted or runs there does so apart from this machine, and ends with it: the folder is free when it goes.
apart() { unshare --mount --pid --kill-child --mount-proc "$@" & wait $!; }
trap 'kill -KILL $(jobs -p) 2>/dev/null && sleep 1; rm -rf --one-file-system "$system"' EXIT

# Packages come from where this machine has its own.
mirror=$(apt-get --print-uris download debootstrap | sed "s/^'//; s/\/pool\/.*//")
eval "$(apt-config shell http_proxy Acquire::http::Proxy)"
export http_proxy
chmod 755 "$system"  # Downloads have a user of their own.
apart debootstrap --variant=minbase "$name" "$system" "$mirror" sid  # All are made as sid is.
apt-config dump Acquire >"$system/etc/apt/apt.conf.d/host"
git clone -q . "$system/heroes"
apart --root="$system" --wd=/heroes env -i HOME=/root PATH="$PATH" ${PRESETS+PRESETS="$PRESETS"} sh -euc '
    mount -t devpts devpts /dev/pts
    ./run --offscreen --drive tests/scripts/town/settings.txt
    ./test "$@"' system "$@"
