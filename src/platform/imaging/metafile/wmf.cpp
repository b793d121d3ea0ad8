// WMF files: records of 16-bit numbers, with or without a "placeable" header that tells the size.
#include "platform/imaging/metafile/player.h"
#include "platform/text/encoding.h"

namespace platform {
namespace metafile {
namespace {

using Short = std::int16_t;

// The first four bytes of a placeable file, with the lowest byte first.
constexpr std::uint32_t kPlaceableKey = 0x9AC6CDD7;
// Sizes in bytes. The placeable header stands before the plain one, so the records start at 22 +
// 18 = 40 with it and at 18 without it.
constexpr std::size_t kPlaceableHeader = 22, kHeader = 18, kRecordHeader = 6;
// A picture without a size gets at most so many layout pixels.
constexpr double kLongestPlainSide = 1024;

// clang-format off
enum class Type : std::uint16_t {
  End = 0, Save = 0x1E, Restore = 0x127,
  BackMode = 0x102, MixMode = 0x104, FillMode = 0x106, TextAlign = 0x12E,
  BackColor = 0x201, TextColor = 0x209,
  WindowOrigin = 0x20B, WindowExtent = 0x20C, MoveWindow = 0x20F,
  SelectClip = 0x12C, ExcludeClip = 0x415, IntersectClip = 0x416,
  Select = 0x12D, Delete = 0x1F0, Pen = 0x2FA, Font = 0x2FB, Brush = 0x2FC, PatternBrush = 0x142,
  Palette = 0xF7, DeviceBrush = 0x1F9, Region = 0x6FF,
  LineTo = 0x213, MoveTo = 0x214, Polygon = 0x324, Polyline = 0x325, Polygons = 0x538,
  Ellipse = 0x418, Rectangle = 0x41B, RoundRectangle = 0x61C, Arc = 0x817, Pie = 0x81A, Chord = 0x830,
  Text = 0x521, SpacedText = 0xA32,
  FillBlock = 0x61D, CopyBlock = 0x940, StretchBlock = 0xB41, StretchBitmap = 0xF43,
};
// clang-format on

// Most records hold their numbers from the last to the first.
RealPoint BackwardPoint(Record& record) {
  // The first number read is y, so the numbers 20, 10 make the point {10, 20}.
  const auto [y, x] = record.Point<Short>();
  return {x, y};
}
Box BackwardBox(Record& record) {
  // The far corner comes first in the record, so it has to be read before the return statement
  // reads the near one. The numbers 40, 30, 20, 10 make a box from {10, 20} to {30, 40}.
  const RealPoint to = BackwardPoint(record);
  return {BackwardPoint(record), to};
}
Box BackwardBlock(Record& record) {
  // Here the size stands where a box has its far corner: height, width, y, x.
  const RealPoint size = BackwardPoint(record);
  return Box::At(BackwardPoint(record), size);
}

// Calls the function for each record, until it answers false.
template <class Function>
void ForEachRecord(std::string_view rest, const Function& function) {
  while (rest.size() >= kRecordHeader) {
    Record header(rest);
    // The size counts 16-bit units and includes the header: 5 means 10 bytes, 4 of them for the
    // record's own numbers. It is widened before it is doubled, so that a large one doesn't wrap
    // in 32 bits.
    const std::size_t size = std::size_t{header.Long()} * 2;
    const Type type{header.Word()};
    // A size below the header's would hardly move on, and 0 would repeat the same record for ever.
    // One beyond the rest belongs to a cut file, whose last record is not played.
    if (type == Type::End || size < kRecordHeader || size > rest.size()) return;
    // The record sees only its own bytes, so a read past its end gives zeros and not the start of
    // the next record. Its position is already behind the header.
    if (!function(type, Record(rest.substr(0, size), kRecordHeader))) return;
    rest.remove_prefix(size);
  }
}

// Turns each record into a change of the player's state or into a call of the player. It also
// hands out the numbers of tools, since a record that creates a tool doesn't name one, while
// Select and Delete do.
class Reader {
 public:
  explicit Reader(Player& player) : player_(player), state_(player.state) {}
  void Play(Type type, Record record);

 private:
  void Create(Tool tool);
  void PlayText(Type type, Record record);
  void PlayBitmap(Type type, Record record);

