#include "apps/desktop/BuiltInServer.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "foundation/Func.h"
#include "server/LocalServer.h"
#include "shell/PlatformBox.h"
#include "shell/Preloader.h"
#include "staticdata/StaticMgr.h"
#include "text/SavedWorld.h"

namespace {

namespace text = texts::SavedWorld;

std::string wordsFor(const WorldNews& news) {
    static constexpr Phrase<'s'> kByKind[] = {text::inUse,   text::readOnly, text::diskFull,
                                              text::newer,   text::failed,   text::restored,
                                              text::missing, text::lost,     text::replaced};
    static_assert(std::size(kByKind) == WorldNews::Replaced + 1);
    const std::string words = kByKind[news.kind](news.file);
    return news.goesOnFrom ? words + "\n" + text::goesOnFrom(Func::FmtDtDm2(news.goesOnFrom)) : words;
}

class BuiltInServer : public Node {
 public:
    explicit BuiltInServer(const LocalServer::Options& options) : server_(options) {}
    const LocalServer& server() const { return server_; }
    void onEnter() override {
        Node::onEnter();
        scheduleUpdate();
    }
    void update(float) override {
        server_.step();
        showNews();
    }
    /// False: there is none. Without a world, the only way on is out.
    bool showNews() {
        const std::vector<WorldNews> all = server_.takeNews();
        if (all.empty()) return false;
        StaticMgr::init();  // texts and pictures: the game may not have come so far
        Preloader::loadBoxPictures();
        if (box_) box_->removeFromParent();  // a reminder takes its place
        const HostQuestion::Answer answer = server_.ok() ? HostQuestion::Answer{text::ok()}
                                                         : HostQuestion::Answer{text::quit(), director::end};
        for (const WorldNews& news : all) box_ = PlatformBox::show({wordsFor(news), {answer}});
        return true;
    }

 private:
    LocalServer server_;
    Weak<PlatformBox> box_;
};

}  // namespace

std::optional<std::string> startBuiltInServer(const Settings& settings) {
    if (!settings.date.empty() && !Clock::setDate(settings.date)) {
        log("--date can't be " + settings.date + "; it needs a time such as 2027-01-06T12:00.");
        return {};
    }
    const auto seed = static_cast<unsigned>(std::atoi(settings.seed.c_str()));
    if (seed) Func::seedRandom(seed);
    const std::string page = files::fullPath("pages/age.html");
    auto* own = make<BuiltInServer>(LocalServer::Options{.world = files::writablePath() + "world.db",
                                                         .newGame = settings.newGame,
                                                         .passGuide = settings.skipGuide,
                                                         .askRealName = settings.askRealName,
                                                         .pages = page.substr(0, page.rfind('/')),
                                                         .seed = seed,
                                                         .beginAs = settings.beginAs,
                                                         .log = settings.logTalk});
    if (!own->server().ok()) return own->showNews() ? std::optional<std::string>("") : std::nullopt;
    director::scene()->add(own);
    return own->server().gateUrl();
}
