#pragma once

#include "api/goods.h"

// Names and amounts of goods, in the store's words.
std::string NameOfGoods(const PlatEvent::GoodsCfg& goods, const LocalItemsCfg& row);
std::string AmountOfGoods(const PlatEvent::GoodsCfg& goods, std::int64_t most);  // coins may range up to `most`
