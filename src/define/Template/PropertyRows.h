// The rows of property tables; see PropertyTable.h, which shows how they are used.
#pragma once

#include <cmath>
#include <functional>
#include <type_traits>

#include "define/Template/CRPropertyDecoderBase.h"
#include "define/Template/CRPropertyEncoderBase.h"

namespace ZRDefine {

// --- where a value is ----------------------------------------------------------------------

// This stands for a value behind two functions, get(object) and set(object, value). Both may be
// member functions.
template <class Get, class Set>
struct GetSet {
  Get get;
  Set set;

  GetSet(Get get, Set set) : get(get), set(set) {}
  template <class C>
  auto operator()(C& object) const -> std::invoke_result_t<const Get&, C&> {
    return std::invoke(get, object);
  }
};

// This stands for a value of type T that is never written. When it is read, set(object, value)
// runs.
template <class T, class Set>
struct ReadAction {
  Set set;
};
template <class T = platform::Text, class Set>
ReadAction<T, Set> OnRead(Set set) {
  return {set};
}

namespace row {

template <class Access, class C>
struct ValueIn {
  using Type = std::remove_cvref_t<std::invoke_result_t<const Access&, C&>>;
};
template <class T, class Set, class C>
struct ValueIn<ReadAction<T, Set>, C> {
  using Type = T;
};

template <class Access, class C, class Value>
void Put(const Access& access, C& object, Value&& value) {
  if constexpr (requires { access.set; }) {
    std::invoke(access.set, object, std::forward<Value>(value));
  } else {
    std::invoke(access, object) = std::forward<Value>(value);
  }
}

// Data may cover a value, but a template holds the one that was given (GivenValue.h).
const auto& ToStore(const auto& value) {
  if constexpr (requires { value.Given(); }) {
    return value.Given();
  } else {
    return value;
  }
}

// --- defaults ------------------------------------------------------------------------------

struct AsTheFieldStarts {};
struct NotEmpty {};

template <class T, class Struct>
const T& FreshValue(T Struct::*field) {
  static_assert(std::is_default_constructible_v<Struct>,
                "the row needs a default: its field is in no plain struct");
  static const Struct fresh{};
  return fresh.*field;
}

// --- how a value stands in a template ------------------------------------------------------

// For these types, the type alone says how a template holds the value. Other types need a row that
// names the kind of value.
template <class T>
struct ScalarCoder;
template <>
struct ScalarCoder<double> {
  static constexpr auto write = &CRPropertyEncoderBase::WriteDouble;
  static constexpr auto read = &CRPropertyDecoderBase::GetDouble;
};
template <>
struct ScalarCoder<std::int32_t> {
  static constexpr auto write = &CRPropertyEncoderBase::WriteInteger;
  static constexpr auto read = &CRPropertyDecoderBase::GetInteger;
};
template <>
struct ScalarCoder<VARIANT_BOOL> {
  static constexpr auto write = &CRPropertyEncoderBase::WriteBool;
  static constexpr auto read = &CRPropertyDecoderBase::GetBool;
};
template <>
struct ScalarCoder<OLE_COLOR> {
  static constexpr auto write = &CRPropertyEncoderBase::WriteColor;
  static constexpr auto read = &CRPropertyDecoderBase::GetColor;
};
template <>
struct ScalarCoder<CY> {
  static constexpr auto write = &CRPropertyEncoderBase::WriteCurrency;
  static constexpr auto read = &CRPropertyDecoderBase::GetCurrency;
};

struct Scalar {
  template <class T>
  static bool Differs(const T& value, const T& usual) {
    if constexpr (std::is_floating_point_v<T>) {
      return std::abs(value - usual) > 0.00001;
    } else {
      return value != usual;  // A host's true (-1) differs from the engine's (1) and is written.
    }
  }
  template <class T>
  static void Write(CRPropertyEncoderBase& writer, std::u16string_view name, const T& value) {
    (writer.*ScalarCoder<T>::write)(name, value);
  }
  template <class T>
  static std::optional<T> Read(CRPropertyDecoderBase& reader) {
    return (reader.*ScalarCoder<T>::read)();
  }
  // A value without anything but blanks counts as left out.
  static bool Fails(const CRPropertyDecoderBase& reader) { return !reader.IsBlank(); }
};

struct Enum {
  ZRReuse::EnumNameTable names;

