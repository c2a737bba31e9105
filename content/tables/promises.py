"""The figures of server/Promises.h, for the pages and pictures that name them."""
import re
from pathlib import Path

HEADER = Path(__file__).resolve().parents[2] / "server/Promises.h"


def numbers(braces):
    return eval(braces.replace("{", "(").replace("}", ",)"))


PROMISES = {name: numbers(value) for name, value in
            re.findall(r"constexpr \w+ (k\w+)(?:\[\])? = ([^;]+);", HEADER.read_text(encoding="utf-8"))}


def filled(text):
    """With the figures in place of {kName[0]} and the like."""
    return re.sub(r"\{(.+?)\}", lambda found: str(eval(found[1], None, PROMISES)), text)
