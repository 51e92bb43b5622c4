#pragma once

#include "api/goods.h"

// How the store names goods of the server's configurations, and how many of them there are.
std::string NameOfGoods(const PlatEvent::GoodsCfg& goods, const LocalItemsCfg& row);
std::string AmountOfGoods(const PlatEvent::GoodsCfg& goods, std::int64_t most);  // coins may range up to `most`
