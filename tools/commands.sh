# What ./play, ./test and ./bench have in common. Sourced from the top of the repository.
set -euo pipefail
unset CDPATH  # with it cd may go elsewhere, and prints where
command=$(readlink -f "$0")
cd -P "$(dirname "${BASH_SOURCE[0]}")/.."  # whatever link led here: another path would build all anew
[[ ${XDG_DATA_HOME:-} == /* ]] || unset XDG_DATA_HOME  # any other is to be ignored
edition=${EDITION:-3}

refuse() { echo "./${command##*/}: $1 (see --help)" >&2; exit 2; }
help() { sed -n '2,/^[^#]/s/^# \{0,1\}//p' "$command"; }  # the comment at the head of the command
help_if_asked() {
  local word
  for word; do [[ $word != --help && $word != -h ]] || { help; exit; }; done
}

# As many jobs as processors, or fewer where memory is short: a compiler takes up to 0.8 GB, a few 1.4. What other programs
# hold may be free soon, so a quarter of all counts as free. A container has a limit of its own, macOS tells nothing.
cores=$(nproc 2>/dev/null || getconf _NPROCESSORS_ONLN)
most=$(cat /proc/meminfo /sys/fs/cgroup/memory{.max,/memory.limit_in_bytes} 2>/dev/null | awk '
  /^MemTotal/ { free = $2 / 4 }
  /^MemAvailable/ && $2 > free { free = $2 }
  /^[0-9]+$/ && $1 / 1024 < free { free = $1 / 1024 }
  END { if (free) print 1 + int(free / 1000000) }' || true)
((${most:-$cores} >= cores)) || cores=$most
export JOBS=${JOBS:-$cores}

libraries=(libsdl2-dev libsdl2-image-dev libpng-dev libdeflate-dev libfreetype-dev libvorbis-dev libgles-dev libcurl4-openssl-dev
           libasio-dev libpugixml-dev nlohmann-json3-dev zlib1g-dev libminizip-dev libpcre2-dev libgtest-dev
           libgmock-dev librsvg2-2)
programs=(g++ cmake ninja:ninja-build pkg-config ccache ld.lld:lld node:nodejs npm rsvg-convert:librsvg2-bin
          python3 git)
welcome=(clang-format-14 black libdecor-0-plugin-1-cairo)  # installed where it is offered; the last draws titles on Wayland
browser=(chromium-headless-shell chromium-sandbox)  # for the web view; likewise, but also where all else is there
drivers=(libegl1 libgles2 libgl1-mesa-dri)
fonts=(fonts-dejavu-core fonts-dejavu-extra fonts-droid-fallback)  # those of res/fonts

as_root() { if [ "$(id -u)" = 0 ]; then "$@"; else sudo "$@"; fi; }

# apt-get gives up at once while another program installs, as every new desktop does in its first minutes: this waits.
apt_get() {
  local said told=''
  until said=$(as_root env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -qq "$@" 2>&1 >/dev/null); do
    [[ $said == *"Could not get lock"* ]] || { echo "$said" >&2; return 1; }
    said=${said#*Could not get lock }
    [ -n "$told" ] || echo "Another program is installing. Waiting for ${said%%$'\n'*}"
    told=yes
    sleep 5
  done
  [ -z "$said" ] || echo "$said" >&2
}
install_packages() { apt_get install -y --no-install-recommends "$@"; }

# Those of the packages that this machine hasn't installed.
absent() {
  local states item
  states=$(dpkg-query -W -f '<${Package} ${db:Status-Status}>' "$@" 2>/dev/null || true)
  for item; do [[ $states == *"<$item installed>"* ]] || echo "$item"; done
}

# The game runs without it, so it is tried once for each build folder and its failure stops nothing.
install_browser() {
  local other missing
  for other in chrome-headless-shell chromium google-chrome; do
    ! command -v $other >/dev/null || return 0
  done
  if command -v apt-get >/dev/null; then
    mapfile -t missing < <(absent "${browser[@]}")
    [ ${#missing[@]} != 0 ] || return 0
    compgen -G '/var/lib/apt/lists/*_Packages*' >/dev/null || apt_get update || true
  fi
  if ! apt-cache show "${browser[0]}" >/dev/null 2>&1; then
    echo "This system offers no ${browser[0]}, and the game shows its web pages only with a Chromium or Chrome:" \
      "put one on PATH, or name it in SOLVANE_BROWSER" >&2
    return 0
  fi
  echo "Installing ${missing[*]}"
  install_packages "${missing[@]}" || { apt_get update || true; install_packages "${missing[@]}"; } ||
    echo "Going on without ${missing[*]}: the game may show no web pages" >&2
}

# Installs what this machine lacks, and asks for more rights only then.
install_missing() {
  local missing=() item program package least
  for item in "${programs[@]}"; do
    command -v "${item%%:*}" >/dev/null || missing+=("${item##*:}")
  done
  if command -v dpkg-query >/dev/null; then
    mapfile -t -O ${#missing[@]} missing < <(absent "${libraries[@]}" "${drivers[@]}" "${fonts[@]}")
  fi
  if [ ${#missing[@]} != 0 ]; then
    if ! command -v apt-get >/dev/null; then
      echo "This system has no apt-get. Please install what these Debian packages hold: ${missing[*]}" >&2
      return 1
    fi
    echo "Installing ${missing[*]}"
    apt_get update || true  # a dead source may be none that is needed
    for item in "${welcome[@]}"; do
      ! apt-cache show "$item" >/dev/null 2>&1 || missing+=("$item")
    done
  fi
  # An older system offers no other, which is told before a gigabyte is installed.
  for item in cmake:cmake:3.25 node:nodejs:18.0; do
    IFS=: read -r program package least <<<"$item"
    [[ $("$program" --version 2>/dev/null || apt-cache policy "$package") =~ [0-9]+\.[0-9]+ ]] || continue
    printf '%s\n' "$least" "${BASH_REMATCH[0]}" | sort -CV ||
      { echo "$program $least or later is needed, and here is ${BASH_REMATCH[0]}" >&2; return 1; }
  done
  if [ ${#missing[@]} != 0 ] && ! install_packages "${missing[@]}"; then
    echo "Not all of it could be installed, for the reasons above. Is this machine online?" >&2
    return 1
  fi
  if [ -z "${SOLVANE_BROWSER:-}" ] && [ ! -e build/browser.tried ]; then
    # Whoever stops it, perhaps at sudo's question, is asked once more, and then no longer.
    mv build/browser.begun build/browser.tried 2>/dev/null || touch build/browser.begun
    install_browser
    touch build/browser.tried
  fi
}

# build PRESET TARGET…     in build/PRESET, as CMakePresets.json describes it
build() {
  local preset=$1 folder=build/$1 wanted
  shift
  wanted="$PWD ${CXX:-} $edition $(cksum <CMakePresets.json)"
  # With the same options ninja knows by itself when cmake has to run again. Otherwise cmake would keep the old compiler,
  # and in a copied or moved folder the old place. Stopped while cmake runs again, ninja may remove its own file.
  if [ ! -e "$folder/build.ninja" ] || [ "$(cat "$folder/options" 2>/dev/null)" != "$wanted" ]; then
    rm -f "$folder/options"  # whoever stops cmake leaves half a folder
    cmake --fresh --preset "$preset" -DSOLVANE_EDITION="$edition" >"$folder.log" 2>&1 || { cat "$folder.log"; return 1; }
    echo "$wanted" >"$folder/options"
  fi
  ninja -C "$folder" -j "$JOBS" "$@"
}

# The files that the package is made from: all that git doesn't ignore or, without a repository, all.
sources() {
  local places=(res tools src/game/battle/core/weapons.* src/game/monsters/shells.cpp package.json package-lock.json)
  git --git-dir=.git ls-files -z --cached --others --exclude-standard "${places[@]}" 2>/dev/null ||
    find "${places[@]}" -type f -print0
}

# The resource package in build/package/EDITION, made again when one of its sources has changed.
make_package() {
  local stamp=build/package/$edition.made now
  # One may be deleted. The order, and what is said of that one, would depend on the language.
  now=$(export LC_ALL=C; sources | grep -zvE '\.(sh|md)$' | sort -zu | { xargs -0 sha1sum 2>&1 || true; } | sha1sum)
  [ "$(cat "$stamp" 2>/dev/null)" != "$now" ] || return 0
  rm -f "$stamp"  # whoever stops the packer leaves files of two packages
  tools/pack --edition "$edition" "$@"
  echo "$now" >"$stamp"
}

# As build, with the package made beside the compiler. Shows how far the compiler is, then what is left to pack.
build_and_pack() {
  local packer shown='' step
  make_package --progress >build/package.log 2>&1 & packer=$!
  build "$@" || { kill $packer 2>/dev/null || true; return 1; }
  while kill -0 $packer 2>/dev/null; do
    step=$(tail -1 build/package.log)
    [ "$step" = "$shown" ] || echo "$step"
    shown=$step
    sleep 0.1
  done
  wait $packer || { cat build/package.log; return 1; }
}
mkdir -p build
