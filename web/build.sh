# Sourced by run, test and .ci/run after tools/build.sh: builds the app as a page. Its compiler and libraries lie beside
# all checkouts, since they are made once.
kit=${XDG_CACHE_HOME:-$HOME/.cache}/pellavo/web
android=$(dirname "$kit")/android
site=$PWD/build/web/site

has_kit() { [[ $(cat "$kit/ready" 2>/dev/null) == "$(web/kit/version)" ]]; }

# What ./test web needs from elsewhere. Getting it ends with 2 where it can't be had now, which says nothing about the app.
has_web_tools() { has_kit && [[ -f $android/android.jar ]] && command -v chromedriver >/dev/null; }
get_web_tools() {
    web/kit/make "$kit" && web/android/tools.sh "$android" || return
    install_packages chromium chromium-driver || return 2
}

# build_web [TARGET…]; the desktop's program packs the bundles first.
build_web() {
    has_kit || web/kit/make "$kit" || return 1
    mkdir -p build/web
    empty_moved build/web
    [[ build/web/build.ninja -nt $kit/ready ]] || rm -f build/web/{CMakeCache.txt,build.ninja} # Another kit has other libraries.
    local log=build/web.log
    if ! (
        set -o pipefail
        export PKG_CONFIG_LIBDIR=$kit/prefix/lib/pkgconfig
        { { [[ -f build/web/build.ninja ]] || cmake -G Ninja -S . -B build/web -DCMAKE_TOOLCHAIN_FILE="$kit/web.cmake" \
            -DCMAKE_BUILD_TYPE=Release -DCMAKE_CXX_FLAGS_RELEASE=-O2 -DPUBLISHER_KEY_FILE="$PWD/build/release/publisher.pem"; } &&
            cmake --build build/web ${JOBS:+-j "$JOBS"} --target "${@:-pellavo-page}"; } 2>&1 | tell_progress >"$log"
    ); then
        grep -E -A12 'error|Error|FAILED' "$log" | head -80 >&2
        echo "The page could not be built; all of the output is in $log." >&2
        return 1
    fi
    [[ ! -f build/web/bin/pellavo-page.wasm ]] || node web/lay.mjs build/web/bin build/release/bin/bundles server/served "$site"
}

# Plays the page as a phone's browser and as the Android package open it.
test_web() {
    build_web || return 1
    local result=0 part
    mkdir -p build/web/played
    for part in page package; do
        (cd build/web/played && SITE=$site timeout 900 node "$OLDPWD/web/tests/$part.mjs") || result=1
    done
    return $result
}
