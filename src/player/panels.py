#!/usr/bin/env python3
"""Makes of each row of panels.def the header by which others open that dialog, and the table that makes them all.

Usage: panels.py PANELS_DEF UI_FOLDER OUTPUT_FOLDER
Writes panel/<Class>.h, player/AllPanels.h and ui/dialogs.cpp; what hasn't changed keeps its date.
"""
import re
import sys
from pathlib import Path

ROW = re.compile(r"DIALOG\((\w+)(?:, (0|[A-Z]\w+(?: \| \w+)*))?(?:, (\w.*))?\)")
PARAMETER = re.compile(r"(.+?[\s&*])(\w+)(?: = (.+))?")
INCLUDES = {"std::function": "<functional>", "std::string": "<string>", "std::vector": "<vector>",
            "std::optional": "<optional>", "CG": '"net/Messages.h"'}


def split(parameters):
    """At the commas that no bracket holds."""
    depth, start = 0, 0
    for i, letter in enumerate(parameters):
        depth += (letter in "(<{") - (letter in ")>}")
        if letter == "," and not depth:
            yield parameters[start:i].strip()
            start = i + 1
    if parameters:
        yield parameters[start:].strip()


def opener(name, parameters):
    values = [PARAMETER.fullmatch(parameter).groups() for parameter in split(parameters)]
    fields = "".join(f"    {kind}{field} = {default or 'NotGiven{}'};\n" for kind, field, default in values)
    opens = f"    static void open(const {name}& values) {{ panels().show(kName, values); }}\n" if values else ""
    if all(default for _, _, default in values):
        opens += f"    static void open() {{ panels().show(kName, {name}{{}}); }}\n"
    includes = sorted(header for word, header in INCLUDES.items() if word in parameters) + ['"player/Panels.h"']
    return ("// Generated from player/panels.def.\n#pragma once\n\n" + "".join(f"#include {h}\n" for h in includes) +
            f"\nnamespace panel {{\nstruct {name} : Named<{name}> {{\n"
            f'    static constexpr Panel kName = "{name}";\n{fields}{opens}}};\n}}  // namespace panel\n')


def read(definitions):
    rows = {}
    for number, line in enumerate(definitions.read_text(encoding="utf-8").splitlines(), 1):
        if not line or line.startswith("//"):
            continue
        row = ROW.fullmatch(line)
        if not row or not all(map(PARAMETER.fullmatch, split(row[3] or ""))):
            sys.exit(f"{definitions}:{number}: expected DIALOG(Class, how, type value = default, ...): {line}")
        if row[1] in rows:
            sys.exit(f"{definitions}:{number}: {row[1]} stands here twice")
        rows[row[1]] = row.groups(default="")
    return list(rows.values())


def table(rows, ui):
    headers = {path.stem: path.relative_to(ui.parent) for path in ui.rglob("*.h")}
    if missing := [name for name, _, _ in rows if name not in headers]:
        sys.exit(f"panels.def names {', '.join(missing)}, but there is no src/ui/<area>/{missing[0]}.h")
    includes = "".join(f'#include "{headers[name]}"\n' for name, _, _ in rows)
    lines = "".join(f"    {{panel::{name}::kName, {how or 0}, made<{name}, panel::{name}>}},\n" for name, how, _ in rows)
    return ('// Generated from player/panels.def.\n#include "player/AllPanels.h"\n#include "ui/main/DialogTable.h"\n' + includes +
            f"\nconst std::vector<DialogRow>& allDialogs() {{\n    static const std::vector<DialogRow> rows = {{\n{lines}    }};\n    return rows;\n}}\n")


def everyone(names):
    return ("// Generated from player/panels.def: for whoever goes through all dialogs.\n#pragma once\n\n" +
            "".join(f'#include "panel/{name}.h"\n' for name in names) +
            "\ntemplate <class... Values>\nstruct PanelList {};\nusing AllPanels = PanelList<" +
            ", ".join(f"panel::{name}" for name in names) + ">;\n")


def write(path, code):
    path.parent.mkdir(parents=True, exist_ok=True)
    if not path.exists() or path.read_text(encoding="utf-8") != code:
        path.write_text(code, encoding="utf-8")


def main():
    definitions, ui, output = map(Path, sys.argv[1:])
    rows = read(definitions)
    for old in output.glob("panel/*.h"):
        if old.stem not in {name for name, _, _ in rows}:
            old.unlink()
    for name, _, parameters in rows:
        write(output / f"panel/{name}.h", opener(name, parameters))
    write(output / "player/AllPanels.h", everyone([name for name, _, _ in rows]))
    write(output / "ui/dialogs.cpp", table(rows, ui))


if __name__ == "__main__":
    main()
