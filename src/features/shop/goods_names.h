#pragma once

#include "api/goods.h"

// Names and amounts of goods, as the store shows them.
std::string NameOfGoods(const PlatEvent::GoodsCfg& goods, const LocalItemsCfg& row);
// The goods' amount as text. If `most` is larger than the goods' coins, this is a range up to `most`.
std::string AmountOfGoods(const PlatEvent::GoodsCfg& goods, std::int64_t most);
