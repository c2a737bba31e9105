// The HTTP gate: the server list, the real-name service, the policy pages and the files of an update.
#pragma once

#include <string>

#include "net/FrameStream.h"
#include "server/Lines.h"
#include "server/Store.h"

class HttpGate {
 public:
    HttpGate(uint16_t port, Store& store) : lines_(port), store_(store) {}

    bool ok() const { return lines_.ok(); }
    std::string url() const { return "http://127.0.0.1:" + std::to_string(lines_.port()); }
    void step();

    uint16_t loginPort = 0;
    std::string files;         // the folder behind /res; empty: none
    std::string pages;         // the folder of the policy pages; empty: none
    bool askRealName = false;  // the client has to check the player's name and age

 private:
    struct Client : FrameStream {
        using FrameStream::FrameStream;
        bool hasSpoken() const { return answered; }
        std::string request;
        bool answered = false;
    };
    struct Answer {
        int status;
        std::string type, body;
    };
    bool serve(Client& client);
    Answer answer(const std::string& target);
    std::string realName(const std::string& user, const std::string& idNumber);
    static Answer file(const std::string& path, const char* type);

    Lines<Client> lines_;
    Store& store_;
};
