#include "Export/Workbook/Binary/CBinaryDrawings.h"

#include <algorithm>

namespace ZRExport {
namespace {

// A kind of node has its type in the upper half and its version in the lowest four bits.
enum class Node : U32 {
  AllDrawings = 0xF000'000F,
  Files = 0xF001'000F,
  Drawing = 0xF002'000F,
  Shapes = 0xF003'000F,
  Shape = 0xF004'000F,
  ListOfDrawings = 0xF006'0000,
  File = 0xF007'0002,
  DrawingHead = 0xF008'0000,
  GroupBounds = 0xF009'0001,
  ShapeHead = 0xF00A'0002,
  Properties = 0xF00B'0003,
  Anchor = 0xF010'0000,
  ObjectFollows = 0xF011'0000,
  Jpeg = 0xF01D'0000,
};

// The ids of shapes are given out in clusters of this size, each to one drawing.
constexpr U32 kCluster = 1024;

// The length may include bytes that follow in later records of the workbook.
std::string NodeOf(Node kind, std::size_t instance, std::string_view body, std::size_t later = 0) {
  constexpr std::size_t kLargestInstance = 0xFFF;
  return Pack(U32(U32(kind) | std::min(instance, kLargestInstance) << 4), U32(body.size() + later),
              body);
}

std::string FileNode(std::string_view jpeg, U32 uses) {
  constexpr U8 kJpeg = 5, kTag = 0xFF;
  constexpr U16 kJpegWithOneId = 0x46A;
  // Readers take two files with one id for the same picture.
  const std::string id =
      Pack(std::uint64_t{std::hash<std::string_view>()(jpeg)}, std::uint64_t{jpeg.size()});
  const std::string content = NodeOf(Node::Jpeg, kJpegWithOneId, Pack(id, kTag, jpeg));
  return NodeOf(
      Node::File, kJpeg,
      Pack(kJpeg, kJpeg, id, U16(kTag), U32(content.size()), uses, U32(0), U32(0), content));
}

std::string GroupNode(U32 id) {
  constexpr U32 kTopmostGroup = 5;
  return NodeOf(Node::Shape, 0,
                NodeOf(Node::GroupBounds, 0, std::string(16, '\0')) +
                    NodeOf(Node::ShapeHead, 0, Pack(id, kTopmostGroup)));
}

std::string AnchorNode(const CXlsSheet& sheet, const TSheetPicture& picture) {
  // Within its cell a corner is told in shares of the column's width and of the row's height.
  constexpr U16 kMovesWithCells = 2, kWholeColumn = 1023, kWholeRow = 255;
  const auto corner = [&](std::int32_t column, std::int32_t row, std::int64_t x, std::int64_t y) {
    return Pack(U16(column), U16(x * kWholeColumn / std::max(sheet.ColumnWidths[column], 1)),
                U16(row), U16(y * kWholeRow / std::max(sheet.Rows[row].Height, 1)));
  };
  const Rect& area = picture.Area;
  const Rect offsets = sheet.OffsetsOf(picture);
  // Some readers take a picture that ends with its last cell to reach into the next one, and print
  // a page for that.
  const std::int32_t right = std::min(offsets.right, sheet.ColumnWidths[area.right - 1] - 1);
  const std::int32_t bottom = std::min(offsets.bottom, sheet.Rows[area.bottom - 1].Height - 1);
  return NodeOf(Node::Anchor, 0,
                Pack(kMovesWithCells, corner(area.left, area.top, offsets.left, offsets.top),
                     corner(area.right - 1, area.bottom - 1, right, bottom)));
}

std::string PictureNode(const CXlsSheet& sheet, const TSheetPicture& picture, U32 id) {
  constexpr U16 kPictureFrame = 75, kFileProperty = 0x4104, kLineProperty = 0x01FF;
  constexpr U32 kAnchoredShape = 0x0A00, kNoLine = 0x0008'0000;
  return NodeOf(Node::Shape, 0,
                NodeOf(Node::ShapeHead, kPictureFrame, Pack(id, kAnchoredShape)) +
                    NodeOf(Node::Properties, 2,
                           Pack(kFileProperty, U32(picture.Picture + 1), kLineProperty, kNoLine)) +
                    AnchorNode(sheet, picture) + NodeOf(Node::ObjectFollows, 0, {}));
}

// The record is a list of fields, each with its type and its length.
void WriteObject(U16 id, CRecordStream& stream) {
  constexpr U16 kCommon = 0x15, kPicture = 8, kLockedAndPrinted = 0x6011;
  constexpr U16 kClipboardFormat = 7, kAnyFormat = 0xFFFF, kPictureFlags = 8;
  stream.Add(Record::Object, kCommon, U16(18), kPicture, id, kLockedAndPrinted,
             std::string(12, '\0'));
  stream.Append(kClipboardFormat, U16(2), kAnyFormat, kPictureFlags, U16(2), U16(0), U32(0));
}

}  // namespace

CBinaryDrawings::CBinaryDrawings(const CXlsBook& book) : book_(book), uses_(book.Pictures.size()) {
  U32 id = 0, nextShape = kCluster;
  for (const CXlsSheet& sheet : book.Sheets) {
    Drawing& drawing = drawings_.emplace_back();
    if (sheet.Pictures.empty()) continue;
    drawing = {++id, nextShape, U32(sheet.Pictures.size() + 1)};
    nextShape += (drawing.shapes + kCluster - 1) / kCluster * kCluster;
    for (const TSheetPicture& picture : sheet.Pictures) ++uses_[picture.Picture];
  }
}

std::string CBinaryDrawings::ListOfDrawings() const {
  std::string clusters;
  U32 clusterCount = 0, shapes = 0, drawings = 0, nextShape = 0;
  for (const Drawing& drawing : drawings_) {
    if (!drawing.id) continue;
    for (U32 first = 0; first < drawing.shapes; first += kCluster, ++clusterCount) {
      clusters += Pack(drawing.id, std::min(drawing.shapes - first, kCluster));
    }
    shapes += drawing.shapes;
    drawings = drawing.id;
    nextShape = drawing.firstShape + drawing.shapes;
  }
  return NodeOf(Node::ListOfDrawings, 0,
                Pack(nextShape, clusterCount + 1, shapes, drawings, clusters));
}

void CBinaryDrawings::WritePictures(CRecordStream& stream) const {
  if (book_.Pictures.empty()) return;
  std::string files;
  for (std::size_t i = 0; i < uses_.size(); ++i) files += FileNode(book_.Pictures[i], uses_[i]);
  stream.AddLong(
      Record::DrawingGroup,
      NodeOf(Node::AllDrawings, 0, ListOfDrawings() + NodeOf(Node::Files, uses_.size(), files)));
}

void CBinaryDrawings::WriteShapes(std::size_t sheet, CRecordStream& stream) const {
  const auto& [id, firstShape, shapes] = drawings_[sheet];
  const auto& pictures = book_.Sheets[sheet].Pictures;
  if (pictures.empty()) return;
  // The nodes around all shapes begin in the record of the first one.
  const std::size_t later =
      pictures.size() * PictureNode(book_.Sheets[sheet], pictures.front(), 0).size();
  std::string head = NodeOf(Node::Drawing, 0,
                            NodeOf(Node::DrawingHead, id, Pack(shapes, firstShape + shapes - 1)) +
                                NodeOf(Node::Shapes, 0, GroupNode(firstShape), later),
                            later);
  U16 number = 0;
  for (const TSheetPicture& picture : pictures) {
    ++number;
    stream.Add(Record::Drawing, head,
               PictureNode(book_.Sheets[sheet], picture, firstShape + number));
    head.clear();
    WriteObject(number, stream);
  }
}

}  // namespace ZRExport
