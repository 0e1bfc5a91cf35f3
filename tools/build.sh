# Sourced by play, test and serve: installs missing packages, then configures and builds. It doesn't change the current
# folder, and prints its messages to stderr, since stdout belongs to the program.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
trap 'exit 130' INT # Ctrl-C ends the script, even if the command that is running ignores it
# CMakeLists.txt chooses the compiler and its options, so that fights are the same everywhere
unset CC CXX CFLAGS CXXFLAGS LDFLAGS

# alone FOLDER COMMAND ...: runs the command while no other one runs for this folder. Two builds that start together,
# such as those of the servers and the game, would write the same files.
alone() {
  {
    flock -n 9 || { echo "Waiting for another window, which installs or builds" >&2; flock 9; }
    "${@:2}" 9<&-
  } 9<"$1"
}

as_root=()
[ "$(id -u)" -eq 0 ] || as_root=(sudo)

# run_apt ARGUMENT ...: prints one line if apt fails, instead of all its output
run_apt() {
  local said wait=(-o DPkg::Lock::Timeout=600) # a new machine may still be updating itself
  said=$("${as_root[@]}" env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get "${wait[@]}" "$@" 2>&1) ||
    { echo "apt-get $1: $(grep -m 1 '^[EW]: ' <<<"$said" || tail -n 1 <<<"$said")" >&2; return 1; }
  # apt-get update may fail without a network, and the script continues
  [ "$1" != update ] || grep -m 1 '^W: Failed to fetch' <<<"$said" >&2 || true
}

