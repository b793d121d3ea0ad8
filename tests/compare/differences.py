"""Says how two engines' files of one report differ, and shows it."""
import collections
import itertools
import re
import zipfile

from PIL import Image, ImageChops, ImageFilter

import files

# What workbooks may differ in, where it stands, and what it looks like there.
BOOKS = [('merged cells', 'sheet', '<mergeCell .*?>'), ('cells', 'sheet', '<c .*?</c>'),
         ('texts', 'sharedStrings', '<si>.*?</si>'), ('styles', 'styles', '<.*?>')]


def differences_of(old, new):
    """Yields the kinds of differences between two files, each with an example."""
    if not old.exists() or not new.exists():
        if old.exists() != new.exists():
            yield 'existence', f'only the {"older" if old.exists() else "newer"} engine makes it'
    elif old.suffix == '.pdf':
        yield from differences_of_pages(old, new)
    elif old.suffix == '.xlsx':
        books = [zipfile.ZipFile(path) for path in (old, new)]
        for kind, part, pattern in BOOKS:
            texts = [' '.join(book.read(name).decode() for name in book.namelist() if part in name)
                     for book in books]
            found = [re.findall(pattern, text, re.DOTALL) for text in texts]
            if found[0] != found[1]:
                yield kind, first_difference(*found)
    elif old.read_bytes() != new.read_bytes():
        yield 'contents', first_difference(*(path.read_text('utf-8-sig').splitlines() for path in (old, new)))


def first_difference(old, new):
    pairs = itertools.zip_longest(old, new, fillvalue='nothing')
    before, after = next(pair for pair in pairs if pair[0] != pair[1])
    return f'{before[:80]}, now {after[:80]}'


def differences_of_pages(old, new):
    before, after = files.pages_of(old), files.pages_of(new)
    words = [collections.Counter(word for page in pages for word, *_ in page) for pages in (before, after)]
    if lost := words[0] - words[1]:
        yield 'lost words', list(lost)[:3]
    if added := words[1] - words[0]:
        yield 'new words', list(added)[:3]
    if len(before) != len(after):
        yield 'number of pages', f'{len(before)}, now {len(after)}'
    elif before != after:
        numbers = [number for number, pair in enumerate(zip(before, after), 1) if pair[0] != pair[1]]
        yield 'places of words', f'page {numbers[0]}'
    elif list(files.pictures_of(old)) != list(files.pictures_of(new)):
        yield 'pixels', ''


def side_by_side(old, new):
    """Answers a picture of the first pages that differ, with the differences on red, or None."""
    nothing = Image.new('L', (1, 1))
    pictures = [files.pictures_of(path, 80) for path in (old, new)]
    for pair in itertools.zip_longest(*pictures, fillvalue=nothing):
        size = tuple(map(max, *(page.size for page in pair)))
        pages = [Image.new('L', size, 'white') for page in pair]
        for paper, page in zip(pages, pair):
            paper.paste(page)
        change = ImageChops.difference(*pages).point(lambda shade: 255 * (shade > 0))
        if change.getbbox():
            white, red = (Image.new('RGB', size, colour) for colour in ('white', '#ff9999'))
            marks = Image.composite(red, white, change.filter(ImageFilter.MaxFilter(9)))
            picture = Image.new('RGB', (2 * size[0] + 10, size[1]), 'black')
            for left, page in zip((0, size[0] + 10), pages):
                picture.paste(ImageChops.multiply(page.convert('RGB'), marks), (left, 0))
            return picture
