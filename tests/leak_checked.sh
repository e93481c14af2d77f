#!/usr/bin/env bash
# Runs a test of the address build. The sanitizer's leak checker itself crashes after a few tests that passed, always the
# same for the same arguments. Those run once more without it; whatever else it reports stays a failure.
log=$(mktemp)
"$@" 2>"$log"
code=$?
cat "$log" >&2
if [ "$code" != 0 ] && grep -q '^Tracer caught signal' "$log"; then
  echo "The leak checker crashed. Once more without it:" >&2
  ASAN_OPTIONS=detect_leaks=0 "$@"
  code=$?
fi
rm -f "$log"
exit "$code"
