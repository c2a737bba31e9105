"""Reads tables.txt, for the generator of the program's records and for whatever makes or reads the tables' rows."""
import re
from pathlib import Path
from types import SimpleNamespace
from typing import NamedTuple

PLAIN = {"int": "i", "long": "l", "text": "s"}


class Column(NamedTuple):
    type: object  # one of PLAIN, or a Layout
    name: str     # "_" where nobody reads it
    count: int    # of an array, otherwise 0

    def types(self):
        return (PLAIN.get(self.type) or self.type.types()) * (self.count or 1)

    def take(self, cells):
        def one():
            return next(cells) if self.type in PLAIN else self.type.from_cells(cells)
        return [one() for _ in range(self.count)] if self.count else one()

    def cells(self, value):
        values = value if self.count else [value]
        return values if self.type in PLAIN else [cell for record in values for cell in self.type.cells(record)]


class Layout:
    """The columns of a table, or of a record, which has no holder. A row has an attribute for each named column."""

    def __init__(self, name, holder, key):
        self.name, self.holder, self.key, self.columns = name, holder, key, []

    def types(self):
        """A letter for each cell, such as "iisl"."""
        return "".join(column.types() for column in self.columns)

    def row(self, **values):
        """What isn't given is 0 or empty, and so is the rest of an array. A record is given as a dict."""
        row = self.from_cells(blanks(self.types()))
        for name, value in values.items():
            blank = getattr(row, name)
            if isinstance(blank, list):
                kind = next(column.type for column in self.columns if column.name == name)
                value = [one if kind in PLAIN else kind.row(**one) for one in value]
                value += blank[len(value):]
            setattr(row, name, value)
        return row

    def from_cells(self, cells):
        cells = iter(cells)
        values = {column.name: column.take(cells) for column in self.columns}
        values.pop("_", None)
        return SimpleNamespace(**values)

    def cells(self, row):
        """The row as it stands in its file."""
        return [cell for column in self.columns
                for cell in (blanks(column.types()) if column.name == "_" else column.cells(getattr(row, column.name)))]


def blanks(types):
    return ["" if letter == "s" else 0 for letter in types]


def read(path):
    tables, records = {}, {}
    for number, line in enumerate(path.read_text(encoding="utf-8").splitlines(), 1):
        line = line.partition("#")[0].rstrip()
        if (head := re.fullmatch(r"table (\w+) (\w+) ?(.*)", line)) and head[1] not in tables:
            layout = tables[head[1]] = Layout(*head.groups())
        elif head := re.fullmatch(r"record (\w+)", line):
            layout = records[head[1]] = Layout(head[1], None, None)
        elif (run := re.fullmatch(r" +(\w+)((?: +\w+(?:\[\d+\])?)+)", line)) and run[1] in (*PLAIN, *records):
            layout.columns += [Column(records.get(run[1], run[1]), name, int(count or 0))
                               for name, count in re.findall(r"(\w+)(?:\[(\d+)\])?", run[2])]
        elif line:
            raise SystemExit(f"{path}:{number}: neither a new table, a record nor columns of a known type")
    return tables, records


TABLES, RECORDS = read(Path(__file__).with_name("tables.txt"))
