# shellcheck shell=bash
# What ./run, ./test and .ci/run have in common. They set $root, then source this file.

export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1

# Needed to draw and to set text, with or without a display. The fonts make text measure the same everywhere.
drawing_packages=(libfontconfig1 libegl1 libgl1 libgl1-mesa-dri fonts-noto-core fonts-noto-cjk)

# For the window and its input.
window_packages=(libx11-6 libxext6 libxcursor1 libxfixes3 libxi6 libxrandr2 libxss1 libxkbcommon0)

# ffmpeg plays the movies; with flite it also makes the spoken names when the content pack is built.
media_packages=(ffmpeg flite)

# A key store of its own for the journey that stays signed in over a restart.
test_packages=(libsecret-1-0 gnome-keyring dbus)

# The SDK cannot fetch or build without them; they also bring the OpenSSL library, whose package name varies.
build_packages=(ca-certificates)

# On standard error: standard output belongs to the program.
say() { printf '%s\n' "$*" >&2; }

fail() {
  say "$*"
  exit 1
}

require_dotnet() {
  grep -q '^10\.' <<<"$(dotnet --list-sdks 2>/dev/null)" ||
    fail "The .NET 10 SDK is missing: install it (the package is usually called dotnet-sdk-10.0) and try again."
}

is_installed() { [[ $(dpkg-query -W -f='${Status}\n' "$1" 2>/dev/null) == *'ok installed'* ]]; }

as_root() {
  if [ "$(id -u)" = 0 ]; then
    "$@"
  elif [ -t 0 ]; then
    sudo "$@"
  else
    sudo -n "$@"
  fi
}

# Nobody is asked when nobody is there to answer.
user_agrees() {
  [ -t 0 ] && [ -t 2 ] || return 0
  local answer
  read -r -p "$1 [Y/n] " answer || return 1
  [[ -z $answer || $answer == [yY]* ]]
}

# Installs what is missing of the packages above and of the given ones. Other systems than Debian's kind
# are left alone: there the program itself says what it lacks.
install_packages() {
  command -v dpkg-query >/dev/null && command -v apt-get >/dev/null || return 0
  local package missing=()
  for package in "${build_packages[@]}" "${drawing_packages[@]}" "${media_packages[@]}" "$@"; do
    is_installed "$package" || [[ " ${missing[*]-} " == *" $package "* ]] || missing+=("$package")
  done
  is_installed 'libicu[0-9]*' || missing+=(libicu)
  [ ${#missing[@]} -gt 0 ] || return 0

  say "These system packages are missing: ${missing[*]}"
  if ! user_agrees "Install them now?"; then
    say "Going on without them."
    return 0
  fi

  say "Installing them..."
  apt_install "${missing[@]}" ||
    say "They could not be installed; an administrator can do it with apt-get. Going on without them."
}

apt_install() {
  local packages=("$@")
  # One source that is out of reach fails the update, though the others may have all we need.
  as_root apt-get update -qq >&2 || true
  # The name of the ICU package carries its version, which differs from release to release.
  if [ "${packages[-1]}" = libicu ]; then
    packages[-1]=$(apt-cache pkgnames libicu | grep -E '^libicu[0-9]+$' | sort -V | tail -n 1)
  fi
  local options=(-y -qq --no-install-recommends)
  # A machine that is thrown away afterwards need not wait for its disk after every file.
  [ "${CI:-}" != true ] || options+=(-o Dpkg::Options::=--force-unsafe-io)
  as_root env DEBIAN_FRONTEND=noninteractive apt-get install "${options[@]}" "${packages[@]}" >/dev/null
}

# Builds a project or the solution and shows how far it is; the compiler's own output only if that fails.
build() {
  local log="$root/artifacts/build.log"
  mkdir -p "$root/artifacts"
  if ! (cd "$root" && DOTNET_CLI_UI_LANGUAGE=en dotnet build "$1" --verbosity minimal --tl:off) 2>&1 | tee "$log" | show_progress; then
    cat "$log" >&2
    return 1
  fi
}

# Turns the build's output into a line for each thing done, after the time so far. On a terminal the counts of the
# content pack share one line.
show_progress() {
  local line start=$SECONDS back=""
  stage() {
    printf '%s  %d:%02d  %s\n' "$back" $(((SECONDS - start) / 60)) $(((SECONDS - start) % 60)) "$1" >&2
    back=""
  }

  stage "Fetching libraries and compiling"
  while IFS= read -r line; do
    case $line in
    *'Content pack ['*' files changed '*) stage "Made the content" ;;
    *'Content pack ['*' %')
      line="Making the content: ${line#*] }"
      if [ -t 2 ] && [ "${TERM:-dumb}" != dumb ]; then
        # Without wrapping, so that one step up always reaches the line's start.
        stage $'\e[?7l'"$line"$'\e[?7h'
        back=$'\e[A\e[K'
      else
        stage "$line"
      fi
      ;;
    *'Content pack ['*) stage "${line#*] }" ;;
    *' -> '*.dll)
      line=${line%% -> *}
      stage "Compiled ${line##* }"
      ;;
    esac
  done
}
