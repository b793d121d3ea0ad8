"""read_workbook.py FILE ASPECT...: prints what other programs find in a workbook of either form.

Both forms give the same lines. Each aspect is a method of Sheet, and is printed for every sheet.
"""
import struct
import sys

import xlrd

LINES = "- thin medium dashed dotted thick - - mediumDashed - mediumDashDot - mediumDashDotDot".split()
HORIZONTAL = "general left center right - - - distributed".split()
VERTICAL = "top center bottom".split()


def place(row, column):
    return f"{xlrd.colname(column)}{row + 1}"


def area(top, bottom, left, right):
    return f"{place(top, left)}:{place(bottom - 1, right - 1)}"


class Sheet:
    def size(self):
        return f"{self.name} {len(self.row_points())}"

    def values(self):
        return " ".join(f"{place(row, column)}={value!r}"
                        for row, column, value, _ in self.cells() if value != "")

    def looks(self, describe):
        return " ".join(f"{place(row, column)}={text}" for row, column, _, look in self.cells()
                        if (text := describe(look)))

    def numbers(self):
        return self.looks(lambda look: look["number"] != "General" and look["number"])

    def fills(self):
        return self.looks(lambda look: look["fill"])

    def borders(self):
        return self.looks(lambda look: ",".join(
            f"{name}:{line}{color}" for name, (line, color) in zip("LRTB", look["sides"]) if line))

    def shrunk(self):
        """The cells whose texts and numbers get smaller letters where they are too wide."""
        return self.looks(lambda look: look["shrinks"] and "shrinks")

    def turns(self):
        return self.looks(lambda look: look["rotation"] and str(look["rotation"]))

    def first_look(self):
        look = next(iter(self.cells()))[3]
        return " ".join(map(str, look["font"] + look["alignment"]))

    def merges(self):
        return " ".join(sorted(area(*merge) for merge in self.merged()))

    def merge_count(self):
        return len(self.merged())

    def heights(self):
        return " ".join(str(round(points * 96 / 70.8)) for points in self.row_points())

    def widths(self):
        """The first column counts as 96."""
        digits = self.column_digits()
        return " ".join(str(round(width * 96 / digits[0])) for width in digits)

    def page(self):
        margins, paper, is_landscape = self.page_setup()
        return " ".join(f"{margin:.3f}" for margin in margins) + f" {paper} {is_landscape}"

    def breaks(self):
        return " ".join(map(str, self.break_rows()))

    def pictures(self):
        """Each place has the number of its file, among the different files of the sheet."""
        files = []
        for _, file in self.placed():
            assert file.startswith(b"\xff\xd8") and file.endswith(b"\xff\xd9")
            files += [file] * (file not in files)
        return " ".join(f"{area(*where)}={files.index(file) + 1}" for where, file in self.placed())


class XmlSheet(Sheet):
    def __init__(self, sheet):
        self.sheet, self.name = sheet, sheet.title
        self.images = [(image.anchor, image._data()) for image in sheet._images]

    def cells(self):
        from openpyxl.utils.escape import unescape
        for row in self.sheet.iter_rows():
            for cell in row:
                if not cell.has_style:
                    continue
                assert cell.data_type != "f"
                value, font, aligned, border = cell.value, cell.font, cell.alignment, cell.border
                value = "" if value is None else unescape(value) if cell.data_type == "s" else float(value)
                yield cell.row - 1, cell.column - 1, value, {
                    "number": cell.number_format,
                    "fill": cell.fill.patternType == "solid" and cell.fill.fgColor.rgb[2:],
                    "sides": [(side.style, side.color and side.color.rgb[2:]) if side else (None, None)
                              for side in (border.left, border.right, border.top, border.bottom)],
                    "font": [font.name, int(font.sz), font.color.rgb[2:], font.b, font.i,
                             bool(font.strike), bool(font.u)],
                    "shrinks": aligned.shrinkToFit, "rotation": aligned.textRotation,
                    "alignment": [aligned.horizontal, aligned.vertical, bool(aligned.wrapText)]}

    def merged(self):
        return [(merge.min_row - 1, merge.max_row, merge.min_col - 1, merge.max_col)
                for merge in self.sheet.merged_cells.ranges]

    def row_points(self):
        return [row.height for row in self.sheet.row_dimensions.values()]

    def column_digits(self):
        return [column.width for column in self.sheet.column_dimensions.values()]

    def page_setup(self):
        margins, setup = self.sheet.page_margins, self.sheet.page_setup
        return ([margins.left, margins.right, margins.top, margins.bottom], setup.paperSize,
                setup.orientation == "landscape")

    def break_rows(self):
        return [each.id for each in self.sheet.row_breaks.brk]

    def placed(self):
        return [((anchor._from.row, anchor.to.row + (anchor.to.rowOff > 0),
                  anchor._from.col, anchor.to.col + (anchor.to.colOff > 0)), file)
                for anchor, file in self.images]


