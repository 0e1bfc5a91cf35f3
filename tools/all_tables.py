#!/usr/bin/env python3
"""Runs all scripts that write the game's tables.

    tools/all_tables.py
    tools/all_tables.py --check    # prints what would change (tables edited by hand, scripts not run), and misspelt
members"""
import re
import runpy
import subprocess
import sys
from pathlib import Path

TOOLS = Path(__file__).resolve().parent
SCRIPTS = [file for folder in ("abilities", "drills", "episodes", "moves", "quests", "roster", "shop") for file in sorted((TOOLS / folder).glob("*.py"))
           if file.stem != "cameras"]  # cameras.py isn't tried, since it looks at all figures, which takes a minute


def check(script):
    """Runs a script without letting it write."""
    changed = []

    def compare(file, text):
        if not file.exists() or file.read_text() != text:
            changed.append(f"{file.resolve().relative_to(TOOLS.parent)} isn't what {script.relative_to(TOOLS.parent)} writes")

    Path.write_text = compare
    sys.path[0] = str(script.parent)
    runpy.run_path(str(script), run_name="__main__")
    sys.exit("\n".join(changed) or None)


def misspelt():
    """Members that the game's code doesn't name. The game ignores them, and uses the default value."""
    names = {name for file in (TOOLS.parent / "src").rglob("*.*") if file.suffix in (".h", ".cpp") for name in re.findall(r"\w+", file.read_text())}

    # whether the code has the name, also in two pieces: "m_EnumParam" and "11", "SpeedUp_" and "DAILY"
    def is_read(member):
        return member in names or any(member[:end] in names and member[end:] in names and (member[end:].isdigit() or end < len(member) - 3)
                                      for end in range(4, len(member)))
    told = [f'{file.relative_to(TOOLS.parent)} has "{member}", which nobody reads' for folder in ("QuovaneGamesData", "22_Training")
            for file in (TOOLS.parent / "content" / folder).rglob("*.*") if file.suffix in (".txt", ".json")
            for member in sorted(set(re.findall(r'"(\w+)": ', file.read_text()))) if not is_read(member)]
    print("\n".join(told), end="\n" if told else "")
    return bool(told)


def main():
    if sys.argv[2:]:
        check(Path(sys.argv[2]))
    if sys.argv[1:]:
        runs = [subprocess.Popen([sys.executable, __file__, "--check", script]) for script in SCRIPTS]
        sys.exit(any([misspelt(), *(run.wait() for run in runs)]))
    for script in SCRIPTS:  # one after the other, since some scripts add to the same file
        if subprocess.run([sys.executable, script]).returncode:
            sys.exit(f"{script} has failed: see above")


if __name__ == "__main__":
    main()
