#include "ui/panels/layer_manager.h"

#include "api/tips.h"
#include "engine/templates.h"
#include "panel_fixture.h"

class UIBroken : public SystemView {
  void OnOpen() override { throw std::runtime_error("expected by the test"); }
};

// The game has panels of the same names.
namespace {

struct UINoteData : UIPanelData {
  std::string text = "-";
};
// Named like panels of the queue, since the queue goes by names.
class UIQueued : public SystemView {
 public:
  std::string text;
  void OnOpen() override { text = Data<UINoteData>()->text; }
};
class UIAward : public UIQueued {};
class UILvlUp : public UIQueued {};
class UIVipLvUp : public UIQueued {};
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
    Templates::Add<UISet>("UISet");  // has a screen, but no row
  }
  template <class T>
  Ref<T> Open(int id, std::string text = "") {
    return LayerManager::OpenPanel<T>(id, UINoteData{.text = std::move(text)});
  }
};

TEST_F(Opener, LetsPopUpsWaitForOneAnotherAndTheLastOneComesFirst) {
  const auto award = Open<UIAward>(LayerID::UIAward);
  EXPECT_FALSE(Open<UILvlUp>(LayerID::UILvlUp, "level 5"));
  EXPECT_FALSE(Open<UIVipLvUp>(LayerID::UIVipLvUp, "vip 2"));
  EXPECT_TRUE(Open<UISet>(LayerID::UISet)) << "is not in the queue";
  award->CloseSelf();
  LayerManager::Pop();  // as some panels do beside their close
  EXPECT_EQ(UIKit::GetPanel<UIVipLvUp>()->text, "vip 2");
  EXPECT_FALSE(UIKit::GetPanel<UILvlUp>());
  EXPECT_TRUE(Open<UIAward>(LayerID::UIAward)) << "the first one never waits";
  UIKit::ClosePanel<UIVipLvUp>();
  EXPECT_EQ(UIKit::GetPanel<UILvlUp>()->text, "level 5") << "it isn't held back twice";
}

TEST_F(Opener, WhatAClosingPanelOpensIsNotLost) {
  const auto award = Open<UIAward>(LayerID::UIAward);
  award->OnClosed([&] { Open<UILvlUp>(LayerID::UILvlUp, "next"); });
  award->CloseSelf();
  EXPECT_EQ(UIKit::GetPanel<UILvlUp>()->text, "next");
}

TEST_F(Opener, AnswersNoneWhenNothingOpens) {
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
  EXPECT_EQ(PanelFixture::Open(), "");
  EXPECT_FALSE(UIKit::GetPanel<UILoading>()->node->ActiveSelf());
}

TEST_F(Opener, KeepsEachLevelInTheOrderOfTheTable) {
  Open<UIAward>(LayerID::UIAward);
  Node::Create("plain", UIKit::Root().SystemUI.Get());
  Open<UISet>(LayerID::UISet);
  Open<UILobby>(LayerID::UILobby);
  EXPECT_EQ(PanelFixture::Open(), "UILobby UISet UIAward ");
  EXPECT_EQ(UIKit::Root().SystemUI->Child(0)->name, "plain");
  UIKit::OpenPanel<UISet>(PanelOpenType::Multiple, UILevel::System);
  LayerManager::CloseAllPanelByIgnore({"UILobby", "UISet"});
  EXPECT_EQ(PanelFixture::Open(), "UILobby UISet UISet ");
  LayerManager::CloseAllPanel(UILevel::System);
  EXPECT_EQ(PanelFixture::Open(), "UILobby ");
}

}  // namespace