  template <class T>
  static bool Differs(T value, T usual) {
    return value != usual;
  }
  template <class T>
  void Write(CRPropertyEncoderBase& writer, std::u16string_view name, T value) const {
    writer.WriteEnum(name, names, static_cast<std::int32_t>(value));
  }
  template <class T>
  std::optional<T> Read(CRPropertyDecoderBase& reader) const {
    const auto value = reader.GetEnum(names);
    return value ? std::optional(static_cast<T>(*value)) : std::nullopt;
  }
  // Other versions may have names that this one lacks.
  static bool Fails(const CRPropertyDecoderBase&) { return false; }
};

struct Flags : Enum {
  template <class T>
  void Write(CRPropertyEncoderBase& writer, std::u16string_view name, T value) const {
    writer.WriteFlags(name, names, static_cast<std::int32_t>(value));
  }
  template <class T>
  std::optional<T> Read(CRPropertyDecoderBase& reader) const {
    const auto value = reader.GetFlags(names);
    return value ? std::optional(static_cast<T>(*value)) : std::nullopt;
  }
};

// Texts and bytes have no default but the empty value. Only bytes can be damaged.
template <class View, class Stored, auto write, auto read>
struct Sequence {
  static bool Differs(View value, int) { return !value.empty(); }
  static void Write(CRPropertyEncoderBase& writer, std::u16string_view name, View value) {
    (writer.*write)(name, value);
  }
  template <class>
  static std::optional<Stored> Read(CRPropertyDecoderBase& reader) {
    return (reader.*read)();
  }
  static bool Fails(const CRPropertyDecoderBase&) { return std::is_same_v<Stored, std::string>; }
};
using String = Sequence<std::u16string_view, platform::Text, &CRPropertyEncoderBase::WriteString,
                        &CRPropertyDecoderBase::GetString>;
using Text = Sequence<std::u16string_view, platform::Text, &CRPropertyEncoderBase::WriteText,
                      &CRPropertyDecoderBase::GetText>;
using Binary = Sequence<std::string_view, std::string, &CRPropertyEncoderBase::WriteBinary,
                        &CRPropertyDecoderBase::GetBinary>;

// --- rows ----------------------------------------------------------------------------------
//
// Write is called while Differs, and for a writer that wants the defaults too.

template <class Format, class Access, class Default>
struct Value {
  std::u16string_view name;
  Format format;
  Access access;
  Default usual;

  template <class C>
  bool Differs(C& object) const {
    if constexpr (std::is_invocable_v<const Access&, C&>) {
      return format.Differs(ToStore(std::invoke(access, object)), UsualValue(object));
    } else {
      return false;
    }
  }
  template <class C>
  void Write(CRPropertyEncoderBase& writer, C& object) const {
    if constexpr (std::is_invocable_v<const Access&, C&>) {
      format.Write(writer, name, ToStore(std::invoke(access, object)));
    }
  }
  template <class C>
  ReadResult Read(CRPropertyDecoderBase& reader, C* object) const {
    if (!reader.Is(ElementKind::Property, name)) return ReadResult::Unknown;
    if (!object) return ReadResult::Done;
    auto value = format.template Read<typename ValueIn<Access, C>::Type>(reader);
    if (!value) return format.Fails(reader) ? ReadResult::Failed : ReadResult::Done;
    Put(access, *object, *std::move(value));
    return ReadResult::Done;
  }

