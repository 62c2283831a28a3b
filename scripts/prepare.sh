# Functions to install missing packages and to build, for `run`, `test` and other scripts. They source this
# file in the top folder.
# shellcheck shell=bash

stop() {
    printf '%s\n' "$*" >&2
    exit 1
}

# need_space MEGABYTES FOLDER
need_space() {
    local free
    free=$(df --output=avail --block-size=1M "$2" | tail -n 1)
    ((free >= $1)) || stop "The disk is too full. Free another $(($1 - free)) MB for $2 and try again."
}

as_administrator() {
    if ((EUID == 0)); then
        sh -c "$1"
    elif sudo -n true 2>/dev/null || [[ -t 0 && " $(id -nG) " == *" sudo "* ]]; then
        sudo sh -c "$1"
    elif [[ -t 0 ]]; then
        echo "Enter the root password."
        su -c "$1"
    else
        pkexec sh -c "$1"
    fi
}

# install_packages USE...: installs the missing packages for these uses, which the file `dependencies` lists.
install_packages() {
    local missing status=0
    missing=$(awk -v uses=" $* " 'index(uses, " " $1 " ") { print $2 }' dependencies | sort -u)
    # shellcheck disable=SC2016
    missing=$(comm -23 <(echo "$missing") \
        <(xargs dpkg-query -W -f '${Package} ${db:Status-Status}\n' <<<"$missing" 2>/dev/null |
            sed -nE 's/ (installed|triggers-(pending|awaited))$//p' | sort -u))
    [[ $missing ]] || return 0
    missing=${missing//$'\n'/ }

    # shellcheck source=/dev/null
    [[ $(. /etc/os-release && echo "$ID $VERSION_ID") == "debian 12" ]] ||
        stop "Vyn OS needs Debian 12, and this is another system. A virtual machine will do."
    need_space 2000 /usr
    printf 'Installing missing packages:\n%s\n' "$(fold -s -w 100 <<<"$missing")"
    # Set PATH, because su keeps the user's own, which lacks the folders that dpkg needs. Wait for other
    # programs that are downloading packages, such as automatic updates: apt only waits for those that are
    # installing.
    as_administrator "export PATH=/usr/sbin:/usr/bin:/sbin:/bin DEBIAN_FRONTEND=noninteractive
        wait_for_downloads() {
            for second in \$(seq 300); do
                stat -c ':%i ' /var/lib/apt/lists/lock /var/cache/apt/archives/lock 2>/dev/null |
                    grep -qFf - /proc/locks || break
                [ \$second != 1 ] || echo 'Waiting for another program to finish downloading packages…'
                sleep 1
            done
        }
        wait_for_downloads
        apt-get update
        wait_for_downloads
        apt-get install -y --no-install-recommends -o DPkg::Lock::Timeout=300 $missing </dev/null" || status=$?
    case $status in
    0) ;;
    100) stop "The packages couldn’t be installed. Fix the problem above (is there a network?) and try again." ;;
    *) stop "Installing packages needs administrator rights. Ask an administrator to install them." ;;
    esac
}

# build PRESET [TARGET...]
build() {
    local preset=$1 memory
    shift
    # Only one build can run at a time; a second one waits for the lock.
    mkdir -p build
    exec {building}>build/lock
    flock "$building"
    # Configure the build again if the presets have changed or the project's folder has been moved.
    if [[ ! -e build/$preset/build.ninja || CMakePresets.json -nt build/$preset/CMakeCache.txt ]] ||
        ! grep -qxF "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "build/$preset/CMakeCache.txt"; then
        need_space 3000 "$PWD"
        cmake --fresh --preset "$preset"
    fi
    # A compiler needs up to 1 GB, or 1.5 GB with the sanitizers. Limit their number, so that the computer
    # stays usable.
    memory=$(awk -v each="$([[ $preset == test ]] && echo 1500000 || echo 1000000)" \
        '/^MemTotal/ { print int($2 / each) + 1 }' /proc/meminfo)
    export CMAKE_BUILD_PARALLEL_LEVEL=${CMAKE_BUILD_PARALLEL_LEVEL:-$((memory < $(nproc) ? memory : $(nproc)))}
    cmake --build --preset "$preset" ${1:+--target "$@"} {building}>&-
    exec {building}>&-
}