def nodes(data):
    """The leaves of a drawing's tree as (type, body). Every length must be right."""
    while data:
        head, kind, length = struct.unpack_from("<HHI", data)
        body, data = data[8:8 + length], data[8 + length:]
        assert len(body) == length
        yield from nodes(body) if head & 15 == 15 else [(kind, body)]


class BinarySheet(Sheet):
    """xlrd passes over the page and the pictures, so those are taken from the records."""

    def __init__(self, book, sheet, of_book, records):
        self.book, self.sheet, self.name = book, sheet, sheet.name
        self.of_book, self.records = of_book, records

    def color(self, index):
        return "%02X%02X%02X" % (self.book.colour_map[index] or (0, 0, 0))

    def cells(self):
        for row in range(self.sheet.nrows):
            for column, cell in enumerate(self.sheet.row(row)):
                if cell.ctype == xlrd.XL_CELL_EMPTY:
                    continue
                look = self.book.xf_list[cell.xf_index]
                font, aligned, back = self.book.font_list[look.font_index], look.alignment, look.background
                yield row, column, cell.value, {
                    "number": self.book.format_map[look.format_key].format_str,
                    "fill": back.fill_pattern == 1 and self.color(back.pattern_colour_index),
                    "sides": [((line := getattr(look.border, side + "_line_style")) and LINES[line],
                               self.color(getattr(look.border, side + "_colour_index")))
                              for side in ("left", "right", "top", "bottom")],
                    "font": [font.name, font.height // 20, self.color(font.colour_index), font.weight == 700,
                             bool(font.italic), bool(font.struck_out), bool(font.underline_type)],
                    "shrinks": aligned.shrink_to_fit, "rotation": aligned.rotation,
                    "alignment": [HORIZONTAL[aligned.hor_align], VERTICAL[aligned.vert_align],
                                  bool(aligned.text_wrapped)]}

    def merged(self):
        return self.sheet.merged_cells

    def row_points(self):
        return [row.height / 20 for row in self.sheet.rowinfo_map.values()]

    def column_digits(self):
        return [column.width for column in self.sheet.colinfo_map.values()]

    def page_setup(self):
        paper, *_, flags = struct.unpack_from("<6H", self.records[0xA1])
        margins = [struct.unpack("<d", self.records[kind])[0] for kind in range(0x26, 0x2A)]
        return margins, paper, not flags & 2

    def break_rows(self):
        return [row for row, _, _ in self.sheet.horizontal_page_breaks]

    def placed(self):
        files = [body[61:] for kind, body in nodes(self.of_book.get(0xEB)) if kind == 0xF007]
        for kind, body in nodes(self.records.get(0xEC)):
            if kind == 0xF00B:
                file = files[struct.unpack_from("<I", body, 2)[0] - 1]
            elif kind == 0xF010:
                _, left, _, top, _, right, _, bottom, _ = struct.unpack("<9H", body)
                yield (top, bottom + 1, left, right + 1), file


def parts_of(data):
    """For the book and then for each sheet, all bytes of each type of record."""
    stream = xlrd.compdoc.CompDoc(data).get_named_stream("Workbook")
    parts, at = [], 0
    while stream[at:at + 2].strip(b"\0"):
        kind, length = struct.unpack_from("<HH", stream, at)
        assert length <= 8224
        parts += [{}] * (kind == 0x809)
        if kind != 0x3C:
            body = parts[-1].setdefault(kind, bytearray())
        body += stream[at + 4:at + 4 + length]
        at += 4 + length
    return parts


def sheets_of(name):
    with open(name, "rb") as file:
        if file.read(2) == b"PK":
            import openpyxl  # It is slow to load, and needs PIL for pictures.
            return [XmlSheet(sheet) for sheet in openpyxl.load_workbook(file)]
        file.seek(0)
        data = file.read()
    book = xlrd.open_workbook(file_contents=data, formatting_info=True)
    of_book, *of_sheets = parts_of(data)
    return [BinarySheet(book, sheet, of_book, records) for sheet, records in zip(book.sheets(), of_sheets)]


for each in sheets_of(sys.argv[1]):
    for aspect in sys.argv[2:]:
        print(getattr(each, aspect)())
