#!/usr/bin/env bash
# tools/build.sh PRESET [TARGET ...]: installs what is missing and builds; says something only when there is work or
# trouble. In a terminal one line counts what is built.
set -euo pipefail
cd "$(dirname "$0")/.."
tools/install.sh
preset=$1
shift
terminal=
[ -t 1 ] && terminal=yes
say() { [ -z "$terminal" ] || printf '\r\033[K%s' "$1"; }

if [ ! -f "build/$preset/build.ninja" ]; then
  say "preparing the build"
  log=$(mktemp)
  cmake --preset "$preset" >"$log" 2>&1 || { say ""; cat "$log"; rm -f "$log"; exit 1; }
  rm -f "$log"
fi
[ $# = 0 ] && set -- all
build() { cmake --build --preset "$preset" --target "$@"; }
if [ -z "$terminal" ]; then
  build "$@" -- --quiet
  exit
fi
# Ninja marks its own lines, so that what compilers and content have to say stands on lines of its own.
NINJA_STATUS='@%f of %t@' build "$@" 2>&1 | while IFS= read -r line; do
  case $line in
    @*@*"Linking "*) step=${line#@}; say "building: ${step%%@*}, linking" ;;
    @*@*) step=${line#@}; say "building: ${step%%@*}" ;;
    "-- "* | "ninja: no work to do.") ;;
    *) say ""; printf '%s\n' "$line" ;;
  esac
done || { say ""; exit 1; }
say ""
