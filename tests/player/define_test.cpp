#include <gtest/gtest.h>

#include "api/layers.h"
#include "api/lobby_modules.h"
#include "api/panel_id.h"
#include "api/panels/features.h"
#include "api/panels/game.h"
#include "api/panels/sales.h"
#include "features/levels/panel_ids.h"
#include "features/lobby/profile/profile_events.h"

namespace {

using namespace Define;

TEST(PanelTable, RowsSayHowAPanelOpens) {
  using C_UILobby::LobbyBtnIDEnum;
  struct Case {
    int id;
    UILevel level;
    bool loading;
    LobbyBtnIDEnum module;
    std::string_view screen;
  } cases[] = {
      {C_Layer::LayerID::UILogin, UILevel::System, false, LobbyBtnIDEnum::None, ""},
      {C_Layer::LayerID::UINetTip, UILevel::Toast, true, LobbyBtnIDEnum::None, ""},
      {C_Layer::LayerID::UISprintLevelInit, UILevel::PopUI, true, LobbyBtnIDEnum::None, ""},
      {C_Layer::LayerID::UIHalloweenRule, UILevel::System, true, LobbyBtnIDEnum::Halloween, "UIHalloweenRule"},
  };
  for (const Case& want : cases) {
    const C_Layer::LayerCfg* row = C_Layer::GetLayerCfg(want.id);
    ASSERT_TRUE(row) << want.id;
    EXPECT_EQ(row->level, want.level) << row->name;
    EXPECT_EQ(row->bShowLoading, want.loading) << row->name;
    EXPECT_EQ(row->xzType, want.module) << row->name;
    EXPECT_EQ(row->prefabName, want.screen) << row->name;
  }
  for (const int unknown : {-1, 0, 1}) EXPECT_FALSE(C_Layer::GetLayerCfg(unknown)) << unknown;
}

TEST(PanelTable, ALaterRowIsDrawnAboveAnEarlierOne) {
  using namespace C_Layer;
  EXPECT_LT(GetLayerCfg(LayerID::UILobby)->zIndex, GetLayerCfg(LayerID::UISet)->zIndex);
  EXPECT_LT(GetLayerCfg(LayerID::UILoading)->zIndex, GetLayerCfg(LayerID::UINetTip)->zIndex);
}

TEST(PanelTable, AFeaturesOwnPanelIsBelowThePanelsThatItMayOpen) {
  using namespace C_Layer;
  const int own = PanelId("UIPuzzle");
  EXPECT_FALSE(GetLayerCfg(own));
  AddLayer(own);
  EXPECT_LT(GetLayerCfg(LayerID::UILobby)->zIndex, GetLayerCfg(own)->zIndex);
  EXPECT_LT(GetLayerCfg(own)->zIndex, GetLayerCfg(LayerID::UILobbyShop)->zIndex);
  EXPECT_LT(GetLayerCfg(own)->zIndex, GetLayerCfg(LayerID::UIAward)->zIndex);
}

TEST(Modules, AreKnownToTheDownloadsByTypeAndVariant) {
  using C_UILobby::LobbyBtnIDEnum;
  EXPECT_EQ(C_UILobby::GetTransModuleXZType({.type = LobbyBtnIDEnum::Challenge_Merge, .subType = 1}), "9_1");
  EXPECT_EQ(C_UILobby::GetTransModuleXZType({.type = LobbyBtnIDEnum::Razovo}), "-5");
}

class Hall : public Architecture<Hall> {
  void Init() override {}
};

TEST(RelayCommand, PublishesItsArgumentsAsTheEvent) {
  struct Listener : Object{}* listener = new Listener;
  std::string heard;
  Hall::Interface().RegisterEvent<ChooseHeadEvent>(*listener, [&](const ChooseHeadEvent& e) {
    heard = std::to_string(e.ChooseIndex) + (e.IsEffective ? "e" : "") + (e.IsLock ? "l" : "") + e.PicUrl2;
  });
  Hall::Interface().SendCommand<ChooseHeadCommand>(12, true, false, "url");
  EXPECT_EQ(heard, "12eurl");
  listener->Destroy();
}

}  // namespace
