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

# A copied checkout brings the build of the one it was copied from, which would go on building the sources there.
if [ -d "build/$preset" ]; then
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null) || home=
  [ "$home" -ef . ] || rm -rf "build/$preset"
fi
if [ ! -f "build/$preset/build.ninja" ]; then
  say "preparing the build"
  log=$(mktemp)
  cmake --preset "$preset" >"$log" 2>&1 || { say ""; cat "$log"; rm -f "$log"; exit 1; }
  rm -f "$log"
fi
[ $# = 0 ] && set -- all
# Ninja marks its own lines, so that what compilers and content have to say stands on lines of its own. Behind "FAILED"
# comes a command of a thousand letters, which nobody reads; paths begin in the build's folder.
NINJA_STATUS='@%f of %t@' cmake --build --preset "$preset" --target "$@" 2>&1 | {
  command='' twice=''
  while IFS= read -r line; do
    if [ -n "$command" ]; then command=''; continue; fi
    case $line in
      @*@*"Linking "*) step=${line#@}; say "building: ${step%%@*}, linking"; continue ;;
      @*@*) step=${line#@}; say "building: ${step%%@*}"; continue ;;
      "-- "* | "ninja: no work to do.") continue ;;
      "FAILED: "*) command=next ;;
      *"redefinition of "*) twice=yes ;;
    esac
    say ""
    printf '%s\n' "${line//..\/..\//}"
  done
  [ -z "$twice" ] || echo \
    "A redefinition: the files of a folder are compiled together, so each needs names of its own, in unnamed namespaces too."
} || { say ""; exit 1; }
say ""
