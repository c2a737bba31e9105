#include "ui/chat/ChatPanel.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "foundation/Errors.h"
#include "foundation/Func.h"
#include "text/ChatLstElem.h"
#include "text/ChatPanel.h"

namespace {

constexpr Vec2 kCorner{130, 0};  // of the background
constexpr Size kCard{610, 65};
constexpr float kGap = 5;

namespace text = texts::ChatPanel;

std::string face(int emoticon) { return "emj_" + Func::Fmt0(emoticon, 2) + ".png"; }

/// The server counts in 16 bits, below zero as well.
int speakers() { return static_cast<int16_t>(hub().info.Speaker); }

/// Closes at a touch beside it.
class EmojPanel : public Node, Board {
 public:
    explicit EmojPanel(std::function<void(const std::string& code)> choose)
        : Board(static_cast<Node*>(this)) {
        setSize({kColumns * kCell, kRows * kCell});
        setTouchMode(TouchMode::OneOnly);
        panel({size().w / 2, size().h / 2}, "background_bg.png", {size().w + 16, size().h + 16}, {}, 0);
        for (int i = 0; i < ChatPanel::kEmoticons; ++i) {
            const Vec2 at{(i % kColumns + 0.5f) * kCell, (kRows - i / kColumns - 0.5f) * kCell};
            button(at, make<MyButton>(face(i + 1), "", "", [=] { choose(":" + Func::Fmt0(i + 1, 2)); }));
        }
    }
    bool touchBegan(const Touch& touch) override {
        if (!contains(touch.location)) setVisible(false);
        return true;
    }

 private:
    static constexpr int kColumns = 6, kRows = 5;
    static constexpr float kCell = 45;
};

}  // namespace

std::vector<ChatPiece> chatPieces(std::string_view text) {
    std::vector<ChatPiece> pieces;
    size_t from = 0;
    for (size_t colon = text.find(':'); colon != text.npos && colon + 2 < text.size();
         colon = text.find(':', colon + 3)) {
        const std::string code(text.substr(colon + 1, 2));
        const bool ascii =
            std::ranges::all_of(code, [](char c) { return static_cast<unsigned char>(c) < 128; });
        const int emoticon = ascii ? std::atoi(code.c_str()) : 0;  // ":5x" is known, too
        if (emoticon < 1 || emoticon > ChatPanel::kEmoticons) continue;
        if (colon > from) pieces.push_back({std::string(text.substr(from, colon - from))});
        pieces.push_back({{}, emoticon});
        from = colon + 3;
    }
    if (from < text.size()) pieces.push_back({std::string(text.substr(from))});
    return pieces;
}

Node* ChatPanel::richLabel(std::string text, float fontSize, Color color) {
    std::ranges::replace_if(
        text, [](char c) { return static_cast<unsigned char>(c) < ' '; }, ' ');  // one line
    auto* rich = make<Node>();
    Board on(rich);
    float x = 0;
    for (const ChatPiece& piece : chatPieces(text)) {
        Node* part;
        if (piece.emoticon) part = on.picture({x, 0}, face(piece.emoticon), {.fit = {fontSize, fontSize}});
        else part = on.label({x, 0}, piece.text, {.size = fontSize, .color = color});
        part->setAnchor({0, 0.5f});
        x = std::floor(x + part->size().w * part->scaleX());
    }
    rich->setSize({x, fontSize});
    return rich;
}

class ChatPanel::ChatLstElem : public Node, Board {
 public:
    explicit ChatLstElem(const Line& said) : Board(static_cast<Node*>(this)) {
        constexpr float kText = 72, kWidth = kCard.w - kText - 12;
        panel({kCard.w / 2, kCard.h / 2}, "chatcard.png", kCard);
        auto* name = line({kText, 46}, "", kWidth, {.size = 22});
        auto* text = put(richLabel(said.text, 22, kInk), {kText, 19}, 10);
        text->setScale(std::min(1.f, kWidth / std::max(text->size().w, 1.f)));

        const int sender = said.sender;
        head({36, 33}, sender);
        lookUpPlayer(sender, weakly(name, [=](const std::string& player, int) {
                         name->SetString(texts::ChatLstElem::nameAndId(player, sender));
                     }));
        auto* area = make<Node>();
        area->setSize({60, 60});
        button({36, 33},
               make<MyButton>(area, nullptr, nullptr,
                              [sender] {
                                  ui::copy(std::to_string(sender), texts::ChatLstElem::idCopied());
                                  SoundFactory::OnBtnClick();
                              }),
               30);
    }
};

