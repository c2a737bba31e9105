// The guide through the game. At first it is forced: nothing but its reports reaches the server, and it
// answers requests itself. Later steps come with levels, quests and idle trains.
#pragma once

#include <deque>
#include <map>

#include "data/Railway.h"
#include "net/Handlers.h"

enum {
    GuideType_Force,
    GuideType_Level,
    GuideType_QuestTarget,
    GuideType_QuestComplete,
    GuideType_GetQuest,
    GuideType_FreeTrain
};

/// What the guide needs done; the hub plugs itself in.
class GuideHost {
 public:
    virtual ~GuideHost() = default;
    virtual void showGuide(const StaticGuideBean& step,
                           int focusStation) = 0;  // a station to centre on, or InvalidID
    virtual void hideGuide() = 0;
    virtual void ReqSynGuide(int step) = 0;
    virtual void answer(const AnyMessage& reply) = 0;  // as if the server had sent it
    /// After the last forced step. Its trains go, but not before this call has returned; only then may
    /// the server hear of the step, because it answers with all that the player owns.
    virtual void leaveForceGuide(int lastStep) = 0;
};

class TrainGuide {
 public:
    TrainGuide(Railway& railway, GuideHost& host) : railway_(railway), host_(host) {}

    void Init(const CGGuideNotice& notice);
    /// Sets up the first trains and goods and shows the first step. False when the player's stations don't
    /// fit a province: the guide then counts as passed. One that has begun goes on.
    bool InitForceGuide();
    /// For a player whom it can't lead.
    void skipForceGuide();

    void CheckGuide_LevelUp(int level) { check(GuideType_Level, level); }
    void CheckGuide_LevelUp(int oldLevel, int level);  // with those that were jumped over
    void CheckGuide_QuestComplete(int quest) { check(GuideType_QuestComplete, quest); }
    void CheckGuide_GetQuest(int quest) { check(GuideType_GetQuest, quest); }
    void forgetQuest(int quest);  // what is said of a new one is no longer true
    void CheckGuide_FreeTrain(int level, bool guidePassed);

    /// One out of turn, such as the greeting of a province. It ends with its last page, and nobody hears of
    /// it.
    void ShowStep(int id);
    /// The player did something: ends the current step when that was its purpose.
    void TryDoGuide(int op);
    /// Answers a request in place of the server. False: nobody will answer it.
    bool VirtualNetMessage(int id, const void* record);

    /// The one that a forced step is about, or InvalidID.
    int city() const;
    /// The step on the screen, or null.
    const StaticGuideBean* shown() const { return aside_ ? aside_ : shown_ ? current_ : nullptr; }

 private:
    void check(int type, int value);
    void ShowGuide(const StaticGuideBean* step);
    void showWaiting();
    void endStep();
    bool mustStay() const;
    template <class M>
    void answer(M reply);

    Railway& railway_;
    GuideHost& host_;
    std::map<int, std::map<int, const StaticGuideBean*>>
        steps_;  // by type and id; the forced ones are not kept
    const StaticGuideBean* current_ = nullptr;
    std::deque<const StaticGuideBean*> waiting_;  // due, while another step is shown
    const StaticGuideBean* aside_ = nullptr;      // out of turn
    bool shown_ = false;
    const StaticProvinceBean* province_ = nullptr;
};
