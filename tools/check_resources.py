#!/usr/bin/python3
"""Checks the gathered resources: check_resources.py STAGE

The game looks files up by name alone, so a name may stand in one folder only.
"""
import os
import sys


def gather(stage):
    """Name -> folder of every file; complains about names that are there twice."""
    found, faults = {}, []
    for folder, _, files in os.walk(stage):
        for name in files:
            if name in found:
                faults.append(f"{name}: in {found[name]} and in {folder}")
            found[name] = folder
    return found, faults


def main():
    found, faults = gather(sys.argv[1])
    for fault in faults:
        print("resources:", fault, file=sys.stderr)
    return 1 if faults else 0


if __name__ == "__main__":
    sys.exit(main())
