// The functions and constants of the language.
#pragma once

#include <optional>

#include "platform/script/vbscript/value.h"

namespace platform::vbscript {

class World;

class Arguments {
 public:
  Arguments(World& world, std::span<const Value> values) : Shared(world), values_(values) {}

  std::size_t Count() const { return values_.size(); }
  bool Has(std::size_t i) const { return i < Count() && values_[i].Type() != VT_ERROR; }
  const Value& operator[](std::size_t i) const { return values_[i]; }
  Arguments From(std::size_t first) const { return {Shared, values_.subspan(first)}; }

  std::u16string Text(std::size_t i) const { return values_[i].ToText(); }
  std::int32_t Long(std::size_t i, std::int32_t whenMissing = 0) const {
    return Has(i) ? values_[i].ToLong() : whenMissing;
  }
  // Answers as Long does, but fails unless the number lies in that range.
  std::int32_t LongIn(std::size_t i, std::int32_t lowest, std::int32_t highest,
                      std::int32_t whenMissing = 0) const;

  World& Shared;

 private:
  std::span<const Value> values_;
};

struct Builtin {
  enum Kind {
    Plain,
    SpreadsNull,  // When its first argument is Null, so is its result.
    // Functions of the other kinds get the value of an object's default member instead.
    TakesObjects,
  };
  std::u16string_view name;
  std::size_t fewestArguments, mostArguments;
  Value (*run)(const Arguments&);
  Kind kind = Plain;
};

std::span<const Builtin> TypeFunctions();
std::span<const Builtin> NumberFunctions();
std::span<const Builtin> TextFunctions();
std::span<const Builtin> DateFunctions();

const Builtin* FindBuiltin(std::u16string_view name);
std::optional<Value> FindConstant(std::u16string_view name);
Value CallBuiltin(const Builtin& builtin, World& world, std::vector<Value> arguments);

}  // namespace platform::vbscript
