#!/bin/sh
# Installs the Debian packages that are missing of tools/packages.txt, and of the lists given. Quick when none is.
set -e
cd "$(dirname "$(readlink -f "$0")")/.."

missing() {
    # With the names that a package stands in for: Debian's libjpeg62-turbo-dev is libjpeg-dev, too.
    have=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}, ${Provides}\n' 2>/dev/null |
        sed -n 's/^[hi]i //p' | sed 's/ ([^)]*)//g; s/, /\n/g')
    # Releases after Debian 13 have a newer Clang in place of ours, and its idea of our format is another.
    newer=
    echo "$have" | grep -qx clang-19 || [ -n "$(apt-cache madison clang-19 2>/dev/null)" ] || newer='s/clang-format-19//; s/-19//g;'
    {
        grep -hv '^#' tools/packages.txt "$@" | sed "$newer s/ /\n/g"
        # Clang looks for C++'s library beside the newest GCC, and a driver may have brought one for C alone.
        echo "$have" | sed -n 's/^libgcc-\([0-9]*\)-dev$/libstdc++-\1-dev/p' | sort -V | tail -n 1
    } | grep -vxF "$have"
}
[ -n "$(missing "$@")" ] || exit 0
if ! command -v apt-get >/dev/null; then
    echo "There is no apt-get here. What has to be installed stands in:" tools/packages.txt "$@"
    exit 0
fi

echo "Installing what is missing of" tools/packages.txt "$@"
echo "If another program installs or updates something now, this waits for it, up to 10 minutes."
root=
[ "$(id -u)" = 0 ] || root=sudo
$root true && {
    $root apt-get update -qq  # may fail: a broken source needn't be one of ours
    # A new machine updates itself in its first minutes, and apt-get would fail at once instead of waiting for that.
    $root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends \
        -o DPkg::Lock::Timeout=600 $(missing "$@") >/dev/null
} || {
    echo "That failed. Run this as root, and start again:"
    echo "apt-get install --no-install-recommends" $(missing "$@")
    exit 1
}
