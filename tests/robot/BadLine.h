// A connection between a client and a server of this program that can be slow, lose its client, and say
// things twice. Nothing happens by itself, so that the same calls bring the same bytes.
#pragma once

#include <string>

#include "net/Socket.h"

class BadLine {
 public:
    BadLine();
    /// The ends for the client and the server, each once.
    Socket takeClient() { return std::move(clientEnd_); }
    Socket takeServer() { return std::move(serverEnd_); }

    /// Brings all that the client has said, and so many bytes of what the server has. False: nothing moved.
    bool carry(size_t mostDown = SIZE_MAX);
    /// The client loses the server, which still hears his last words: never, once, or twice.
    void cut(int timesHeard);

 private:
    Socket clientEnd_, serverEnd_, client_, server_;
    std::string up_, down_;
};
