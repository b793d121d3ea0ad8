/*
 * Computes the statistics, ranks and text lists of a summary from the values gathered in Numbers
 * and Texts. The deviations build on Average, and the variances and their roots on DevSq. The
 * ranks and DistinctCount reorder the lists in place, so whoever needs the order of the records
 * must copy them before.
 */
#include "define/Summary/CSummaryAccumulator.h"

#include <algorithm>
#include <cmath>
#include <compare>

namespace ZRDefine {
namespace {

// This order has a place even for what is not a number.
bool SortsBefore(double a, double b) { return std::strong_order(a, b) < 0; }

double NthSmallest(std::vector<double>& numbers, std::size_t index) {
  if (numbers.empty()) return 0;
  // An index past the end falls back to the largest number: 4 among three numbers becomes 2.
  const auto nth =
      numbers.begin() + static_cast<std::ptrdiff_t>(std::min(index, numbers.size() - 1));
  std::nth_element(numbers.begin(), nth, numbers.end(), SortsBefore);
  return *nth;
}

}  // namespace

double CSummaryAccumulator::Average() const {
  if (Numbers.empty()) return 0;
  CompensatedSum sum;
  for (const double x : Numbers) sum.Add(x);
  return sum.Value() / static_cast<double>(Numbers.size());
}

double CSummaryAccumulator::AveDev() const {
  if (Numbers.size() < 2) return 0;
  const double mean = Average();
  double sum = 0;
  for (const double x : Numbers) sum += std::fabs(x - mean);
  return sum / static_cast<double>(Numbers.size());
}

// For 1, 2 and 6 the mean is 3 and the result 4 + 1 + 9 = 14. Var makes 14 / 2 = 7 of it, VarP 14
// / 3.
double CSummaryAccumulator::DevSq() const {
  const double mean = Average();
  double sum = 0;
  for (const double x : Numbers) sum += (x - mean) * (x - mean);
  return sum;
}

double CSummaryAccumulator::Var() const {
  return Numbers.size() < 2 ? 0 : DevSq() / static_cast<double>(Numbers.size() - 1);
}

double CSummaryAccumulator::VarP() const {
  return Numbers.size() < 2 ? 0 : DevSq() / static_cast<double>(Numbers.size());
}

double CSummaryAccumulator::StdDev() const { return std::sqrt(Var()); }
double CSummaryAccumulator::StdDevP() const { return std::sqrt(VarP()); }

double CSummaryAccumulator::MinN() {
  return NthSmallest(Numbers, N < 1 ? 0 : static_cast<std::size_t>(N - 1));
}

// Stored templates rely on these ranks: 0, 1 and below give the largest, and so does a rank beyond
// the count; the rank of the count itself gives the smallest.
double CSummaryAccumulator::MaxN() {
  const auto count = static_cast<std::int64_t>(Numbers.size());
  const auto rank = N < 1 || N > count ? 1 : N;
  // With five numbers and rank 2 the index is 3, the second largest. Without numbers the
  // difference is -1 and wraps round, which does no harm because NthSmallest tests for an empty
  // list first.
  return NthSmallest(Numbers, static_cast<std::size_t>(count - rank));
}

std::size_t CSummaryAccumulator::DistinctCount() {
  // Equal texts must be neighbours for std::unique to find them.
  std::sort(Texts.begin(), Texts.end());
  Texts.erase(std::unique(Texts.begin(), Texts.end()), Texts.end());
  return Texts.size();
}

std::u16string CSummaryAccumulator::Join() const {
  std::u16string joined;
  for (const auto& text : Texts) {
    // The addresses are compared, not the texts, so a later text equal to the first still gets its
    // separator.
    if (&text != &Texts.front()) joined += u';';
    for (const char16_t c : text) {
      if (c == u';' || c == u'\\') joined += u'\\';
      joined += c;
    }
  }
  return joined;
}

std::u16string CSummaryAccumulator::JoinUnique() {
  DistinctCount();
  return Join();
}

}  // namespace ZRDefine
