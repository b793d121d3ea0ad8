"""Random reports as offices make them, each with what its files must show.

Every word is unique in its report, so that pages can be held against it whatever their layout. Small
parts make columns, cells and sections, and combine as authors combine them.
"""
import collections
import random
import re

FONTS = ['Liberation Sans', 'Liberation Sans', 'Liberation Serif', 'DejaVu Sans']
A4, A5, CARD = {'Size': 9}, {'Size': 11}, {'Size': 256, 'Width': 21, 'Height': 14.8}
PAPERS = [(A4, 17), (A4, 17), (A5, 10.8), (CARD, 17), ({**A4, 'Oriention': 'Landscape'}, 25.7)]
MARGINS = dict.fromkeys(['LeftMargin', 'TopMargin', 'RightMargin', 'BottomMargin'], 2)
CHINESE = ''.join(bytes((row, place)).decode('gb2312')
                  for row in range(0xB0, 0xD7) for place in range(0xA1, 0xFF))
GROWS = {'WordWrap': True, 'CanGrow': True}

# A word begins with the letter of its kind. Texts of neighbouring columns may touch.
KINDS = {'c': 'caption', 'f': 'form', 'n': 'note', 'o': 'owner', 'p': 'part', 't': 'town'}
WORD = re.compile(r'[a-z]\d+x|[\u4e00-\u9fff]|-?\d[\d,]*\.\d\d')


def kind_of(word):
    return KINDS.get(word[0], 'Chinese' if word[0] > '9' else 'figure')


def figure(cents):
    return f'{cents / 100:,.2f}'


