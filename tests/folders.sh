#!/bin/sh
# The project builds below a folder of any name that CMake takes, and a checkout that was built before it was
# renamed builds its own sources.
set -eu
cd "$(dirname "$0")/.."
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
odd="$work/c++ & (it's) 100% 英雄"
mkdir "$odd"
tar c --exclude=./build --exclude=./.git . | tar x -C "$odd"
object=CMakeFiles/core.dir/engine/core/Clock.cpp.o
"$odd/tools/build.sh" release $object
mv "$odd" "$work/heroes"
"$work/heroes/tools/build.sh" release $object
