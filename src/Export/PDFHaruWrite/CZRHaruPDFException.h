// What libharu could not do, with the numbers by which it tells why.
#pragma once

#include <cstdint>

#include "Reuse/Messages/CZRException.h"

namespace ZRExport {

class CZRHaruPDFException : public ZRReuse::CZRException {
 public:
  CZRHaruPDFException(unsigned long error, unsigned long detail);

  const std::uint32_t Error, Detail;
};

}  // namespace ZRExport
