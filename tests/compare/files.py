"""What the files of a report show: words with their places, and pictures of pages."""
import html
import re
import subprocess
import zipfile

from PIL import Image

DOTS_PER_INCH = 50


def output_of(*command):
    return subprocess.run(command, capture_output=True).stdout


def pages_of(pdf):
    """Answers for each page its words, each with its left, top, right and bottom in points."""
    found = re.compile(r'<word xMin="(.*?)" yMin="(.*?)" xMax="(.*?)" yMax="(.*?)">(.*?)</word>')
    return [[(html.unescape(word), *map(float, place)) for *place, word in found.findall(page)]
            for page in output_of('pdftotext', '-bbox', pdf, '-').decode().split('<page ')[1:]]


def pictures_of(pdf, dots_per_inch=DOTS_PER_INCH):
    """Answers a grey picture of each page."""
    rest = output_of('pdftoppm', '-gray', '-r', str(dots_per_inch), pdf)
    while rest:
        width, height, rest = re.match(rb'P5\s(\d+)\s(\d+)\s255\s(.*)', rest, re.DOTALL).groups()
        size = int(width), int(height)
        yield Image.frombytes('L', size, rest[:size[0] * size[1]])
        rest = rest[size[0] * size[1]:]


def without_edges(pdf):
    """Writes the pages without the edges that cut texts and pictures, and answers the new file."""
    plain = output_of('qpdf', '--qdf', '--object-streams=disable', pdf, '-')
    path = pdf.with_name('uncut.pdf')
    path.write_bytes(plain.replace(b' re W n', b' re   n'))
    return path


def text_of(path):
    """Answers all that a file shows, as one text."""
    if path.suffix == '.pdf':
        return ' '.join(word for page in pages_of(path) for word, *_ in page)
    if path.suffix == '.xlsx':
        with zipfile.ZipFile(path) as book:
            return ' '.join(book.read(part).decode() for part in book.namelist() if 'sharedStrings' in part)
    return html.unescape(re.sub('<.*?>', ' ', path.read_text('utf-8-sig')))
