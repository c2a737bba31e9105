#!/bin/sh
# ./play brings up to date and starts what is there, in odd places and states; a tiny game stands for ours.
# usage: odd_checkouts.sh CHECKOUT
set -e
checkout=$1
umask 022  # another user comes here, too
place=$(mktemp -d -p /tmp)
trap 'chmod -R u+w "$place"; rm -rf "$place"' EXIT
cd "$place"
chmod 755 .
export HOME="$place/home" XDG_CACHE_HOME="$place/cache" CCACHE_DISABLE=1
fail() { echo "$1"; cat log; exit 1; }

# plays WORD COMMAND...: the game that starts says this word.
plays() {
    word=$1
    shift
    [ "$("$@" 2>log)" = "$word" ] || fail "This doesn't play \"$word\": $*"
}

game="我的 game's (1) & co"
mkdir "$game"
cp -r "$checkout/play" "$checkout/tools" "$game"
cat >"$game/CMakeLists.txt" <<'END'
cmake_minimum_required(VERSION 3.25)
find_program(CMAKE_CXX_COMPILER NAMES clang++-19 clang++)
project(tiny LANGUAGES CXX)
add_executable(railway main.cpp)
target_precompile_headers(railway PRIVATE word.h)
add_custom_command(OUTPUT railway-server COMMAND sh ${CMAKE_SOURCE_DIR}/server.sh DEPENDS railway USES_TERMINAL)
add_custom_target(server DEPENDS railway-server)
END
echo 'touch railway-server' >"$game/server.sh"
printf '#pragma once\ninline const char* word = "first";\n' >"$game/word.h"
printf '#include "word.h"\n#include <cstdio>\nint main() { std::puts(word); }\n' >"$game/main.cpp"

plays first "$game/play"
cp -a "$game" same  # a disk that is mounted again may give its files other numbers
rm -r "$game"
mv same "$game"
plays first "$game/play"
grep -q 'no work to do' "$game/build/play/build.log" || fail "A second start builds again"

ln -s "$game/play" railway
plays first ./railway

# A package brings a header whose date is older than what was made from the last one.
sed -i s/first/updated/ "$game/word.h"
touch -d 2020-01-01 "$game/word.h"
touch "$game/main.cpp"
plays updated "$game/play"

cp -r "$game" copy
sed -i s/updated/copied/ copy/word.h
plays copied copy/play
mv copy moved
plays copied moved/play

# The system's next release brought another compiler.
sed -i 's|^CMAKE_CXX_COMPILER:.*=|&/gone|' moved/build/play/CMakeCache.txt
plays copied moved/play

# The machine goes down in the middle of a build, before the program is on the disk.
cp moved/server.sh server.sh
echo ': >railway; kill -9 0' >moved/server.sh
sed -i s/copied/whole/ moved/word.h
setsid -w moved/play >log 2>&1 || mv server.sh moved
plays whole moved/play

# An update on a full disk left half a file.
: >moved/build/play/CMakeFiles/rules.ninja
moved/play >log 2>&1 || plays whole moved/play
sed -i '/^CMAKE_GENERATOR:/s/Ninja/Unix Makefiles/' moved/build/play/CMakeCache.txt
rm moved/build/play/build.ninja
plays whole moved/play

# Ctrl-C in the middle of a build, and again while the last one still ends, costs nothing that is built.
mkdir impatient
printf '#!/bin/sh\nkill 0\n' >impatient/sync
chmod +x impatient/sync
mv moved/server.sh server.sh
echo 'kill 0; sleep 9' >moved/server.sh
touch moved/main.cpp moved/build/play/kept
PATH="$place/impatient:$PATH" setsid -w moved/play >log 2>&1 || mv server.sh moved
plays whole moved/play
[ -e moved/build/play/kept ] || fail "Ctrl-C twice has everything built anew"

# Whoever builds is awaited.
flock moved sh -c 'touch builds; sleep 1; sed -i s/whole/awaited/ moved/word.h' &
while ! [ -e builds ]; do sleep 0.1; done
plays awaited moved/play

# Somebody else's: it plays as it is.
sed -i s/awaited/unseen/ moved/word.h
chmod a-w moved/build/play
[ "$(id -u)" != 0 ] || other="setpriv --reuid 65534 --clear-groups"
plays awaited $other moved/play

# Root's turn, with sudo, keeps nobody from building the next update.
if [ "$(id -u)" = 0 ]; then
    chmod u+w moved/build/play
    chown -R 65534 moved
    plays unseen moved/play
    sed -i s/unseen/mine/ moved/word.h
    plays mine $other moved/play
fi
