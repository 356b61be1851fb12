#!/usr/bin/python3
"""Checks the gathered resources.

check_resources.py STAGE
    The game looks files up by name alone, so a name may stand in one folder only.
check_resources.py STAGE --names FILE --code DIR --missable FILE
    Also finds every file, picture and frame that tables, layouts and code ask for. A name with %d or %s has to fit one at
    least. What may be missing stands in the last file, one name a line.
"""
import argparse
import re
import sys
from pathlib import Path

ENDINGS = "png|jpg|plist|mp3|csb|json|xml|ttf|atk"
NAME = re.compile(rf'"([^"\\\n.][^"\\\n]*\.(?:{ENDINGS}))"')
BARE = re.compile(rf"[\w%./-]+\.(?:{ENDINGS})\b")


def gather(stage):
    """Name -> folder of every file; complains about names that are there twice."""
    found, faults = {}, []
    for path in sorted(p for p in stage.rglob("*") if p.is_file()):
        if path.name in found:
            faults.append(f"{path.name}: in {found[path.name]} and in {path.parent}")
        found[path.name] = path.parent
    return found, faults


def frames(stage):
    """The pictures that lie in sheets."""
    names = set()
    for sheet in stage.rglob("*.plist"):
        for line in sheet.read_text(encoding="utf-8").splitlines():
            if line.startswith("frame "):
                names.add(line.split()[1])
    return names


def asked(options, stage):
    """(name, who asks)"""
    for line in options.names.read_text(encoding="utf-8").splitlines():
        yield line.split("\t")[0], "the tables"
    for path in sorted(options.code.rglob("*")):
        if path.suffix in (".h", ".cpp"):
            for line in path.read_text(encoding="utf-8").splitlines():
                if not line.lstrip().startswith("//"):
                    for name in NAME.findall(line):
                        yield name, path.relative_to(options.code.parent)
    for path in sorted((stage / "res/1024/UIv1/publish").glob("*")):
        for name in BARE.findall(path.read_text(encoding="utf-8")):
            yield name, path.name


def fits(name, there):
    if "%" not in name:
        return name in there
    pattern = re.sub(r"%(?:\\)?0?\d*(?:l*)[diu]", r"\\d+", re.escape(name).replace(r"\%", "%")).replace("%s", ".*")
    return any(re.fullmatch(pattern, one) for one in there)


def main():
    parser = argparse.ArgumentParser()
    parser.add_argument("stage", type=Path)
    parser.add_argument("--names", type=Path)
    parser.add_argument("--code", type=Path)
    parser.add_argument("--missable", type=Path)
    options = parser.parse_args()
    found, faults = gather(options.stage)
    if options.names:
        there = set(found) | frames(options.stage)
        missable = set(options.missable.read_text(encoding="utf-8").split("\n"))
        missing = {}
        for name, who in asked(options, options.stage):
            if name not in missable and name not in missing and not fits(name, there):
                missing[name] = who
        faults += [f"{name} is missing, {who} asks for it" for name, who in missing.items()]
    for fault in faults:
        print("resources:", fault, file=sys.stderr)
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main())
