"""Helpers for scripts that write the game's tables. A server may replace each table."""
import json
import re
import sys
from pathlib import Path

ROOT = Path(__file__).resolve().parents[1]
DATA = ROOT / "content/QuovaneGamesData"
TABLES = DATA / "game_variable_api_files/cdn_files"


class Enum(dict):
    """An enumeration of the game by its names, since tables contain numbers."""

    def __init__(self, header, name=None):
        text = re.sub(r"//.*", "", (ROOT / "src" / header).read_text())
        self.name = name or Path(header).stem
        value = -1
        for entry in re.search(rf"(?:enum class {self.name} : int\s*{{|NAMED_ENUM\({self.name},)(.*?)[}})]", text, re.S).group(1).split(","):
            if name := entry.split("=")[0].strip():
                value = int(entry.split("=")[1]) if "=" in entry else value + 1
                self[name] = value

    def __missing__(self, name):
        sys.exit(f'"{name}" is no {self.name}')

    def __getattr__(self, name):
        return self[name]

    def known(self, name):
        """Checks a name, for tables that contain names instead of numbers."""
        self[name]
        return name


def rows_of(path):
    """The rows of a table in the game's sources, by the titles above them."""
    text = (ROOT / "src" / path).read_text()
    titles = re.findall(r"^//  (.*)", text, re.M)[0].split()
    return [dict(zip(titles, (cell.strip(' "') for cell in cells.split(",")))) for cells in re.findall(r"^ROW\((.*)\)$", text, re.M)]


def some(**lists):
    """The lists that aren't empty, as members of a record: the game treats an empty list as an error."""
    return {name: items for name, items in lists.items() if items}


def row(record):
    return json.dumps(record, ensure_ascii=False)


def write(path, **lists):
    """Writes a table with one record per line."""
    file = TABLES / f"{path}.txt"
    file.parent.mkdir(parents=True, exist_ok=True)
    members = [f' "{name}": [\n' + ",\n".join("  " + row(record) for record in records) + "\n ]" for name, records in lists.items()]
    file.write_text("{\n" + ",\n".join(members) + "\n}\n")


def record(path, **members):
    """Writes a file with a single record."""
    file = TABLES / f"{path}.txt"
    file.parent.mkdir(parents=True, exist_ok=True)
    file.write_text(row(members) + "\n")


def balance(name, **values):
    """Writes one value per line, and keeps the values of other scripts."""
    file = TABLES / f"GameBalancing/{name}.txt"
    file.parent.mkdir(exist_ok=True)
    known = json.loads(file.read_text()) if file.exists() else {}
    file.write_text("{\n" + ",\n".join(f" {row(key)}: {row(value)}" for key, value in (known | values).items()) + "\n}\n")
