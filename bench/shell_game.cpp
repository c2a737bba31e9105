// Walks the real game with its built-in server, and exits with 1 when a target is missed.
//
//   bench_shell_game [drawing] [rounds] [tour] [twice] [CHAPTER...]    without a word: all
//
// drawing  the map at rest, also under a dialog, costs at most 1.5 times the station, drawn in software
// rounds   every view and every dialog of panels.def, twice: the second round ends within 5 % of the first
// tour     the chapters of tests/tour, each in a game just started
// twice    all chapters in one process, and all again: the second tour ends within 5 % of the first
//
// In the last three, the game's own memory (anonymous pages) stays within 200 MB, and no frame of a view's or
// a dialog's first opening takes more than 30 ms of the main thread (all but the drawing that a graphics chip
// does). BENCH_PICTURES=FOLDER keeps the pictures of the walks, BENCH_HEIGHT=1080 walks in a larger window.
#include <GLES2/gl2.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iterator>
#include <map>
#include <set>
#include <sstream>

#include "apps/desktop/BuiltInServer.h"
#include "bench/Targets.h"
#include "engine/Director.h"
#include "engine/Files.h"
#include "engine/Render.h"
#include "engine/Script.h"
#include "host/Host.h"
#include "player/GamePlayer.h"
#include "player/Panels.h"
#include "scenes/ChinaMap.h"
#include "scenes/GameSceneLayer.h"
#include "shell/Start.h"
#include "tests/player/AnyOpening.h"
#include "widgets/MyMsgBox.h"
#include "widgets/Ui.h"

namespace {

namespace fs = std::filesystem;

constexpr double kOpeningMs = 30, kMemoryMb = 200, kGrowth = 1.05, kDrawingRatio = 1.5;
constexpr int kTries = 3;  // a busy machine only ever makes a frame longer
const std::vector<AnyOpening> kDialogs = openings(AllPanels{});
constexpr char kRich[] = "--skip-guide --begin-as rich,leader,fullzone --date 2027-01-06T12:00";

using Figures = std::map<std::string, double>;
struct Results {
    Figures opening, memory, other;
} results;

void raise(double& most, double value) { most = std::max(most, value); }

double cpuMs(clockid_t of = CLOCK_THREAD_CPUTIME_ID) {
    timespec t{};
    clock_gettime(of, &t);
    return double(t.tv_sec) * 1e3 + double(t.tv_nsec) / 1e6;
}

double ownMb() {
    double all = 0, resident = 0, ofFiles = 0;
    std::ifstream("/proc/self/statm") >> all >> resident >> ofFiles;
    return (resident - ofFiles) * double(getpagesize()) / 1e6;
}

// ---- in the game's process

/// Is drawn last, so that from one drawing to the next lies a whole frame, from the touch to the last glyph.
class Probe : public Node {
 public:
    Probe() {
        director::scene()->add(this, 1 << 30);
        scheduleUpdate();
    }
    void restart() { last_ = cpuMs(); }
    void stopTiming() { framesLeft_ = 0; }
    void opens(const std::string& name) {
        if (!results.opening.try_emplace(name).second) return;
        opening_ = name;
        framesLeft_ = kOpeningFrames;
    }
    void noteMemory(const std::string& where) { raise(results.memory[where], std::exchange(mostMb_, 0)); }

 private:
    static constexpr int kOpeningFrames = 25;  // it has flown in, and shows the server's answer

    void update(float) override {
        stepped_ = true;
        touchUp();
    }
    void draw(DrawList&) override {
        if (!std::exchange(stepped_, false)) return;  // for a picture
        const double ms = cpuMs() - last_;
        for (const AnyOpening& dialog : kDialogs)
            if (panels().isShown(dialog.name)) opens(std::string(dialog.name));
        if (framesLeft_-- > 0) raise(results.opening[opening_], ms);
        raise(mostMb_, ownMb());
        restart();
    }

