#!/usr/bin/env bash
# How many compilers may run at a time: the largest files take one 530 MB, and a machine that runs out of memory ends the
# build, or all else. A container may have less than the machine. CMAKE_BUILD_PARALLEL_LEVEL has the last word.
set -eu
if [ -n "${CMAKE_BUILD_PARALLEL_LEVEL:-}" ]; then echo "$CMAKE_BUILD_PARALLEL_LEVEL"; exit; fi
groups=/sys/fs/cgroup
cat /proc/meminfo $groups/memory.{max,stat} $groups/memory/memory.{limit_in_bytes,stat} 2>/dev/null |
  awk -v most="$(($(nproc) + 2))" '
    /^MemAvailable:/ { free = $2 * 1024 }
    /^[0-9]+$/ { limit = $1 }
    /^(anon|total_rss) / { used = $2 }
    END {
      if (limit && limit - used < free) free = limit - used
      jobs = int(free / 530 / 1024 / 1024)
      print (jobs < 1 ? 1 : jobs > most ? most : jobs)
    }'
