#pragma once
// The only source of random numbers. The same seed gives the same numbers in every run, on every computer.

#include <cstdint>
#include <utility>
#include <vector>

namespace Random {

void Seed(std::uint64_t seed);  // 0: a random seed
int Int(int from, int below);  // returns a number from `from` to `below` - 1; returns `from` if there is no such number
float Float(float from, float to);

template <class T>
std::vector<T> ShuffleList(std::vector<T> oldList) {
  for (int i = int(oldList.size()) - 1; i > 0; --i)
    std::swap(oldList[std::size_t(i)], oldList[std::size_t(Int(0, i + 1))]);
  return oldList;
}

}  // namespace Random
