#!/usr/bin/env python3
"""Compiles files into the engine: embed.py OUTPUT.cpp FOLDER FILE...

Writes ZRReuse::Resource, which finds each FILE by its path inside FOLDER.
"""
import pathlib
import sys


def literal(data):
    lines = []
    for start in range(0, len(data), 64):
        lines.append('"' + ''.join(f'\\{byte:03o}' for byte in data[start:start + 64]) + '"')
    return '\n    '.join(lines) or '""'


output, folder, *files = map(pathlib.Path, sys.argv[1:])
with open(output, 'w', encoding='ascii') as out:
    out.write('#include "Reuse/Files/Resource.h"\n\n'
              'std::string_view ZRReuse::Resource(std::string_view name) {\n')
    for file in sorted(files):
        data = file.read_bytes()
        out.write(f'  if (name == "{file.relative_to(folder).as_posix()}") return {{\n'
                  f'    {literal(data)}, {len(data)}}};\n')
    out.write('  return {};\n}\n')
