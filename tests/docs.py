#!/usr/bin/env python3
"""Does what the manual shows, in an empty folder, and compares what comes of it.

usage: docs.py DOCS_FOLDER PROGRAM_FOLDER

A block behind a paragraph that ends with "`name`:" is that file. In a console block, the lines
that begin with "$ " are run, and the others are what they print, white space aside.
"""
import os
import pathlib
import re
import subprocess
import sys
import tempfile

PAGES = ['templates.md', 'recipes.md', 'expressions.md', 'data.md', 'outputs.md', 'hosts.md']  # in reading order
BLOCK = re.compile(r'(?:`(?P<name>[\w.]+)`:\n\n)?^```(?P<kind>\w*)\n(?P<text>.*?)^```$', re.M | re.S)
FORMAT_TABLE = re.compile(r'^\| (number|date) format \|.*\n.*\n((?:\|.*\n)+)', re.M)


def expect(page, commands, wanted):
    run = subprocess.run(['bash', '-e', '-o', 'pipefail', '-c', commands], text=True,
                         stdout=subprocess.PIPE, stderr=subprocess.STDOUT)
    if run.returncode == 0 and run.stdout.split() == wanted.split():
        return True
    print(f'{page}:\n{commands}\nended with {run.returncode} and printed\n{run.stdout}\nfor\n{wanted}\n')
    return False


def check_blocks(page, text):
    for block in BLOCK.finditer(text):
        if block['kind'] == 'console':
            lines = block['text'].splitlines()
            yield expect(page, '\n'.join(line[2:] for line in lines if line.startswith('$ ')),
                         '\n'.join(line for line in lines if not line.startswith('$ ')))
        elif block['name']:
            pathlib.Path(block['name']).write_text(block['text'], encoding='utf-8')
        else:
            sys.exit(f'{page}: this block has no file name, so nothing runs it:\n{block["text"]}')


def check_formats(page, text):
    for kind, table in FORMAT_TABLE.findall(text):
        rows = [[cell.strip(' `') for cell in row.split('|')[1:4]] for row in table.splitlines()]
        script = "var utility = new ActiveXObject('zregn.ZorbelReport').Utility;\n"
        for pattern, value, _ in rows:
            call = f'NumberFormat({value}' if kind == 'number' else f"DateTimeFormat(new Date('{value}Z')"
            script += f"WScript.Echo(utility.{call}, '{pattern}'));\n"
        pathlib.Path('formats.js').write_text(script, encoding='utf-8')
        yield expect(page, 'TZ=UTC zrhost --locale en-US formats.js', '\n'.join(row[2] for row in rows))


def check_links(docs):
    """Answers whether each link between the pages leads to one of their headings."""
    pages = {page: page.read_text(encoding='utf-8') for page in [*docs.glob('*.md'), docs.parent / 'README.md']}

    def leads_somewhere(page, link):
        name, _, heading = link.partition('#')
        target = (page.parent / name).resolve() if name else page
        headings = re.findall(r'^#+ (.*)$', pages.get(target, ''), re.M)
        return target.exists() and (not heading or heading in [
            re.sub(r'[^\w -]', '', text).lower().replace(' ', '-') for text in headings])

    lost = [f'{page.name}: {link}' for page, text in pages.items()
            for link in re.findall(r'\]\((?!\w+:)([^)\s]+)\)', text) if not leads_somewhere(page, link)]
    print('\n'.join([f'{len(lost)} links lead nowhere', *lost]))
    return not lost


def check_export_types(docs):
    """Answers whether the page on outputs tells of each type of export that the type library has."""
    known, told = (set(re.findall(r'`(zret\w+)`', (docs / page).read_text(encoding='utf-8')))
                   for page in ('members.md', 'outputs.md'))
    print(f'outputs.md: {len(known & told)} of {len(known)} types of export have a row')
    return known == told


def main():
    docs, programs = (pathlib.Path(folder).resolve() for folder in sys.argv[1:])
    os.environ['PATH'] = f'{programs}:{os.environ["PATH"]}'
    if not check_links(docs) or not check_export_types(docs):
        sys.exit(1)
    with tempfile.TemporaryDirectory() as folder:
        os.chdir(folder)
        for page in PAGES:
            text = (docs / page).read_text(encoding='utf-8')
            results = [*check_blocks(page, text), *check_formats(page, text)]
            print(f'{page}: {sum(results)} of {len(results)} examples do what it says')
            if not results or not all(results):
                sys.exit(1)


if __name__ == '__main__':
    main()
