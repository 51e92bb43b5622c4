#include "ui/popup/pop_ups.h"

static std::map<int, PopUp>& All() {
  static std::map<int, PopUp> all;
  return all;
}

void AddPopUps(std::span<const PopUp> rows) {
  for (const PopUp& row : rows) All().insert_or_assign(row.key, row);
}

const PopUp* FindPopUp(int key) {
  const auto known = All().find(key);
  return known == All().end() ? nullptr : &known->second;
}
