/*
 * Converts a page to a document's flat records and back by replaying it into a recording device.
 * Writing uses a temporary page set made from the given one; reading adds the page to the given
 * set.
 */
#include "Print/Document/FlatPageRecords.h"

#include "Print/Document/DocumentBytes.h"
#include "Print/Pages/PageReplay.h"
#include "Print/Recorders/CzrMetaDevice.h"

namespace ZRPrint {

std::string FlattenPageRecords(const CPageSet& pageSet, const CGeneratedPage& page) {
  CPageSet flat(pageSet.MirrorMargins, &pageSet);
  CzrMetaDevice device(flat, true, RecordForm::Document);
  PlayPageRecords(page, device);
  device.EndPage(nullptr);
  return std::string(static_cast<const CPageRecords&>(*flat.Pages[0].Content).Bytes());
}

void UnflattenPageRecords(std::string_view flat, CPageSet& pageSet) {
  CzrMetaDevice device(pageSet, true);
  {
    CRecordPlayer player(device, *pageSet.Resources());
    // Records lie unaligned in the document, so each is copied to the start of this buffer, which
    // is reused, before its numbers are read.
    std::string aligned;
    const bool isWhole = ForEachRecord(flat, [&](std::uint16_t number, std::string_view values) {
      player.Play<RecordForm::Document>(number, aligned.assign(values));
    });
    RequireOfDocument(isWhole && !player.MissesResource);
  }
  device.EndPage(nullptr);
}

}  // namespace ZRPrint
