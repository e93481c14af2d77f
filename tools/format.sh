#!/usr/bin/env bash
# tools/format.sh [--check]: breaks the lines of the C++ sources that are longer than 140 letters, and leaves all others
# alone; a text or a comment that is longer by itself stays. --check changes nothing and names the lines to break, and
# includes that go round the floors.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."
case "${1:-}" in
  "") how=-i ;;
  --check) how="--dry-run --Werror" ;;
  *) echo "tools/format.sh [--check]" >&2; exit 2 ;;
esac
tools/install.sh clang-format
# A file and its long lines become the arguments of one call.
format() {
  { LC_ALL=C.UTF-8 grep -arnE '^.{141}' --include='*.cpp' --include='*.h' --exclude-dir=build . || [ $? = 1 ]; } |
    awk -F: '{ lines[$1] = lines[$1] " --lines=" $2 ":" $2 } END { for (file in lines) print file lines[file] }' |
    xargs -r -P "$(nproc)" -L 1 clang-format $how
}
if [ "$how" = -i ]; then format; exit; fi
# A path past the forwarding headers would also pass the floors, which only those know.
above=$(grep -rnE '^ *# *include .*(Classes|Catalogue|WintrelSuite)/' --include='*.cpp' --include='*.h' --exclude-dir=build . || [ $? = 1 ])
[ -z "$above" ] || { printf '%s\n' "$above" "Headers of these folders are included by their names alone." >&2; exit 1; }
said=$(format 2>&1) && exit
lines=$(printf '%s\n' "$said" | sed -n 's/^\(\.\/\)\{0,1\}\([^ :]*:[0-9]*\):.*clang-format-violations.*/\2/p' | sort -u)
[ -n "$lines" ] || { printf '%s\n' "$said" >&2; exit 1; }
printf '%s\n' "$lines" "Lines longer than 140 letters: tools/format.sh breaks them." >&2
exit 1
