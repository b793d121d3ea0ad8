"""Holds the files of a random report against what it must show."""
import collections

from PIL import ImageChops, ImageFilter

import files
from random_report import WORD, figure, kind_of

MARGIN = 2 / 2.54 * files.DOTS_PER_INCH


def faults_of(report, folder):
    """Yields the kinds of faults that its files in the folder have, each with an example."""
    pdf = folder / 'report.pdf'
    pictures = list(files.pictures_of(pdf))
    pages = [visible_words(page, picture) for page, picture in zip(files.pages_of(pdf), pictures)]
    words = [collections.Counter(WORD.findall(' '.join(word for word, *_ in page))) for page in pages]
    count = sum(words, collections.Counter())
    for word in sorted(report.once):
        if count[word] != 1:
            yield f'{kind_of(word)}: a word is {"doubled" if count[word] else "lost"}', word
    for word in report.shown - count:
        yield f'{kind_of(word)}: one is missing', word

    uncut = files.pictures_of(files.without_edges(pdf))
    for number, (page, picture, whole) in enumerate(zip(pages, pictures, uncut), 1):
        if not {'Page', str(number), 'of', str(len(pages))} <= {word for word, *_ in page}:
            yield 'a page has a false number, or none', f'page {number}'
        sums = [amount for word, amount in report.page_sums if word in words[number - 1]]
        if sums and figure(sum(sums)) not in words[number - 1]:
            yield 'the sum of a page is false', f'page {number} has {figure(sum(sums))}'
        titles = [bottom for word, *_, bottom in page if word == 'TitleA']
        if is_empty(picture, 0) and not report.has_strips:
            yield 'a page is empty', f'page {number}'
        elif titles and is_empty(picture, max(titles) / 72 * files.DOTS_PER_INCH + 7):
            yield 'titles stand alone at the end of a page', f'page {number}'
        if not report.is_cramped:
            if cut := cut_part(page, picture, whole):
                yield 'an edge cuts what a page shows', f'page {number}: {cut}'
            if covered := next(covered_words(page), None):
                yield 'texts stand on each other', f'page {number}: {covered}'

    if files.pages_of(pdf) != files.pages_of(folder / 'second.pdf'):
        yield 'a second export of the report differs', ''
    for name in ('report.csv', 'report.xlsx', 'report.htm'):
        for word in sorted(report.once - set(WORD.findall(files.text_of(folder / name)))):
            yield f'{kind_of(word)}: a word is lost in {name[7:]}', word


def visible_words(page, picture):
    """Leaves out the words in the lower margin: an edge hides what goes on behind the page's footer."""
    foot = (picture.height - MARGIN) / files.DOTS_PER_INCH * 72
    return [place for place in page if (place[2] + place[4]) / 2 < foot or not WORD.match(place[0])]


def is_empty(picture, top):
    """Says whether nothing stands on a page between a place and its lower margin."""
    foot = picture.height - MARGIN
    return not ImageChops.invert(picture.crop((0, min(top, foot), picture.width, foot))).getbbox()


def cut_part(page, picture, whole):
    """Answers a word or a picture that lacks a part, which it has without edges. Lines may be cut."""
    change = ImageChops.difference(picture, whole).point(lambda shade: 255 * (shade > 60))
    change.paste(0, (0, 0, round(MARGIN), change.height))
    change.paste(0, (round(change.width - MARGIN), 0, change.width, change.height))
    if not change.getbbox():
        return None
    for word, *place in page:
        box = change.crop([edge / 72 * files.DOTS_PER_INCH for edge in place]).getbbox()
        if box and min(box[2] - box[0], box[3] - box[1]) > 1:
            return word
    return 'a picture' if change.filter(ImageFilter.MinFilter(3)).getbbox() else None


def covered_words(page):
    """Yields the words of a page that have another one's middle within them."""
    page = sorted(page, key=lambda place: place[2])
    for number, (word, left, _, right, bottom) in enumerate(page):
        for other, *box in page[number + 1:]:
            if box[1] >= bottom:
                break
            if left < (box[0] + box[2]) / 2 < right and (box[1] + box[3]) / 2 < bottom - 1:
                yield f'{word} and {other}'
