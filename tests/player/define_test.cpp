#include <gtest/gtest.h>

#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panel_ids.h"

namespace {

using namespace Define;

TEST(PanelTable, RowsSayHowAPanelOpens) {
  using C_UILobby::LobbyBtnIDEnum;
  struct Case {
    int id, zIndex;
    UILevel level;
    bool loading;
    LobbyBtnIDEnum module;
    std::string_view screen;
  } cases[] = {
      {C_Layer::LayerID::UILogin, 1000, UILevel::System, false, LobbyBtnIDEnum::None, ""},
      {C_Layer::LayerID::UINetTip, 1366, UILevel::Toast, true, LobbyBtnIDEnum::None, ""},
      {C_Layer::LayerID::UISprintLevelInit, 1023, UILevel::PopUI, true, LobbyBtnIDEnum::None, ""},
      {C_Layer::LayerID::UIHalloweenRule, 1119, UILevel::System, true, LobbyBtnIDEnum::Halloween, "UIHalloweenRule"},
      {128, 1370, UILevel::System, true, LobbyBtnIDEnum::None, ""},
  };
  for (const Case& want : cases) {
    const C_Layer::LayerCfg* row = C_Layer::GetLayerCfg(want.id);
    ASSERT_TRUE(row) << want.id;
    EXPECT_EQ(row->zIndex, want.zIndex) << row->name;
    EXPECT_EQ(row->level, want.level) << row->name;
    EXPECT_EQ(row->bShowLoading, want.loading) << row->name;
    EXPECT_EQ(row->xzType, want.module) << row->name;
    EXPECT_EQ(row->prefabName, want.screen) << row->name;
  }
  for (int unknown : {-1, 0, 372}) EXPECT_FALSE(C_Layer::GetLayerCfg(unknown));
}

TEST(Modules, AreKnownToTheDownloadsByTypeAndVariant) {
  auto modules = C_UILobby::ListXZData();
  EXPECT_EQ(C_UILobby::GetTransModuleXZType(modules[3]), "9_1");
  EXPECT_EQ(C_UILobby::GetTransModuleXZType(modules[18]), "-5");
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
