#!/usr/bin/env bash
# An installed engine serves a project outside this tree and its own script host, also after it
# has been moved.
#   installing.sh SOURCE_FOLDER BUILD_FOLDER COMPILER [LINK_OPTION...]
set -euo pipefail
example=$1/examples/own-records
folder=$(mktemp -d)
trap 'rm -r "$folder"' EXIT
cd "$folder"
fail() { echo "$*" >&2; exit 1; }
cmake --install "$2" --prefix "$folder/first" > /dev/null
mv first engine

cmake -G Ninja -S "$example" -B host -DCMAKE_PREFIX_PATH="$folder/engine" \
  -DCMAKE_CXX_COMPILER="$3" -DCMAKE_EXE_LINKER_FLAGS="${*:4}" > /dev/null
cmake --build host
host/prices "$example/prices.zrf"
text=$(pdftotext prices.pdf -)
[[ $text == *'3 teas for $1,306.50 in all'* ]] || fail "prices.pdf says: $text"

PKG_CONFIG_PATH=$(dirname "$(find engine -name zregn6.pc)")
export PKG_CONFIG_PATH
# shellcheck disable=SC2046
"$3" -std=c++20 "${@:4}" "$example/prices.cpp" $(pkg-config --cflags --libs zregn6)

# The message is English, so the host has found the engine and the engine its languages. Nobody is
# asked whether to save what failed.
cat > script.js <<'END'
var report = new ActiveXObject('zregn.ZorbelReport');
report.LoadFromStr('no template');
report.InsertDetailGrid().Recordset.ConnectionString = 'MYSQL;Server=127.0.0.1;Port=1';
report.DetailGrid.Recordset.QuerySQL = 'SELECT 1';
report.ExportDirect(5, './a.pdf', false, false);
END
said=$(engine/bin/zrhost --locale en-US script.js 2>&1)
[[ $said == *'template cannot be loaded'*'does not lead to a data source'* && $said != *'?'* ]] || fail "$said"
