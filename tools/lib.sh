# What the project's commands share. Source it from bash.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
build=$root/build
options=()
export HOME=${HOME:-$(echo ~)}  # a bare environment has none, and the cache lies there
[[ -t 1 ]] && export CLICOLOR_FORCE=1  # compilers and tests print into a pipe here

# Build [TARGET...] in $build, configured with $options. Says something only when something is wrong.
Build() {
  if [[ ! -f $build/build.ninja ]]; then
    cmake -S "$root" -B "$build" -G Ninja "${options[@]}" >"$build.log" || { cat "$build.log"; return 1; }
    rm "$build.log"
  fi
  ninja -C "$build" --quiet -k 4 -l "$((2 * $(nproc)))" "$@" 2>&1 | sed -u -e '/^ninja: no work/d' -e '/^-- /d' -e '/^FAILED: /{N; s/\n.*//}'
}
