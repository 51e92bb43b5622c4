#pragma once
// The store's packs of coins and diamonds, ordered by price.

#include <cstdint>

struct StorePack {
  std::int32_t itemID, showType;
  double price;
  std::int64_t amount;  // diamonds if `showType` is 201 or more, else coins
  const char* icon;
};

// clang-format off
inline constexpr StorePack kStorePacks[] = {{339, 101, 1.99, 3'000'000, "coin"},
                                            {340, 102, 4.99, 8'000'000, "💰"},
                                            {341, 103, 9.99, 18'000'000, "goldbars"},
                                            {342, 104, 19.99, 40'000'000, "chest_closed"},
                                            {343, 105, 49.99, 120'000'000, "🏆"},
                                            {344, 106, 99.99, 300'000'000, "👑"},
                                            {345, 107, 149.99, 500'000'000, "👑"},
                                            {346, 108, 199.99, 800'000'000, "👑"},
                                            {351, 201, 1.99, 100, "diamond"},
                                            {352, 202, 4.99, 280, "diamond"},
                                            {353, 203, 9.99, 600, "diamond"},
                                            {354, 204, 19.99, 1'300, "diamond"},
                                            {355, 205, 49.99, 3'500, "diamond"},
                                            {356, 206, 99.99, 8'000, "diamond"}};
// clang-format on
