#pragma once

#include "engine/ui.h"
#include "engine/ui/names.h"

// Adds buttons to a stage, one below the other, beginning at the top.
struct Shelf {
  Node& stage;
  float y = 500;
  Button* Add(std::string_view name, std::function<void()> call = [] {}) {
    Button* const button = AddButton(&stage, std::string(name), {300, 84}, CaptionOf(name));
    button->node->anchoredPosition = {0, y};
    y -= 100;
    return button->Click(std::move(call));
  }
};
