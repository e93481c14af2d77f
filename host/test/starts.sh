#!/usr/bin/env bash
# starts.sh CHECKOUT: ./play on other people's computers, with an apt, a sudo and a CMake that only pretend. Whatever goes
# wrong there, the player hears what to do, and loses neither a file nor his packages.
set -eu
folder=$(mktemp -d)
trap 'rm -rf "$folder"' EXIT
chmod 755 "$folder"
farm="$folder/Anna's Höfe (2)" said=$folder/said
mkdir -p "$farm/tools" "$farm/.git" "$folder/bin" "$folder/elsewhere/tools" "$folder/elsewhere/build/release"
cp "$1/play" "$farm"
cp "$1"/tools/*.sh "$farm/tools"
fake() { cat >"$folder/bin/$1"; chmod +x "$folder/bin/$1"; }
fake sudo <<<'#!/bin/sh
exec "$@"'
fake dpkg-query <<<'#!/bin/sh
shift 2
for package; do [ "$package" = "${MISSING:-}" ] || echo "$package install ok installed"; done'
fake apt-get <<<'#!/bin/sh
case $1 in
  update) exit 100 ;;
  install) touch "$STATE/installing"; sleep "${TAKES:-0}"; [ -z "${GONE:-}" ] || exit "$GONE"; touch "$STATE/installed" ;;
esac'
fake cmake <<<'#!/bin/sh
echo "$CMAKE_BUILD_PARALLEL_LEVEL at a time" >"$STATE/built"
mkdir -p build/release/host
printf "CMAKE_HOME_DIRECTORY:INTERNAL=%s\n" "$PWD" >build/release/CMakeCache.txt
printf "#!/bin/sh\necho the game opens with \$2\n" >build/release/host/farm_host
chmod +x build/release/host/farm_host'
export PATH="$folder/bin:$PATH" STATE=$folder CMAKE_BUILD_PARALLEL_LEVEL=3

# run CODE TEXT [COMMAND...]: what ./play ends with, and says.
run() {
  code=0
  "${@:3}" "$farm/play" --data "a folder" >"$said" 2>&1 || code=$?
  if [ "$code" != "$1" ] || ! grep -qF -- "$2" "$said"; then
    echo "starts.sh: ${*:3} ./play ended with $code, not with $1 and \"$2\":"
    cat "$said"
    exit 1
  fi
}
check() { "$@" || { echo "starts.sh: not so: $*"; exit 1; }; }

# Folders of the same names, where cd looks first, stay as they are; and so does what git keeps.
touch -d tomorrow "$farm/tools/table" "$farm/.git/index"
(cd "$farm" && CDPATH=$folder/elsewhere tools/build.sh release)
check test -d "$folder/elsewhere/build/release"
check test -d "$farm/build/release"
check test -z "$(find "$farm/tools" -newermt now)"
check test -n "$(find "$farm/.git/index" -newermt now)"
touch -d tomorrow "$farm/build/release/object"

run 0 "the game opens with a folder"
check test ! -e "$farm/build/release/object"
check grep -qx "3 at a time" "$folder/built"

# As many compilers as find room: other machines, with what they have free (kB), the group of the build, and FOLDER:LIMIT:USED
# for the groups that can be seen there. The older kind lies in a folder of its own and has a number for "no limit".
machine=$folder/machine
fake cat <<<'#!/bin/sh
for file; do shift; set -- "$@" "$STATE/machine$file"; done
exec /bin/cat "$@"'
while read -r jobs free own groups; do
  rm -rf "$machine"
  mkdir -p "$machine/proc/self"
  echo "MemAvailable: $free kB" >"$machine/proc/meminfo"
  [ "$own" = none ] || printf '%s\n' 3:cpu:/ "$own" >"$machine/proc/self/cgroup"
  for group in $groups; do
    IFS=: read -r place limit used <<<"$group"
    place=$machine/sys/fs/cgroup$place file=max kind=anon
    case $group in /memory*) file=limit_in_bytes kind=total_rss ;; esac
    mkdir -p "$place"
    echo "$limit" >"$place/memory.$file"
    printf '%s\n' "rss 4096" "$kind $used" "inactive_file 1200000000" >"$place/memory.stat"
  done
  found=$(env -u CMAKE_BUILD_PARALLEL_LEVEL "$farm/tools/jobs.sh")
  check test "$free $own $groups: $found" = "$free $own $groups: $jobs"
done <<'END'
1 300000 none
2 1200000 none
2 1200000 0::/ :max:1800000000
2 1200000 4:memory:/ /memory:9223372036854771712:1800000000
2 9000000 0::/ :3000000000:1800000000
2 9000000 0::/user/build /user/build:max:5000 /user:3000000000:1800000000
2 9000000 0::/user/build /user/build:3000000000:1800000000 /user:8000000000:1900000000
2 9000000 4:hugetlb,memory:/user/build /memory/user/build:9223372036854771712:5000 /memory/user:3000000000:1800000000
2 9000000 0::/user/build/1f /user/build/1f:8000000000:5000 /user/build:10000000000:8800000000 /user:max:9500000000
2 9000000 4:memory:/docker/1f /memory:3000000000:1800000000
1 9000000 0::/ :1000000000:1800000000
END
run 0 "the game opens" env -u CMAKE_BUILD_PARALLEL_LEVEL
check grep -qx "1 at a time" "$folder/built"
rm "$folder/bin/cat"

# Tests that run in another window make and remove files, and then a search ends with an error.
fake find <<<'#!/bin/sh
PATH=${PATH#*:} find "$@"
exit 1'
run 0 "the game opens"
rm "$folder/bin/find"

mv "$farm" "$folder/C#"
farm=$folder/C# run 1 "cannot work below a folder with one of"
mv "$folder/C#" "$farm"

# One source that is dead spoils nothing, unless it is the one that is needed.
export MISSING=cmake
run 0 "the game opens"
check test -e "$folder/installed"
for code in 100 130; do run 1 "could not be installed: cmake" env GONE=$code; done

# Ctrl+C reaches all that the terminal runs.
rm "$folder/installed" "$folder/installing" "$folder/built"
TAKES=2 setsid env --default-signal=INT "$farm/play" >"$said" 2>&1 &
until [ -e "$folder/installing" ]; do sleep 0.1; done
kill -INT -- -$!
code=0
wait $! || code=$?
check test "$code" = 130
check test -e "$folder/installed"
check test ! -e "$folder/built"
unset MISSING

# Root built here once. Only root can try that.
[ "$(id -u)" = 0 ] || exit 0
other=(setpriv --reuid=65534 --regid=65534 --clear-groups)
chown 65534 "$farm" "$farm/build"
run 0 "the game opens" "${other[@]}"
check grep -q "belongs to root" "$said"
eval "$(grep '^  sudo ' "$said")"
chmod 777 "$folder"
run 0 "the game opens" "${other[@]}"
check test "$(wc -l <"$said")" = 1
