#pragma once
// Reads the animations of a skeleton from a layout. Each has a name:
//
//   "motions": {"play": {"seconds": 2, "loops": true,
//                        "Lid": {"turn": [[0, 0], [0.5, 40]],
//                                "at": [[0, 0, 0], [1, 0, 90]]}}}
//
// Here the animation "play" turns and moves the node "Lid", which is below the skeleton; "." would be the skeleton
// itself. Each inner bracket is a keyframe, and begins with its time in seconds.

#include <nlohmann/json.hpp>

#include "engine/animation.h"

AssetRef<ClipSet> ReadMotions(const nlohmann::json& motions);  // throws if `motions` is invalid
