// Numbers, texts and blocks as a document holds them: little-endian and without gaps.
#pragma once

#include <bit>
#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRPrint {

static_assert(std::endian::native == std::endian::little);

// Unless the condition holds, this throws the message that tells of a damaged document.
inline void RequireOfDocument(bool holds) {
  if (!holds) throw ZRReuse::CZRException(TextId::WrongFileFormat);
}

class DocumentWriter {
 public:
  std::string Bytes;

  template <class Stored>
  void Put(auto value) {
    const auto stored = static_cast<Stored>(value);
    Bytes.append(reinterpret_cast<const char*>(&stored), sizeof stored);
  }
  void PutText(std::u16string_view text) {
    Bytes.append(reinterpret_cast<const char*>(text.data()), text.size() * 2);
  }
  // A table has its size before it. The size of an entry counts its own four bytes too.
  void PutTable(std::string_view table) {
    Put<std::uint32_t>(table.size());
    Bytes += table;
  }
  void PutEntry(std::string_view entry) {
    Put<std::uint32_t>(entry.size() + 4);
    Bytes += entry;
  }
};

// Reading beyond the end is damage.
class DocumentReader {
 public:
  explicit DocumentReader(std::string_view bytes) : rest_(bytes) {}

  std::string_view Rest() const { return rest_; }
  bool AtEnd() const { return rest_.empty(); }

  std::string_view GetBytes(std::size_t size) {
    RequireOfDocument(size <= rest_.size());
    const std::string_view bytes = rest_.substr(0, size);
    rest_.remove_prefix(size);
    return bytes;
  }
  template <class Stored>
  Stored Get() {
    Stored value;
    std::memcpy(&value, GetBytes(sizeof value).data(), sizeof value);
    return value;
  }
  std::u16string GetText(std::size_t size) {
    const std::string_view bytes = GetBytes(size);
    std::u16string text(size / 2, u' ');
    std::memcpy(text.data(), bytes.data(), text.size() * 2);
    return text;
  }
  DocumentReader GetTable() { return DocumentReader(GetBytes(Get<std::uint32_t>())); }
  DocumentReader GetEntry() {
    const auto size = Get<std::uint32_t>();
    RequireOfDocument(size >= 4);
    return DocumentReader(GetBytes(size - 4));
  }

 private:
  std::string_view rest_;
};

}  // namespace ZRPrint
