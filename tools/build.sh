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
    local root=()
    [ "$(id -u)" = 0 ] || root=(sudo)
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
    local folder=$1 options=$2 log=$1/build.log began=$SECONDS
    shift 2
    mkdir -p "$folder"
    {
        { [ -f "$folder/build.ninja" ] || cmake -S . -B "$folder" -G Ninja $options; } && ninja -C "$folder" "$@"
    } >"$log" 2>&1 </dev/null || {
        grep -A25 -m3 -E 'FAILED|CMake Error' "$log" || tail -40 "$log"
        fail "The build failed; the whole output is in $log"
    }
    echo "built $folder in $((SECONDS - began)) s"
}

build_game() { build build/release "-DCMAKE_BUILD_TYPE=Release" quelta gameserver resources; }
