# Read by `play`, `test` and `.ci/run`: installs what is missing and builds quietly.

fail() {
    echo "$*" >&2
    exit 1
}

# install_packages [FURTHER PACKAGE...]
install_packages() {
    local missing=() package
    for package in $(<tools/packages.txt) "$@"; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} = 0 ] && return
    local root=(flock -o tools/packages.txt)  # another terminal may be installing too
    [ "$(id -u)" = 0 ] || root+=(sudo)
    echo "installing ${missing[*]}"
    {
        "${root[@]}" apt-get update -q &&
            "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -yq --no-install-recommends "${missing[@]}"
    } >/tmp/install.$$.log 2>&1 </dev/null ||
        fail "These packages are missing and can't be installed (no network, or no right to?): ${missing[*]}. See /tmp/install.$$.log"
    rm -f /tmp/install.$$.log
}

# build FOLDER "CMAKE OPTIONS" [TARGET...]
build() {
    cd -P . || exit  # CMake remembers the place, and a link to it may go
    local folder=$1 options=$2 log=$1/build.log mark=$1/made_for.txt began=$SECONDS show=: step
    local made_for="$PWD $(grep PRETTY_NAME /etc/os-release)"
    shift 2
    # "-links" passes over files that another terminal is just removing. A colleague's files are replaced, not written.
    local closed=(-links +0 ! -writable ! -user "$EUID" '(' -type d -o -user 0 ')')
    { mkdir -p "$folder" && [ -z "$(find "$folder/" "${closed[@]}" -print -quit)" ]; } 2>/dev/null ||
        fail "$PWD/$folder can't be written. If it was built with sudo, take it back: sudo chown -R $(id -un) ${PWD@Q}"
    [ -t 1 ] && show=printf  # a terminal sees how far it is, in one line that goes away
    $show building
    exec 9<"$folder"
    flock 9  # another terminal may be building here
    # Paths, packages and compiled code hold for one place and one release. Elsewhere all is made anew. The mark tells
    # that the folder is ours to empty, also after a run that was killed while it did so.
    if [ "$(cat "$mark" 2>/dev/null)" != "$made_for" ]; then
        [ -f "$mark" ] || grep -qs '^CMAKE_PROJECT_NAME:.*=quelta$' "$folder/CMakeCache.txt" ||
            [ -z "$(ls -A "$folder")" ] ||
            fail "$($show '\r\e[K')$PWD/$folder holds other files, and a build needs a folder of its own."
        touch "$mark" && find "$folder/" -mindepth 1 ! -path "$mark" -delete && echo "$made_for" >"$mark"
    fi
    { { [ -f "$folder/build.ninja" ] || cmake -S . -B "$folder" -G Ninja $options; } && ninja -C "$folder" "$@"; } \
        2>&1 </dev/null | tee -ip "$log" | {
        while read -r step _; do [[ $step = \[*/*] ]] && $show '\rbuilding %s' "$step"; done
        $show '\r\e[K'
    }
    [ "${PIPESTATUS[0]}" = 0 ] || {
        grep -A25 -m3 -E 'FAILED|CMake Error' "$log" || tail -40 "$log"
        fail "The build failed; the whole output is in $log"
    }
    exec 9<&-
    echo "built $folder in $((SECONDS - began)) s"
}

build_game() { build build/release "-DCMAKE_BUILD_TYPE=Release" quelta gameserver resources; }
