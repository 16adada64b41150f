# What the project's commands share. Source it from bash.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
build=$root/build
options=()

# Build [TARGET...] in $build, configured with $options. Quiet unless something is wrong.
Build() {
  [[ -f $build/build.ninja ]] || cmake -S "$root" -B "$build" -G Ninja "${options[@]}" >/dev/null
  ninja -C "$build" --quiet "$@"
}
