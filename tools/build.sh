# Sourced by run, test and bench: installs what is missing and builds. build [PRESET] [TARGET…]
cd "$(dirname "${BASH_SOURCE[0]}")/.." || exit 1

source tools/install.sh

# Passes a build's output on and tells on the terminal how far it is.
tell_progress() {
    local line told=
    while IFS= read -r line; do
        echo "$line"
        [[ $line =~ ^\[([0-9]+)/([0-9]+)\] ]] || continue
        if ((BASH_REMATCH[2] - BASH_REMATCH[1] == 1)); then # The last step takes a while, and says nothing itself.
            if [[ -t 2 ]]; then printf '\r\e[K' >&2; fi
            echo "Packing pictures and sounds …" >&2
        elif [[ -t 2 ]]; then
            printf '\rBuilding, step %d of %d …\e[K' "${BASH_REMATCH[@]:1}" >&2
        elif [[ ! $told ]]; then
            echo "Building …" >&2
        fi
        told=yes
    done
    [[ ! $told || ! -t 2 ]] || printf '\r\e[K' >&2
}

build() {
    local preset=${1:-release} log home
    shift
    mkdir -p build
    # The build in a copied folder still belongs to the folder that it was copied from.
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null)
    [[ ! $home || $home -ef . ]] || rm -rf "build/$preset"
    [[ -f build/$preset/build.ninja && build/$preset/installed -nt tools/packages.txt ]] || install_packages $(<tools/packages.txt) || return 1
    log=build/$preset.log
    if ! (
        set -o pipefail
        { { [[ -f build/$preset/build.ninja && build/$preset/installed -nt CMakePresets.json ]] || cmake --preset "$preset"; } &&
            cmake --build "build/$preset" ${JOBS:+-j "$JOBS"} ${1:+--target "$@"}; } 2>&1 | tell_progress >"$log"
    ); then
        grep -E -A12 'error|Error|FAILED' "$log" | head -80 >&2
        echo "The build failed; all of its output is in $log." >&2
        return 1
    fi
    touch "build/$preset/installed"
}
