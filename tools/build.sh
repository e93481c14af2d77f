#!/usr/bin/env bash
# tools/build.sh PRESET [TARGET ...]: installs what is missing and builds; says something only when there is work or trouble.
set -eu
cd "$(dirname "$0")/.."
tools/install.sh
preset=$1
shift
[ -f "build/$preset/build.ninja" ] || cmake --preset "$preset" >"/tmp/configure.$$" 2>&1 || { cat "/tmp/configure.$$"; exit 1; }
rm -f "/tmp/configure.$$"
[ $# = 0 ] && set -- all
cmake --build --preset "$preset" --target "$@" -- --quiet
