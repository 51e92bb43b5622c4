#pragma once
// The upper parts of the award pop-up. Each stands on the template of its name.

#include "app/bases.h"
#include "app/panels/shared_panels.h"
#include "engine/element.h"

// Coins and diamonds. After a play of the capsule machine, the coins are multiplied before the player's eyes.
class UIAwardTopDefault : public AbstractMonoController {
 public:
  using Entries = std::vector<UIAwardItemData>;  // at most one of each kind, in the order in which they are shown
  void UpdateItem(const Entries& entries);
  void ShowAllItem(int count);

 private:
  struct Slot {
    Slot(Component& view, const std::string& name)
        : item(view, name), icon(view, name + "/icon"), value(view, name + "/value") {}
    Element<Node> item;
    Element<Image> icon;
    Element<Text> value;
  };
  void UpdateItem(const UIAwardItemData& data, Slot& slot);
  void ShowMultiplier(const UIAwardItemData& data, Slot& slot);
  Task<> Multiply(std::int64_t from, std::int64_t to, Slot& slot);

  Slot slots[2] = {{*this, "nGold"}, {*this, "nDiamond"}};
  Element<Node> GashaMult{*this, "nGold/GashaMult"}, bg{*this, "nGold/GashaMult/bg"};
  Element<Node> burst{*this, "nGold/GashaMult/Effect_NiuDan_BAO"};
  Element<Text> mult{*this, "nGold/GashaMult/mult"};
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// Points towards the next VIP level.
class UIAwardCenterVip : public AbstractMonoController {
 public:
  void UpdateItem(const UIAwardItemData& data);

 private:
  Element<Image> progress{*this, "progress"}, spVip{*this, "spVip"};
  Element<Text> lAdd{*this, "lAdd"};
};
