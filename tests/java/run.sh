#!/bin/sh
# run.sh LIBRARY RESOURCES SCRIPT [CLASS]: plays a script in the game that a Java virtual machine has loaded, or
# what another class of the shell makes of it. Fails also when the machine has something to say about the
# library's calls. What the game stores, and pictures, stay in $KEEP.
set -eu
here=$(dirname "$(readlink -f "$0")")
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
data=${KEEP:-$work/data}
mkdir -p "$data"
# In a language in which a half is "0,5".
localedef -i de_DE -f UTF-8 "$work/de_DE.UTF-8"
export LOCPATH="$work" LC_ALL=de_DE.UTF-8
find "$here/shell" -name '*.java' -exec javac -encoding UTF-8 -nowarn -d "$work/classes" {} +
status=0
# Sanitizers have to be there before the machine, and leave its signals to it.
LD_PRELOAD=$(ldd "$1" | awk '/lib(a|ub|t)san/ { printf "%s ", $3 }') \
    ASAN_OPTIONS=handle_segv=0:handle_sigbus=0:handle_sigfpe=0:detect_leaks=0 \
    TSAN_OPTIONS=${TSAN_OPTIONS-}:handle_segv=0:handle_sigbus=0:handle_sigfpe=0 \
    java -Xcheck:jni -cp "$work/classes" "com.zozereror.game.${4:-Shell}" "$1" "$2" "$data" "$3" >"$work/log" 2>&1 ||
    status=$?
cat "$work/log"
# The stand-in server in the same process ignores broken pipes.
if grep -qE '^(WARNING|FATAL ERROR) in native|^Warning: SIG[^P]' "$work/log"; then
    echo "The virtual machine complains"
    exit 1
fi
exit $status
