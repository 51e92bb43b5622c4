#pragma once

#include "api/goods.h"

// Names and amounts of goods, as the store shows them.
std::string NameOfGoods(const PlatEvent::GoodsCfg& goods, const LocalItemsCfg& row);
// Returns the goods' amount as text. For coins and diamonds, the text is a range if `most` is larger than the amount.
std::string AmountOfGoods(const PlatEvent::GoodsCfg& goods, std::int64_t most);
