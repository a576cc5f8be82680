# To be read by others. offer FILES SERVED VERSION: makes an update to this version, from 2 on, of all below the
# folder FILES; SERVED is `resources` of the client's server. areWhole FILES DATA: has the client there got it?
offer() {
    mkdir -p "$2"
    (cd "$1" && find . -type f -printf '%P\n' > ../names &&
        cmake -E tar cf "$2/update.zip" --format=zip --files-from=../names)
    printf '{"1": {"w": "update.zip", "m": "%s", "s": %s}, "%s": {"w": ""}}' \
        "$(md5sum < "$2/update.zip" | cut -d' ' -f1)" "$(stat -c %s "$2/update.zip")" "$3" \
        > "$2/check_file.json"
}
areWhole() {
    local file
    while read -r file; do
        cmp -s "$1/$file" "$2/download/$file" || { echo "$2: $file isn't whole"; exit 1; }
    done < "$1/../names"
}
