#include <rapidjson/document.h>

#include <limits>

#include "shell/MyGate.h"

namespace gateRules {

namespace {

using Json = rapidjson::Value;

/// Gives up on what is nested deeper than any true answer: the parser calls itself for every level.
struct Shallow : rapidjson::BaseReaderHandler<rapidjson::UTF8<>, Shallow> {
    int room = 32;
    bool StartObject() { return --room >= 0; }
    bool StartArray() { return StartObject(); }
    bool EndObject(rapidjson::SizeType) { return ++room; }
    bool EndArray(rapidjson::SizeType count) { return EndObject(count); }
};

std::optional<rapidjson::Document> object(const std::string& json) {
    rapidjson::StringStream text(json.c_str());
    if (Shallow shallow; !rapidjson::Reader().Parse(text, shallow)) return {};
    rapidjson::Document document;
    document.Parse(json.c_str());  // up to the first zero byte
    if (document.HasParseError() || !document.IsObject()) return {};
    return document;
}

const Json* member(const Json& object, const char* name) {
    const auto it = object.FindMember(name);
    return it == object.MemberEnd() ? nullptr : &it->value;
}

// A field of another type counts as missing.
void read(const Json& from, const char* name, int& into) {
    if (const Json* value = member(from, name); value && value->IsInt()) into = value->GetInt();
}
void read(const Json& from, const char* name, std::string& into) {
    if (const Json* value = member(from, name); value && value->IsString())
        into.assign(value->GetString(), value->GetStringLength());
}

}  // namespace

std::optional<KxGateBean> readServers(const std::string& json, KxGateBean bean) {
    const auto root = object(json);
    const Json* servers = root ? member(*root, "svrs") : nullptr;
    if (!servers || !servers->IsArray()) return {};

    bean.svrs.clear();
    for (const Json& entry : servers->GetArray()) {
        KxGateSvrsBean& server = bean.svrs.emplace_back();
        if (!entry.IsObject()) continue;
        read(entry, "name", server.name);
        read(entry, "domain", server.domain);
        read(entry, "port", server.port);
        read(entry, "status", server.status);
        read(entry, "isProtect", server.isProtect);
        read(entry, "ptDate", server.ptDate);
        if (server.port < 1 || server.port > 65535) server.port = 0;
    }
    read(*root, "showSafeCode", bean.showSafeCode);
    read(*root, "shenhe", bean.shenhe);
    read(*root, "showHB", bean.showHB);
    read(*root, "showShiMing", bean.showShiMing);
    read(*root, "showTourist", bean.showTourist);
    read(*root, "showDropAcc", bean.showDropAcc);
    read(*root, "showExit", bean.showExit);
    read(*root, "showLottery", bean.showLottery);
    read(*root, "shimingUrl", bean.shimingUrl);
    read(*root, "dUrl", bean.dUrl);
    read(*root, "hbmail", bean.hbmail);
    read(*root, "gxbUrl", bean.gxbUrl);
    return bean;
}

std::optional<RealName> readStatus(const std::string& json) {
    const auto root = object(json);
    if (!root) return {};
    int status = -1;
    read(*root, "status", status);
    return RealName{status == 0 ? RealName::Verified : status == 1 ? RealName::Pending : RealName::Form};
}

std::optional<RealName> readSubmission(const std::string& json) {
    const auto root = object(json);
    if (!root) return {};
    int error = -10000, status = -1;
    read(*root, "errcode", error);
    read(*root, "status", status);
    if (error == -101) return RealName{RealName::Refused, "未满18周岁无法进入游戏"};
    if (error != 0) return RealName{RealName::Refused, "身份信息错误，认证失败！"};
    if (status == 0) return RealName{RealName::Verified};
    if (status == 1) return RealName{RealName::Pending};
    return RealName{RealName::Refused, "认证失败，请确认所填信息"};
}

std::string urlEncode(const std::string& text) {
    std::string out;
    for (const unsigned char c : text) {
        const bool plain = (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') ||
                           c == '-' || c == '.' || c == '_' || c == '~';
        if (plain) out += static_cast<char>(c);
        else if (c == ' ') out += '+';
        else (out += '%', out += "0123456789ABCDEF"[c >> 4], out += "0123456789ABCDEF"[c & 15]);
    }
    return out;
}

}  // namespace gateRules
