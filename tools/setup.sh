#!/bin/sh
# Installs the Debian packages that are missing of tools/packages.txt, and of the lists given. Quick when none is.
set -e
cd "$(dirname "$0")/.."

wanted=$(grep -hv '^#' tools/packages.txt "$@")
have=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' $wanted 2>/dev/null | sed -n 's/^ii //p')
missing=
for package in $wanted; do
    echo "$have" | grep -qx "$package" || missing="$missing $package"
done
[ -n "$missing" ] || exit 0
if ! command -v apt-get >/dev/null; then
    echo "There is no apt-get here. What has to be installed stands in:" tools/packages.txt "$@"
    exit 0
fi

echo "Installing$missing"
root=
[ "$(id -u)" = 0 ] || root=sudo
$root apt-get update -qq
$root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