    double last_ = cpuMs(), mostMb_ = 0;
    std::string opening_;
    int framesLeft_ = 0;
    bool stepped_ = false;
};
Probe* probe = nullptr;

void play(const std::string& lines) {
    std::istringstream all(lines);
    for (std::string line; std::getline(all, line);) {
        if (line.empty() || line[0] == '#') continue;
        std::istringstream command(line);
        if (!script::play(command)) _exit(1);
        if (probe) probe->restart();  // taking a picture is no part of the next frame
        if (!probe || !line.starts_with("see ")) continue;
        probe->stopTiming();
        probe->noteMemory(line.substr(4));
    }
}

void start(const std::string& options) {
    std::istringstream line("bench --seed 1 --silent " + options);
    std::vector<std::string> words{std::istream_iterator<std::string>(line), {}};
    std::vector<char*> pointers;
    for (std::string& word : words) pointers.push_back(word.data());
    Settings settings;
    director::resetScene();
    host = {};
    files::clearSearchPaths();
    files::setWritablePath(fs::current_path().string() + "/");
    files::addSearchPath(ASSETS);
    const char* height = getenv("BENCH_HEIGHT");
    const int h = height ? std::atoi(height) : 640;
    const WindowOptions window{.title = "bench", .width = 1386 * h / 640, .height = h, .offscreen = true};
    if (settings.readCommandLine(int(pointers.size()), pointers.data()) ||
        !(render::isOpen() || director::openWindow(window)) || !startGame(settings, startBuiltInServer))
        _exit(1);
}

void closeDialogs() {
    for (int i = 0; i < 10 && ui::box().GetShow(); ++i) ui::box().closeTop();
    for (bool any = true; std::exchange(any, false);)
        for (const AnyOpening& dialog : kDialogs)
            if (panels().isShown(dialog.name)) panels().close(dialog.name), any = true;
}

GameSceneLayer& logIn() {
    play("until lan1.png\ntap lan1.png\nsee PublicNotice");
    closeDialogs();
    play("see ChinaMap");
    return static_cast<GameSceneLayer&>(views());
}

/// Of all threads, for a frame that is drawn whether or not anything has changed.
double drawnMs() {
    double least = 1e9;
    for (int i = 0; i < 5; ++i) {
        const double before = cpuMs(CLOCK_PROCESS_CPUTIME_ID);
        render::invalidate();
        render::frame(director::scene());
        glFinish();
        least = std::min(least, cpuMs(CLOCK_PROCESS_CPUTIME_ID) - before);
    }
    return least;
}

/// False for one that wants more than a train to be about.
bool openDialog(const AnyOpening& dialog) {
    for (const int number : {0, (*hub().railway.trains().begin()).id()})
        if (!panels().isShown(dialog.name)) dialog.open({[=] { return number; }});
    return panels().isShown(dialog.name);
}

void drawViews() {
    start(kRich);
    GameSceneLayer& scenes = logIn();
    const auto measure = [](const std::string& name, const std::string& first) {
        play(first);
        const double ms = drawnMs();
        double& least = results.other.try_emplace(name, ms).first->second;
        least = std::min(least, ms);
    };
    for (int i = 0; i < kTries; ++i) {
        hub().EnterStation();
        measure("station", "see SceneStation");
        scenes.showMap();
        scenes.GetMapLayer()->OnZoom(MapGeometry::kMinScale);
        measure("map from afar", "see ChinaMap-far");
        scenes.GetMapLayer()->OnZoom(1);
        measure("map", "see ChinaMap");
        for (const AnyOpening& dialog : kDialogs) {
            if (openDialog(dialog)) measure("map under " + std::string(dialog.name), "wait 750");
            closeDialogs();
        }
    }
}

void walkRound(GameSceneLayer& scenes) {
    ChinaMap& map = *scenes.GetMapLayer();
    const auto& stations = StaticMgr::GetStationVec()->m_vec;
    for (const float scale : {MapGeometry::kMinScale, 0.5f, 1.f})
        for (size_t i = 0; i < stations.size(); i += stations.size() / 8) {
            map.OnZoom(scale);
            map.FocusToStation(stations[i]->id);
            play("see ChinaMap");
        }
    const int train = (*hub().railway.trains().begin()).id();
    for (const AnyOpening& dialog : kDialogs) {
        probe->restart();
        openDialog(dialog);
        play("wait 750");
        probe->stopTiming();
        probe->noteMemory(std::string(dialog.name));
        closeDialogs();
    }
    const auto walkTo = [](const std::string& view, const std::function<void()>& enter) {
        probe->restart();
        probe->opens(view);
        enter();
        play("wait 1000");
        closeDialogs();
        play("see " + view);
    };
    walkTo("SceneStation", [] { hub().EnterStation(); });
    walkTo("RunScene", [&] { scenes.showRunning(train); });
    walkTo("ZoneScene", [&] { scenes.ShowZone(); });
    walkTo("ChinaMap", [&] { scenes.showMap(); });
}

void walkRounds() {
    start(kRich);
    probe = make<Probe>();
    GameSceneLayer& scenes = logIn();
    for (const char* round : {"first", "second"}) {
        walkRound(scenes);
        results.other[round] = ownMb();
    }
}

std::set<fs::path> chapters() { return {fs::directory_iterator(CHAPTERS), {}}; }

/// A line "#! options" begins a game.
std::vector<std::function<void()>> gamesOf(const fs::path& chapter) {
    std::vector<std::pair<std::string, std::string>> parts;
    std::ifstream in(chapter);
    for (std::string line; std::getline(in, line);)
        if (line.starts_with("#!")) parts.emplace_back(line.substr(2), "");
        else if (!parts.empty()) parts.back().second += line + '\n';
    std::vector<std::function<void()>> games;
    for (const auto& part : parts)
        games.push_back([part] {
            start(part.first);
            probe = make<Probe>();
            play(part.second);
        });
    return games;
}

void walkTourTwice() {
    const fs::path home = fs::current_path();
    for (const char* round : {"first", "second"}) {
        for (const fs::path& chapter : chapters()) {
            const fs::path world = home / round / chapter.stem();
            fs::create_directories(world);
            fs::current_path(world);
            for (const auto& game : gamesOf(chapter)) game();
        }
        results.other[round] = ownMb();
    }
}

// ---- outside it

/// A process of its own, so that nothing is warm; what it measured joins `into`.
void inNewGame(const fs::path& folder, const std::function<void()>& walk, Results& into) {
    const fs::path file = folder / "figures";
    std::fflush(stdout);
    if (fork() == 0) {
        fs::current_path(folder);
        walk();
        std::ofstream out(file);
        for (const Figures* figures : {&results.opening, &results.memory, &results.other}) {
            out << figures->size() << '\n';
            for (const auto& [name, value] : *figures) out << std::quoted(name) << value << '\n';
        }
        _exit(!out.flush());
    }
    if (int status = 1; wait(&status), status != 0) {
        std::puts("MISSED: the game did not get to the end of a walk");
        missed = true;
        return;
    }
    std::ifstream in(file);
    for (Figures* figures : {&into.opening, &into.memory, &into.other}) {
        std::string name;
        double count = 0, value = 0;
        for (in >> count; count-- > 0 && in >> std::quoted(name) >> value;) raise((*figures)[name], value);
    }
}

/// The games one after the other in one world; again while a dialog is slow.
Results measure(const std::vector<std::function<void()>>& games) {
    const fs::path folder = fs::temp_directory_path() / ("bench_game_" + std::to_string(getpid()));
    Results best;
    for (int i = 0; i < kTries; ++i) {
        Results now;
        fs::create_directories(folder);
        for (const auto& game : games) inNewGame(folder, game, now);
        if (const char* keep = getenv("BENCH_PICTURES"))
            fs::copy(folder, keep, fs::copy_options::overwrite_existing | fs::copy_options::recursive);
        fs::remove_all(folder);
        for (auto& [name, ms] : now.opening)
            if (best.opening.contains(name)) ms = std::min(ms, best.opening[name]);
        best = now;
        if (std::ranges::none_of(best.opening, [](auto& entry) { return entry.second > kOpeningMs; })) break;
    }
    return best;
}

/// All that miss the target, and the worst five.
void judgeWorst(const char* heading, const Figures& figures, const char* unit, double target) {
    std::vector<std::pair<double, std::string>> sorted;
    for (const auto& [name, value] : figures) sorted.emplace_back(value, name);
    if (sorted.empty()) return;
    std::ranges::sort(sorted, std::greater{});
    std::printf("%s: %zu measured, the middle one %.1f %s\n", heading, sorted.size(),
                sorted[sorted.size() / 2].first, unit);
    for (size_t i = 0; i < sorted.size() && (i < 5 || sorted[i].first > target); ++i)
        judge(sorted[i].second, sorted[i].first, unit, target);
}

}  // namespace

