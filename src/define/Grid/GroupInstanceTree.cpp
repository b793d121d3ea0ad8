/*
 * Keeps each level as a flat list in which an instance stores only where its children begin in the
 * next level's list, or among the records. The tree is built by appending, so an outer instance
 * must begin before its inner ones, and these before their records. Sorting never moves the
 * instances but fills a separate order list for the level. Walk combines both lists into one
 * depth-first visit, and the three listing methods differ only in the visitor they pass to it.
 */
#include "define/Grid/GroupInstanceTree.h"

#include <algorithm>
#include <compare>
#include <numeric>

namespace ZRDefine {

GroupInstanceTree::GroupInstanceTree(std::vector<GroupLevel> levels) {
  for (const auto& level : levels) levels_.push_back({level, {}, {}});
}

void GroupInstanceTree::Begin(std::size_t level) {
  // The first child will be the next one added, so its position is the present count of the level
  // below. If that level holds 2 instances, first becomes 2.
  levels_[level].instances.push_back({Count(level + 1)});
}
// Children left behind would silently fall to the previous instance, because its end moves up to
// the count of the level below.
void GroupInstanceTree::Forget(std::size_t level) { levels_[level].instances.pop_back(); }
void GroupInstanceTree::SetValue(std::size_t level, double value) {
  levels_[level].instances.back().value = value;
}

std::int32_t GroupInstanceTree::Count(std::size_t level) const {
  return level < levels_.size() ? static_cast<std::int32_t>(levels_[level].instances.size())
                                : recordCount_;
}

std::int32_t GroupInstanceTree::End(std::size_t level, std::int32_t instance) const {
  const auto& instances = levels_[level].instances;
  // With children beginning at 0, 3 and 5 and a count of 9 below, instance 1 ends at 5 and the
  // last one at 9.
  return instance + 1 < Count(level) ? instances[instance + 1].first : Count(level + 1);
}

void GroupInstanceTree::Sort(std::size_t level, bool ascending) {
  const auto& instances = levels_[level].instances;
  auto& order = levels_[level].order;
  order.resize(instances.size());
  std::iota(order.begin(), order.end(), 0);
  const auto isLarger = [&instances](std::int32_t a, std::int32_t b) {
    // weak_order also ranks NaN, where a plain comparison would break the strict ordering that
    // stable_sort requires. It treats -0 and +0 as equal.
    return std::weak_order(instances[a].value, instances[b].value) > 0;
  };
  const auto sort = [&](std::int32_t first, std::int32_t end) {
    std::stable_sort(order.begin() + first, order.begin() + end, isLarger);
    // The values 5, 7, 5 give the order 1, 0, 2, and ascending turns it into 2, 0, 1, so equal
    // values swap places too.
    if (ascending) std::reverse(order.begin() + first, order.begin() + end);
  };
  if (level == 0) return sort(0, Count(0));
  // Each outer instance's children are sorted within their own stretch of the list. Their stored
  // ranges therefore stay valid for Walk, and levels can be sorted in any sequence.
  for (std::int32_t outer = 0; outer < Count(level - 1); ++outer) {
    sort(levels_[level - 1].instances[outer].first, End(level - 1, outer));
  }
}

// Calls Begin(level, instance), End(level), and Records(first, end) in the order of the rows.
template <class Visitor>
void GroupInstanceTree::Walk(Visitor& visitor, std::size_t level, std::int32_t first,
                             std::int32_t end) const {
  // Without any groups this is reached at once, with all records as a single range.
  if (level == levels_.size()) return visitor.Records(first, end);
  const auto& order = levels_[level].order;
  for (auto i = first; i < end; ++i) {
    const auto instance = order.empty() ? i : order[i];
    visitor.Begin(level, instance);
    Walk(visitor, level + 1, levels_[level].instances[instance].first, End(level, instance));
    visitor.End(level);
  }
}

GroupInstanceTree::Result GroupInstanceTree::ListRows(bool hasContentRows) const {
  struct Writer {
    struct State {
      std::int32_t instance = -1;
      std::size_t range = 0;
    };

    // The stored position is ignored, because rows number the instances anew in sorted order.
    // InstanceOrder and RecordOrder lead from these new numbers back to the old ones.
    void Begin(std::size_t level, std::int32_t) {
      const auto& group = levels[level];
      auto& [instance, range] = states[level];
      ++instance;
      if (group.header == GroupHeaderPlace::BesideRows) {
        range = result.ranges.size();
        // The last row isn't known yet, so 0 holds its place until End finds the range again
        // through the index kept in the state.
        result.ranges.push_back({group.group, instance, result.rows.size(), 0});
      } else if (group.header == GroupHeaderPlace::AboveRows) {
        result.rows.push_back({DetailRowKind::GroupHeader, group.group, instance});
      }
    }
    void Records(std::int32_t first, std::int32_t end) {
      for (; hasContentRows && first < end; ++first) {
        result.rows.push_back({DetailRowKind::Content, -1, record++});
      }
    }
    void End(std::size_t level) {
      const auto& group = levels[level];
      const auto [instance, range] = states[level];
      const auto beforeFooter = result.rows.size();
      if (group.hasFooter) {
        result.rows.push_back({DetailRowKind::GroupFooter, group.group, instance});
      }
      if (group.header != GroupHeaderPlace::BesideRows) return;
      const auto end = group.includesFooter ? result.rows.size() : beforeFooter;
      // A range that begins at row 4 and has three rows ends before 7, so its last row is 6.
      if (end > result.ranges[range].firstRow) {
        result.ranges[range].lastRow = end - 1;
      } else {
        result.ranges.resize(range);  // The range spans no row, nor does any range inside it.
      }
    }

    const std::vector<Level>& levels;
    const bool hasContentRows;
    Result result = {};
    std::vector<State> states = std::vector<State>(levels.size());
    std::int32_t record = 0;
  };

  Writer writer{levels_, hasContentRows};
  if (hasContentRows) writer.result.rows.reserve(recordCount_);
  Walk(writer, 0, 0, Count(0));
  return std::move(writer.result);
}

std::vector<std::int32_t> GroupInstanceTree::RecordOrder() const {
  struct Lister {
    void Begin(std::size_t, std::int32_t) {}
    void End(std::size_t) {}
    void Records(std::int32_t first, std::int32_t end) {
      for (; first < end; ++first) records.push_back(first);
    }
    std::vector<std::int32_t> records;
  } lister;
  lister.records.reserve(recordCount_);
  Walk(lister, 0, 0, Count(0));
  return std::move(lister.records);
}

// Sorting an outer level moves the inner instances along with it, so the level's own order list
// isn't enough and the whole tree is walked.
std::vector<std::int32_t> GroupInstanceTree::InstanceOrder(std::size_t level) const {
  struct Lister {
    void Begin(std::size_t at, std::int32_t instance) {
      if (at == level) instances.push_back(instance);
    }
    void End(std::size_t) {}
    void Records(std::int32_t, std::int32_t) {}
    std::size_t level;
    std::vector<std::int32_t> instances = {};
  } lister{level};
  Walk(lister, 0, 0, Count(0));
  return std::move(lister.instances);
}

}  // namespace ZRDefine
