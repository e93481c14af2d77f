#!/usr/bin/env bash
# Builds the game's library for a phone's processor, with a phone's compiler and standard library, and has an emulator play
# the tests of what the game stands on. What phones with 32 bits load, and what is written for phones alone, is read by the
# compiler, and nothing is made of it. Then the game is played here on what SDL does on a phone.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."
tools/install.sh clang-19 lld-19 qemu-user dpkg-dev
root=$PWD/build/arm64

# Debian's packages for two processors cannot be installed side by side. So these are unpacked into a folder; apt picks them
# with lists of its own, and leaves the machine as it is.
packages="libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libfreetype-dev libharfbuzz-dev libfribidi-dev libfontconfig-dev
  libgles2-mesa-dev libegl1-mesa-dev libgl1-mesa-dri libsqlite3-dev libcjson-dev libminizip-dev zlib1g-dev
  libc++-19-dev libc++abi-19-dev libgcc-$(gcc -dumpversion)-dev android-libnativehelper-dev android-liblog-dev googletest
  libc6-dev:armhf"
source=libsdl2
if [ "$(cat "$root/packages" 2>/dev/null)" != "$packages $source" ]; then
  echo "== phone, its libraries"
  rm -rf "$root" build/phone       # which another compiler may have begun
  mkdir -p "$root/apt"
  touch "$root/apt/status"
  apt() {
    apt-get -qq -o APT::Architecture=arm64 -o APT::Architectures=arm64,armhf -o APT::Sandbox::User=root \
      -o Dir::State="$root/apt" -o Dir::State::status="$root/apt/status" -o Dir::Cache="$root/apt" "$@"
  }
  apt update
  # shellcheck disable=SC2086
  apt install --download-only --yes --no-install-recommends $packages >/dev/null
  printf '%s\0' "$root"/apt/archives/*.deb | xargs -0 -P "$(nproc)" -I{} dpkg-deb --extract {} "$root"
  [ -e "$root/lib" ] || ln -s usr/lib "$root/lib"       # newer packages count on one that is there
  # A machine's own lists seldom name sources. They lie beside the packages.
  # shellcheck disable=SC2016
  apt-get indextargets --format 'deb-src $(REPO_URI) $(RELEASE) $(COMPONENT)' 'Created-By: Packages' 'Origin: Debian' \
    'Component: main' >"$root/apt/sources"
  sources=(-o Dir::Etc::SourceList="$root/apt/sources" -o Dir::Etc::SourceParts=-)
  apt "${sources[@]}" update
  (cd "$root" && apt "${sources[@]}" source "$source" >/dev/null)
  rm -r "$root/apt"
  find "$root" -lname '/*' | while IFS= read -r link; do ln -sfnr "$root$(readlink "$link")" "$link"; done
  # Debian's test library is made for another standard library.
  tests=$root/googletest
  { cmake -G Ninja -S "$root/usr/src/googletest" -B "$tests" --toolchain "$PWD/tools/phone.cmake" \
      -DCMAKE_BUILD_TYPE=Release -DBUILD_GMOCK=OFF -DCMAKE_INSTALL_PREFIX="$root/usr" &&
    cmake --build "$tests" --target install; } >"$root/log" 2>&1 || { cat "$root/log"; exit 1; }
  printf '%s' "$packages $source" >"$root/packages"
fi

tools/build.sh release assets      # which some tests read
echo "== phone, 64 bits"
tools/build.sh phone
library=build/phone/libfarm.so
wrong=$(readelf --wide --dyn-syms "$library" | awk '$7 ~ /^[0-9]+$/ && $8 !~ /^(JNI_OnLoad|Java_.*|SDL_main)$/ { print "it exports " $8 }
  $8 == "JNI_OnLoad" { entries = 1 } END { if (!entries) print "it lacks JNI_OnLoad" }'
  readelf --wide --program-headers "$library" | awk '$1 == "LOAD" && $NF != "0x4000" { print "it has pages of " $NF }')
[ -z "$wrong" ] || { printf '%s\n' "$library is not what a phone loads:" "${wrong:0:1000}" >&2; exit 1; }
ctest --preset phone -j"$(nproc)"

echo "== phone, 32 bits"
# What the C++ library asks a phone's C library for; here is another one.
mkdir -p build/phone/libc/android
echo '#include <locale.h>' >build/phone/libc/xlocale.h
echo '#define __ANDROID_API__ 28' >build/phone/libc/android/api-level.h
IFS=';' read -ra libraries < <(sed -n 's/^PLATFORM_INCLUDE_DIRS:INTERNAL=//p' build/phone/CMakeCache.txt)
printf '%s\n' build/phone/joined/{engine,WintrelSuite,Catalogue,Classes}_*.cpp |
  xargs -P "$(nproc)" -n 1 clang++-19 --target=arm-linux-gnueabihf -D__ANDROID__ -DANDROID --sysroot="$root" -std=c++20 -fsyntax-only \
    -Werror -stdlib++-isystem "$root/usr/include/c++/v1" -isystem "$root/usr/include/android" \
    -isystem "$root/usr/include/android/nativehelper" -isystem build/phone/libc \
    "${libraries[@]/#/"-idirafter$root"}" -idirafter "$root/usr/include/aarch64-linux-gnu" \
    -I. -Ibuild/phone/headers -Ibuild/phone/generated

echo "== phone, the app's Java"
java=build/phone/java
rm -rf "$java"
mkdir -p "$java"
awk -v to="$java" 'NR == 1 { next }
  /^[^ ]/ { file = to "/" $2 ".java"
    print "package " $1 "; import java.io.*; import android.app.*; import android.content.*; import android.content.res.*;" > file
    print "import android.os.*; import android.util.*; import android.view.*; public class " substr($0, length($1) + 2) > file
    next }
  { print > file }' tests/activity/android.txt
awk '/^```/ { example = 0 } /^package / { example = 1 } example' host/README.md >"$java/LocalNotificationHelper.java"
jdk=$(sed -n 's/^JAVA17_HOME:PATH=//p' build/release/CMakeCache.txt)
find host/android "$java" -name '*.java' -print0 |
  LC_ALL=C.UTF-8 xargs -0 "$jdk/bin/javac" -J-XX:-UsePerfData --release 8 -encoding UTF-8 -Xlint:all,-options -Werror -d "$java/classes" -h "$java/natives"
missing=$({ echo SDL_main; grep -oh 'Java_com_orv\w*' -r "$java/natives"; } |
  grep -vxFf <(readelf --wide --dyn-syms "$library" | awk '{ print $8 }')) || true
[ -z "$missing" ] || { echo "$library lacks what the app calls: $missing" >&2; exit 1; }

echo "== phone, left and returned to"
sdl=$PWD/build/sdl
code=$(echo "$root"/libsdl2-*/)
# Newer sources have a folder of another name, and a copied checkout brings the build of its own.
[ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$sdl/CMakeCache.txt" 2>/dev/null)" -ef "$code" ] || rm -rf "$sdl"
mkdir -p "$sdl"
{ cmake -G Ninja -S "$code" -B "$sdl" -DCMAKE_BUILD_TYPE=Release -DCMAKE_PROJECT_INCLUDE="$PWD/tests/activity/sdl.cmake" &&
  cmake --build "$sdl" --target SDL2; } >"$sdl/log" 2>&1 || { cat "$sdl/log"; exit 1; }
tools/build.sh release activity_tests
ctest --preset activity -j"$(nproc)"
