#!/usr/bin/env bash
# Builds an Android app that shows the page in SITE over the whole screen, with Debian 12's packages alone.
#     build.sh SITE FILE.apk VERSION TOOLS     what is fetched stays in the folder TOOLS for the next time
# KEYSTORE and KEY_PASSWORD name the maintainer's key; without them a key for trials is made.
set -euo pipefail
here=$(cd "$(dirname "$0")" && pwd)
site=$(realpath "$1") apk=$(realpath -m "$2") version=$3
tools=$(mkdir -p "$4" && cd "$4" && pwd)
"$here/tools.sh" "$tools"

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
