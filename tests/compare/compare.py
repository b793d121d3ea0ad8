#!/usr/bin/python3 -B
"""Makes reports with one engine or two, and prints what is wrong with their files, by kinds.

usage: tests/compare/compare.py FROM-TO PROGRAMS [OLDER_PROGRAMS]
"""
import collections
import json
import os
import pathlib
import shutil
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor

from differences import differences_of, side_by_side
from faults import faults_of
from random_report import RandomReport

ROOT = pathlib.Path(__file__).resolve().parent.parent.parent
OUT = ROOT / 'build/compare'
SECONDS = 20  # No report here takes more than one.


def export(programs, template, folder):
    """Makes the files of a report, and yields what goes wrong."""
    folder.mkdir(parents=True)
    command = ['prlimit', f'--cpu={SECONDS}', f'--as={4 << 30}', programs / 'zrhost', '--locale', 'en-US',
               ROOT / 'tests/compare/export.js', template, folder]
    try:
        done = subprocess.run(command, cwd=ROOT, env={**os.environ, 'TZ': 'UTC'}, capture_output=True,
                              text=True, errors='replace', timeout=20 * SECONDS)
    except subprocess.TimeoutExpired:
        yield 'an export waits for ever', ''
        return
    told = done.stderr[:200].strip()
    yield from ((line, told) for line in done.stdout.splitlines())
    if done.returncode == -9:
        yield 'an export never ends', told
    elif done.returncode:
        yield f'the process ends with {done.returncode}', told


def write_random_report(template):
    """Writes a template and its data. Its name has the seed."""
    report = RandomReport(int(template.stem.removeprefix('random')))
    template.write_text(json.dumps({**report.template, 'Tag': f'{template.stem}.json'}, indent=1))
    template.with_suffix('.json').write_text(json.dumps(report.tables, indent=1))
    return report


def try_report(engines, template):
    """Yields the kinds of faults and differences that a report shows."""
    report = write_random_report(template) if template.parent == OUT else None
    folders = {side: OUT / side / template.stem for side in engines}
    told = {side: list(export(programs, template, folders[side])) for side, programs in engines.items()}
    yield from told['new']
    if report and not told['new']:
        yield from faults_of(report, folders['new'])
    if 'old' in engines:
        for name in ('report.pdf', 'report.csv', 'report.htm', 'report.xlsx'):
            for kind, shown in differences_of(folders['old'] / name, folders['new'] / name):
                yield f'{name[7:]} differs in its {kind}', shown


def remove(*paths):
    for path in paths:
        shutil.rmtree(path) if path.is_dir() else path.unlink(missing_ok=True)


def main(seeds, *programs):
    engines = dict(zip(('new', 'old'), map(pathlib.Path, programs)))
    remove(*OUT.glob('*.*'), OUT / 'new', OUT / 'old')
    OUT.mkdir(exist_ok=True)
    first, last = map(int, seeds.split('-'))
    templates = [OUT / f'random{seed}.zrf' for seed in range(first, last + 1)]
    if 'old' in engines:
        templates += [*ROOT.glob('examples/*.zrf'), *ROOT.glob('tests/gallery/reports/*.zrf')]
        (ROOT / 'out').mkdir(exist_ok=True)
        remove(ROOT / 'out/sales.db')
        sales = (ROOT / 'examples/sales.sql').read_bytes()
        subprocess.run(['sqlite3', ROOT / 'out/sales.db'], input=sales, check=True)

    found = collections.defaultdict(dict)  # By kind, what each report shows of it.
    with ThreadPoolExecutor(len(os.sched_getaffinity(0))) as pool:
        shown_by = pool.map(lambda template: list(try_report(engines, template)), templates)
        for template, kinds in zip(templates, shown_by):
            for kind, shown in kinds:
                found[kind].setdefault(template.stem, shown)
            if not kinds:
                remove(*OUT.glob(f'{template.stem}.*'), *(OUT / side / template.stem for side in engines))

    for kind, reports in sorted(found.items(), key=lambda item: len(item[1])):
        print(f'{kind} ({len(reports)} of {len(templates)} reports)')
        for name, shown in list(reports.items())[:3]:
            print(f'    {name}', shown)
        pages = [OUT / side / next(iter(reports)) / 'report.pdf' for side in ('old', 'new')]
        if ' differs in its ' in kind and all(path.exists() for path in pages):
            if picture := side_by_side(*pages):
                picture.save(OUT / f'{kind.replace(" ", "-")}.png')
    print(f'{len(templates)} reports; what these show is in {OUT}. To see it again: --seeds {seeds}')


main(*sys.argv[1:])