class RandomReport:
    def __init__(self, seed):
        self.random = r = random.Random(seed)
        self.words = 0  # made so far
        self.once = set()  # Each of these words stands in one place.
        self.shown = collections.Counter()  # Names and figures, which may stand in more places than these.
        self.page_sums = []  # For each row, a word that tells where it begins, and its part of the sum there.
        self.is_cramped = False  # Rows are lower than their texts, so edges may cut these.
        self.has_strips = False  # Columns go on on further pages, where nothing may stand beside a section.
        self.is_chinese = self.chance(0.2)
        self.fields = [{'Name': 'City'}, {'Name': 'Owner'}, {'Name': 'Hidden', 'Type': 'Integer'}]
        self.rows = list(self.make_rows())
        self.tables = {'rows': self.rows}
        self.size = r.choice([8, 9, 10, 10, 11, 12])
        paper, self.width = r.choice(PAPERS)
        # Names that repeat above their rows would fill the page.
        self.are_names_high = self.longest_name > (1 if paper is CARD else 10)
        self.template = {
            'Version': '6.8.0.0',
            'Font': {'Name': r.choice(FONTS), 'Size': self.size * 10000, 'Weight': 400},
            'Printer': {**paper, **MARGINS},
            'ReportHeader': [section(self) for _ in range(r.choice([0, 0, 0, 1, 2]))],
            'DetailGrid': r.choice([table, table, table, cards, cross_tab])(self),
            'ReportFooter': [section(self) for _ in range(r.choice([0, 0, 0, 1, 2]))],
            'PageFooter': {'Height': 0.7, 'Control': [
                {'Type': 'MemoBox', 'Width': 6, 'Height': 0.6,
                 'Text': 'Page [#SystemVar(PageNumber)#] of [#SystemVar(PageCount)#]'}]}}

    def chance(self, part):
        return self.random.random() < part

    def text(self, longest, kind, is_shown=True):
        """Answers a text of new words."""
        first = self.words
        self.words += self.random.randint(1, longest)
        if self.is_chinese and longest > 1 and self.words < len(CHINESE):
            text = CHINESE[first:self.words]
        else:
            text = ' '.join(f'{kind}{number}x' for number in range(first, self.words))
        if is_shown:
            self.once.update(WORD.findall(text))
        return text

    # --- records: owners in cities, with the texts and amounts that the parts below ask for ---------

    def make_rows(self):
        longest = self.longest_name = self.random.choice([1, 1, 10, 10, 100])
        city, owner = self.text(1, 't', False), self.text(longest, 'o', False)
        hides = self.chance(0.15)  # A script hides some rows, and nothing else with them.
        count = self.random.choice([1, 7, 25, 60, 120])
        for number in range(count):
            is_hidden = hides and number > 0 and (number == count - 1 or self.chance(0.3))
            yield {'City': city, 'Owner': owner, 'Hidden': int(is_hidden)}
            city = self.text(1, 't', False) if self.chance(0.08) else city
            owner = self.text(longest, 'o', False) if self.chance(0.2) else owner

    def text_field(self, longest, kind):
        """Adds a field, and answers its name."""
        name = f'Text{len(self.fields)}'
        self.fields.append({'Name': name})
        for row in self.rows:
            row[name] = self.text(min(longest, 2000 // len(self.rows)), kind, not row['Hidden'])
        return name

    def amount_field(self, is_shown=True):
        name = f'Amount{len(self.fields)}'
        self.fields.append({'Name': name, 'Type': 'Currency', 'Format': '#,##0.00'})
        largest = self.random.choice([900, 90000, 9000000, 999999900])
        for row in self.rows:
            cents = self.random.randint(-largest // 9, largest)
            row[name] = cents / 100
            self.shown[figure(cents)] += is_shown and not row['Hidden']
        return name

    def text_in_rows(self, longest, kind):
        return f'[#{self.text_field(longest, kind)}#]'

    def expect_sums(self, amount, by, are_sorted=False):
        """Notes that a sum stands on the pages for all records that agree in some fields, or for each run."""
        sums, run, last = collections.Counter(), 0, None
        for row in self.rows:
            key = [row[name] for name in by]
            run += key != last and not are_sorted
            last = key
            sums[run, *key] += round(row[amount] * 100)
        self.shown.update(map(figure, sums.values()))


# --- what stands in sections and free cells -------------------------------------------------------
# `text` makes the texts: report.text for a section, report.text_in_rows for what each record shows.

def caption(report, width, text):
    return {'Type': 'MemoBox', 'Width': width, 'Height': 0.6, 'Text': text(1, 'c')}


def paragraph(report, width, text):
    words = text(report.random.choice([8, 30, 150]), 'n')
    if report.chance(0.2):  # It may get another line once the number is known.
        words = f'{text(8, "n")} [#SystemVar(PageCount)#] {words}'
    return {'Type': 'MemoBox', 'Width': width, 'Height': 0.6, 'TextAlign': 'TopLeft', **GROWS, 'Text': words}


def picture(report, width, text):
    return {'Type': 'PictureBox', 'Width': 2, 'Height': 2, 'ImageFile': 'examples/logo.png'}


def rule(report, width, text):
    return {'Type': 'Line', 'Width': width, 'Height': 0}


def form(report, width, text):
    """A free grid with merged cells, perhaps longer than a page, with a low row at its end."""
    r = report.random
    count = r.randint(1, int(width / 2.5))
    heights = [r.choice([0.5, 0.6, 0.9])] * r.choice([2, 4, 12, 40])
    free = {(row, column) for row in range(1, len(heights) + 1) for column in range(1, count + 1)}
    heights += [0.2] * report.chance(0.3)
    cells = []
    while free:
        row, column = min(free)
        down = 1 + ((row + 1, column) in free and report.chance(0.1))
        across = 1
        while report.chance(0.2) and {(row + n, column + across) for n in range(down)} <= free:
            across += 1
        free -= {(row + n, column + m) for n in range(down) for m in range(across)}
        cells.append({'row': row, 'col': column, 'ColSpan': across, 'RowSpan': down, 'Text': text(1, 'f')})
    return {'Type': 'FreeGrid', 'Width': width, 'Height': round(sum(heights), 2),
            'ColumnCount': count, 'RowCount': len(heights),
            'FreeGridColumn': [{'index': n, 'Width': width / count} for n in range(1, count + 1)],
            'FreeGridRow': [{'index': n, 'Height': height} for n, height in enumerate(heights, 1)],
            'FreeGridCell': cells}


def stack(report, width, text, parts):
    """Answers some parts, one below the other, and their height."""
    controls, top = [], 0.1
    for _ in range(report.random.randint(1, 4)):
        control = report.random.choice(parts)(report, width, text)
        controls.append({**control, 'Top': round(top, 2)})
        top += control['Height'] + 0.1
    return controls, round(top, 2)


def section(report):
    """A letter, a form or a remark above or below the table."""
    width = round(report.random.uniform(4, report.width), 1)
    parts = [caption, paragraph, paragraph, picture, rule, form]
    controls, top = stack(report, width, report.text, parts)
    # Empty room at the end might get a page of its own.
    controls.append({**caption(report, width, report.text), 'Top': top})
    grows = any(control.get('CanGrow') for control in controls) or report.chance(0.5)
    return {'Height': round(top + 0.6, 2), 'CanGrow': grows, 'KeepTogether': report.chance(0.5),
            'Control': controls}


# --- columns: each answers its content cell, and the height that it needs ------------------------

def text_column(report, width):
    longest = report.random.choice([1, 1, 8, 30, 60, 150])
    return {'DataField': report.text_field(longest, 'n'), 'TextAlign': 'TopLeft',
            'CanShrink': report.chance(0.2), **(GROWS if longest > 1 else {})}, 0


def owner_column(report, width):
    return {'DataField': 'Owner', 'TextAlign': report.random.choice(['TopLeft', 'MiddleLeft']), **GROWS}, 0


def amount_column(report, width):
    return {'DataField': report.amount_field(), 'TextAlign': 'TopRight', 'CanShrink': report.chance(0.2),
            'LnSpacing': report.random.choice([0, 0, 0, 3])}, 0


def free_column(report, width):
    controls, height = stack(report, width - 0.1, report.text_in_rows, [caption, paragraph, picture, rule])
    return {'FreeCell': True, 'CanGrow': True, 'Control': controls}, height


def sub_report_column(report, width):
    """The parts of each record, some of which have none."""
    name = f'parts{len(report.tables)}'
    parts = report.tables[name] = []
    if {'Name': 'Key'} not in report.fields:
        report.fields.append({'Name': 'Key'})
    for number, row in enumerate(report.rows):
        row['Key'] = str(number)
        for _ in range(report.random.choice([0, 1, 2, 6])):
            parts.append({'Key': row['Key'], 'Part': report.text(1, 'p', not row['Hidden'])})
    inner = {'Version': '6.8.0.0', 'DetailGrid': {
        'Recordset': {'XmlTableName': name, 'Field': [{'Name': 'Key'}, {'Name': 'Part'}]},
        'Column': [{'Name': 'Part', 'Width': width - 0.2}], 'ColumnTitle': {'Visible': False},
        'ColumnContent': {'Height': 0.6, 'ColumnContentCell': [{'Column': 'Part', 'DataField': 'Part'}]}}}
    return {'FreeCell': True, 'CanGrow': True, 'Control': [
        {'Type': 'SubReport', 'Dock': 'Fill', 'RelationFields': 'Key', 'Report': inner}]}, 0.6


# --- grids -----------------------------------------------------------------------------------------

def grid_of(report, cells, widths, height):
    """A grid with these content cells, whose columns are called A, B, C..."""
    names = 'ABCDEFGH'[:len(cells)]
    content = {'Height': height, 'KeepTogether': report.chance(0.6),
               'CanGrow': any(cell.get('CanGrow') for cell in cells),
               'CanShrink': any(cell.get('CanShrink') for cell in cells),
               'ColumnContentCell': [{'Column': name, **cell} for name, cell in zip(names, cells)]}
    if any(row['Hidden'] for row in report.rows):
        content['FormatScript'] = 'Sender.Visible = FieldByName("Hidden").AsInteger == 0;'
    return {
        'Recordset': {'XmlTableName': 'rows', 'Field': report.fields},
        'Column': [{'Name': name, 'Width': width} for name, width in zip(names, widths)],
        'ColumnContent': content,
        'ColumnTitle': {'Height': 0.7, 'RepeatStyle': report.random.choice(['None', 'OnPage']),
                        'ColumnTitleCell': [{'GroupTitle': False, 'Column': name, 'Text': f'Title{name}'}
                                            for name in names]}}


def footer_of(amounts, column_of, height):
    """The sums of amounts, below their columns."""
    return {'Height': height, 'Control': [
        {'Type': 'MemoBox', 'AlignColumn': column_of[name], 'Height': height, 'TextAlign': 'MiddleRight',
         'Text': f'[#Sum({name}):#,##0.00#]'} for name in amounts]}


def groups(report, grid):
    """Sums for each page, for all records, by city and by owner."""
    r, content = report.random, grid['ColumnContent']
    column_of = {cell['DataField']: cell['Column']
                 for cell in content['ColumnContentCell'] if 'DataField' in cell}
    amounts = [name for name in column_of if name.startswith('Amount')]
    is_plain = grid.get('PrintAdaptMethod') not in ('Wrap', 'ToNewPage') and 'PageColumnCount' not in grid
    if amounts and is_plain and 'FormatScript' not in content and report.chance(0.4):
        text = next(name for name in column_of if name.startswith('Text'))
        report.page_sums = [(WORD.findall(row[text])[0], round(row[amounts[0]] * 100)) for row in report.rows]
        yield {'PageGroup': True, 'GroupHeader': {'Visible': False},
               'GroupFooter': footer_of(amounts[:1], column_of, 0.6)}

    by = [name for name in ('City', 'Owner') if name in column_of or report.chance(0.4)]
    for depth in range(len(by) + 1):
        for name in amounts:
            report.expect_sums(name, by[:depth])
        repeats = depth > 0 and report.chance(0.1)  # With high footers, nothing else would fit the page.
        footer = footer_of(amounts, column_of, 0.6 if repeats else r.choice([content['Height'], 0.6]))
        if depth == 0:
            yield {'GroupHeader': {'Visible': False}, 'GroupFooter': footer}
            continue
        name = by[depth - 1]
        column = column_of.get(name)
        is_high = name == 'Owner' and not column and report.are_names_high
        header = {'Height': r.choice([0.6, 0.8, 1.5]), 'CanGrow': True,
                  'RepeatOnPage': report.chance(0.5) and not is_high,
                  'GroupKeepTogether': r.choice(['None', 'None', 'FirstDetail', 'All']),
                  'Control': [{'Type': 'MemoBox', 'AlignColumn': column or 'A', 'Height': 0.6, **GROWS,
                               'Text': f'[#{name}#]'}]}
        if column:  # one merged cell, if there is a row that it can stand beside
            header.update(OccupyColumn=True, OccupiedColumns=column, SameAsColumn=report.chance(0.7),
                          VAlign=r.choice(['Top', 'Middle', 'Bottom']),
                          IncludeFooter=report.chance(0.2) and not repeats)
        names = {row[name] for row in report.rows if name not in column_of or not row['Hidden']}
        report.shown.update(word for text in names for word in WORD.findall(text))
        footer.update(RepeatOnPage=repeats, PrintAtBottom=report.chance(0.1))
        if report.chance(0.2):
            footer[r.choice(['NewPage', 'NewPageColumn'])] = 'After'
        yield {'ByFields': name, 'GroupHeader': header, 'GroupFooter': footer}


def table(report):
    r = report.random
    parts = [text_column] + r.choices(
        [text_column, amount_column, amount_column, free_column, sub_report_column], k=r.randint(1, 5))
    if report.chance(0.3):
        parts.insert(r.randint(0, len(parts)), owner_column)
    widths = [r.choice([1.4, 1.7, 2, 2.6, 3.5] if part is amount_column else [3, 3, 4, 6]) for part in parts]
    cells, heights = zip(*(part(report, width) for part, width in zip(parts, widths)))
    height = max(r.choice([0.35, 0.4, 0.45, 0.5, 0.6, 0.6, 0.8, 1, 1.2, 2]), *heights)
    report.is_cramped = height < report.size * 0.045
    grid = grid_of(report, cells, widths, height)
    if sum(widths) > report.width:
        # Narrowed columns must have room for a word.
        narrows = ['ShrinkToFit', 'ResizeToFit'] * (sum(widths) < 1.6 * report.width)
        grid.update(PrintAdaptMethod=r.choice(narrows + ['Wrap', 'ToNewPage']), PrintAdaptRepeat=False)
        report.has_strips = not grid['PrintAdaptMethod'].endswith('ToFit')
    elif sum(widths) < report.width / 2 - 0.5 and report.chance(0.5):
        grid.update(PageColumnCount=2,
                    PageColumnDirection=r.choice(['DownAcross', 'AcrossDown', 'DownAcrossEqual']))
    if report.chance(0.1):
        grid['AppendBlankRow'] = True
        grid['ColumnContent'].update(RowsPerPage=r.choice([0, 5, 10]), AdjustRowHeight=report.chance(0.5))
    grid['Group'] = list(groups(report, grid))
    return grid


def cards(report):
    """Labels or cards in two page columns."""
    width = round(report.width / 2 - 0.5, 1)
    parts = [caption, paragraph, picture, rule, form]
    controls, height = stack(report, width - 0.5, report.text_in_rows, parts)
    grid = grid_of(report, [{'FreeCell': True, 'CanGrow': True, 'Control': controls}], [width], height)
    grid.update(PageColumnCount=2, PageColumnDirection=report.random.choice(['DownAcross', 'AcrossDown']),
                ColumnTitle={'Visible': False})
    return grid


def cross_tab(report):
    """The amounts of owners by month, with totals."""
    months = report.random.randint(1, min(12, int(report.width / 1.7 - 2)))  # Each needs room for a word.
    report.fields.append({'Name': 'Month', 'Type': 'Integer'})
    for row in report.rows:
        row.update(Month=report.random.randint(1, months), Hidden=0)
    amount = report.amount_field(is_shown=False)
    for by in (['Owner', 'Month'], ['Owner'], ['Month'], []):
        report.expect_sums(amount, by, are_sorted=True)
    report.once.update(word for row in report.rows for word in WORD.findall(row['Owner']))
    cells = [owner_column(report, 3)[0]] + [{'DataField': amount, 'TextAlign': 'MiddleRight'}] * 2
    grid = grid_of(report, cells, [3, 2.6, 2.6], 0.6)
    grid['ColumnTitle']['ColumnTitleCell'][1]['Text'] = '[#Month#]'
    grid['Group'] = [{'GroupHeader': {'Visible': False}, 'GroupFooter': {'Height': 0.6, 'Control': [
        {'Type': 'StaticBox', 'AlignColumn': 'A', 'Height': 0.6, 'Text': 'All'}]}}]
    return {'IsCrossTab': True, **grid,
            'CrossTab': {'HCrossFields': 'Month', 'VCrossFields': 'Owner', 'ListCols': 1, 'TotalCols': 1}}
