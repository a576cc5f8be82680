#!/bin/sh
# library.sh BUILD [PICTURES]: a minute with the library that players get, on a server beside it.
set -eu
build=$(readlink -f "$1")
here=$(dirname "$(readlink -f "$0")")
work=$(mktemp -d)
trap 'kill $server 2>/dev/null || true; rm -rf "$work"' EXIT
pictures=${2:-$work}
mkdir "$work/data" "$work/resources" "$work/resources/40"
ln -s "$build/resources/general" "$work/resources/"
"$build/tools/server" --port 0 --data "$work/server" --settings "$work/resources/40/client.json" >"$work/server.log" 2>&1 </dev/null &
server=$!
while ! grep -q "Play on it" "$work/server.log"; do sleep 0.1; done
javac -encoding UTF-8 -nowarn -d "$work/classes" $(find "$here/shell" -name '*.java')
status=0
timeout 300 java -Xcheck:jni -cp "$work/classes" com.zozereror.game.Trip "$build/app/libheroes.so" "$build/tests/libscreen.so" \
    "$work/resources" "$work/data" "$pictures" >"$work/log" 2>&1 || status=$?
cat "$work/log"
if grep -qE '^(WARNING|FATAL ERROR) in native|^[WE] ' "$work/log"; then
    echo "Something complains"
    exit 1
fi
exit $status