# install_packages WHAT: installs what the "servers", the "game" or its "tests" need. In tools/packages.txt, a package's
# second word names the first of them that needs it.
install_packages() { alone "$root/tools" install_missing "$1"; }
install_missing() {
  local wanted missing unknown size
  local built="Kravix is built with clang 19, lld 19, CMake, Ninja and the libraries in tools/packages.txt"
  if ! command -v apt-get >/dev/null; then
    type clang++-19 cmake ninja >/dev/null 2>&1 || { echo "There is no apt here. $built" >&2; exit 1; }
    return 0
  fi
  mapfile -t wanted < <(awk -v what="$1" '!$2 || $2 == what || what == "tests" { print $1 }' "$root/tools/packages.txt")
  mapfile -t missing < <(comm -23 <(printf '%s\n' "${wanted[@]}" | sort) \
                                  <(dpkg-query -W -f='${Package} ${db:Status-Status}\n' "${wanted[@]}" 2>/dev/null |
                                    sed -n 's/ installed$//p' | sort))
  [ ${#missing[@]} -gt 0 ] || return 0
  if [ "$(id -u)" -ne 0 ] && ! command -v sudo >/dev/null; then
    echo "Packages are missing, which only root can install: apt-get install --no-install-recommends ${missing[*]}" >&2
    exit 1
  fi
  # An earlier installation may have been interrupted. Until dpkg has finished it, nothing can be installed.
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive dpkg --configure -a >/dev/null 2>&1 || true
  run_apt update || true # without news, the known packages may be enough
  unknown=$(comm -23 <(printf '%s\n' "${missing[@]}" | sort) <(apt-cache pkgnames | sort))
  [ -z "$unknown" ] || { echo "apt doesn't know ${unknown//$'\n'/, } here. $built" >&2; exit 1; }
  size=$(apt-get install --print-uris -qq --no-install-recommends "${missing[@]}" 2>/dev/null |
         awk '{ bytes += $3 } END { printf "%d packages, %d MB", NR, bytes / 1e6 }') || true
  echo "Installing $size" >&2
  run_apt install -y --no-install-recommends --download-only "${missing[@]}"
  echo "Unpacking them, which goes on to its end" >&2
  run_apt install -y --no-install-recommends "${missing[@]}"
}

# build FOLDER [CMake option ...] -- TARGET ...: the folder is relative to the project's. The options apply to a new
# build folder only.
build() {
  local folder=$root/$1 program=${*: -1} closed unreadable='[][";\\$#*]' # signs that CMake or ccache misread
  if [[ $root =~ $unreadable ]]; then
    echo "Nothing can be built below a folder with ${BASH_REMATCH[0]} in its name: $root" >&2
    exit 1
  fi
  mkdir -p "$folder" 2>/dev/null || true
  closed=$(find "$folder" ! -writable -print -quit 2>/dev/null || true)
  if [ -d "$folder" ] && [ -z "$closed" ]; then
    alone "$folder" build_in "$folder" "${@:2}"
  elif [ -f "$folder/$program" ]; then
    echo "Starting what is there, since only $(stat -c %U "$closed") can build it anew" >&2
  else # after "sudo ./play", for example
    echo "Nothing can be built in $folder. Make it yours: sudo mkdir -p $folder; sudo chown -R $(id -u) $folder" >&2
    exit 1
  fi
}
build_in() {
  local folder=$1 cache=$1/CMakeCache.txt options=() status=0; shift
  while [ "$1" != -- ]; do options+=("$1"); shift; done
  shift
  # The build folder of a copied tree belongs to the original, and what another compiler built is of no use. Editors
  # name the project's own compiler in the cache, too.
  local home other_compiler='^CMAKE_CXX_COMPILER:(?!.*clang\+\+-19$)'
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache" 2>/dev/null || true)
  if is_cut_off "$folder" ||
    { [ -n "$home" ] && { [ ! "$home" -ef "$root" ] || grep -qP "$other_compiler" "$cache"; }; }; then
    find "$folder" -mindepth 1 -delete
  fi
  # A full disk may have the program all the same.
  [ -f "$folder/unsaved" ] || { cat "$machine_start" >"$folder/unsaved"; } 2>/dev/null || rm -f "$folder/unsaved"
  keep_objects_if_possible
  keep_within_memory
  if [ ! -f "$folder/build.ninja" ]; then
    cmake -S "$root" -B "$folder" -G Ninja "${options[@]}" >/dev/null
  fi
  # Compilers use much memory for a short time: in large pieces and pages, they need a twentieth less time.
  GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=16777216 cmake --build "$folder" --target "$@" 2>&1 || status=$?
  # If the disk refuses, the program starts all the same, and the next build tries again.
  if [ "$folder/unsaved" -nt "$folder/.ninja_log" ] || sync -f "$folder"; then rm -f "$folder/unsaved"; fi
  [ $status -ne 0 ] || return 0
  ! is_full || echo "There is no room left on the disk of $folder" >&2
  return 1
}

# Whether the power failed before the disk had all that was built. Files may be empty then, and ninja would keep them.
# Until the disk has everything, the file "unsaved" names the start of the machine that builds.
machine_start=/proc/sys/kernel/random/boot_id
is_cut_off() { [ -f "$1/unsaved" ] && [ "$(<"$1/unsaved")" != "$(<"$machine_start")" ]; }

# ccache refuses to compile without a folder of its own, such as for a user without a home.
keep_objects_if_possible() {
  local folder
  folder=$(ccache --get-config cache_dir 2>/dev/null) && mkdir -p "$folder/tmp" 2>/dev/null && [ -w "$folder/tmp" ] ||
    export CCACHE_DISABLE=1 HOME="${HOME:-/}"
}

# A compiler needs up to 400 MB. Where memory is short, fewer of them run at once than there are processors.
keep_within_memory() {
  local most
  most=$(awk '/^MemAvailable:/ { most = int($2 / 400000); print (most ? most : 1) }' /proc/meminfo)
  ((most > $(nproc))) || export CMAKE_BUILD_PARALLEL_LEVEL="${CMAKE_BUILD_PARALLEL_LEVEL:-$most}"
}

# Whether the project's disk has no room for what a compiler writes.
is_full() { (($(df -k --output=avail "$root" | tail -n 1) < 50000)); }

# tell_progress WHAT GIGABYTES: reads the output of the build of WHAT, and prints its progress and the time left instead.
# Errors follow at the end, unless the cause is a full disk.
tell_progress() {
  local line percent spent errors='' told=0 began=$SECONDS start='' end=$'\n'
  [ ! -t 2 ] || start=$'\r\e[K' end=''
  while IFS= read -r line; do
    if [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]]; then
      ((BASH_REMATCH[1] > 1 || BASH_REMATCH[2] < 100)) || echo "Building the $1: some minutes, and $2 GB"
      percent=$((100 * BASH_REMATCH[1] / BASH_REMATCH[2])) spent=$((SECONDS - began))
      if ((spent >= 10 && percent >= told + (${#end} ? 10 : 1))); then # quick builds get no messages
        told=$percent
        printf '%sBuilding the %s: %d %%, %d min left%s' "$start" "$1" "$percent" $((spent * (100 - percent) / percent / 60 + 1)) "$end"
      fi
    elif [[ $line != "ninja: "* && $line != "-- "* ]]; then # "-- ": CMake has found new files
      errors+=$line$'\n'
    fi
  done
  printf %s "$start"
  [ -z "$errors" ] || is_full || printf %s "$errors"
} >&2
