#!/bin/sh
# What happens to the saved world is told on the screen of the real game. usage: saved_world.sh GAME
set -e
data=$(mktemp -d)
trap 'rm -rf "$data"' EXIT
export XDG_CONFIG_HOME="$data"  # not the player's own settings
game="$1 --offscreen --skip-guide --data $data --script -"
enter='until lan1.png\ntap lan1.png\nuntil 礼包商店\n'

printf "$enter" | $game
printf 'until 游戏已经在运行了\ntap 退出\n' | flock "$data/world.db.lock" $game --new-game
printf "$enter" | $game
dd if=/dev/zero of="$data/world.db" bs=4096 seek=1 count=1 conv=notrunc status=none
printf "until 已从备份恢复到\nuntil world-damaged-\ntap 确定\n$enter" | $game
rm "$data/world.db"
printf 'until 存档不见了\nuntil 已从备份恢复到\n' | $game
printf 'until world-old-\n' | $game --new-game
