// EMF files: records of 32-bit numbers. What newer programs add in comment records is skipped;
// as a rule they write the same picture in plain records too.
#include "platform/imaging/metafile/player.h"

namespace platform {
namespace metafile {
namespace {

using Int = std::int32_t;

// A record header is the type and the size, four bytes each. Bounds are four numbers, and the
// drawing code skips them. The file header must reach to byte 88, because the device sizes read by
// Play take 16 bytes from byte 72.
constexpr std::size_t kHeader = 88, kRecordHeader = 8, kBounds = 16;
constexpr std::uint32_t kStockTool = 0x80000000, kCopySource = 0xCC0020;

// clang-format off
enum class Type : std::uint32_t {
  Header = 1, End = 14, Save = 33, Restore = 34,
  Curves = 2, Polygon, Polyline, CurvesTo, LinesTo, Polylines, Polygons,
  FirstShort = 85, LastShort = 91,  // These are the seven above, with points of 16 bits.
  WindowExtent = 9, WindowOrigin, ViewportExtent, ViewportOrigin,
  MapMode = 17, BackMode, FillMode, MixMode, TextAlign = 22, TextColor = 24, BackColor,
  SetWorld = 35, ChangeWorld, ArcDirection = 57, MiterLimit,
  ExcludeClip = 29, IntersectClip, ClipToPath = 67, ClipToRegion = 75,
  Select = 37, Pen, Brush, Delete, Font = 82, MonoBrush = 93, PatternBrush, StyledPen,
  MoveTo = 27, LineTo = 54, ArcTo, Ellipse = 42, Rectangle, RoundRectangle, Arc, Chord, Pie,
  BeginPath = 59, EndPath, CloseFigure, FillPath, FillAndStrokePath, StrokePath, AbortPath = 68,
  ByteText = 83, Text, CopyBlock = 76, StretchBlock, StretchBitmap = 81, BlendBlock = 114,
};
// clang-format on

Box ReadBox(Record& record) { return {record.Point<Int>(), record.Point<Int>()}; }

// Braces evaluate their reads from left to right, which keeps the numbers in the order of the
// file. Arguments in parentheses would have no such order.
Transform ReadTransform(Record& record) {
  return {record.Real(), record.Real(), record.Real(), record.Real(), record.Real(), record.Real()};
}

// The record says where the bitmap's header and its pixels are, and how long.
PackedBitmap ReadBitmap(Record& record) {
  const std::uint32_t header = record.Long(), headerSize = record.Long(), pixels = record.Long();
  record.Skip(4);
  // The length passed on is the distance between the two places, which would wrap around if the
  // pixels didn't come after the header.
  if (headerSize == 0 || pixels <= header) return {};
  return {record.At(header).Rest(), pixels - header};
}

// The number comes without its kStockTool bit. From 0 to 4 it picks a brush from white to black,
// so 1 is the light grey one. From 9 to 17 it gives the default font, except for 15, which is the
// stock palette and no drawing tool.
Tool StockTool(std::uint32_t number) {
  constexpr Color kGreys[] = {0xFFFFFF, 0xC0C0C0, 0x808080, 0x404040, 0};
  if (number < std::size(kGreys)) return Brush{Brush::Solid, kGreys[number]};
  switch (number) {
    case 5: return Brush{Brush::None};
    case 6: return LinePen{.color = 0xFFFFFF};
    case 7: return LinePen{};
    case 8: return LinePen{LinePen::kNone};
    default: return number <= 17 && number != 15 ? Tool(TextFont{}) : Tool();
  }
}

// The record is a copy that stands just behind the tool's number. Delete comes here too and gets
// the empty tool of the default case.
Tool ReadTool(Player& player, Type type, Record record) {
  switch (type) {
    // The width is stored as a point, of which only x counts.
    case Type::Pen: return LinePen{record.Long(), record.Point<Int>().x, record.Long()};
    case Type::Brush: return Brush{record.Long(), record.Long(), record.Long()};
    case Type::MonoBrush:
    case Type::PatternBrush: record.Skip(4); return player.PatternBrush(ReadBitmap(record));
    case Type::StyledPen: {
      constexpr std::uint32_t kHasWidth = 0x10000, kOwnDashes = 7;
      record.Skip(16);
      LinePen pen{record.Long(), double(record.Long())};
      // Without this bit the pen is a cosmetic one, whose width in logical units doesn't count.
      if (!(pen.style & kHasWidth)) pen.width = 0;
      // The brush style has to be read whatever it is, since the colour comes next.
      if (record.Long() == Brush::None) pen.style = LinePen::kNone;
      // Plain dashes stand in for the pen's own.
      if ((pen.style & 15) == kOwnDashes) pen.style -= kOwnDashes - 1;
      pen.color = record.Long();
      return pen;
    }
    case Type::Font: {
      TextFont font = TextFont::Read<Int>(record);
      // The name fills a field of 32 units. Going through c_str() cuts it at the first zero.
      font.name = record.Numbers<char16_t, std::u16string>(32).c_str();
      return font;
    }
    default: return {};
  }
}

// Serves the records with points of 32 and of 16 bits alike. Play maps the short types to the long
// ones first, so the comparisons here need only the long names.
template <class Coordinate>
void PlayPoints(Player& player, Type type, Record record) {
  record.Skip(kBounds);
  const std::uint32_t count = record.Long();
  Path path;
  if (type == Type::Polylines || type == Type::Polygons) {
    record.Skip(4);
    // The lengths of the figures stand together before the first point. They are read as a whole,
    // and then each figure takes its share of the points that follow.
    for (const std::size_t points : record.Numbers<std::uint32_t>(count)) {
      Path figure = Path().Lines(record.Points<Coordinate>(points));
      path.Add(type == Type::Polygons ? figure.Close() : figure);
    }
    // The figures are drawn as one path, so the fill mode can see where polygons overlap and leave
    // holes.
    return player.Draw(path, type == Type::Polygons ? Paint::Both : Paint::Stroke);
  }
  const auto points = record.Points<Coordinate>(count);
  const bool goesOn = type == Type::CurvesTo || type == Type::LinesTo;
  // These types leave out their first point, which is the current position. A curve from there
  // needs it as its start.
  if (goesOn) path.Move(player.state.position);
  type == Type::Curves || type == Type::CurvesTo ? path.Curves(points) : path.Lines(points);
  if (goesOn) return player.DrawFromPosition(path);
  if (type == Type::Polygon) return player.Draw(path.Close(), Paint::Both);
  player.Draw(path, Paint::Stroke);
}

void PlayArc(Player& player, Type type, Record record) {
  const Box box = ReadBox(record);
  // This isn't a box but two points, which tell where the arc starts and ends.
  const auto [start, end] = ReadBox(record);
  if (type == Type::ArcTo) {
    Path path = Path().Move(player.state.position);
    // Node 0 is the move to the current position and node 1 is the first of the arc. Making that
    // one a line joins the position to the arc instead of starting a new figure. It needs ArcOf to
    // give at least one node.
    path.Add(player.ArcOf(box, start, end, ArcKind::Open)).nodes[1].step = Step::Line;
    return player.DrawFromPosition(path);
  }
  player.DrawArc(box, start, end,
                 type == Type::Arc   ? ArcKind::Open
                 : type == Type::Pie ? ArcKind::Pie
                                     : ArcKind::Chord);
}

void PlayText(Player& player, Type type, Record record) {
  constexpr std::uint32_t kGlyphNumbers = 0x10, kNoBox = 0x100, kAdvancePairs = 0x2000;
  record.Skip(kBounds + 12);
  TextCall call;
  call.origin = record.Point<Int>();
  const std::uint32_t length = record.Long();
  // The text gets a reader of its own, so that the record can go on with the options behind this
  // number.
  Record text = record.At(record.Long());
  call.options = record.Long();
  // The numbers are those of a font file that is not here.
  if (call.options & kGlyphNumbers) return;
  // The place of the advances follows the box, or follows the options at once when there is no
  // box.
  if (!(call.options & kNoBox)) call.box = ReadBox(record);
  // A place of 0 means that there are no advances. Pairs, which also hold a vertical step, aren't
  // read, and the text then runs by the font's own advances.
  if (const std::uint32_t advances = record.Long(); advances && !(call.options & kAdvancePairs))
    call.advances = record.At(advances).Numbers<Int, std::vector<double>>(length);
  // The length counts bytes here and units of 16 bits below. The bytes go on undecoded, because
  // their charset depends on the font.
  if (type == Type::ByteText) return player.DrawText(std::move(call), text.Bytes(length));
  call.text = text.Numbers<char16_t, std::u16string>(length);
  player.DrawText(call);
}

void PlayBitmap(Player& player, Type type, Record record) {
  record.Skip(kBounds);
  BitmapCall call;
  const RealPoint corner = record.Point<Int>();
  if (type == Type::StretchBitmap) {
    const auto [source, size] = ReadBox(record);
    call.source = Box::At(source, size);
    // The source corner of this record is measured from the bottom of the bitmap, unlike that of
    // the other types.
    call.sourceFromBottom = true;
    call.bitmap = ReadBitmap(record);
    record.Skip(4);
    call.operation = record.Long();
    // The size of the target is the last thing in this record, so the target can't be set before
    // the rest is read.
    call.target = Box::At(corner, record.Point<Int>());
    return player.DrawBitmap(call);
  }
  const RealPoint size = record.Point<Int>();
  call.target = Box::At(corner, size);
  call.operation = record.Long();
  const RealPoint source = record.Point<Int>();
  record.Skip(32);  // These bytes are the source's transform and colours.
  call.bitmap = ReadBitmap(record);
  // A plain copy has no source size of its own, as it doesn't stretch. The others store it behind
  // the bitmap's numbers.
  call.source = Box::At(source, type == Type::CopyBlock ? size : record.Point<Int>());
  if (type == Type::BlendBlock) {
    // For blending, the number holds no raster operation but an opacity in its third byte and an
    // alpha flag in its highest. 0x01800000 gives 128 / 255, about 0.5, and a bitmap with alpha.
    // Afterwards the operation is set to a plain copy.
    call.opacity = (call.operation >> 16 & 0xFF) / 255.0;
    call.bitmap.hasAlpha = call.operation >> 24 & 1;
    call.operation = kCopySource;
  }
  player.DrawBitmap(call);
}

void PlayRegion(Player& player, Record record) {
  const std::uint32_t size = record.Long();
  const Combine how{record.Long()};
  // Without region data the clip is reset, whatever way of combining the record names.
  if (size == 0) return player.ResetClip();
  record.Skip(8);
  const std::uint32_t count = record.Long();
  record.Skip(4 + kBounds);
  Path region;
  // The count comes from the file and may be far too large, so the loop also ends with the bytes
  // of the record.
  for (std::uint32_t i = 0; i < count && !record.Rest().empty(); ++i)
    region.Add(Rectangle(ReadBox(record)));
  player.ClipToRegion(region, how);
}

// The order decides the result. If the change doubles and the world shifts by 10, mode 2 takes 1
// to 2 and then 12, while mode 3 takes it to 11 and then 22. Modes other than these four leave the
// world as it is.
void ChangeWorld(Transform& world, Record record) {
  const Transform change = ReadTransform(record);
  switch (record.Long()) {
    case 1: world = {}; break;
    case 2: world = change.Then(world); break;
    case 3: world = world.Then(change); break;
    case 4: world = change; break;
  }
}

void Play(Player& player, Type type, Record record) {
  State& state = player.state;
  if (type >= Type::Curves && type <= Type::Polygons) return PlayPoints<Int>(player, type, record);
  if (type >= Type::FirstShort && type <= Type::LastShort) {
    // Both groups have the same order, so the distance from the first is enough. Type 87 is 2
    // places on and becomes 2 + 2 = 4, Polyline.
    const int place = int(type) - int(Type::FirstShort);
    return PlayPoints<std::int16_t>(player, Type(int(Type::Curves) + place), record);
  }
  switch (type) {
    case Type::Save: player.Save(); break;
    // The number is signed, because a negative one counts back from the latest saved state, with
    // -1 for that state itself.
    case Type::Restore: return player.Restore(record.Read<Int>());
    case Type::WindowExtent: state.windowExtent = record.Point<Int>(); break;
    case Type::WindowOrigin: state.windowOrigin = record.Point<Int>(); break;
    case Type::ViewportExtent: state.viewportExtent = record.Point<Int>(); break;
    case Type::ViewportOrigin: state.viewportOrigin = record.Point<Int>(); break;
    case Type::MapMode: state.mapMode = record.Long(); break;
    case Type::BackMode: state.backMode = record.Long(); break;
    case Type::FillMode: state.fillMode = record.Long(); break;
    case Type::MixMode: state.mixMode = record.Long(); break;
    case Type::TextAlign: state.textAlign = record.Long(); break;
    case Type::TextColor: state.textColor = record.Long(); break;
    case Type::BackColor: state.backColor = record.Long(); break;
    case Type::ArcDirection: state.clockwise = record.Long() == 2; break;
    case Type::MiterLimit: state.miterLimit = record.Long(); break;
    case Type::SetWorld: state.world = ReadTransform(record); break;
    case Type::ChangeWorld: return ChangeWorld(state.world, record);

    case Type::ExcludeClip: return player.ClipToBox(ReadBox(record), Combine::Exclude);
    case Type::IntersectClip: return player.ClipToBox(ReadBox(record), Combine::Intersect);
    case Type::ClipToPath: return player.ClipToPath(Combine{record.Long()});
    case Type::ClipToRegion: return PlayRegion(player, record);

    case Type::Select: {
      const std::uint32_t number = record.Long();
      // The highest bit marks a stock tool, which needs no earlier record to create it. 0x80000005
      // becomes 5, the empty brush.
      return number & kStockTool ? player.Use(StockTool(number - kStockTool))
                                 : player.Select(number);
    }
    case Type::Pen:
    case Type::StyledPen:
    case Type::Brush:
    case Type::MonoBrush:
    case Type::PatternBrush:
    case Type::Font:
    case Type::Delete: {
      // The number is read in a statement of its own, since ReadTool gets a copy of the record and
      // expects to start behind it.
      const std::uint32_t number = record.Long();
      return player.Create(number, ReadTool(player, type, record));
    }

    case Type::MoveTo: return player.MoveTo(record.Point<Int>());
    case Type::LineTo:
      return player.DrawFromPosition(Path().Move(state.position).Line(record.Point<Int>()));
    case Type::Ellipse: return player.Draw(Ellipse(ReadBox(record)), Paint::Both);
    case Type::Rectangle: return player.Draw(Rectangle(ReadBox(record)), Paint::Both);
    case Type::RoundRectangle: {
      // The box is read first by itself, as two reads among the arguments of one call could happen
      // in either order.
      const Box box = ReadBox(record);
      return player.Draw(RoundRectangle(box, record.Point<Int>()), Paint::Both);
    }
    case Type::Arc:
    case Type::ArcTo:
    case Type::Chord:
    case Type::Pie: return PlayArc(player, type, record);

    case Type::BeginPath: return player.BeginPath();
    case Type::CloseFigure: return player.CloseFigure();
    case Type::EndPath:
    case Type::AbortPath: return player.EndPath();
    case Type::FillPath: return player.PaintPath(Paint::Fill);
    case Type::FillAndStrokePath: return player.PaintPath(Paint::Both);
    case Type::StrokePath: return player.PaintPath(Paint::Stroke);

    case Type::ByteText:
    case Type::Text: return PlayText(player, type, record);
    case Type::CopyBlock:
    case Type::StretchBlock:
    case Type::StretchBitmap:
    case Type::BlendBlock: return PlayBitmap(player, type, record);
    // Types without a case are passed over. The header record ends up here too, because the loop
    // over the records starts with it.
    default: break;
  }
}

Bitmap Play(std::string_view file) {
  Record header(file, kRecordHeader + kBounds);
  const Box frame = ReadBox(header);  // The frame is in hundredths of a millimetre.
  header = header.At(72);
  // These are the sizes of the device that the picture was drawn for.
  const auto [pixels, millimetres] = ReadBox(header);
  // The millimetres are divisors below, and a device without positive sizes gives no scale.
  if (std::min({pixels.x, pixels.y, millimetres.x, millimetres.y}) <= 0) return {};
  // The scale takes hundredths of a millimetre to device pixels. With 1920 pixels on 480
  // millimetres it is 1920 / 480 / 100 = 0.04.
  const auto onDevice =
      Transform::Scale(pixels.x / millimetres.x / 100, pixels.y / millimetres.y / 100);
  // The player gets the frame's corners in device pixels and the picture's size in layout dots. An
  // inch has 2540 hundredths of a millimetre, so a frame 5080 wide becomes 2 * kLayoutDpi.
  Player player({onDevice.Of(frame.from.x, frame.from.y), onDevice.Of(frame.to.x, frame.to.y)},
                {frame.Width() * kLayoutDpi / 2540, frame.Height() * kLayoutDpi / 2540});

  for (std::string_view rest = file; rest.size() >= kRecordHeader;) {
    const Type type{Record(rest).Long()};
    const std::size_t size = Record(rest, 4).Long();
    // The size includes the record's own header. A size of 0 would keep the loop in place forever,
    // and one beyond the rest means that the file is cut off. What was drawn before is still
    // finished and returned.
    if (type == Type::End || size < kRecordHeader || size > rest.size()) break;
    // The record sees only its own bytes and starts behind its header. Places named in it count
    // from the start of that header.
    const Record record(rest.substr(0, size), kRecordHeader);
    if (!player.MayPlay(record)) break;
    Play(player, type, record);
    rest.remove_prefix(size);
  }
  return player.Finish();
}

}  // namespace
}  // namespace metafile

bool IsEmf(std::string_view file) {
  // The length is checked first, because substr throws when the file ends before byte 40.
  return file.size() >= metafile::kHeader && file.substr(40, 4) == " EMF" &&
         metafile::Type{metafile::Record(file).Long()} == metafile::Type::Header;
}

Bitmap DecodeEmf(std::string_view file) { return metafile::Play(file); }

}  // namespace platform
