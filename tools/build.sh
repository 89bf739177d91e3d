# Sourced by run, test and bench: installs what is missing and builds. build [PRESET] [TARGET…]
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

install_missing() {
    local missing=() package
    while read -r package; do
        [[ $(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null) == installed ]] || missing+=("$package")
    done <tools/packages.txt
    ((${#missing[@]})) || return 0
    echo "Installing ${missing[*]} …" >&2
    local as_root=()
    ((EUID)) && as_root=(sudo)
    "${as_root[@]}" apt-get update -qq &&
        "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends "${missing[@]}" >&2
}

build() {
    local preset=${1:-release} log
    shift
    mkdir -p build
    [[ -f build/$preset/build.ninja && build/$preset/installed -nt tools/packages.txt ]] || install_missing || return 1
    log=build/$preset.log
    if ! { { [[ -f build/$preset/build.ninja ]] || cmake --preset "$preset"; } && cmake --build "build/$preset" ${JOBS:+-j "$JOBS"} ${1:+--target "$@"}; } >"$log" 2>&1; then
        grep -E -A12 'error|Error|FAILED' "$log" | head -80 >&2
        echo "The build failed; all of its output is in $log." >&2
        return 1
    fi
    touch "build/$preset/installed"
}