void ChatPanel::OnShow() {
    if (IsShow()) return;
    GameDialog::OnShow();
    tabs_->choose(ChatData::TAG_WORLD);
}

void ChatPanel::build() {
    frame(text::title(), {.background = "pic/chat.png",
                          .inner = "",
                          .at = {480, 311},
                          .closeAt = kCorner + Vec2{669, 608},
                          .titleAt = {480, 603}});
    Board on = page();
    on.node()->setPosition(kCorner);
    tabs_ = on.tabs({{{95, 580}, text::world()}, {{196, 580}, text::alliance()}}, [this](int) {
        emoticons_->setVisible(false);
        refresh();
        list_->setOffset(0);
    });
    list_ = on.put(make<TableView>(Size{kCard.w, 400},
                                   TableView::Source{
                                       .count = [this] { return static_cast<int>(lines_.size()); },
                                       .rowSize = [](int) { return Size{kCard.w, kCard.h + kGap}; },
                                       .row = [this](int row, Node*) -> Node* {
                                           return make<ChatLstElem>(lines_[static_cast<size_t>(row)]);
                                       },
                                   }),
                   {45, 140});
    none_ = on.label({350, 400}, text::none());  // above the emoticons

    Board row = on.page();
    speakers_ = row.node();
    row.picture({60, 110}, "horn.png", {.scale = 0.68f});
    speakerCount_ = row.line({90, 108}, text::noSpeakers(), 76, {.size = 22});
    row.button({216, 108}, Look::Blue, text::buy(),
               [] {
                   const auto buy = [](int count) { return [count] { hub().reqBuySpeaker(count); }; };
                   ui::box().YesOrNo(text::askBuySpeakers(), buy(1), buy(10),
                                     {.yes = text::buyOne(), .no = text::buyTen(), .closeIsNo = false});
               },
               {.scale = 0.71f});
    barrage_ = row.checkBox({341, 108}, text::hideTicker(), false, {});

    input_ = on.input({237, 60}, {.placeholder = text::inputHint(),
                                  .fontSize = 20,
                                  .background = "shurukuang.jpg",
                                  .box = {400, 40},
                                  .charLimit = 20,
                                  .widthLimit = 400,
                                  .allowed = MyInput::Spec::Name});
    on.button({480, 60}, "emj", "", [this] { emoticons_->setVisible(true); });
    on.button({580, 60}, Look::Blue, text::send(), [this] { onClickSend(); });
    emoticons_ =
        put(make<EmojPanel>([this](const std::string& code) { onChooseEmotion(code); }), {522, 143}, 70);
    emoticons_->setVisible(false);
    refreshOn({Change::Chat, Change::Player});
}

void ChatPanel::refresh() {
    speakers_->setVisible(tabs_->current() == ChatData::TAG_WORLD);
    speakerCount_->SetString(text::speakers(speakers()));
    std::vector<Line> lines;
    for (const CGChatNotice& notice : hub().chat.getChatData(tabs_->current()))
        lines.push_back({notice.Sender, notice.Content});
    none_->setVisible(lines.empty());
    if (lines == lines_) return;  // somebody who reads older ones stays there
    lines_ = std::move(lines);
    list_->reload();
    list_->setOffset(0);
}

void ChatPanel::onChooseEmotion(const std::string& code) {
    input_->setContentStr(input_->GetContentStr() + code);
}

void ChatPanel::onClickSend() {
    const std::string line = input_->GetContentStr();
    if (line.empty() || line == input_->GetDefaultText()) return ui::notice(text::writeFirst());
    if (tabs_->current() == ChatData::TAG_WORLD && speakers() <= 0) return hub().ShowError(Error::speaker);
    if (hub().pending<CGSendChatReq>()) return;
    hub().reqSendChat(tabs_->current(), line);
    if (hub().pending<CGSendChatReq>()) input_->Reset();  // it is on its way
}
