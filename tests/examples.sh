#!/usr/bin/env bash
# The example reports, made as scripts/demo makes them, say what their database says.
#   examples.sh SOURCE_FOLDER PROGRAM_FOLDER
set -euo pipefail
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
cd "$folder"
ln -s "$1/examples" examples
fail() { echo "$*" >&2; exit 1; }

examples/render "$2" 2> messages || fail "$(cat messages)"
[ ! -s messages ] || fail "$(cat messages)"
for document in out/*.pdf; do qpdf --check "$document" > /dev/null; done
for name in statement statement_1 invoice letter dashboard labels delivery; do
  [ -s "out/$name.png" ] || fail "no $name.png"
done

# Lines and columns break a text anywhere, so blanks and commas don't count.
says() {
  local text
  text=$(pdftotext "${3:--layout}" "out/$1.pdf" - | tr -d ' ,\n')
  [[ $text == *"${2//[ ,]/}"* ]] || fail "$1.pdf lacks \"$2\""
}
amount() {
  sqlite3 out/sales.db "SELECT printf('%.2f', sum(quantity * price))
                        FROM items JOIN products ON products.id = product WHERE $1"
}

says statement "Grand total ¥$(amount true)"
says statement "Page 2 of 2"
says invoice "$(amount 'order_id = 26108' | sed 's/\.//; s/^/¥/')"
says invoice "肆万玖仟贰佰贰拾玖元壹角整"
says invoice-26112 "$(amount 'order_id = 26112' | sed 's/\.//; s/^/¥/')"
says letter "$(sqlite3 out/sales.db 'SELECT body FROM letters' | tr -d '\n')" -raw
says first "2 teas, ¥197.00 on average"
says dashboard "Grand total $(for month in 07 08 09; do
  amount "order_id IN (SELECT id FROM orders WHERE day LIKE '2026-$month-%')"
done | tr -d '\n')$(amount true) 100.0%"
says delivery "Total of 4 teas 183"
says delivery "This note accompanies order 26108 of 2026-08-06."
codes=$(ZXingReader -1 out/labels.png out/delivery.png)
for text in QL202626101 https://tea.example/orders/26108 6901234500011; do
  [[ $codes == *"$text"* ]] || fail "no barcode reads $text: $codes"
done

total=$(amount true)
for file in out/statement.{csv,txt,htm,rtf}; do
  [[ $(tr -d , < "$file") == *"$total"* ]] || fail "$file lacks $total"
done
# The amounts of the invoice's money grids are numbers in a workbook.
total=$(amount 'order_id = 26108')
for file in out/invoice.{xls,xlsx}; do
  values=$(/usr/bin/python3 -B -X utf8 "$1/tests/Export/read_workbook.py" "$file" values)
  [[ $values == *"=4824.0 "*"=${total%0} "* ]] || fail "$file lacks its amounts: $values"
done
