#!/bin/sh
# build.sh PRESET [TARGET...]: configures once, then builds; quiet unless something is built or wrong.
set -eu
cd "$(dirname "$0")/.."
exec >&2  # The output is for what the program says.
preset=$1
shift
[ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >/dev/null
if [ $# -gt 0 ]; then
    cmake --build --preset "$preset" --target "$@" -- --quiet
else
    cmake --build --preset "$preset" -- --quiet
fi
