#!/usr/bin/env bash
# How many compilers may run at a time: the largest files take one 530 MB, and a machine that runs out of memory ends the
# build, or all else. A container may have less than the machine. CMAKE_BUILD_PARALLEL_LEVEL has the last word.
set -eu
if [ -n "${CMAKE_BUILD_PARALLEL_LEVEL:-}" ]; then echo "$CMAKE_BUILD_PARALLEL_LEVEL"; exit; fi

# What this process and those around it may take and have taken, from its own group up to the outermost: each can have a
# limit. Older systems keep groups for memory alone.
groups() {
  cat /proc/self/cgroup | while IFS=: read -r _ kinds group; do
    case ,$kinds, in
      ,,) top=/sys/fs/cgroup ;;
      *,memory,*) top=/sys/fs/cgroup/memory ;;
      *) continue ;;
    esac
    group=${group%/}/
    while [ -n "$group" ]; do
      group=${group%/*}
      cat "$top$group"/memory.{max,limit_in_bytes,stat} || true
    done
  done
}

{ cat /proc/meminfo; groups; } 2>/dev/null |
  awk -v most="$(($(nproc) + 2))" '
    /^MemAvailable:/ { free = $2 * 1024 }
    /^[0-9]+$/ { limit = $1 }
    /^(anon|total_rss) / {
      if (limit && limit - $2 < free) free = limit - $2
      limit = 0
    }
    END {
      jobs = int(free / 530 / 1024 / 1024)
      print (jobs < 1 ? 1 : jobs > most ? most : jobs)
    }'
