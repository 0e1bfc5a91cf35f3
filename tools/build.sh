# Sourced by play, test and serve: installs what is missing, then configures and builds.
set -euo pipefail
root=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
cd "$root"

install_packages() {
  local wanted missing
  mapfile -t wanted < tools/packages.txt
  missing=$(comm -23 <(printf '%s\n' "${wanted[@]}" | sort) \
                     <(dpkg-query -W -f='${Package} ${db:Status-Status}\n' "${wanted[@]}" 2>/dev/null |
                       sed -n 's/ installed$//p' | sort))
  [ -z "$missing" ] && return
  echo "Installing:" $missing
  local as_root=()
  [ "$(id -u)" -eq 0 ] || as_root=(sudo)
  "${as_root[@]}" apt-get update -qq
  "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
}

# build FOLDER [CMake option ...] -- TARGET ...; the options are those of a new folder
build() {
  local folder=$1 options=(); shift
  while [ "$1" != -- ]; do options+=("$1"); shift; done
  shift
  # A copied tree brings a build that belongs to the original.
  local home
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$folder/CMakeCache.txt" 2>/dev/null || true)
  [ -z "$home" ] || [ "$home" -ef "$root" ] || rm -rf "$folder"
  if [ ! -f "$folder/build.ninja" ]; then
    cmake -S . -B "$folder" -G Ninja "${options[@]}" >/dev/null
  fi
  cmake --build "$folder" --target "$@"
}

# Reads what a build prints, and says in its place how far it is and how long it will take. Errors pass.
tell_progress() {
  local line percent spent told=0 began=$SECONDS start='' end=$'\n'
  [ ! -t 1 ] || start=$'\r\e[K' end=''
  while IFS= read -r line; do
    if [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]]; then
      percent=$((100 * BASH_REMATCH[1] / BASH_REMATCH[2])) spent=$((SECONDS - began))
      if ((spent >= 10 && percent >= told + (${#end} ? 10 : 1))); then # what is quick needs no words
        told=$percent
        printf '%sBuilding the game: %d %%, %d min left%s' "$start" "$percent" $((spent * (100 - percent) / percent / 60 + 1)) "$end"
      fi
    elif [[ $line != "ninja: "* ]]; then
      printf '%s%s\n' "$start" "$line"
    fi
  done
  printf %s "$start"
}
