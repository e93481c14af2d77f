#!/usr/bin/env bash
# Phones are built for with clang and its own standard library, and their jni.h differs from the desktop's. This reads
# all that the app loads with those three, for 64 and for 32 bits. Nothing is made of it.
set -euo pipefail
cd "$(dirname "$0")/.."
tools/install.sh clang-16 libc++-16-dev android-libnativehelper-dev libc6-dev-i386
tools/build.sh release build.ninja      # writes the joined files and the forwarding headers
build=build/release
libraries=$(pkg-config --cflags-only-I sdl2 SDL2_image SDL2_mixer freetype2 harfbuzz fribidi fontconfig glesv2 egl \
  sqlite3 minizip zlib libcjson | sed 's/-I/-isystem /g')
check() {
  echo "== phone, $1 bits"
  printf '%s\n' "$build"/joined/{engine,WintrelSuite,Catalogue,Classes}_*.cpp |
    xargs -P "$(nproc)" -n 1 clang++-16 "-m$1" -std=c++20 -stdlib=libc++ -fsyntax-only -Werror \
      -isystem /usr/include/android/nativehelper $libraries -I. "-I$build/headers" "-I$build/generated"
}
check 64
check 32
