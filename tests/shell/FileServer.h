// A small web server for tests: says what it is told to, also the wrong thing.
#pragma once

#include <list>
#include <map>
#include <string>
#include <vector>

#include "net/FrameStream.h"

/// Serves files, the broken one only by half.
class FileServer {
 public:
    std::map<std::string, std::string> files;
    std::map<std::string, std::string> moved;  // where to; empty: it doesn't say
    std::string broken;
    bool stalls = false;             // the half is followed by silence, not by the end
    std::vector<std::string> asked;  // in order
    std::string question;            // the last one's first line

    std::string url() const { return "http://127.0.0.1:" + std::to_string(listener_.port()); }
    void step() {
        while (Socket socket = listener_.accept()) calls_.emplace_back(std::move(socket));
        for (FrameStream& call : calls_) call.flush();
        for (FrameStream& call : calls_)
            if (const auto line = call.textThrough('\n', 1000); line && line->starts_with("GET ")) {
                question = *line;
                answer(call, line->substr(4, line->find_first_of(" ?", 4) - 4));
            }
    }

 private:
    void answer(FrameStream& call, const std::string& path) {
        asked.push_back(path);
        if (const auto to = moved.find(path); to != moved.end()) {
            const std::string location = to->second.empty() ? "" : "Location: " + to->second + "\r\n";
            call.out.raw("HTTP/1.1 302 Found\r\n" + location + "Content-Length: 6\r\n\r\nMoved.");
            return call.flush();
        }
        const auto file = files.find(path);
        if (file == files.end()) {
            call.out.raw("HTTP/1.1 404 Gone\r\nContent-Length: 9\r\n\r\nNot here.");
            return call.flush();
        }
        const std::string& bytes = file->second;
        call.out.raw("HTTP/1.1 200 OK\r\nContent-Length: " + std::to_string(bytes.size()) + "\r\n\r\n" +
                     bytes.substr(0, path == broken ? bytes.size() / 2 : bytes.size()));
        call.flush();
        if (path == broken && !stalls) call.close();
    }
    Listener listener_;
    std::list<FrameStream> calls_;
};
