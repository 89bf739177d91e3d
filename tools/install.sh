# Sourced. install_packages PACKAGE… installs those of Debian's packages that are missing.
install_packages() {
    local missing=() package
    for package; do
        [[ $(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null) == installed ]] || missing+=("$package")
    done
    ((${#missing[@]})) || return 0
    if ! as_root true; then
        echo "As root, say:" >&2
        echo "    apt-get update && apt-get install --no-install-recommends ${missing[*]}" >&2
        echo "Then begin again here." >&2
        return 1
    fi
    echo "Installing ${missing[*]} …" >&2
    run_apt update && run_apt install -y --no-install-recommends "${missing[@]}"
}

as_root() {
    if ((!EUID)); then
        "$@"
    else
        command -v sudo >/dev/null && sudo "$@"
    fi
}

# Writes over the line before, for who sits at a terminal: tell FORMAT VALUE…
tell() { [[ ! -t 2 ]] || printf "\r$1\e[K" "${@:2}" >&2; }

# Of the thousand lines that apt writes only the last ones are shown, and only when it fails.
run_apt() {
    local line said percent isDone=
    while
        said=
        while IFS= read -r line; do
            IFS=: read -r _ _ percent _ <<<"$line"
            case $line in
            dlstatus:*) tell 'Fetching packages, %d %% …' "${percent%.*}" ;;
            pmstatus:*) tell 'Installing packages, %d %% …' "${percent%.*}" ;;
            "apt is done") isDone=yes ;;
            *) said+=$line$'\n' ;;
            esac
        done < <(as_root env LC_ALL=C DEBIAN_FRONTEND=noninteractive \
            apt-get -qq -o APT::Status-Fd=1 -o DPkg::Lock::Timeout=600 "$@" 2>&1 && echo "apt is done")
        [[ ! $isDone && $said == *"Could not get lock"* ]] # A new Debian brings itself up to date in its first minutes.
    do
        tell 'Waiting for another installation …'
        sleep 2
    done
    tell ''
    [[ $isDone ]] || { tail -20 <<<"$said" >&2 && return 1; }
}

# fetch_sources NAME… fetches the original archives of Debian's sources into this folder; NAME.tar leads to each that is whole.
fetch_sources() {
    local wanted=() name version count=0
    for name; do
        [[ -e $name.tar ]] || wanted+=("$name")
    done
    ((${#wanted[@]})) || return 0

    mkdir -p apt/{lists,cache/archives}/partial
    local apt=(-qq -o Dir::Etc::SourceList="$PWD/apt/debian.list" -o Dir::Etc::SourceParts=/dev/null
        -o Dir::State::Lists="$PWD/apt/lists" -o Dir::Cache="$PWD/apt/cache" -o APT::Sandbox::User=root)
    # Each machine names its sources elsewhere and in another way: apt itself knows them once it has read its lists.
    local -r own=(apt-get indextargets --format 'deb-src $(REPO_URI) $(RELEASE) $(COMPONENT)' 'Created-By: Packages' 'Origin: Debian')
    [[ $("${own[@]}") ]] || run_apt update
    # Security's folder forgets old sources: it is asked last, and if need be an older version will do.
    "${own[@]}" | awk '!/backports/ && !had[$0]++ { if (/-security/) last = last $0 "\n"; else print } END { printf "%s", last }' >apt/debian.list
    apt-get "${apt[@]}" update

    for name in "${wanted[@]}"; do
        echo "Fetching the source of $name, $((++count)) of ${#wanted[@]} …" >&2
        for version in $(apt-cache "${apt[@]}" showsrc --only-source "$name" | sed -n 's/^Version: //p' | sort -rVu); do
            apt-get "${apt[@]}" source --only-source --download-only --tar-only "$name=$version" >/dev/null 2>&1 || continue
            version=${version#*:}
            ln -sf "${name}_${version%-*}".orig.tar.?z* "$name.tar" && break
        done
        [[ -e $name.tar ]] || { echo "Debian's source of $name cannot be had now." >&2; return 1; }
    done
}
