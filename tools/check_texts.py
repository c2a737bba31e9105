#!/usr/bin/env python3
"""Compares the texts that the code asks for with those in content/lang.

Reports, and fails for: a missing or empty group, a text that isn't there, and a call whose
values don't fit the text's placeholders. Numbers worked out at run time are beyond it.

Usage: check_texts.py [ROOT]
"""
import re
import sys
from pathlib import Path

ROOT = Path(sys.argv[1] if len(sys.argv) > 1 else Path(__file__).parent.parent).resolve()
sys.path.insert(0, str(Path(__file__).parent.parent / "content/lang"))
from build import read_group  # noqa: E402

CALL = re.compile(r'\b(?:lang|GetLangStr|Lang::text)\(\s*(?="|k[A-Z])')
GROUP = re.compile(r'\bTexts (\w+)\{("\w+"|k[A-Z]\w*)\}')
PLACEHOLDER = re.compile(r"%[-+ #0]*\d*(?:\.\d+)?(?:hh|h|ll|l)?[diusf]")
# These take a text as it stands and fill it themselves.
FILLERS = {"fmt", "FmtDDm", "getFightGroupLvNameAndColor"}


def arguments(code, start):
    """The arguments of the call whose opening bracket lies just before start."""
    parts, depth, begin, i = [], 0, start, start
    while i < len(code):
        c = code[i]
        if c == '"' or (c == "'" and not code[i - 1].isalnum()):
            i += 1
            while code[i] != c:
                i += 2 if code[i] == "\\" else 1
        elif c in "([{":
            depth += 1
        elif c in ")]}" and depth:
            depth -= 1
        elif c == ")" or (c == "," and not depth):
            parts.append(code[begin:i].strip())
            begin = i + 1
            if c == ")":
                return parts
        i += 1
    return parts


def caller(code, position):
    """The function that the expression at this position is an argument of."""
    depth = 0
    for i in range(position - 1, -1, -1):
        if code[i] in ")}":
            depth += 1
        elif code[i] in "({":
            if not depth:
                return re.search(r"\w*$", code[:i])[0]
            depth -= 1
        elif code[i] == ";" and not depth:
            return ""
    return ""


def placeholders(text):
    if re.search("%[YmHM]", text):  # a calendar format
        return 0
    return len(PLACEHOLDER.findall(text.replace("%%", "")))


def calls_of_groups(code):
    """(call, group) of what is asked through a named group. One within a function stands for that function."""
    scopes = {}
    for found in GROUP.finditer(code):
        inside = code[code.rfind("\n", 0, found.start()) + 1] == " "
        end = code.find("\n}", found.start()) if inside else len(code)
        scopes.setdefault(found[1], []).append((found.start(), end, found[2]))
    for name, known in scopes.items():
        for call in re.finditer(rf"(?<![\w.>:]){name}\(", code):
            around = [group for start, end, group in known if start < call.start() < end]
            if around:
                yield call, around[-1]


def check_file(path, groups):
    code = re.sub(r"(?m)(^|\s)//.*$", "", path.read_text(encoding="utf-8"))
    names = dict(re.findall(r'\b(k[A-Z]\w*)(?:\[\])?\s*(?:=|\{)\s*"(\w+)"', code))
    calls = [(call, arguments(code, call.end())) for call in CALL.finditer(code)]
    calls += [(call, [group, *arguments(code, call.end())]) for call, group in calls_of_groups(code)]
    for call, given in calls:
        group, number, *values = given + [""] * 2
        values = [value for value in values if value]
        group = group.strip('"') if group.startswith('"') else names.get(group)
        choice = re.search(r"\?\s*(\d+)\s*:\s*(\d+)$", number)
        numbers = choice.groups() if choice else [number] if number.isdigit() else []
        where = f"{path.relative_to(ROOT)}:{code.count(chr(10), 0, call.start()) + 1}"
        if group is not None and group not in groups:
            yield f"{where}: no group {group}"
            continue
        for n in map(int, numbers if group else []):
            text = groups[group].get(n)
            if text is None:
                yield f"{where}: {group} has no text {n}"
            elif any(value.endswith("...") for value in values):
                continue
            elif len(values) != placeholders(text) and (values or caller(code, call.start()) not in FILLERS):
                yield f"{where}: {len(values)} values for {group} {n}: {text!r}"


def main():
    wanted = re.findall(r"(?m)^LANG\((\w+)\)", (ROOT / "src/staticdata/langs.def").read_text())
    groups = {path.stem: read_group(path) for path in (ROOT / "content/lang").glob("*.txt")}
    faults = [f"content/lang/{name}.txt: no texts" for name in wanted if not groups.get(name)]
    faults += [f"content/lang/{name}.txt: not in langs.def" for name in sorted(set(groups) - set(wanted))]
    for folder in ("src", "server"):
        for path in sorted((ROOT / folder).rglob("*")):
            if path.suffix in (".cpp", ".h"):
                faults += check_file(path, groups)
    print("\n".join(faults) or "Texts: all there")
    return bool(faults)


if __name__ == "__main__":
    sys.exit(main())
