#!/usr/bin/env bash
# Builds an Android app that shows the page in SITE over the whole screen, with Debian 12's packages alone.
#     build.sh SITE FILE.apk VERSION TOOLS     what is fetched stays in the folder TOOLS for the next time
# KEYSTORE and KEY_PASSWORD name the maintainer's key; without them a key for trials is made.
set -euo pipefail
here=$(cd "$(dirname "$0")" && pwd)
site=$(realpath "$1") apk=$(realpath -m "$2") version=$3
tools=$(mkdir -p "$4" && cd "$4" && pwd)

source "$here/../../tools/install.sh"
install_packages aapt zipalign apksigner android-framework-res dexdump default-jdk-headless dpkg-dev zip python3

# Debian has no package with android.jar or a dex compiler, but the sources of both: the list of all that Android 10
# offers to apps, and dx.
if [[ ! -f $tools/dx.jar || $here/newer.txt -nt $tools/android.jar ]]; then
    apt=$tools/apt
    mkdir -p "$apt"/{parts,lists/partial,cache/archives/partial}
    sed 's/^Types: deb$/Types: deb-src/' /etc/apt/sources.list.d/debian.sources >"$apt/parts/debian.sources"
    source_apt() {
        apt-get -qq -o Dir::Etc::SourceList=/dev/null -o Dir::Etc::SourceParts="$apt/parts" \
            -o Dir::State::Lists="$apt/lists" -o Dir::Cache="$apt/cache" -o APT::Sandbox::User=root "$@"
    }
    cd "$tools"
    if [[ ! -f api/current.txt ]]; then
        source_apt update
        source_apt source --download-only --tar-only android-platform-tools android-platform-frameworks-base
        tar xf android-platform-tools_*.orig.tar.gz --strip-components=1 --wildcards '*/dalvik/dx/src/*'
        tar xf android-platform-frameworks-base_*.orig.tar.xz api/current.txt
    fi
    rm -rf classes stubs
    mkdir classes
    find dalvik/dx/src -name '*.java' >files
    javac --release 8 -nowarn -encoding UTF-8 -d classes @files 2>/dev/null
    jar --create --file dx.jar --main-class com.android.dx.command.Main -C classes .

    rm -rf classes
    mkdir classes
    python3 "$here/android-jar.py" stubs api/current.txt "$here/newer.txt" >/dev/null
    find stubs -name '*.java' >files
    javac --release 8 -nowarn -proc:none -encoding UTF-8 -d classes @files 2>/dev/null
    jar --create --file android.jar -C classes .
    rm -rf classes stubs files
fi

work=$(mktemp -d)
trap 'rm -rf "$work"' EXIT
mkdir -p "$work"/{assets/page,java,classes,res/drawable-nodpi} "$(dirname "$apk")"
# The package packs by itself what pays off.
(cd "$site" && find . -type f ! -name '*.gz' ! -name '*.br' ! -name known.txt ! -name worker.js -print0 |
    xargs -0 cp --parents -t "$work/assets/page")
IFS=. read -r major minor small <<<"$version"
aapt2 compile --dir "$here/res" -o "$work/res.zip"
aapt2 link -I /usr/share/android-framework-res/framework-res.apk --manifest "$here/AndroidManifest.xml" \
    --version-name "$version" --version-code $((major * 10000 + minor * 100 + small)) \
    -A "$work/assets" --java "$work/java" -o "$work/bare.apk" "$work/res.zip"
find "$here/src" "$work/java" -name '*.java' >"$work/files"
javac --release 8 -Xlint:-options -encoding UTF-8 -cp "$tools/android.jar" -d "$work/classes" @"$work/files"
java -jar "$tools/dx.jar" --dex --min-sdk-version=26 --output="$work/classes.dex" "$work/classes"
if dexdump -d "$work/classes.dex" | grep -q invoke-custom; then
    echo 'Android lacks what a lambda calls, and dx does not replace it: write an inner class' >&2
    exit 1
fi
(cd "$work" && zip -q bare.apk classes.dex)
zipalign -f -p 4 "$work/bare.apk" "$work/aligned.apk"

if [[ ! ${KEYSTORE:-} ]]; then
    KEYSTORE=$tools/trial.p12
    export KEY_PASSWORD=trial-trial
    [[ -f $KEYSTORE ]] || keytool -genkeypair -keystore "$KEYSTORE" -storetype PKCS12 -storepass:env KEY_PASSWORD \
        -alias app -keyalg RSA -keysize 4096 -validity 10950 -dname 'CN=Pellavo trial' 2>/dev/null
fi
apksigner sign --ks "$KEYSTORE" --ks-pass env:KEY_PASSWORD --min-sdk-version 26 --out "$apk" "$work/aligned.apk"
rm -f "$apk.idsig"
apksigner verify --min-sdk-version 26 "$apk"
