// The settings: who the player is, secure pass, sound, leaving, the publisher's policies; and the account
// with its password and its end.
#pragma once

#include "panel/SysSetupPanel.h"
#include "player/GameDialog.h"

class SysSetupPanel : public GameDialogWith<panel::SysSetupPanel> {
 public:
    SysSetupPanel() : GameDialogWith(Entry::Appears) {}
    void open() override;

 private:
    enum Page { Main, Account, Password, Deletion, kPages };  // the first three are asked for by number

    void build() override;
    void refresh() override;
    void buildMain(Board on);
    void buildForms();
    void buildDeletion(Board on);
    void show(Page page);

    void OnSetAccPwd();
    void OnSetPwd();
    void doDropAccount();

    Page page_ = Main;
    std::vector<Board> pages_;
    MyInput *account_ = nullptr, *accountPassword_ = nullptr, *password_ = nullptr, *pass_ = nullptr,
            *phrase_ = nullptr;
};