 private:
  template <class C>
  auto UsualValue([[maybe_unused]] C& object) const {
    using T = typename ValueIn<Access, C>::Type;
    if constexpr (std::is_same_v<Default, NotEmpty>) {
      return 0;
    } else if constexpr (std::is_same_v<Default, AsTheFieldStarts>) {
      return FreshValue(access);
    } else if constexpr (std::is_invocable_v<const Default&, C&>) {
      return static_cast<T>(std::invoke(usual, object));
    } else {
      return static_cast<T>(usual);
    }
  }
};

struct Never {
  bool operator()(auto&) const { return false; }
};

template <class Exists, class Save, class Load, class IsUsual = Never>
struct Nested {
  ElementKind kind;
  std::u16string_view name;
  Exists exists;
  Save save;
  Load load;
  IsUsual isUsual{};

  template <class C>
  bool Differs(C& object) const {
    return std::invoke(exists, object) && !isUsual(object);
  }
  template <class C>
  void Write(CRPropertyEncoderBase& writer, C& object) const {
    if (std::invoke(exists, object)) save(writer, object);
  }
  template <class C>
  ReadResult Read(CRPropertyDecoderBase& reader, C* object) const {
    if (!reader.Is(kind, name)) return ReadResult::Unknown;
    return object && load(reader, *object) ? ReadResult::Done : ReadResult::Failed;
  }
};

struct Ignored {
  std::u16string_view name;

  template <class C>
  bool Differs(C&) const {
    return false;
  }
  template <class C>
  void Write(CRPropertyEncoderBase&, C&) const {}
  template <class C>
  ReadResult Read(CRPropertyDecoderBase& reader, C*) const {
    return reader.Is(ElementKind::Property, name) ? ReadResult::Done : ReadResult::Unknown;
  }
};

template <class Row>
struct Unwritten {
  Row row;

  template <class C>
  bool Differs(C&) const {
    return false;
  }
  template <class C>
  void Write(CRPropertyEncoderBase&, C&) const {}
  template <class C>
  ReadResult Read(CRPropertyDecoderBase& reader, C* object) const {
    return row.Read(reader, object);
  }
};

template <class Condition, class Row>
struct Conditional {
  Condition condition;
  Row row;

  template <class C>
  bool Differs(C& object) const {
    return std::invoke(condition, object) && row.Differs(object);
  }
  template <class C>
  void Write(CRPropertyEncoderBase& writer, C& object) const {
    row.Write(writer, object);
  }
  template <class C>
  ReadResult Read(CRPropertyDecoderBase& reader, C* object) const {
    return row.Read(reader, object);
  }
};

template <class Table, class Access>
struct Included {
  const Table* table;
  Access access;

