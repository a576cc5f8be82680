#!/bin/sh
# roam.sh MOVES START...: the restless finger at length, with ten seeds, healthy, with faults and with spoilt
# replies. A START is "logo" or a prepared player. Says which walks failed; their scripts and logs stay in the build folder.
# PRESET=release is some five times as fast as the sanitizers; SEEDS="3 4" and SERVERS=spoilt choose walks.
set -eu
cd "$(dirname "$(readlink -f "$0")")/.."
preset=${PRESET:-sanitize}
tools/build.sh "$preset" workbench
# A fifth faster, and finds the same. Reports only say less of where memory came from: play such a walk again.
quick=malloc_context_size=2:allocator_release_to_os_interval_ms=-1:clear_shadow_mmap_threshold=100000000
export ASAN_OPTIONS="${ASAN_OPTIONS-$quick}"
moves=$1
shift
folder=$PWD/build/$preset/roams
mkdir -p "$folder"
for seed in ${SEEDS:-1 2 3 4 5 6 7 8 9 10}; do
    for start in "$@"; do
        for server in ${SERVERS:-healthy faults spoilt}; do
            script=$folder/$start-$moves-$seed-$server.txt
            # Each seed has an hour and a weekday of its own.
            echo "server time +$((seed * 19))h" >"$script"
            echo "roam $moves $seed ${server#healthy} $([ "$start" = logo ] || echo "as $start")" >>"$script"
            echo "$script"
        done
    done
done | xargs -d '\n' -n 1 -P "${JOBS:-$(nproc)}" sh -c '
    if tests/scripts/run.sh "$0" "$1" >"${1%.txt}.log" 2>&1; then echo "passed ${1##*/}"; else echo "FAILED ${1##*/}"; exit 1; fi
' "$PWD/build/$preset/tools/workbench"
