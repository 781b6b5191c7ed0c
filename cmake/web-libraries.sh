#!/usr/bin/env bash
# Builds the libraries of the browser build from Debian's source packages, once for each set of versions that
# the archive offers, and for each change of these files. Prints where they stand.
set -euo pipefail
cd "$(dirname "$0")"

sources="libsdl2 zlib libpng1.6 libjpeg-turbo freetype pugixml mpg123 libwebp"

cache=${XDG_CACHE_HOME:-$HOME/.cache}/game-web-libraries
work=$cache/work lists=$cache/lists log=$cache/log
mkdir -p "$lists/partial"
exec 9>"$cache/lock"
flock 9
rm -rf "$work"
mkdir -p "$work"/{entries,sources}
exec 3>&2
trap 'echo "The browser build has no libraries; the end of $log:" >&3; tail -n 20 "$log" >&3' ERR

# The machine's own package entries, asked for sources; the machine's lists stay as they are.
for entry in /etc/apt/sources.list /etc/apt/sources.list.d/*; do
  case $entry in
    *.list) [ ! -f "$entry" ] || sed -n 's/^deb /deb-src /p' "$entry" >"$work/entries/$(basename "$entry")" ;;
    *.sources) sed 's/^Types:.*/Types: deb-src/' "$entry" >"$work/entries/$(basename "$entry")" ;;
  esac
done
apt=(-o Dir::Etc::SourceList=/dev/null -o "Dir::Etc::SourceParts=$work/entries"
  -o "Dir::State::Lists=$lists")
versions() { apt-cache "${apt[@]}" showsrc --only-source "$1" | sed -n 's/^Version: //p' | sort -rVu; }

apt-get "${apt[@]}" update >"$log" 2>&1 || true  # without a network the archive is as it was
offered=$(for source in $sources; do echo "$source $(versions "$source" | sed -n 1p)"; done)
built=$cache/$({ echo "$offered"; cat web-libraries.sh web-libraries/CMakeLists.txt; } | sha1sum | cut -c1-12)
[ ! -d "$built" ] || { echo "$built"; exit; }

# The newest version that the archive can really deliver. Signature files are not always there, nor needed:
# apt has compared every file with its own signed list.
fetch() {
  local version description
  for version in $(versions "$1"); do
    apt-get "${apt[@]}" source -qq --only-source --download-only "$1=$version" || true
    description=$1_${version#*:}.dsc
    [ -f "$description" ] || continue
    sed -i '/\.asc$/d' "$description"
    rm -rf "$1"
    if dpkg-source --no-check -x "$description" "$1"; then return; fi
  done
  echo "No version of $1 could be fetched."
  return 1
}

{
  echo "Fetching the sources of $sources" >&3
  echo "$offered"
  cd "$work/sources"
  for source in $sources; do fetch "$source"; done
  cd - >/dev/null

  echo "Building them for the browser, about a minute" >&3
  cmake -G Ninja -S web-libraries -B "$work/build" -DCMAKE_BUILD_TYPE=Release -DSOURCES="$work/sources" \
    -DCMAKE_TOOLCHAIN_FILE="$PWD/web.cmake" -DIS_BUILDING_WEB_LIBRARIES=ON \
    -DCMAKE_INSTALL_PREFIX="$built.new"
  cmake --build "$work/build"
  cmake --install "$work/build"
} >>"$log" 2>&1
mv "$built.new" "$built"
rm -rf "$work"
echo "$built"
