#!/usr/bin/env python3
"""Every request is sent by the client and known to the local server, and every reply and notice has a receiver,
unless src/net/messages.txt marks it; and no mark stands on a message that is in use."""
import re
import sys
from collections import Counter
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
sys.dont_write_bytecode = True
sys.path.insert(0, str(ROOT / "src/net"))
from generate import load


def code_of(folder):
    files = [file for file in (ROOT / folder).rglob("*") if file.suffix in (".h", ".cpp")]
    return re.sub(r"//.*", "", "\n".join(file.read_text(encoding="utf-8") for file in files))


def words_in_use(code):
    """Without the hub's operations that nothing calls: they send nothing."""
    words = Counter(re.findall(r"\w+", code))
    operations = re.findall(r"^((?:\S.* )?GamePlayer::(\w+)\((?:.*\}\n|(?s:.*?)^\}\n))", code, re.M)
    declared_and_defined = 2
    while unused := next((body for body, name in operations if words[name] == declared_and_defined), None):
        words.subtract(re.findall(r"\w+", unused))
    return {word for word, count in words.items() if count}


def faults(messages, client, server):
    name = r"\b(C[GL]\w+)"
    sent, ruled = words_in_use(client), set(re.findall(name, server))
    # Only send, SendMsg and outgoing leave without waiting for the reply.
    asked = set(re.findall(name, re.sub(r"\b(?:send|SendMsg|outgoing)\(\s*\w+", "", client)))
    received = set(re.findall(r"(?:::\w+\(|\bonPush<)" + name, client))
    received |= {request.reply.name for request in messages if request.reply and request.name in asked}

    for message in messages:
        used, mark = (sent, "(unsent)") if message.request else (received, "(ignored)")
        if message.name not in used and message.mark != mark:
            yield f"{message.name} has no {'sender' if message.request else 'receiver'}: write one, or mark it {mark}"
        if message.name in used and message.mark:
            yield f"{message.name} is in use: take its mark {message.mark} away"
        if message.request and not message.mark and message.name not in ruled:
            yield f"{message.name} has no rule in server/"


def main():
    messages = [record for record in load(ROOT / "src/net/messages.txt")[0] if record.id]
    wrong = list(faults(messages, code_of("src"), code_of("server")))
    marked = sum(bool(message.mark) for message in messages)
    print("\n".join(wrong) if wrong else f"{len(messages)} messages, {marked} marked, all others in use")
    return bool(wrong)


if __name__ == "__main__":
    sys.exit(main())
