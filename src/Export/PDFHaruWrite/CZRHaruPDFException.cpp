/*
 * Turns a libharu error into the message PdfFailed, with the error as four hex digits and the
 * detail in decimal; the digits show only the low 16 bits, while Error keeps 32.
 */
#include "Export/PDFHaruWrite/CZRHaruPDFException.h"

#include "Export/PDFHaruWrite/PdfNumbers.h"
#include "platform/text/encoding.h"
#include "user_texts.h"

namespace ZRExport {

CZRHaruPDFException::CZRHaruPDFException(unsigned long error, unsigned long detail)
    : CZRException(TextId::PdfFailed,
                   {platform::FromUtf8(FourHexDigits(static_cast<std::uint16_t>(error))),
                    platform::FromUtf8(std::to_string(detail))}),
      Error(static_cast<std::uint32_t>(error)),
      Detail(static_cast<std::uint32_t>(detail)) {}

}  // namespace ZRExport
