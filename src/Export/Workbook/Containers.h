// The two kinds of files that hold the parts of a workbook, made in memory. What fails is thrown
// as CZRException.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "Reuse/Files/CTaskMemBuffer.h"

namespace ZRExport {

// Makes a compound file with one stream.
void WriteCompoundFile(const char* name, std::string_view stream, ZRReuse::CTaskMemBuffer& output);

// A zip file, whose entries are written one after the other.
class CZipFile {
 public:
  CZipFile();
  ~CZipFile();

  // Ends the entry before it. The name has slashes between folders.
  void BeginEntry(const std::string& name, bool isDeflated);
  void Write(std::string_view bytes);
  void Close(ZRReuse::CTaskMemBuffer& output);

 private:
  struct Outputs;
  const std::unique_ptr<Outputs> outputs_;
};

}  // namespace ZRExport
