#!/usr/bin/env bash
# run.sh [MINUTES]: plays all that was ever found, and then farms, games and answers that nobody thought of. What it finds
# stays in tests/fuzz/found, to be committed with its mend. Without MINUTES it is one, with the same dice each time: a change
# does not fail for what another one brought along.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/../.."
minutes=${1:-1} dice=${1:+$RANDOM}
tools/install.sh clang-19 libclang-rt-19-dev
tools/build.sh release assets
# What another compiler began would go on with that one.
grep -qs '^CMAKE_CXX_COMPILER:.*clang++-19$' build/fuzz/CMakeCache.txt || rm -rf build/fuzz
tools/build.sh fuzz fuzz

found=tests/fuzz/found learned=build/fuzz/learned seeds=build/fuzz/seeds
rm -rf "$learned" "$seeds"                # the fuzzer would play it all before it looks at the time
mkdir -p "$found" "$learned" "$seeds"
seed() {
  local kind=$1 file
  shift
  for file in "$@"; do { echo "$kind 1"; cat "$file"; } >"$seeds/$kind-$(basename "$file")"; done
}
seed visit build/deployment/neighbours/*.json
seed game build/deployment/farms/*.json build/assets/SampleGameState.json
seed config build/assets/gameConfig.json build/deployment/gameConfigWithOffers.json
seed settings tests/fuzz/settings.json
seed feed build/deployment/gameUpdates.json
seed answer tests/fuzz/answers.json
seed report tests/fuzz/reports.json

TMPDIR=$(mktemp -d)                       # a game that is cut off leaves its folder
export TMPDIR
trap 'rm -rf "$TMPDIR"' EXIT
# Into this log, without the game's own lines
play() {
  local log=$1
  shift
  build/fuzz/fuzz -artifact_prefix="$found/" -timeout=300 -rss_limit_mb=0 "$@" 2>&1 | grep --line-buffered -av '^[0-9]\{10\} ' >"$log"
}
# Up to where the game ended, and how to see it again
tell() {
  sed '/^The game ended/q' "$1" | tail -n 50
  shift
  for file in "$@"; do echo "$file fails; it plays again with: build/fuzz/fuzz $file"; done
  exit 1
}
log=build/fuzz/log
rm -f "$log"*
# A day on three of these farms: what the game itself saves holds orders, visitors, a train and all that a player has seen.
FARM_FUZZ_SAVED=$seeds play "$log" "$seeds"/game-level* || tell "$log" "$(sed -n 's/^Running: //p' "$log" | tail -n 1)"
rm "$seeds"/game-level*
play "$log" "$found"/* || tell "$log" "$(sed -n 's/^Running: //p' "$log" | tail -n 1)"
# Each player begins with his share of the files: to play them all would take the best part of his minute.
files=("$seeds"/*) count=${CMAKE_BUILD_PARALLEL_LEVEL:-$(nproc)} players=() failed=
for ((i = 0; i < count; ++i)); do
  mkdir "$learned/$i"
  for ((file = i % ${#files[@]}; file < ${#files[@]}; file += count)); do cp "${files[file]}" "$learned/$i"; done
  play "$log$i" -seed="${dice:-1}$i" -max_total_time=$((minutes * 60)) -max_len=1000000 -entropic=0 -print_funcs=0 "$learned/$i" &
  players+=($!)
done
for i in "${!players[@]}"; do wait "${players[i]}" || failed=$log$i; done
# shellcheck disable=SC2046
[ -z "$failed" ] || tell "$failed" $(git ls-files -o "$found")
tail -qn 1 "$log"?*
