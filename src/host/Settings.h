// What the program was told: the settings file first, then the command line. The table in Settings.cpp
// names them all; a new setting is a field here and a line there.
#pragma once

#include <string>

struct Settings {
    std::string gate;         // empty: the built-in server
    std::string user, token;  // what the platform's login hands over
    std::string name, channel = "local";
    std::string extensionKey = "local";
    std::string web;        // host of the policy pages; empty: the gate's
    std::string downloads;  // where updates come from when the login server names no place
    std::string filingSite = "https://beian.miit.gov.cn/", forum = "https://example.org/forum";
    std::string filingLine = "本地试玩版本　未公开发行", appFiling = "无", publisher = "铁路爱好者自制";
    std::string developer = "铁路爱好者", application = "万里铁路";
    std::string data, assets;         // folders
    std::string script;               // "-": standard input
    std::string date, seed, beginAs;  // of a run that is to be the same every time
    int width = 1136, height = 640;
    bool ownSize = false;  // the player has named it
    bool offscreen = false, silent = false, askAgreement = false;
    bool newGame = false, skipGuide = false, askRealName = false, logTalk = false;  // of the built-in server

    /// Where the policy pages lie.
    std::string webHost() const;
    /// `data`, or else one in the user's data folder for each gate: servers number players, orders and
    /// updates alike.
    std::string dataPath() const;

    /// Null, or what is wrong with the command line.
    const char* readCommandLine(int count, char** words);
    /// Lines of `name = value`; a missing file is written, with every setting explained.
    void readFile(const std::string& path);

    static std::string help();
    static std::string filePath();  // in the user's configuration folder
};

/// What the game runs with; set at its start.
inline Settings currentSettings;
