#pragma once
// The game's one source of chance. The same seed gives the same numbers in every run, on every machine.

#include <cstdint>
#include <utility>
#include <vector>

namespace Random {

void Seed(std::uint64_t seed);  // 0: another one each time
int Int(int from, int below);   // never `below` itself; `from` when there is nothing between
float Float(float from, float to);

template <class T>
std::vector<T> ShuffleList(std::vector<T> oldList) {
  for (int i = int(oldList.size()) - 1; i > 0; --i)
    std::swap(oldList[std::size_t(i)], oldList[std::size_t(Int(0, i + 1))]);
  return oldList;
}

}  // namespace Random
