// Holds records back to back in one growing block. Each begins with its number and its size.
#pragma once

#include <memory>
#include <tuple>

#include "Print/Records/RecordFields.h"

namespace ZRPrint {

// This is 2 + 4 = 6 bytes. The two fields are added up because a struct of them would usually be
// padded to 8.
inline constexpr std::size_t kRecordHeader = sizeof(std::uint16_t) + sizeof(std::uint32_t);

// The form is fixed for the whole buffer, as the records don't say in which one they are written.
// A view from Bytes holds only until the next Append, which may move the block.
class RecordBuffer {
 public:
  explicit RecordBuffer(RecordForm form) : form_(form) {}

  std::string_view Bytes() const { return {block_.get(), size_}; }
  RecordForm Form() const { return form_; }
  // The block is kept, so that the next records can fill it without a new allocation.
  void Clear() { size_ = 0; }

  void Append(std::uint16_t number, const auto& values) {
    // This is an upper limit, which lets the writers run without checks. Only the bytes really
    // written are added to the size.
    char* const start = Reserve(kLongestValues + TextBytes(values));
    size_ += form_ == RecordForm::Memory ? Write<RecordForm::Memory>(start, number, values)
                                         : Write<RecordForm::Document>(start, number, values);
  }

 private:
  template <RecordForm form>
  static std::size_t Write(char* start, std::uint16_t number, const auto& values) {
    // The values are written first, behind a gap for the header, because the record's size is
    // known only after them.
    RecordWriter<form> header(start), writer(start + kRecordHeader);
    EachValue(writer, values);
    std::size_t size = writer.Position() - start;
    // A record of 11 bytes takes 12, and the padding counts in its size, so that a reader steps
    // over it. Records of documents aren't padded.
    if (form == RecordForm::Memory) size += size % 2;  // The next record's text must be aligned.
    header(number), header(static_cast<std::uint32_t>(size));
    return size;
  }

  static std::size_t TextBytes(const auto& values) {
    std::size_t size = 0;
    std::apply([&](const auto&... value) { ((size += SizeOfText(value)), ...); }, values);
    return size;
  }
  static std::size_t SizeOfText(const auto&) { return 0; }
  // Each UTF-16 unit takes two bytes.
  static std::size_t SizeOfText(std::u16string_view text) { return text.size() * 2; }
  static std::size_t SizeOfText(const StoredRichText& text) { return text.Rtf.size(); }

  // No record's values take more bytes, apart from its text.
  static constexpr std::size_t kLongestValues = 128;

  char* Reserve(std::size_t size) {
    if (size_ + size > capacity_) {
      // Doubling what is needed keeps the copying rare: with 100 bytes used and 150 asked for, a
      // block of 200 grows to 500.
      capacity_ = 2 * (size_ + size);
      auto larger = std::make_unique_for_overwrite<char[]>(capacity_);
      std::copy_n(block_.get(), size_, larger.get());
      block_ = std::move(larger);
    }
    return block_.get() + size_;
  }

  const RecordForm form_;
  std::unique_ptr<char[]> block_;
  std::size_t size_ = 0, capacity_ = 0;
};

// Calls visit(number, values) for each record. Answers false when it meets an impossible size.
bool ForEachRecord(std::string_view records, auto&& visit) {
  while (!records.empty()) {
    std::uint16_t number;
    std::uint32_t size;
    if (records.size() < kRecordHeader) return false;
    // The fields are copied out because a record may begin at any address, where a direct read
    // could be misaligned.
    std::memcpy(&number, records.data(), sizeof number);
    std::memcpy(&size, records.data() + sizeof number, sizeof size);
    // The size includes the header. A size of 0 would otherwise keep the loop at the same record
    // for ever, and one that is too large would reach past the block. Records before the damaged
    // one have been visited by then.
    if (size < kRecordHeader || size > records.size()) return false;
    visit(number, records.substr(kRecordHeader, size - kRecordHeader));
    records.remove_prefix(size);
  }
  return true;
}

}  // namespace ZRPrint
