#!/bin/sh
# Installs the Debian packages of tools/packages.txt that are missing. Quick when there is nothing to do.
set -e
cd "$(dirname "$0")/.."

wanted=$(grep -v '^#' tools/packages.txt)
have=$(dpkg-query -W -f '${db:Status-Abbrev}${Package}\n' $wanted 2>/dev/null | sed -n 's/^ii //p')
missing=
for package in $wanted; do
    echo "$have" | grep -qx "$package" || missing="$missing $package"
done
[ -n "$missing" ] || exit 0

echo "Installing$missing"
root=
[ "$(id -u)" = 0 ] || root=sudo
$root apt-get update -qq
$root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq --no-install-recommends $missing >/dev/null
