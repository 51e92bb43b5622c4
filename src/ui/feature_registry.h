#pragma once
// The class by which a feature adds itself to the game. For example, the folder src/features/shop/ has a shop.cpp:
//
//   static constexpr PanelRow kPanels[] = {{LayerID::UILobbyShop, PanelOf<class UILobbyShop>}};
//
//   void Shop::Add(FeatureRegistry& registry) {
//     registry.System<IShopSystem, ShopSystem>();
//     registry.Model<IShopModel, ShopModel>();
//     registry.Panels(kPanels);
//     registry.Handlers(ShopAnswers());  // of the server's replies
//     registry.PopUps(kPopUps);
//     registry.Button({.id = LobbyButton::Id::Shop, .name = "Shop", .open = OpenShop});
//     registry.Tool<ToolShop>({.id = LobbyButton::Id::Shop, .name = "ToolShop", .place = 23});  // beside the reels
//   }
//
// No file lists the features: the build makes their table from the folders. When the systems and models of a feature
// start, they register for events and for moments such as a login (api/lifecycle.h).

#include "api/answers.h"
#include "api/lobby_button.h"
#include "api/theme_tool.h"
#include "engine/templates.h"
#include "framework/architecture.h"
#include "ui/panels/panel_classes.h"
#include "ui/popup/pop_ups.h"

class FeatureRegistry {
 public:
  explicit FeatureRegistry(IArchitecture& game) : game_(game) {}

  // The interface is what other features see of the part. A part that only its own feature uses needs none:
  // registry.System<ClubSystem>().
  template <class Interface, std::derived_from<ISystem> Part = Interface>
  void System() {
    game_.RegisterSystem<Interface>(new Part);
  }
  template <class Interface, std::derived_from<IModel> Part = Interface>
  void Model() {
    game_.RegisterModel<Interface>(new Part);
  }
  template <class Interface, std::derived_from<INet> Part = Interface>
  void Net() {
    game_.RegisterNet<Interface>(new Part);
  }
  void Panels(std::span<const PanelRow> rows) { AddPanelClasses(rows); }
  void Handlers(std::span<const PlatHandler> rows) { AddPlatHandlers(rows); }
  void PopUps(std::span<const PopUp> rows) { AddPopUps(rows); }
  void Button(const LobbyButton& button) { AddLobbyButton(button); }
  template <class Item>
  void Tool(const ThemeTool& tool) {
    Templates::Add<Item>(std::string(tool.name));
    AddThemeTool(tool);
  }

 private:
  IArchitecture& game_;
};

void AddFeatures(FeatureRegistry& registry);  // adds all features, sorted by name
