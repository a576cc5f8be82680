#!/bin/sh
# damaged_downloads.sh CLIENT: an update is what mends damaged downloads, and comes only after the login. So
# that has to be reached whatever has become of them; here of all at once.
set -eu
entry=$(cd "$(dirname "$0")/../scripts/entry" && pwd)
package=$(dirname "$1")/../resources/general
work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT

# The whole package as downloads. Of what is large, as most pictures are, only the names are taken.
downloads=$work/data/download
mkdir -p "$downloads"
for folder in "$package/download" "$package"; do
    (cd "$folder" && find . -path ./download -prune -o -type f -size -40 -print0 | tar cf - --null -T -) |
        tar xf - -C "$downloads"
    (cd "$folder" && find . -path ./download -prune -o -type d -printf "$downloads/%p\0") | xargs -0 mkdir -p
    (cd "$folder" && find . -path ./download -prune -o -type f -printf "$downloads/%p\0") | xargs -0 touch
done

printf 'expect " "\nplay "%s"\ntap m_pMenuItemStart\nuntil VPlayerDataCreate 20\n' "$entry/register.txt" \
    > "$work/steps.txt"
for size in '<300' 0 4096; do  # Cut, empty, and nothing but zeros.
    find "$downloads" -type f -print0 | xargs -0 truncate -s "$size"
    if ! "$1" --no-graphics --fast --data "$work/data" --drive "$work/steps.txt" > "$work/log" 2>&1; then
        tail -n 100 "$work/log"
        echo "The login was not reached (truncate -s '$size')"
        exit 1
    fi
    rm -rf "$work/data/server" "$work/data/settings.json"
done
