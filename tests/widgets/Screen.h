// A screen as the shell makes it: tables, pictures, masks, the shared box and notices.
#pragma once

#include "engine/Files.h"
#include "engine/Texture.h"
#include "staticdata/StaticMgr.h"
#include "tests/engine/Stage.h"
#include "widgets/MyMaskLayer.h"
#include "widgets/MyMenu.h"
#include "widgets/Ui.h"

// Base of the widget tests. The root layer holds what a test adds, and the static helpers find
// nodes by their text and tap them as a player would.
class Screen : public Stage {
 protected:
    static void SetUpTestSuite() {
        // The path comes first, then the reader, as the tables and pictures loaded after them are
        // looked up among the assets.
        files::addSearchPath(ASSETS);
        StaticMgr::setReader(files::read);
        StaticMgr::init();
        for (const char* list : {"ui/rgba8888_001.plist", "ui/rgba4444_002.plist"}) frames::load(list);
    }
    void SetUp() override {
        setScreen(1136, 640);
        director::scene()->add(root = make<Layer>());
        MyMaskLayer::setRoot(root);
        root->add(box = make<MyMsgBox>(), 55);
        root->add(notices = make<HeadUpDisplay>(), 60);
        ui::attach(box, notices);
    }
    void TearDown() override {
        Stage::TearDown();
        // Puts back the 960 by 640 of the design, so that the wide screen doesn't reach later
        // tests.
        setScreen(960, 640);
    }
    /// What shows this text, if a player could see it.
    static Node* find(const std::string& text, Node* in = director::scene()) {
        if (!in->isVisible()) return nullptr;
        // A touchable node is preferred to its children, so a button is found rather than the
        // label in it. Otherwise the children come first.
        if (in->describe().touchable && in->describe().text == text) return in;
        for (const auto& child : in->children())
            if (Node* found = find(text, child)) return found;
        return in->describe().text == text ? in : nullptr;
    }
    static Vec2 middle(const Node* node) {
        return node->localToWorld({node->size().w / 2, node->size().h / 2});
    }
    /// False when nothing shows the text.
    static bool press(const std::string& text) {
        const Node* node = find(text);
        if (node) tap(middle(node));
        // The tap may destroy the node; after it the pointer is only compared with null.
        return node;
    }

    Layer* root = nullptr;
    MyMsgBox* box = nullptr;
    HeadUpDisplay* notices = nullptr;
};
