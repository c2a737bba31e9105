#!/bin/sh
# The set-up installs what is missing on other systems than this one; fakes stand for their tools.
# usage: set_up.sh CHECKOUT
set -e
checkout=$1
place=$(mktemp -d)
trap 'rm -rf "$place"' EXIT
cd "$place"

fake() {
    printf '#!/bin/sh\ncd "%s"\n%s\n' "$place" "$2" >"$1"
    chmod +x "$1"
}
fake id 'echo 1000'
fake sudo '[ "$sudo" != refuses ] && exec "$@"'
fake dpkg-query 'cat installed'
fake apt-cache 'echo "$clang"'
fake apt-get 'case $1 in update) exit 100 ;; *) echo "$*," >installs ;; esac'  # always with a broken source
PATH=$place:$PATH

# sets_up STATUS PATTERN: how the set-up ends, and what it then says and installs.
sets_up() {
    status=0
    : >installs
    "$checkout/tools/setup.sh" tools/packages-check.txt >log 2>&1 || status=$?
    said=$(cat log installs | tr '\n' ' ')
    [ $status = "$1" ] && echo "$said" | grep -qxE "$2" || { echo "Not $1 and \"$2\", but $status and \"$said\""; exit 1; }
}
export sudo= clang="clang-19 | 1:19"
sets_up 0 '.* clang-19 cmake .* libclang-rt-19-dev clang-format-19 .*'
clang= sets_up 0 '.* clang cmake .* libclang-rt-dev .*default-jdk.*'

grep -hv '^#' "$checkout"/tools/packages*.txt | sed 's/ /\n/g' | sed 's/^/ii /; s/^ii clang-19/hi clang-19/' >installed
sets_up 0 ''
sed -i 's/^ii libjpeg-dev$/ii libjpeg62-turbo-dev, libjpeg-dev (= 1:2.1), other/' installed  # which stands in for it
sets_up 0 ''
printf 'ii %s\n' libgcc-9-dev libstdc++-9-dev libgcc-14-dev >>installed  # a newer GCC, but for C alone
sets_up 0 '.*install .* libstdc\+\+-14-dev, '
echo 'ii libstdc++-14-dev' >>installed
sets_up 0 ''
sed -i /cmake/d installed
sets_up 0 '.*install .* cmake, '
sudo=refuses sets_up 1 '.*apt-get install --no-install-recommends cmake '
