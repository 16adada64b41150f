# What the project's commands share. Source it from bash.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
build=$root/build
options=()
export HOME=${HOME:-$(echo ~)}  # a bare environment has none, and the cache lies there
[[ -t 1 ]] && export CLICOLOR_FORCE=1  # compilers and tests print into a pipe here

# LlvmTool clang-format: the path of version 19's, or where there is none of the release's own.
LlvmTool() { command -v "$1-19" || command -v "$1"; }

# Build [TARGET...] in $build, configured with $options. Says something only when something is wrong. On a terminal, a
# line that is gone at the end also shows how far the build is.
Build() {
  local quiet=--quiet show=cat colour='(\x1b\[[0-9;]*m)?'
  [[ -t 1 ]] && quiet= show=ShowProgress
  if [[ ! -f $build/build.ninja ]]; then
    [[ $quiet ]] || printf 'Configuring... '
    cmake -S "$root" -B "$build" -G Ninja "${options[@]}" >"$build.log" || { cat "$build.log"; return 1; }
    rm "$build.log"
  fi
  NINJA_STATUS='[%f/%t] ' ninja -C "$build" $quiet -k 4 -l "$((2 * $(nproc)))" "$@" 2>&1 |
    sed -u -E "/^ninja: (no work|Entering)/d; /^$colour-- /d; /^${colour}FAILED: /{N; s/\n.*//}" | $show
}

# Passes on ninja's output, but shows its "[12/580] Building …" as a counter that the next line overwrites. The clock
# beside it runs on while a single step, such as drawing the pictures, takes minutes.
ShowProgress() {
  local line begun= status count=0/0
  SECONDS=0
  while IFS= read -r -t 1 line; status=$?; (( status != 1 )); do
    begun+=$line  # the second may have ended within a line
    if (( status )); then line="[$count] "; else line=$begun begun=; fi
    if [[ $line =~ ^\[([0-9]+/[0-9]+)\]\  ]]; then
      count=${BASH_REMATCH[1]}
      printf '\r\e[KBuilding %s (%d:%02d)' "$count" $((SECONDS / 60)) $((SECONDS % 60))
    else
      printf '\r\e[K%s\n' "$line"
    fi
  done
  printf '\r\e[K'
}
