#pragma once
// Parts that several layouts share. {"part": "window", "title": "INBOX"} is replaced by the content of
// parts/window.layout, where "$title" becomes "INBOX".

#include <functional>
#include <nlohmann/json.hpp>
#include <string>

using LayoutJson = nlohmann::ordered_json;
using PartReader = std::function<LayoutJson(const std::string& name)>;  // throws when there is none

// Replaces all "part" nodes of a layout.
LayoutJson WithParts(LayoutJson layout, const PartReader& read);
