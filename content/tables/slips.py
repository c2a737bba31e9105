"""A slip in a source is named with its place, not with the line of code that stumbles over it."""
from contextlib import contextmanager


@contextmanager
def reading(place):
    try:
        yield
    except (LookupError, TypeError, ValueError) as slip:
        raise SystemExit(f"{place}: {slip!r}") from None
