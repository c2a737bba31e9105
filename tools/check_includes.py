#!/usr/bin/env python3
"""No room includes a later one of the list in docs/building.md, and what builds without the engine includes none of it."""
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parent.parent
WITHOUT_ENGINE = {"base", "foundation", "staticdata", "net"}


def rooms():
    """The lowest first, as the table lists them."""
    text = (ROOT / "docs/building.md").read_text(encoding="utf-8")
    return re.findall(r"^\| `(\w+)/", text, re.MULTILINE)


def allowed(path, order):
    """The rooms that a source file may include."""
    if path.parts[0] == "server":
        return WITHOUT_ENGINE | {"server"}
    if path.parts[0] == "apps":
        client, server = set(order), WITHOUT_ENGINE | {"server"}
        return {"desktop": client | server, "server": server}.get(path.parts[1], client) | {f"apps/{path.parts[1]}"}
    room = path.parts[1]
    below = set(order[: order.index(room) + 1])
    if room in WITHOUT_ENGINE and path.parts[2] != "media":
        below -= {"engine"}
    return below


def types_of_both():
    """The desktop program links client and server: two types of one name would share their functions."""
    def named(folder, files, pattern):
        return {name for file in (ROOT / folder).rglob(files)
                for name in re.findall(pattern, file.read_text(encoding="utf-8"), re.MULTILINE)}

    defined = r"^(?:struct|class) (\w+)[^;\n]*\{"
    return named("src", "*.h", defined) & (named("server", "*.h", defined) | named("server", "*.txt", r"^(\w+) "))


def main():
    order, wrong, seen = rooms(), [], 0
    sources = [file for folder in ("src", "server", "apps") for file in (ROOT / folder).rglob("*") if file.suffix in (".h", ".cpp")]
    for source in sorted(sources):
        path = source.relative_to(ROOT)
        if path.parts[0] == "src" and path.parts[1] not in order:
            wrong.append(f"{path}: its folder is not in the list of rooms")
            continue
        may = allowed(path, order)
        for number, line in enumerate(source.read_text(encoding="utf-8").splitlines(), 1):
            match = re.match(r'\s*#\s*include\s+"((apps/\w+|\w+)/[^"]+)"', line)
            if not match:
                continue
            seen += 1
            if (match[2] in order or (ROOT / match[2]).is_dir()) and match[2] not in may:
                wrong.append(f"{path}:{number}: may not include {match[1]}")
    wrong += [f"{name} names a type of the client and one of the server: rename one" for name in sorted(types_of_both())]
    print("\n".join(wrong) if wrong else f"{seen} includes, none of a later room")
    return bool(wrong)


if __name__ == "__main__":
    sys.exit(main())
