#pragma once

#include <string_view>

// A pop-up that can take part in a series. The server names it by its key.
struct PopUp {
  int key;
  std::string_view name;
  int panel;  // its id in the panel table
};
const PopUp* FindPopUp(int key);  // none for an unknown one
