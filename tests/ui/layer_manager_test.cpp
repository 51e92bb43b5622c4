#include "ui/panels/layer_manager.h"

#include "api/lobby_modules.h"
#include "api/panels/game.h"
#include "api/tips.h"
#include "engine/templates.h"
#include "features/clubs/panel_ids.h"
#include "panel_fixture.h"
#include "ui/panels/system_view.h"

class UIBroken : public SystemView {
  void OnOpen() override { throw std::runtime_error("expected by the test"); }
};

// These panels are in an unnamed namespace, because the game has panels with the same names.
namespace {

class UIAward : public SystemView {};
class UISet : public SystemView {};
class UILobby : public SystemView {};
class UILoading : public AbstractView {
 public:
  static inline int shown = 0;
  void OnOpen() override { ++shown; }
};
class UIToast : public SystemView {
 public:
  static inline std::string said;
  void OnOpen() override { said = Data<UIToastData>()->msg; }
};

static constexpr PanelRow kPanels[] = {{LayerID::UIToast, PanelOf<UIToast>},
                                       {LayerID::UILoading, PanelOf<UILoading>},
                                       {LayerID::UIAward, PanelOf<UIAward>},
                                       {LayerID::UILobby, PanelOf<UILobby>}};

struct Opener : PanelFixture {
  Opener() {
    SetPanelClasses(kPanels);
    Templates::Add<UISet>("UISet");  // UISet has a template, but isn't in the table of panels
  }
};

TEST_F(Opener, ReturnsNoneWhenNothingOpens) {
  lobby.missing = Define::C_UILobby::LobbyBtnIDEnum::Club;
  struct Case {
    const char* what;
    std::function<Ref<UIPanel>()> open;
    int loading;
    std::string toast;
  } cases[] = {
      {"an unknown id", [] { return LayerManager::OpenPanel<UISet>(-1); }, 0, ""},
      {"a missing module", [] { return LayerManager::OpenPanel<UISet>(LayerID::UIClubMain); }, 0, ""},
      {"no class yet", [] { return LayerManager::OpenPanel(LayerID::UISet); }, 0, "Preparing resources..."},
      {"a failure", [] { return LayerManager::OpenPanel<UIBroken>(LayerID::UISet); }, 1, "ErrorRes UIBroken"},
  };
  for (const Case& want : cases) {
    UIToast::said.clear(), UILoading::shown = 0;
    EXPECT_FALSE(want.open()) << want.what;
    EXPECT_EQ(UILoading::shown, want.loading) << want.what;
    EXPECT_EQ(UIToast::said, want.toast) << want.what;
  }
  EXPECT_EQ(Open(), "");
  EXPECT_FALSE(UIKit::GetPanel<UILoading>()->node->ActiveSelf());
}

TEST_F(Opener, KeepsEachLevelInTheOrderOfTheTable) {
  LayerManager::OpenPanel<UIAward>(LayerID::UIAward);
  Node::Create("plain", UIKit::Root().SystemUI.Get());
  LayerManager::OpenPanel<UISet>(LayerID::UISet);
  LayerManager::OpenPanel<UILobby>(LayerID::UILobby);
  EXPECT_EQ(Open(), "UILobby UISet UIAward ");
  EXPECT_EQ(UIKit::Root().SystemUI->Child(0)->name, "plain");
  UIKit::OpenPanel<UISet>(PanelOpenType::Multiple, UILevel::System);
  LayerManager::CloseAllPanelByIgnore({"UILobby", "UISet"});
  EXPECT_EQ(Open(), "UILobby UISet UISet ");
  LayerManager::CloseAllPanel(UILevel::System);
  EXPECT_EQ(Open(), "UILobby ");
}

}  // namespace
