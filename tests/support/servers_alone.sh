#!/usr/bin/env bash
# Builds the servers as ./serve does. They link only the files in server/game_files.txt, and need no screen and no sound.
source "$(dirname "$0")/../../tools/build.sh"
build build/servers -DFOR_SERVERS=ON -- kravix_server
program=$root/build/servers/kravix_server
"$program" --help >/dev/null
if ldd "$program" | grep -E 'libX|libxcb|SDL|GL|openal|freetype'; then
  echo "The servers shouldn't need these libraries" >&2
  exit 1
fi
