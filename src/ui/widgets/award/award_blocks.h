#pragma once
// The parts of the reward page that are above its tiles. Each class belongs to the template with the same name.

#include "api/base_classes.h"
#include "api/notify.h"
#include "engine/element.h"

// Returns the coins after the capsule machine has multiplied them. `tenths`: the factor in tenths; below 1: no factor.
constexpr std::int64_t MultipliedCoins(std::int64_t coins, int tenths) {
  return tenths < 1 ? coins : coins / 10 * tenths + coins % 10 * tenths / 10;
}

// Shows coins and diamonds. After a play at the capsule machine, it also shows how the coins are multiplied.
class UIAwardTopDefault : public AbstractMonoController {
 public:
  // Shows these entries in their order: coins, diamonds or both.
  void UpdateItem(const std::vector<UIAwardItemData>& entries);

 private:
  struct Slot {
    Slot(Component& view, const std::string& name)
        : item(view, name), icon(view, name + "/icon"), value(view, name + "/value") {}
    Element<Node> item;
    Element<Image> icon;
    Element<Text> value;
  };
  void Multiply(std::int64_t from, int tenths);

  Slot coins{*this, "nGold"}, diamonds{*this, "nDiamond"};
  Element<Node> bg{*this, "nGold/GashaMult/bg"};
  Element<Node> burst{*this, "nGold/GashaMult/Effect_NiuDan_BAO"};
  Element<Text> mult{*this, "nGold/GashaMult/mult"};
};

// Shows the points that the reward brings for the next VIP level.
class UIAwardCenterVip : public AbstractMonoController {
 public:
  void UpdateItem(const UIAwardItemData& data);

 private:
  Element<Image> progress{*this, "progress"}, spVip{*this, "spVip"};
  Element<Text> lAdd{*this, "lAdd"};
};
