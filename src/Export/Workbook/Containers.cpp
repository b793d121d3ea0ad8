#include "Export/Workbook/Containers.h"

#include <gsf/gsf.h>

#include <mutex>

#include "Reuse/Messages/CZRException.h"
#include "user_texts.h"

namespace ZRExport {
namespace {

// The fastest level takes a third of the time of the usual one, for a file that is a third larger.
constexpr int kDeflateLevel = 1;

void Check(bool succeeded) {
  if (!succeeded) throw ZRReuse::CZRException(TextId::WorkbookFailed);
}

// An output has to be closed before the one that it writes to, also when an export fails.
struct CloseAndRelease {
  void operator()(GsfOutput* output) const {
    if (!gsf_output_is_closed(output)) gsf_output_close(output);
    g_object_unref(output);
  }
};
using Output = std::unique_ptr<GsfOutput, CloseAndRelease>;

Output Own(gpointer output) {
  Check(output);
  return Output(GSF_OUTPUT(output));
}

Output NewMemory() {
  // Threads that register the library's types at the same time would fail.
  static std::once_flag once;
  std::call_once(once, gsf_init);
  return Own(gsf_output_memory_new());
}

void WriteTo(const Output& output, std::string_view bytes) {
  Check(
      gsf_output_write(output.get(), bytes.size(), reinterpret_cast<const guint8*>(bytes.data())));
}

void CloseOutput(Output output) { Check(!output || gsf_output_close(output.get())); }

void HandOver(const Output& memory, ZRReuse::CTaskMemBuffer& output) {
  const guint8* const bytes = gsf_output_memory_get_bytes(GSF_OUTPUT_MEMORY(memory.get()));
  output.Assign({reinterpret_cast<const char*>(bytes),
                 static_cast<std::size_t>(gsf_output_size(memory.get()))});
}

}  // namespace

void WriteCompoundFile(const char* name, std::string_view stream, ZRReuse::CTaskMemBuffer& output) {
  const Output memory = NewMemory();
  Output file = Own(gsf_outfile_msole_new(memory.get()));
  Output entry = Own(gsf_outfile_new_child(GSF_OUTFILE(file.get()), name, false));
  WriteTo(entry, stream);
  CloseOutput(std::move(entry));
  CloseOutput(std::move(file));
  HandOver(memory, output);
}

// Without zip64 the headers lack a private extra field, which some readers refuse.
struct CZipFile::Outputs {
  Output memory = NewMemory();
  Output file = Own(g_object_new(GSF_OUTFILE_ZIP_TYPE, "sink", memory.get(), "zip64", 0, nullptr));
  Output entry;
};

CZipFile::CZipFile() : outputs_(std::make_unique<Outputs>()) {}
CZipFile::~CZipFile() = default;

void CZipFile::BeginEntry(const std::string& name, bool isDeflated) {
  CloseOutput(std::move(outputs_->entry));
  outputs_->entry = Own(gsf_outfile_new_child_full(
      GSF_OUTFILE(outputs_->file.get()), name.c_str(), false, "zip64", 0, "compression-level",
      isDeflated ? GSF_ZIP_DEFLATED : GSF_ZIP_STORED, "deflate-level", kDeflateLevel, nullptr));
}

void CZipFile::Write(std::string_view bytes) { WriteTo(outputs_->entry, bytes); }

void CZipFile::Close(ZRReuse::CTaskMemBuffer& output) {
  CloseOutput(std::move(outputs_->entry));
  CloseOutput(std::move(outputs_->file));
  HandOver(outputs_->memory, output);
}

}  // namespace ZRExport
