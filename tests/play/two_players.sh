#!/bin/sh
# Two games that share a server know each other by name. usage: two_players.sh GAME SERVER ASSETS
set -e
data=$(mktemp -d)
cd "$data"
export XDG_CONFIG_HOME="$data"  # not the player's own settings
trap 'kill $server $anna $bert 2> "$data/kill" || true; wait || true; rm -rf "$data"' EXIT
# At noon: for half an hour after midnight the alliances take nobody.
"$2" --assets "$3" --world "$data/together.db" --date 2027-01-06T12:00 --skip-guide --begin-as rich,ranked \
  --gate-port 0 --login-port 0 --game-port 0 > "$data/url" &
server=$!
while ! [ -s "$data/url" ]; do sleep 0.1; done
game="$1 --offscreen --gate $(cat "$data/url") --script -"
enter='until lan1.png 30000
tap lan1.png'
greet='see PublicNotice
tap close_up.png
see BuyGiftPanel
tap close_up.png
see WelfareMainPanel
tap close_up.png
see ChinaMap
tap 廊坊
see SceneStation
tap btn_ico_chat_up.png
see ChatPanel
tap 关闭弹幕
tap 说点什么吧
type 大家好\n
tap 发送'
names='until 安娜 30000
until 伯特 30000
wait 1000'

# The server has known him without a name.
printf '%s\nuntil 最新公告 30000\n' "$enter" | $game --user bert --data "$data/bert"

$game --user bert --name 伯特 --data "$data/bert" > "$data/log" 2>&1 << END &
$enter
$greet
until 伯特（1001）
until 安娜（1002） 60000
tap close_up.png
see SceneStation
until 安娜的联盟“双城”成立了 60000
until 邀请你加入 60000
tap 同意 beside 拒绝
until 你已加入联盟
tap 确定
tap btn_ico_union.png
see AllianceDetailPanel
tap 成员
see AllianceDetailPanel-members
$names
tree bert.members
tap close_up.png
see SceneStation
tap btn_ico_rankinglist.png
see ToplistPanel
$names
tree bert.ranking
END
bert=$!

$game --user anna --name 安娜 --data "$data/anna" << END &
$enter
$greet
until 安娜（1002）
until 伯特（1001） 60000
tap close_up.png
see SceneStation
tap btn_ico_union.png
see AllianceListUI
tap 创建联盟
see AllianceCreatePanel
tap 最多10个字
type 双城\n
tap 创建
tap 是
until 联盟创建成功
tap 确定
until 安娜的联盟“双城”成立了 30000
see AllianceDetailPanel
tap 管理
tap 输入玩家ID
type 1001\n
tap 邀请
until 邀请已发送
tap 确定
tap 信息
until 2/10 60000
tap 成员
see AllianceDetailPanel-members
$names
tree anna.members
tap close_up.png
see SceneStation
tap btn_ico_rankinglist.png
see ToplistPanel
$names
tree anna.ranking
END
anna=$!
wait $anna && wait $bert || { cat "$data/log"; exit 1; }
for list in anna.members anna.ranking bert.members bert.ranking; do
  grep -q '"text":"安娜"' $list && grep -q '"text":"伯特"' $list || { echo "A name is missing: $list"; cat $list; exit 1; }
done
