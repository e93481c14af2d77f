#!/usr/bin/env bash
# Makes the pictures of the first page anew: plays pictures.txt and packs what it shows.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")"
../install.sh imagemagick
shots=$(mktemp -d)
trap 'rm -rf "$shots"' EXIT
script=$PWD/pictures.txt
(cd "$shots" && "$OLDPWD/../../play" --headless --script "$script")
for shot in "$shots"/*.png; do convert "$shot" -strip -quality 80 "$(basename "$shot" .png).jpg"; done
