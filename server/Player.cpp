#include "server/Player.h"

void Player::addGold(const BigNum& change) {
    info().Gold += change;
    push(CGGoldChangeNotice{.Gold = change});
}

void Player::addToken(int change) {
    info().Token += change;
    push(CGTokenChangeNotice{.Token = change});
}

void Player::addGems(int change) {
    info().Rmb += change;
    push(CGGemChangeNotice{.Gems = change});
}

void Player::addCrystal(int change) {
    info().Crystal += change;
    push(CGRmbChangeNotice{.Crystal = change});
}

void Player::addExp(const BigNum& change) {
    info().Exp += change;
    push(CGExpChangeNotice{.ExpModify = change, .Exp = info().Exp});
}
