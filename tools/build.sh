#!/usr/bin/env bash
# tools/build.sh PRESET [TARGET ...]: installs what is missing and builds; says something only when there is work or
# trouble. In a terminal one line counts what is built. Ends with code 3 when the folder is somebody else's.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."

case $PWD in
  *[\;:,\"\\*?[\#\|\<\>]*)
    echo "CMake and Java cannot work below a folder with one of ; : , \" \\ * ? [ # | < > in its name: $PWD" >&2
    exit 1 ;;
esac
# After "sudo ./play" for one, root owns what was built, and the compiler could write none of it.
place=$PWD locked=''
if [ -d build ]; then
  place=$(readlink -f build)
  locked=$(find "$place" ! -type l ! -writable ! -user "$(id -u)" -print -quit 2>/dev/null) || true
fi
[ -n "$locked" ] || [ -w "$place" ] || locked=$place
if [ -n "$locked" ]; then
  owner=$(stat -c %U "$locked")
  if [ "$owner" = "$(id -un)" ]; then echo "Nothing can be written to $place." >&2
  else printf '%s belongs to %s. This makes it yours:\n  sudo chown -R %q %q\n' "$locked" "$owner" "$(id -un):" "$place" >&2; fi
  exit 3
fi

tools/install.sh
preset=$1
shift
terminal=
[ -t 1 ] && terminal=yes
say() { [ -z "$terminal" ] || printf '\r\033[K%s' "$1"; }

# Ninja is never done with files from a clock that is ahead, and takes what it built by one for newer than any change. Tests that
# run meanwhile make and remove files, which ends a search with an error.
find . \( -path ./build -o -path ./.git \) -prune -o -type f -newermt now -exec touch -c {} + 2>/dev/null || true
# A copied checkout brings the build of the one it was copied from, which would go on building the sources there.
if [ -d "build/$preset" ]; then
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null) || home=
  ahead=$(find "build/$preset" -newermt '1 minute' -print -quit 2>/dev/null) || true
  if [ -n "$ahead" ] || ! [ "$home" -ef . ]; then rm -rf "build/$preset"; fi
fi
if [ ! -f "build/$preset/build.ninja" ]; then
  say "preparing the build"
  # A try that failed may have left its compiler behind.
  said=$(cmake --fresh --preset "$preset" 2>&1) || { say ""; printf '%s\n' "$said"; exit 1; }
fi
CMAKE_BUILD_PARALLEL_LEVEL=$(tools/jobs.sh)
export CMAKE_BUILD_PARALLEL_LEVEL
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
