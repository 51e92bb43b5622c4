#pragma once
// Parts that several layouts share. {"part": "window", "title": "INBOX"} is replaced by the content of
// parts/window.layout, where "$title" becomes "INBOX".

#include <functional>
#include <nlohmann/json.hpp>
#include <string>

using LayoutJson = nlohmann::ordered_json;
// reads a part by its name; throws if there is none
using PartReader = std::function<LayoutJson(const std::string& name)>;

// Replaces each node that has the key "part" by the content of that part.
LayoutJson WithParts(LayoutJson layout, const PartReader& read);
