#!/bin/sh
# build.sh PRESET [TARGET...]: configures once, then builds. A terminal sees the progress on one line; with
# nothing to do nothing is said.
set -eu
cd "$(dirname "$0")/.."
exec >&2  # The output is for what the program says.
preset=$1
shift
folder=build/$preset
[ -f "$folder/build.ninja" ] || cmake --preset "$preset" >/dev/null
# Files that came or went change the plan; that is not worth a word.
ninja -C "$folder" build.ninja >"$folder/plan.log" || { cat "$folder/plan.log"; exit 1; }
cd "$folder"
if [ -t 2 ]; then
    ninja "$@"
    printf '\033[1A\033[2K'  # The last line of the progress, or "no work to do".
else
    ninja --quiet "$@" >build.log && status=0 || status=$?
    grep -v '^ninja: no work to do' build.log || true
    exit $status
fi
