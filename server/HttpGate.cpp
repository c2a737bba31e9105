#include "server/HttpGate.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "foundation/Func.h"
#include "server/Calendar.h"
#include "server/State.h"

namespace {
constexpr size_t kLongestLine = 8192;
constexpr const char* kJson = "application/json";

/// The start screen and the settings have their own names for the same pages.
constexpr std::pair<const char*, const char*> kPages[] = {
    {"/zcxy/zcxy_xy.jsp", "/agreement.html"}, {"/kxpeluweb/zcxy_xy.jsp", "/agreement.html"},
    {"/zcxy/zcxy_ysl.jsp", "/privacy.html"},  {"/kxpeluweb/zcxy_ys_hb.jsp", "/privacy.html"},
    {"/zcxy/zcxy_et.jsp", "/children.html"},  {"/kxpeluweb/zcxy_et.jsp", "/children.html"},
    {"/zcxy/slts.jsp", "/age.html"}};

/// A value of the query, as it stands there.
std::string parameter(const std::string& target, const std::string& name) {
    for (const char* before : {"?", "&"}) {
        const size_t at = target.find(before + name + "=");
        if (at != std::string::npos) {
            const size_t begin = at + name.size() + 2;
            return target.substr(begin, target.find('&', begin) - begin);
        }
    }
    return {};
}

/// "%20" is a space again.
std::string unescaped(std::string path) {
    for (size_t at = 0; (at = path.find('%', at)) != path.npos; ++at)
        if (const int code = static_cast<int>(std::strtol(path.substr(at + 1, 2).c_str(), nullptr, 16)))
            path.replace(at, 3, 1, char(code));
    return path;
}

/// An identity card's digits 7 to 14 are the day of birth.
enum class Age { Unknown, Under18, Adult };
Age ageOf(const std::string& idNumber) {
    const int born = idNumber.size() == 18 ? std::atoi(idNumber.substr(6, 8).c_str()) : 0;
    if (born < 1900'01'01 || born / 100 % 100 > 12 || born % 100 > 31) return Age::Unknown;
    const int today = Func::myStoi(Func::FmtDDm(static_cast<int64_t>(now()), "%Y%m%d"));
    return today - born < 18'00'00 ? Age::Under18 : Age::Adult;
}
}  // namespace

void HttpGate::step() {
    lines_.step([this](Client& client) { return serve(client); });
}

/// Takes a line of the request's head; the empty one at its end is answered.
bool HttpGate::serve(Client& client) {
    if (client.answered) {
        if (client.out.bytes().empty()) client.close();
        return false;
    }
    const auto line = client.textThrough('\n', kLongestLine);
    if (!line) return false;
    if (client.request.empty()) client.request = *line;
    if (*line != "\r\n" && *line != "\n") return true;

    std::istringstream words(client.request);
    std::string method, target;
    words >> method >> target;
    const Answer result = method == "GET" ? answer(target) : Answer{405, kJson, "{}\n"};
    client.out.raw("HTTP/1.1 " + std::to_string(result.status) + (result.status == 200 ? " OK" : " Error") +
                   "\r\nContent-Type: " + result.type + "\r\nContent-Length: " +
                   std::to_string(result.body.size()) + "\r\nConnection: close\r\n\r\n" + result.body);
    return client.answered = true;
}

HttpGate::Answer HttpGate::file(const std::string& path, const char* type) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return {404, kJson, "{}\n"};
    std::ostringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return {200, type, bytes.str()};
}

/// Without a number this asks whether the user is known already.
std::string HttpGate::realName(const std::string& user, const std::string& idNumber) {
    auto& known = store_.get<RealNames>(0).List;
    const bool isKnown =
        std::any_of(known.begin(), known.end(), [&](const NamedUser& name) { return name.UserID == user; });
    if (isKnown) return R"({"errcode":0,"status":0})";
    if (idNumber.empty() || !askRealName) return "{}";  // any web page on this machine can ask
    const Age age = ageOf(idNumber);
    if (age != Age::Adult) return age == Age::Under18 ? R"({"errcode":-101})" : R"({"errcode":1})";
    known.push_back({user});
    if (store_.save()) return R"({"errcode":0,"status":0})";
    store_.revert();
    return R"({"errcode":0,"status":1})";
}

HttpGate::Answer HttpGate::answer(const std::string& target) {
    const std::string path = unescaped(target.substr(0, target.find('?')));
    if (path == "/gate.jsp") {
        return {200, kJson,
                R"({"svrs":[{"name":"Local","domain":"127.0.0.1","port":)" + std::to_string(loginPort) +
                    R"(,"status":"1","isProtect":0,"ptDate":""}],"showShiMing":)" +
                    (askRealName ? "1" : "0") + R"(,"shenhe":0,"showDropAcc":1,"shimingUrl":")" + url() +
                    "\"}\n"};
    }
    if (path == "/shiming.jsp") {
        return {200, kJson, realName(parameter(target, "thirdid"), parameter(target, "idNum")) + "\n"};
    }
    for (const auto& [name, page] : kPages)
        if (path == name && !pages.empty()) return file(pages + page, "text/html; charset=utf-8");
    if (path.starts_with("/res/") && path.find("..") == path.npos && !files.empty())
        return file(files + path.substr(4), "application/octet-stream");
    return {404, kJson, "{}\n"};
}
