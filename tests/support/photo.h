// A photo as cameras store it: it stands upright only when it is turned as its file tells.
#pragma once

#include <string>

namespace testing_support {

// Inserts EXIF data with the orientation, which is a number from 1 to 8, before the other segments.
inline std::string WithOrientation(std::string jpeg, int orientation, bool isBigEndian = true) {
  using namespace std::string_literals;
  std::string exif = isBigEndian ? "MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0?\0\0\0\0\0\0"s
                                 : "II*\0\x08\0\0\0\x01\0\x12\x01\x03\0\x01\0\0\0?\0\0\0\0\0\0\0"s;
  exif[exif.find('?')] = static_cast<char>(orientation);
  const std::string segment = "Exif\0\0"s + exif;
  return jpeg.insert(2, "\xFF\xE1\0"s + static_cast<char>(segment.size() + 2) + segment);
}

}  // namespace testing_support
