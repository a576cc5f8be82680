#!/bin/sh
# table.sh [PAGE]: the methods between the game and its shell, from the shell of the tests. With a page, fails
# unless that has the same table.
set -eu
page=${1:+$(readlink -f "$1")}
cd "$(dirname "$(readlink -f "$0")")/shell"
table=$(for class in com/zozereror/game/GameView com/zozereror/game/MDevice com/zozereror/game/HCCryptor org/plugin/protocols/PluginWrapper \
    org/plugin/plugins/Kestrum com/zozereror/game/MChannel com/zozereror/game/MShare com/zozereror/game/VELKORU com/zozereror/game/AdjustSDK \
    com/zozereror/game/VantorixSDK; do
    awk -v class="$(echo $class | tr / .)" '
        function flush() { if (methods) printf "| %s | %s | %s |\n", class, methods, words; if (methods) class = ""; methods = "" }
        /^    \/\*\* .* \*\/$/ { flush(); words = substr($0, 9, length($0) - 11) }
        /^    (public )?(static|void) / && /\(/ && !/ = / {
            line = $0; sub(/^ *(public )?(static )?/, "", line); sub(/\).*/, ")", line)
            methods = methods (methods ? "<br>" : "") "`" line "`"
        }
        END { flush() }' $class.java
done)
[ -n "$page" ] || { echo "$table"; exit 0; }
echo "$table" | while IFS= read -r row; do
    grep -qxF "$row" "$page" || { echo "$page lacks: $row"; exit 1; }
done
