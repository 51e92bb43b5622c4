#pragma once
// Parts that several layouts share. A node that says {"part": "window", "title": "INBOX"} becomes what
// parts/window.layout holds, with "$title" replaced.

#include <functional>
#include <nlohmann/json.hpp>
#include <string>

using LayoutJson = nlohmann::ordered_json;
using PartReader = std::function<LayoutJson(const std::string& name)>;  // throws when there is none

// The layout without any "part" in it.
LayoutJson WithParts(LayoutJson layout, const PartReader& read);
