#pragma once
// The motions that a layout brings along for a skeleton, by name:
//
//   "motions": {"play": {"seconds": 2, "loops": true,
//                        "Lid": {"turn": [[0, 0], [0.5, 40]],
//                                "at": [[0, 0, 0], [1, 0, 90]]}}}
//
// Each moves nodes below it, or with "." itself. Before a value stands its second.

#include <nlohmann/json.hpp>

#include "engine/animation.h"

AssetRef<ClipSet> ReadMotions(const nlohmann::json& motions);  // throws when something in it is wrong
