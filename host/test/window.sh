#!/usr/bin/env bash
# window.sh FARM_HOST WINDOW_HAND: plays in a real window, on a screen of its own, and ends the game in each way that
# there is: no crash, no process left, and the farm saved. It waits for what the log says, never for a time.
set -eu
host=$1 hand=$2
folder=$(mktemp -d)
log=$folder/log.txt
export SDL_AUDIODRIVER=dummy LC_ALL=C.UTF-8
unset SDL_VIDEODRIVER WAYLAND_DISPLAY
# Without a message bus SDL would fork to start one, and a fork between threads can hang under the address sanitizer.
export DBUS_SESSION_BUS_ADDRESS=disabled:
ulimit -c 0

game='' screen=''
tidy() {
  [ -z "$game" ] || kill -KILL "$game" 2>/dev/null || true
  [ -z "$screen" ] || kill "$screen" 2>/dev/null || true         # by itself it takes along what it left in /tmp
  wait 2>/dev/null
  rm -rf "$folder"
}
trap tidy EXIT
fail() {
  echo "window.sh: $*"
  cat "$folder/terminal" "$log" 2>/dev/null || true
  exit 1
}
# until_true WHAT COMMAND...: however slow the machine is.
until_true() {
  what=$1
  shift
  for _ in $(seq 1200); do
    "$@" && return
    sleep 0.05
  done
  fail "$what: in vain"
}
logged() { grep -q "$1" "$log" 2>/dev/null; }
gone() { ! kill -0 "$game" 2>/dev/null; }

begin() {
  rm -f "$log"
  setsid env --default-signal=INT "$host" --data "$folder" --farm played --size 480x320 --application boxes >"$folder/terminal" 2>&1 &
  game=$!
}
play() {
  begin
  until_true "the farm appears" logged "screen Main Gameplay"
}
# ended CODE: and nobody is left of what the game started.
ended() {
  until_true "the game ends" gone
  code=0
  wait "$game" || code=$?
  [ "$code" = "$1" ] || fail "the game ended with $code in place of $1"
  ! logged "the game does not end" || fail "the game was waited for in vain"
  [ -z "$(ps -o pid= -s "$game")" ] || fail "a process is left"
}
saved() { sed -n '/the game leaves the screen/,$p' "$log" | grep -q "saved .*SampleGameState.json" || fail "the farm was not saved"; }
asked() { [ "$(grep -c "asking whether to leave" "$log")" = "$1" ]; }
# ask TIMES: so often in this game, now included. The back key asks on the farm, which may not hear it yet; but while the
# question is on its way it is not pressed again, for that would answer it.
ask() {
  question() {
    "$hand" key Escape
    for _ in $(seq 50); do
      asked "$1" && return
      sleep 0.1
    done
    return 1
  }
  until_true "the question comes" question "$1"
}

# The screen goes with this script however that ends, and the game with its screen.
mkfifo "$folder/number"
setpriv --pdeathsig KILL Xvfb -displayfd 5 -screen 0 640x480x24 -nolisten tcp -noreset 5>"$folder/number" 2>/dev/null &
screen=$!
read -r number <"$folder/number" || fail "there is no screen to play on"
export DISPLAY=:$number

# A click that brings the player back to the game is a tap like any other, here on the disclaimer's "OK".
begin
until_true "the disclaimer comes" logged "screen Disclaimer"
agreed() { "$hand" click 240 272; sleep 0.2; logged "screen Loading"; }
until_true "the disclaimer goes" agreed
kill -TERM "$game"
ended 143

# During the start: as soon as the library is there, and before the first scene has gone.
begin
until_true "the game starts" test -e "$log"
kill -INT "$game"
ended 130
begin
until_true "the first scene comes" logged "java: screen"
kill -TERM "$game"
ended 143

play
kill -INT "$game"
ended 130
saved

# Beneath a message the game stands still, so that nobody takes up the second one.
play
echo "Hello" >"$folder/message"
until_true "the message comes" logged "message box: Note: Hello"
echo "Again" >"$folder/message"
sleep 0.3
[ -e "$folder/message" ] || fail "the game went on beneath a message"
kill -TERM "$game"
ended 143
saved
rm -f "$folder/message"

play
ask 1
kill -TERM "$game"
ended 143
saved

# Who stays plays on; who goes on leaves.
play
ask 1
echo "Still here" >"$folder/message"
stayed() { "$hand" key Escape; sleep 0.2; logged "Still here"; }     # once more if need be: a box hears nothing at first
until_true "the game goes on" stayed
ask 2
left() { gone || { "$hand" key Return 2>/dev/null || true; gone; }; }
until_true "the game is left" left
ended 0
saved

# The cross leaves at once, whatever is open.
play
echo "Hello" >"$folder/message"
until_true "the message comes" logged "message box: Note: Hello"
"$hand" cross
ended 0
saved
