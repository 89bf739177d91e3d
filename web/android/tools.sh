#!/usr/bin/env bash
# Makes what builds the Android app, once: tools.sh FOLDER. Debian has no package with android.jar or a dex compiler, but the
# sources of both: the list of all that Android 10 offers to apps, and dx. It ends with 2 where they can't be had now.
set -euo pipefail
here=$(cd "$(dirname "$0")" && pwd)
mkdir -p "$1" && cd "$1"
source "$here/../../tools/install.sh"
install_packages aapt zipalign apksigner android-framework-res dexdump default-jdk-headless dpkg-dev zip python3 || exit 2
[[ ! -f dx.jar || ! -f android.jar || $here/newer.txt -nt android.jar ]] || exit 0

fetch_sources android-platform-tools android-platform-frameworks-base || exit 2
rm -rf new
mkdir new
cd new
tar -xf ../android-platform-tools.tar --strip-components=1 --wildcards '*/dalvik/dx/src/*'
tar -xf ../android-platform-frameworks-base.tar api/current.txt
python3 "$here/android-jar.py" stubs api/current.txt "$here/newer.txt" >/dev/null

# make_jar FILE FOLDER [jar's options…]
make_jar() {
    mkdir classes
    find "$2" -name '*.java' >files
    javac --release 8 -nowarn -proc:none -encoding UTF-8 -d classes @files 2>/dev/null
    jar --create --file "$1" "${@:3}" -C classes .
    rm -r classes
}
make_jar dx.jar dalvik/dx/src --main-class com.android.dx.command.Main
make_jar android.jar stubs
mv dx.jar android.jar ..
cd .. && rm -r new
