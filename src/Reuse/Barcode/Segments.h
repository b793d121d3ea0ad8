// PDF417 and QR Code both cut a text into stretches, each of which is written in one mode.
#pragma once

#include <string_view>
#include <vector>

namespace ZRReuse {

template <class Mode>
class Segments {
 public:
  struct Segment {
    Mode mode;
    std::string_view text;
  };

  // The text follows that of the last segment in memory, and joins it when the mode is the same.
  void Append(Mode mode, std::string_view text) {
    All.push_back({mode, text});
    if (Is(All.size() - 2, mode)) Join(All.size() - 2, All.size() - 1, mode);
  }
  void Join(std::size_t first, std::size_t last, Mode mode) {
    All[first] = {mode, {All[first].text.data(), All[last].text.data() + All[last].text.size()}};
    All.erase(All.begin() + first + 1, All.begin() + last + 1);
  }

  // The answer is false for a place outside of the list, such as the one before 0.
  bool Is(std::size_t place, Mode mode) const {
    return place < All.size() && All[place].mode == mode;
  }
  std::size_t Length(std::size_t place) const { return All[place].text.size(); }

  std::vector<Segment> All;
};

}  // namespace ZRReuse
