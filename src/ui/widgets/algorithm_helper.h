#pragma once

#include <algorithm>
#include <span>
#include <vector>

namespace AlgorithmHelper {

// Returns the sum of the entries up to `index`, including that entry.
inline int Sum(std::span<const int> list, int index) {
  int sum = 0;
  for (int i = 0; i <= index && i < int(list.size()); ++i) sum = int(unsigned(sum) + unsigned(list[i]));
  return sum;
}

// Sorts the entries from `left` to `right`. `comparison` returns less than 0 if its first argument comes first.
template <class T, class Comparison>
void QuickSort(std::vector<T>& arr, int left, int right, Comparison comparison) {
  left = std::max(left, 0), right = std::min(right, int(arr.size()) - 1);
  if (left >= right) return;
  // If `comparison` contradicts itself, std::sort could access memory outside of the list. A stable sort can't.
  std::stable_sort(arr.begin() + left, arr.begin() + right + 1,
                   [&](const T& a, const T& b) { return comparison(a, b) < 0; });
}

// Returns the index of the entry with the key `target`, or -1 if there is none. The list must be sorted by its keys.
template <class T, class KeySelector>
int PerformBinarySearch(const std::vector<T>& list, int target, KeySelector keySelector) {
  const auto found = std::ranges::lower_bound(list, target, {}, keySelector);
  return found != list.end() && keySelector(*found) == target ? int(found - list.begin()) : -1;
}

}  // namespace AlgorithmHelper
