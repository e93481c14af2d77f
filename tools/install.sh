#!/usr/bin/env bash
# Installs the Debian packages that building, playing and testing need, and those named as arguments; quick when they
# are there.
set -eu
packages="g++ cmake ninja-build ccache pkg-config libsdl2-dev libsdl2-image-dev libsdl2-mixer-dev libdecor-0-plugin-1-cairo
  libfreetype-dev libharfbuzz-dev libfribidi-dev libfontconfig-dev libgles2-mesa-dev libegl1-mesa-dev
  libgl1-mesa-dri libsqlite3-dev libcjson-dev libminizip-dev zlib1g-dev libpng-dev libvorbis-dev
  default-jdk-headless libgtest-dev libbenchmark-dev libx11-dev xvfb fonts-noto-color-emoji fonts-quicksand fonts-dejavu-core
  fonts-droid-fallback fonts-tlwg-loma-ttf fonts-nanum $*"
# shellcheck disable=SC2086
installed=$(dpkg-query -W -f='${Package} ${Status}\n' $packages 2>/dev/null | sed -n 's/ install ok installed$//p')
missing=""
for package in $packages; do
  case "
$installed
" in *"
$package
"*) ;; *) missing="$missing $package" ;; esac
done
[ -z "$missing" ] && exit 0
root=""
if [ "$(id -u)" != 0 ]; then
  command -v sudo >/dev/null || { echo "needed, and only root can install them:$missing" >&2; exit 1; }
  root=sudo
fi
echo "installing:$missing"
$root true || exit                           # who gives no password has not met a dead source
code=0
$root apt-get update -qq || code=$?
[ "$code" != 130 ] || exit 130               # Ctrl+C, of which sudo may tell by its code alone
[ "$code" = 0 ] || echo "Not all package sources answer; the others may do." >&2

# Ctrl+C reaches whatever belongs to the terminal, and a package that is half installed keeps all others out afterwards. So
# the installation gets a session of its own, ends by itself, and then nothing else begins.
stopped='' woken=yes
trap 'stopped=yes woken=yes; echo " Ending as soon as the packages are installed."' INT
# shellcheck disable=SC2086
$root env --ignore-signal=INT DEBIAN_FRONTEND=noninteractive setsid --wait \
  apt-get install -y -qq --no-install-recommends -o DPkg::Lock::Timeout=600 $missing >/dev/null &
while [ -n "$woken" ]; do woken=''; wait $! && code=0 || code=$?; done       # the signal ends the waiting, not the installation
[ -z "$stopped" ] || exit 130
[ "$code" = 0 ] || { echo "These packages could not be installed:$missing" >&2; exit 1; }
