# What the project's commands share. Source it from bash.
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
build=$root/build

# Build [TARGET...] in $build, configured with $options.
Build() {
  [[ -f $build/build.ninja ]] || cmake -S "$root" -B "$build" -G Ninja --log-level=WARNING "${options[@]}"
  ninja -C "$build" --quiet "$@"
}