int main(int count, char** words) {
    std::set<std::string> known{"drawing", "rounds", "tour", "twice"};
    for (const fs::path& chapter : chapters()) known.insert(chapter.stem());
    if (!knows(count, words, known)) return 1;
    const std::set<std::string> asked(words + 1, words + count);
    const auto wanted = [&](const std::string& word) { return asked.empty() || asked.contains(word); };
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    setenv("LIBGL_ALWAYS_SOFTWARE", "1", 1);
    setenv("LP_NUM_THREADS", "1", 1);

    if (wanted("drawing")) {
        Figures ms = measure({drawViews}).other;
        const double station = ms["station"];  // 0 after a walk that broke off
        ms.erase("station");
        for (auto& [name, value] : ms) value /= station;
        std::printf("Drawn in software, the station takes %.1f ms\n", station);
        for (const char* name : {"map", "map from afar"})
            if (const auto alone = ms.extract(name)) judge(name, alone.mapped(), "times that", kDrawingRatio);
        judgeWorst("With a dialog", ms, "times that", kDrawingRatio);
    }
    Results worst;
    const auto join = [&](const Results& more) {
        for (const auto& [name, ms] : more.opening) raise(worst.opening[name], ms);
        for (const auto& [name, mb] : more.memory) raise(worst.memory[name], mb);
    };
    for (const auto& [word, walk] : {std::pair{"rounds", &walkRounds}, {"twice", &walkTourTwice}}) {
        if (!wanted(word)) continue;
        Results rounds = measure({walk});
        join(rounds);
        const double first = rounds.other["first"], second = rounds.other["second"];
        std::printf("%s: the first ends at %.1f MB, the second at %.1f MB\n", word, first, second);
        judge("the second", second / first, "times the first", kGrowth);
    }
    for (const fs::path& chapter : chapters())
        if (wanted("tour") || wanted(chapter.stem())) join(measure(gamesOf(chapter)));
    judgeWorst("Own memory at most", worst.memory, "MB", kMemoryMb);
    judgeWorst("The longest frame of a first opening", worst.opening, "ms", kOpeningMs);
    if (wanted("rounds") && wanted("tour"))
        for (const AnyOpening& dialog : kDialogs)
            if (const std::string name(dialog.name); !worst.opening.contains(name))
                missed = true, std::printf("MISSED: %s never opened\n", name.c_str());
    return missed;
}
