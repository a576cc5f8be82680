#!/bin/sh
# library.sh BUILD: a minute with the library that players get, on a server beside it.
set -eu
build=$(readlink -f "$1")
work=$(mktemp -d)
trap 'kill $server; rm -rf "$work"' EXIT
mkdir -p "$work/resources/40"
ln -s "$build/resources/general" "$work/resources/"
"$build/tools/server" --port 0 --data "$work/server" --settings "$work/resources/40/client.json" >"$work/log" </dev/null &
server=$!
while kill -0 $server && ! grep -q "Play on it" "$work/log"; do sleep 0.1; done
"$(dirname "$0")/run.sh" "$build/app/libheroes.so" "$work/resources" "$build/tests/libscreen.so" Trip
