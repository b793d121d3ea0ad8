#!/usr/bin/env python3
"""Compiles the user's texts into C++.

usage: texts.py res/texts/zh-CN.txt OUTPUT_FOLDER

Writes user_texts.h, which names the texts for the code, and user_texts.cpp, which holds them in the
form of a language file. The source form is described at the top of res/texts/zh-CN.txt.
"""
import json
import os
import re
import sys

from typelib import write_if_changed

TEXT = re.compile(r'(?P<number>[1-9]\d*) (?P<name>[A-Z][A-Za-z0-9]*) (?P<wording>.+)')

HEADER = '''// The texts for the user, which stand in res/texts.
#pragma once

#include <cstdint>
#include <string_view>

enum class TextId : std::uint32_t {{
{constants}
}};

// Answers all texts in the form of a language file.
std::string_view OwnTextFile();
'''

SOURCE = '''#include "user_texts.h"

std::string_view OwnTextFile() {{
  return {lines};
}}
'''


def read_texts(path):
    """Lists the texts as (number, name, wording)."""
    texts, lines = [], {}
    with open(path, encoding='utf-8', newline='\n') as file:
        for line_number, line in enumerate(file, 1):
            line = line.rstrip('\r\n')
            if not line or line.startswith('#'):
                continue
            text = TEXT.fullmatch(line)
            if not text:
                sys.exit(f'{path}:{line_number}: this is not a number, a name and a text: "{line}"')
            for key in text['number'], text['name']:
                if lines.setdefault(key, line_number) != line_number:
                    sys.exit(f'{path}:{line_number}: {key} stands already in line {lines[key]}')
            texts.append(text.groups())
    return texts


def main():
    source, folder = sys.argv[1:]
    texts = read_texts(source)
    constants = '\n'.join(f'  {name} = {number},' for number, name, _ in texts)
    lines = '\n         '.join(json.dumps(f'{number} {wording}\n', ensure_ascii=False)
                               for number, _, wording in texts)
    write_if_changed(os.path.join(folder, 'user_texts.h'), HEADER.format(constants=constants))
    write_if_changed(os.path.join(folder, 'user_texts.cpp'), SOURCE.format(lines=lines))


if __name__ == '__main__':
    main()
