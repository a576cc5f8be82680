#!/bin/bash
# build.sh PRESET [TARGET...]: configures once, then builds. The progress takes one line; with nothing to do
# nothing is said.
set -euo pipefail
cd "$(dirname "$0")/.."
exec >&2  # The output is for what the program says.
preset=$1
shift
folder=build/$preset
# A plan that came along with a copied or renamed checkout would build the old one. What an attempt that failed has
# found, as an unsuitable compiler, would fail again.
source=$(grep -s ^CMAKE_HOME_DIRECTORY: "$folder/CMakeCache.txt" || true)
[ -f "$folder/build.ninja" ] && [ "${source#*=}" -ef . ] || cmake --fresh --preset "$preset" >/dev/null
# Files that came or went change the plan; that is not worth a word.
ninja -C "$folder" build.ninja >"$folder/plan.log" 2>&1 || { cat "$folder/plan.log"; exit 1; }

# A terminal's line is written over; in a log it grows by tenths.
show() {
    local line finished all tenth open=
    while IFS= read -r line; do
        if [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]]; then
            finished=${BASH_REMATCH[1]} all=${BASH_REMATCH[2]}
            if [[ $line == *"Re-checking globbed"* ]]; then
                continue
            elif [ -t 1 ]; then
                printf '\rBuilding %s: %d of %d' "$preset" "$finished" "$all"
                open=yes
            elif ((all >= 20 && (tenth = 10 * finished / all) > 10 * (finished - 1) / all)); then
                [ -n "$open" ] || printf 'Building %s:' "$preset"
                printf ' %d%%' $((10 * tenth))
                open=yes
            fi
        elif [[ $line != "ninja: no work"* && $line != "ninja: Entering"* ]]; then
            printf '%s%s\n' "${open:+$'\n'}" "$line"
            open=
        fi
    done
    [ -z "$open" ] || echo
}
NINJA_STATUS='[%f/%t] ' ninja -C "$folder" "$@" | show
