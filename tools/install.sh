# Sourced. install_packages PACKAGE… installs those of Debian's packages that are missing.
install_packages() {
    local missing=() package
    for package; do
        [[ $(dpkg-query -W -f '${db:Status-Status}' "$package" 2>/dev/null) == installed ]] || missing+=("$package")
    done
    ((${#missing[@]})) || return 0
    echo "Installing ${missing[*]} …" >&2
    as_root apt-get update -qq &&
        as_root env DEBIAN_FRONTEND=noninteractive apt-get install -o DPkg::Lock::Timeout=600 -y -qq --no-install-recommends "${missing[@]}" >&2
}

as_root() { if ((EUID)); then sudo "$@"; else "$@"; fi; }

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
    [[ $("${own[@]}") ]] || as_root apt-get update -qq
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
