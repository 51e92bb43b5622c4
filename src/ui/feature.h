#pragma once
// How a feature plugs itself in. Its folder, src/features/shop/, has a shop.cpp:
//
//   static constexpr PanelRow kPanels[] = {{LayerID::UILobbyShop, PanelOf<class UILobbyShop>}};
//
//   void Shop::Add(Feature& feature) {
//     feature.System<IShopSystem, ShopSystem>();  // in place of what stands in for it
//     feature.Model<IShopModel, ShopModel>();
//     feature.Panels(kPanels);
//   }
//
// No list names it: the table of features is made from the folders. When its parts start they listen to events, say at
// which moments they act (api/moments.h), and which pop-ups they judge.

#include "framework/architecture.h"
#include "ui/panels/panel_classes.h"

class Feature {
 public:
  template <class Interface, std::derived_from<ISystem> Part>
  void System() {
    parts_[typeid(Interface)] = [](IArchitecture& game) { game.RegisterSystem<Interface>(new Part); };
  }
  template <class Interface, std::derived_from<IModel> Part>
  void Model() {
    parts_[typeid(Interface)] = [](IArchitecture& game) { game.RegisterModel<Interface>(new Part); };
  }
  template <class Interface, std::derived_from<INet> Part>
  void Net() {
    parts_[typeid(Interface)] = [](IArchitecture& game) { game.RegisterNet<Interface>(new Part); };
  }
  void Panels(std::span<const PanelRow> rows) { AddPanelClasses(rows); }

  // Registers what a feature has for that interface; false when none has anything.
  bool Register(std::type_index interface, IArchitecture& game) const {
    const auto part = parts_.find(interface);
    if (part == parts_.end()) return false;
    part->second(game);
    return true;
  }

 private:
  std::map<std::type_index, void (*)(IArchitecture& game)> parts_;
};

void AddFeatures(Feature& all);  // all that there are, in the order of their names
