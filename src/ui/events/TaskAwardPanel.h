// What the task event brings, for one's own result and for one's rank.
#pragma once

#include "text/TaskAwardPanel.h"
#include "ui/main/PictureBook.h"

class TaskAwardPanel : public PictureBook {
    void build() override {
        PictureBook::build();
        tabs({{{255, 481}, texts::TaskAwardPanel::tabOwn()}, {{349, 481}, texts::TaskAwardPanel::tabRank()}},
             [this](int tab) {
                 byRank_ = tab == 1;
                 turnTo(0);
             });
    }
    Book book() const override {
        const std::string kind = byRank_ ? "pic/lianyunaward_toplist" : "pic/lianyunaward_self";
        return {.title = texts::TaskAwardPanel::title(),
                .pictures = {kind + "_1.png", kind + "_2.png"},
                .at = {480, 268},
                .style = {.innerAt = {480, 268}, .innerSize = {576, 391}}};
    }

    bool byRank_ = false;
};
