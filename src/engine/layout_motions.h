#pragma once
// Reads the animations that a layout has for a skeleton, by name:
//
//   "motions": {"play": {"seconds": 2, "loops": true,
//                        "Lid": {"turn": [[0, 0], [0.5, 40]],
//                                "at": [[0, 0, 0], [1, 0, 90]]}}}
//
// Each one moves nodes below the skeleton, or with "." the skeleton. The first number of a key is its second.

#include <nlohmann/json.hpp>

#include "engine/animation.h"

AssetRef<ClipSet> ReadMotions(const nlohmann::json& motions);  // throws if something in it is wrong
