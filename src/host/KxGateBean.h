// What the gate said at the start: servers, switches of screens, a few addresses. Dialogs read it.
#pragma once

#include <string>
#include <vector>

struct KxGateSvrsBean {
    std::string name, domain;
    int port = 0;
    std::string status;
    int isProtect = 0;   // 1: under maintenance
    std::string ptDate;  // goes with the notice of it
};

struct KxGateBean {
    std::vector<KxGateSvrsBean> svrs{1};
    int showSafeCode = 0;
    int shenhe = 1;       // 1: no forum button
    int showHB = 1;       // first page of the public notice
    int showShiMing = 1;  // real names are asked for
    int showTourist = 0;
    int showDropAcc = 0;  // the settings' delete-account button
    int showExit = 1;     // the settings' exit button
    int showLottery = 1;
    std::string shimingUrl;
    std::string dUrl;  // this client is too old; here is a newer one
    std::string hbmail;
    std::string gxbUrl;
};

/// The last answer; the gate's client writes it.
inline KxGateBean gateSays;
