// What can be done with any message record: write it as a frame, read it from a body, show it in a log.
// The definitions are generated, one for each message of messages.txt.
#pragma once

#include <span>
#include <string>

#include "net/Wire.h"

/// False, with one log line and no byte written, when the message is too long for a frame.
template <class M>
bool writeFrame(WireWriter& out, const M& message);

/// False when the body ends before the fields do. Bytes behind the last field are ignored.
template <class M>
bool readBody(WireReader body, M& message);

/// "CGCloseStationReq StationID=5 KeyCode=***"
template <class M>
std::string describe(const M& message);

/// Records that are kept and not sent: no frame, no limit. One that has grown since reads its new last fields
/// as zero; false when the bytes end inside a field, or go on behind the last.
template <class R>
bool writeRecord(WireWriter& out, const R& record);
template <class R>
bool readRecord(WireReader bytes, R& record);

enum class Protocol { Game, Login };

/// A message known by its number only: for logs, and for going through all of them.
struct MessageInfo {
    int id;
    const char* name;
    int reply;          // the id that answers this request, or 0
    size_t size;        // of the empty record's body, which is all zero bytes
    bool sentByClient;  // a request, and not marked as unsent
    std::string (*describe)(WireReader body);
};
const MessageInfo* messageInfo(Protocol protocol, int id);  // null for an unknown id
std::span<const MessageInfo> allMessages(Protocol protocol);

class CGIMsgDispatch;
class CLIMsgDispatch;
/// Reads a server's message and calls its handler. Unknown ids and bodies cut short end in a log line.
void dispatch(CGIMsgDispatch& handler, int id, WireReader body);
void dispatch(CLIMsgDispatch& handler, int id, WireReader body);