  template <class C>
  bool Differs(C& object) const {
    auto&& inner = std::invoke(access, object);
    return inner && !table->IsDefault(*inner);
  }
  template <class C>
  void Write(CRPropertyEncoderBase& writer, C& object) const {
    if (auto&& inner = std::invoke(access, object)) table->Write(writer, *inner);
  }
  template <class C>
  ReadResult Read(CRPropertyDecoderBase& reader, C* object) const {
    if (object) {
      if (auto&& inner = std::invoke(access, *object)) return table->Read(reader, &*inner);
    }
    return table->Read(reader, nullptr);
  }
};

template <class T>
bool IsDefault(T& element) {
  if constexpr (requires { element.IsDefault(); }) return element.IsDefault();
  return false;
}

}  // namespace row

// The type of the field says whether this is an integer, double, boolean, colour or currency.
template <class Access, class Default = row::AsTheFieldStarts>
auto Property(std::u16string_view name, Access access, Default usual = {}) {
  return row::Value<row::Scalar, Access, Default>{name, {}, access, usual};
}

// These two are written by name. A value that the names lack is not written; a name that they lack
// leaves the field as it is.
template <class Access, class Default = row::AsTheFieldStarts>
auto EnumProperty(std::u16string_view name, Access access, ZRReuse::EnumNameTable names,
                  Default usual = {}) {
  return row::Value<row::Enum, Access, Default>{name, {names}, access, usual};
}
template <class Access, class Default = row::AsTheFieldStarts>
auto FlagsProperty(std::u16string_view name, Access access, ZRReuse::EnumNameTable names,
                   Default usual = {}) {
  return row::Value<row::Flags, Access, Default>{name, {{names}}, access, usual};
}

// A string has one line, while a text may have several.
template <class Access>
auto StringProperty(std::u16string_view name, Access access) {
  return row::Value<row::String, Access, row::NotEmpty>{name, {}, access, {}};
}
template <class Access>
auto TextProperty(std::u16string_view name, Access access) {
  return row::Value<row::Text, Access, row::NotEmpty>{name, {}, access, {}};
}

// Here get(object) answers the bytes as a view or string, and set(object, std::string) takes them.
template <class Get, class Set>
auto BinaryProperty(std::u16string_view name, Get get, Set set) {
  return row::Value<row::Binary, GetSet<Get, Set>, row::NotEmpty>{name, {}, {get, set}, {}};
}

// Accepts a property of early versions that has no meaning any more.
inline row::Ignored IgnoredProperty(std::u16string_view name) { return {name}; }

// The row is read but never written. It serves for the ways of early versions to say something.
template <class Row>
auto ReadOnly(Row row) {
  return row::Unwritten<Row>{row};
}

// The row is always read, but written only when the object meets the condition.
template <class Condition, class Row>
auto When(Condition condition, Row row) {
  return row::Conditional<Condition, Row>{condition, row};
}

// These stand for an inner object or collection that has a form of its own. When exists(object),
// save(writer, object) writes it with its opening and end; load(reader, object) reads behind
// the opening up to the end and answers false when the template is broken.
template <class Exists, class Save, class Load>
auto CustomObject(std::u16string_view name, Exists exists, Save save, Load load) {
  return row::Nested<Exists, Save, Load>{ElementKind::Object, name, exists, save, load};
}
template <class Exists, class Save, class Load>
auto CustomItems(std::u16string_view name, Exists exists, Save save, Load load) {
  return row::Nested<Exists, Save, Load>{ElementKind::Items, name, exists, save, load};
}

// This stands for an inner object that has SaveProperties and LoadProperties. It is left out while
// it is null or its IsDefault() is true. Access answers a pointer to it. Reading calls make in its
// place, which creates the object if there is none.
template <class Access, class Make>
auto NestedObject(std::u16string_view name, Access access, Make make) {
  auto exists = [=](auto& object) { return static_cast<bool>(std::invoke(access, object)); };
  auto save = [=](CRPropertyEncoderBase& writer, auto& object) {
    writer.BeginObject(name);
    std::invoke(access, object)->SaveProperties(writer);
  };
  auto load = [=](CRPropertyDecoderBase& reader, auto& object) {
    auto&& element = std::invoke(make, object);
    return element && element->LoadProperties(reader);
  };
  auto isUsual = [=](auto& object) { return row::IsDefault(*std::invoke(access, object)); };
  return row::Nested<decltype(exists), decltype(save), decltype(load), decltype(isUsual)>{
      ElementKind::Object, name, exists, save, load, isUsual};
}
template <class Access>
auto NestedObject(std::u16string_view name, Access access) {
  return NestedObject(name, access, access);
}

// This stands for a collection of such objects that has Add(). It is left out while it is empty.
template <class Access, class Make>
auto NestedItems(std::u16string_view name, Access access, Make make) {
  return CustomItems(
      name,
      [=](auto& object) {
        auto&& items = std::invoke(access, object);
        return items && !items->empty();
      },
      [=](CRPropertyEncoderBase& writer, auto& object) {
        writer.BeginItems(name);
        for (const auto& item : *std::invoke(access, object)) {
          writer.BeginItem();
          item->SaveProperties(writer);
        }
        writer.EndItems();
      },
      [=](CRPropertyDecoderBase& reader, auto& object) {
        auto&& items = std::invoke(make, object);
        if (!items) return false;
        while (reader.ReadNext() && reader.IsItem()) {
          if (!items->Add()->LoadProperties(reader)) return false;
        }
        return reader.IsEnd();
      });
}
template <class Access>
auto NestedItems(std::u16string_view name, Access access) {
  return NestedItems(name, access, access);
}

}  // namespace ZRDefine
