// PropertyTable<C>: what a template says of a C, written once as a list beside the class.
//
//   const PropertyTable<CZRLine>& CZRLine::Properties() {
//     static const PropertyTable<CZRLine> table{
//         Include(CZRControl::Properties()),
//         NestedObject(u"Pen", &CZRLine::Pen),
//         Property(u"LeftToRight", &CZRLine::LeftToRight),
//         EnumProperty(u"Style", &CZRLine::Style, ZRPenStyleNames, zrpsSolid),
//         IgnoredProperty(u"Shadow"),
//     };
//     return table;
//   }
//
// The class's SaveProperties and LoadProperties call the table's Save and Load.
//
// Rows are written in the order of the list, each only when its value is not the default.
// Keep the stored fields in a plain struct that the class derives from: then the default is
// what the field starts with, and copying the struct copies them all. Any other field needs
// its default in the row, where it may be a function of the object. Strings and texts need
// none: they are written unless empty.
//
// A field is named by a pointer to the member, or by a function that takes the object and
// returns a reference; GetSet and OnRead stand for values that are no fields. Nested elements
// stand in the same list, so that the order of writing is seen in one place.
//
// The rest of this folder lies between the tables and a file. An encoder and a decoder for each
// format ("Veltrane" is the keyword text) turn elements into text and back, TemplateText.h chooses
// them for a whole template, and TemplateStorage.h turns its text into bytes.
#pragma once

#include <algorithm>
#include <memory>
#include <type_traits>
#include <utility>
#include <vector>

#include "define/Template/CRPropertyDecoderBase.h"
#include "define/Template/CRPropertyEncoderBase.h"
#include "define/Template/PropertyRows.h"

namespace ZRDefine {

template <class C>
class PropertyTable {
 public:
  template <class... Rows>
  explicit PropertyTable(Rows... rows) {
    rows_.reserve(sizeof...(rows));
    (rows_.push_back(std::make_unique<TypedRow<Rows>>(std::move(rows))), ...);
  }

  // Writes the properties and the end of the element, whose opening is written already.
  void Save(CRPropertyEncoderBase& writer, C& object) const {
    Write(writer, object);
    writer.End();
  }
  // Reads up to the element's end. The answer is false when the template is broken.
  bool Load(CRPropertyDecoderBase& reader, C& object) const {
    return reader.ReadElements([&] { return Read(reader, &object); });
  }

  // Answers true when nothing would be written.
  bool IsDefault(C& object) const {
    return std::none_of(rows_.begin(), rows_.end(),
                        [&](const auto& row) { return row->Differs(object); });
  }

  void Write(CRPropertyEncoderBase& writer, C& object) const {
    for (const auto& row : rows_) {
      if (writer.WritesDefaults() || row->Differs(object)) row->Write(writer, object);
    }
  }
  // Reads only the reader's current element. Without an object the properties that the table knows
  // are skipped.
  ReadResult Read(CRPropertyDecoderBase& reader, C* object) const {
    for (const auto& row : rows_) {
      const auto result = row->Read(reader, object);
      if (result != ReadResult::Unknown) return result;
    }
    return ReadResult::Unknown;
  }

 private:
  struct Row {
    virtual ~Row() = default;
    virtual bool Differs(C& object) const = 0;
    virtual void Write(CRPropertyEncoderBase& writer, C& object) const = 0;
    virtual ReadResult Read(CRPropertyDecoderBase& reader, C* object) const = 0;
  };
  template <class R>
  struct TypedRow final : Row {
    explicit TypedRow(R row) : row(std::move(row)) {}
    bool Differs(C& object) const override { return row.Differs(object); }
    void Write(CRPropertyEncoderBase& writer, C& object) const override {
      row.Write(writer, object);
    }
    ReadResult Read(CRPropertyDecoderBase& reader, C* object) const override {
      return row.Read(reader, object);
    }
    R row;
  };

  std::vector<std::unique_ptr<Row>> rows_;
};

// Includes the rows of an inner object as if they were the outer object's own. While access answers
// null, nothing is written and what is read has no effect.
template <class B, class Access>
auto Include(const PropertyTable<B>& table, Access access) {
  return row::Included<PropertyTable<B>, Access>{&table, access};
}

// Includes the rows of a base class.
template <class B>
auto Include(const PropertyTable<B>& table) {
  return Include(table, [](auto& object) { return static_cast<B*>(&object); });
}

}  // namespace ZRDefine