  Player& player_;
  // This refers to the player's own state, so what a record sets here holds for the drawing calls
  // after it.
  State& state_;
  std::set<std::uint32_t> freed_;  // A new tool gets the lowest free number.
  // Numbers from this one on were never given out.
  std::uint32_t unused_ = 0;
};

void Reader::Create(Tool tool) {
  // The set is sorted, so its first number is the lowest. After tools 0, 1 and 2, deleting 1 gives
  // the next tool the number 1, and the one after it 3.
  player_.Create(freed_.empty() ? unused_++ : freed_.extract(freed_.begin()).value(),
                 std::move(tool));
}

void Reader::PlayText(Type type, Record record) {
  // The two types differ in order. Text has the length, the string and then the origin. SpacedText
  // has the origin, length, options, perhaps a box, the string and then the advances.
  TextCall call;
  if (type == Type::SpacedText) call.origin = BackwardPoint(record);
  const std::size_t length = record.Word();
  if (type == Type::SpacedText) call.options = record.Word();
  // The box is there only with one of these options. Read without them, it would swallow the first
  // 8 bytes of the string.
  if (call.options & (TextCall::Opaque | TextCall::Clipped))
    call.box = {record.Point<Short>(), record.Point<Short>()};
  const std::string_view bytes = record.Bytes(length);
  // The string is padded to whole 16-bit numbers: one of 5 bytes takes 6. Without the skip, what
  // follows would be read from the wrong byte.
  record.Skip(length % 2);
  if (type == Type::Text) {
    call.origin = BackwardPoint(record);
  } else {
    // The advances may be missing or too few, and then the list is shorter than the string.
    call.advances = record.Numbers<Short, std::vector<double>>(length);
  }
  player_.DrawText(std::move(call), bytes);
}

void Reader::PlayBitmap(Type type, Record record) {
  BitmapCall call;
  call.operation = record.Long();
  call.sourceFromBottom = type == Type::StretchBitmap;
  if (type == Type::StretchBitmap) record.Skip(2);
  if (type == Type::CopyBlock) {
    // A copy tells only the corner of its source. The size follows from the target, which is read
    // later.
    call.source.from = BackwardPoint(record);
  } else if (type != Type::FillBlock) {
    call.source = BackwardBlock(record);
  }
  // Without a bitmap a spare number comes first: the target is at the very end.
  if (record.Rest().size() == 10) record.Skip(2);
  // These are the last 8 bytes before the bitmap, so the step over a spare number must come first.
  call.target = BackwardBlock(record);
  if (type == Type::CopyBlock)
    call.source = Box::At(call.source.from, {call.target.Width(), call.target.Height()});
  // The bitmap is all that is left, and nothing when the record ends with the target.
  call.bitmap.bytes = record.Rest();
  player_.DrawBitmap(call);
}

void Reader::Play(Type type, Record record) {
  switch (type) {
    case Type::Save: player_.Save(); break;
    // The number is signed, because in Windows a negative one counts back from the latest saved
    // state.
    case Type::Restore: return player_.Restore(record.Read<Short>());
    case Type::BackMode: state_.backMode = record.Word(); break;
    case Type::MixMode: state_.mixMode = record.Word(); break;
    case Type::FillMode: state_.fillMode = record.Word(); break;
    case Type::TextAlign: state_.textAlign = record.Word(); break;
    case Type::BackColor: state_.backColor = record.Long(); break;
    case Type::TextColor: state_.textColor = record.Long(); break;
    case Type::WindowOrigin: state_.windowOrigin = BackwardPoint(record); break;
    case Type::WindowExtent: state_.windowExtent = BackwardPoint(record); break;
    case Type::MoveWindow:
      // A box at the old origin with the offset as its size ends at the new origin: {10, 10} moved
      // by {5, 0} gives {15, 10}.
      state_.windowOrigin = Box::At(state_.windowOrigin, BackwardPoint(record)).to;
      break;
    case Type::SelectClip: return player_.ResetClip();  // Regions are not read.
    case Type::ExcludeClip: return player_.ClipToBox(BackwardBox(record), Combine::Exclude);
    case Type::IntersectClip: return player_.ClipToBox(BackwardBox(record), Combine::Intersect);

    case Type::Select: return player_.Select(record.Word());
    case Type::Delete:
      // Only numbers that were given out can be freed, or Create could hand out the same one
      // twice. Deleting a number again changes nothing, since a set holds it once.
      if (const std::uint32_t number = record.Word(); number < unused_) freed_.insert(number);
      break;
    // The width is stored as a point, of which only x counts. All of it is read, so that the
    // colour after it is found.
    case Type::Pen: return Create(LinePen{record.Word(), record.Point<Short>().x, record.Long()});
    case Type::Brush: return Create(Brush{record.Word(), record.Long(), record.Word()});
    case Type::PatternBrush: record.Skip(4); return Create(player_.PatternBrush({record.Rest()}));
    case Type::Font: {
      TextFont font = TextFont::Read<Short>(record);
      const std::string_view name = record.Bytes(32);
      // The name ends at its first zero byte. Without one, all bytes of the field are taken.
      font.name = FromBytes(name.substr(0, name.find('\0')), 0);
      return Create(std::move(font));
    }
    case Type::DeviceBrush: return Create(Brush{Brush::None});
    case Type::Palette:
    case Type::Region: return Create({});  // These take a number although they are not used.

    case Type::MoveTo: return player_.MoveTo(BackwardPoint(record));
    case Type::LineTo:
      return player_.DrawFromPosition(Path().Move(state_.position).Line(BackwardPoint(record)));
    case Type::Polyline:
      return player_.Draw(Path().Lines(record.Points<Short>(record.Word())), Paint::Stroke);
    case Type::Polygon:
      return player_.Draw(Path().Lines(record.Points<Short>(record.Word())).Close(), Paint::Both);
    case Type::Polygons: {
      Path path;
      // All counts stand before the first point, and the loop's list is read completely before its
      // body runs. The numbers 2, 3, 4 mean two polygons, with 3 and 4 points, and then come the 7
      // points.
      for (const std::size_t count : record.Numbers<std::uint16_t>(record.Word()))
        path.Add(Path().Lines(record.Points<Short>(count)).Close());
      return player_.Draw(path, Paint::Both);
    }
    case Type::Ellipse: return player_.Draw(Ellipse(BackwardBox(record)), Paint::Both);
    case Type::Rectangle: return player_.Draw(Rectangle(BackwardBox(record)), Paint::Both);
    case Type::RoundRectangle: {
      const RealPoint corner = BackwardPoint(record);
      return player_.Draw(RoundRectangle(BackwardBox(record), corner), Paint::Both);
    }
    case Type::Arc:
    case Type::Pie:
    case Type::Chord: {
      // The end point comes before the start point, and both before the box. Read as a backward
      // box, they come out as start and end.
      const auto [start, end] = BackwardBox(record);
      return player_.DrawArc(BackwardBox(record), start, end,
                             type == Type::Arc   ? ArcKind::Open
                             : type == Type::Pie ? ArcKind::Pie
                                                 : ArcKind::Chord);
    }
    case Type::Text:
    case Type::SpacedText: return PlayText(type, record);
    case Type::FillBlock:
    case Type::CopyBlock:
    case Type::StretchBlock:
    case Type::StretchBitmap: return PlayBitmap(type, record);
    case Type::End: break;
  }
}

// A file of less than four bytes reads as filled up with zeros, so it doesn't match.
bool IsPlaceable(std::string_view file) { return Record(file).Long() == kPlaceableKey; }

Bitmap Play(std::string_view file) {
  const std::string_view records =
      Record(file, IsPlaceable(file) ? kPlaceableHeader + kHeader : kHeader).Rest();
  Box window{};
  double scale = 0;  // Each unit of the window has so many layout pixels.
  if (IsPlaceable(file)) {
    Record header(file, 6);
    // The corners stand in forward order here, unlike in most records, and the units per inch
    // follow them.
    window = {header.Point<Short>(), header.Point<Short>()};
    const double unitsPerInch = header.Word();
    // A file that gives 0 units gets 1440, which also avoids a division by zero. A window 2880
    // units wide is then two inches wide.
    scale = kLayoutDpi / (unitsPerInch ? unitsPerInch : 1440);
  } else {
    // Only the first window tells of a size, and not in which unit.
    ForEachRecord(records, [&](Type type, Record record) {
      // The window's near corner stays at zero. Without any such record the window and the picture
      // stay empty.
      if (type == Type::WindowExtent) window.to = BackwardPoint(record);
      return type != Type::WindowExtent;
    });
    // The limit is among the values compared, so the scale is never above 1. A window of 4096 x
    // 2048 gets 0.25 and becomes 1024 x 512, while one of 200 x 100 keeps its size.
    scale = kLongestPlainSide /
            std::max({std::abs(window.Width()), std::abs(window.Height()), kLongestPlainSide});
  }
  // An extent may be negative when an axis is mirrored, but a picture's size may not.
  const RealPoint size{std::abs(window.Width()) * scale, std::abs(window.Height()) * scale};

  // Whatever the window becomes, it fills the picture.
  Player player({{0, 0}, size}, size);
  player.state.mapMode = State::Anisotropic;
  player.state.windowOrigin = window.from;
  // The extent keeps its sign, so a mirrored window stays mirrored. Records may replace the origin
  // and extent later, but none of them changes the viewport.
  player.state.windowExtent = {window.Width(), window.Height()};
  player.state.viewportExtent = size;
  Reader reader(player);
  ForEachRecord(records, [&](Type type, const Record& record) {
    // Playing ends at the first record that the player refuses, and what was drawn until then is
    // kept.
    if (!player.MayPlay(record)) return false;
    reader.Play(type, record);
    return true;
  });
  return player.Finish();
}

}  // namespace
}  // namespace metafile

bool IsWmf(std::string_view file) {
  metafile::Record header(file, metafile::IsPlaceable(file) ? metafile::kPlaceableHeader : 0);
  // Each number is read in the order of its declaration. A file that is too short gives zeros and
  // fails at the header's size, which must be 9 units of 16 bits.
  const int kind = header.Word(), words = header.Word(), version = header.Word();
  return kind <= 2 && words * 2 == metafile::kHeader && (version == 0x100 || version == 0x300);
}

Bitmap DecodeWmf(std::string_view file) { return metafile::Play(file); }

}  // namespace platform
