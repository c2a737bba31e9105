#include "server/HttpGate.h"

#include <cstdio>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "foundation/Clock.h"

namespace {
constexpr size_t kLongestLine = 8192;
constexpr const char* kJson = "application/json";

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

/// An identity card's digits 7 to 14 are the day of birth.
bool isUnder18(const std::string& idNumber) {
    const time_t now = Clock::wallMs() / 1000;
    tm today{};
    gmtime_r(&now, &today);
    const int date = (today.tm_year + 1900) * 10000 + (today.tm_mon + 1) * 100 + today.tm_mday;
    return idNumber.size() == 18 && date - std::atoi(idNumber.substr(6, 8).c_str()) < 18'0000;
}
}  // namespace

void HttpGate::step() {
    while (Socket socket = listener_.accept()) clients_.emplace_back(std::move(socket));
    for (Client& client : clients_) step(client);
    clients_.remove_if([](const Client& client) { return !client.stream.open(); });
}

void HttpGate::step(Client& client) {
    while (!client.answered) {
        const auto line = client.stream.textThrough('\n', kLongestLine);
        if (!line) return;
        if (client.request.empty()) client.request = *line;
        if (*line != "\r\n" && *line != "\n") continue;

        std::istringstream words(client.request);
        std::string method, target;
        words >> method >> target;
        const Answer result = method == "GET" ? answer(target) : Answer{405, kJson, "{}\n"};
        client.stream.out.raw("HTTP/1.1 " + std::to_string(result.status) +
                              (result.status == 200 ? " OK" : " Error") + "\r\nContent-Type: " + result.type +
                              "\r\nContent-Length: " + std::to_string(result.body.size()) +
                              "\r\nConnection: close\r\n\r\n" + result.body);
        client.answered = true;
    }
    client.stream.flush();
    if (client.stream.out.bytes().empty()) client.stream.close();
}

HttpGate::Answer HttpGate::file(const std::string& path, const char* type) {
    std::error_code error;
    if (!std::filesystem::is_regular_file(path, error)) return {404, kJson, "{}\n"};
    std::ostringstream bytes;
    bytes << std::ifstream(path, std::ios::binary).rdbuf();
    return {200, type, bytes.str()};
}

HttpGate::Answer HttpGate::answer(const std::string& target) const {
    const std::string path = target.substr(0, target.find('?'));
    if (path == "/gate.jsp") {
        return {200, kJson,
                R"({"svrs":[{"name":"Local","domain":"127.0.0.1","port":)" + std::to_string(loginPort) +
                    R"(,"status":"1","isProtect":0,"ptDate":""}],"showShiMing":)" +
                    (askRealName ? "1" : "0") + R"(,"shenhe":0,"shimingUrl":")" + url() + "\"}\n"};
    }
    if (path == "/shiming.jsp") {
        const bool refused = isUnder18(parameter(target, "idNum"));
        return {200, kJson, refused ? "{\"errcode\":-101}\n" : "{\"errcode\":0,\"status\":0}\n"};
    }
    if (path.find("..") == std::string::npos) {
        if (path.starts_with("/res/") && !files.empty()) return file(files + path.substr(4), "application/octet-stream");
        if (path.starts_with("/zcxy/") && path.ends_with(".jsp") && !pages.empty())
            return file(pages + path.substr(5, path.size() - 9) + ".html", "text/html; charset=utf-8");
    }
    return {404, kJson, "{}\n"};
}
