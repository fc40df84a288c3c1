# What ./run, ./test and bench/run share. They read it from the project's folder.

say() { printf '%s\n' "$*" >&2; }
fail() { say "$*"; exit 1; }

# Root and containers have no session that would give the programs a folder for their sockets. It is the same at each
# start, so that a later one finds the running client. Qt makes it, and takes it only if it is this user's alone.
export XDG_RUNTIME_DIR=${XDG_RUNTIME_DIR:-${TMPDIR:-/tmp}/runtime-$(id -u)}

# install_packages running|testing
install_packages() {
    local wanted missing as_root=()
    if ! command -v dpkg-query >/dev/null; then
        say "This isn't Debian, so nothing is installed. tools/packages.txt lists what Velora needs."
        return
    fi

    wanted=$(awk -v purpose="$1" '/^# Testing/ && purpose != "testing" { exit } /^[a-z]/' tools/packages.txt)
    # shellcheck disable=SC2086
    missing=$(comm -23 <(sort <<<"$wanted") <(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $wanted 2>/dev/null |
        awk '$1 == "installed" { print $2 }' | sort) | xargs)
    [ -n "$missing" ] || return 0

    say "Installing: $missing"
    if [ "$(id -u)" != 0 ]; then
        command -v sudo >/dev/null || fail "There is no sudo here. As root, run: apt-get install $missing"
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get update -q || say "The package lists could not be refreshed; trying the old ones."
    # shellcheck disable=SC2086
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends $missing ||
        fail "The packages could not be installed. Velora is made for Debian 12."
}

# A compiler needs up to 1 GB, so small machines run fewer of them.
job_count() {
    awk -v cores="$(nproc)" '/^MemTotal/ { gb = int($2 / 1e6); print (gb < 1 ? 1 : gb < cores ? gb : cores) }' /proc/meminfo
}

# A build names its folder in full, so it is of no use once that has been moved or renamed.
drop_moved_build() {
    local cache=build/$1/CMakeCache.txt
    [ ! -f "$cache" ] || [ "$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$cache")" -ef . ] || rm -rf "build/$1"
}

# build preset [targets...]
build() {
    local preset=$1
    shift
    mkdir -p build && [ -w build ] || fail "Velora isn't built yet, and you can't write to $PWD."
    (
        flock 9 # Two starts at once must not build over each other.
        drop_moved_build "$preset"
        if [ ! -f "build/$preset/build.ninja" ]; then
            say "Preparing the first build. It takes a few minutes; later ones take seconds."
            cmake --preset "$preset" --log-level=WARNING >"build/$preset.log" 2>&1 || { cat "build/$preset.log" >&2; exit 1; }
        fi
        ninja -C "build/$preset" -j "${VELORA_JOBS:-$(job_count)}" "$@" >&2
    ) 9>"build/$preset.lock" || fail "The build failed."
}
