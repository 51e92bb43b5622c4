#pragma once
// The upper parts of the award pop-up. Each belongs to the template with its name.

#include "api/base_classes.h"
#include "api/notify.h"
#include "engine/element.h"

// Returns the coins after the capsule machine has multiplied them. `tenths`: as in IShopModel::GachaPlayAwardAnim.
constexpr std::int64_t MultipliedCoins(std::int64_t coins, int tenths) {
  return tenths < 1 ? coins : coins / 10 * tenths + coins % 10 * tenths / 10;
}

// Coins and diamonds. After a play of the capsule machine, the player sees how the coins are multiplied.
class UIAwardTopDefault : public AbstractMonoController {
 public:
  // `entries`: at most one of each kind, in the order in which they are shown.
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

// Points towards the next VIP level.
class UIAwardCenterVip : public AbstractMonoController {
 public:
  void UpdateItem(const UIAwardItemData& data);

 private:
  Element<Image> progress{*this, "progress"}, spVip{*this, "spVip"};
  Element<Text> lAdd{*this, "lAdd"};
};
