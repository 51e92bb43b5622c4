#include "engine/random.h"
#include "engine/time.h"
#include "features/missions/panel_ids.h"
#include "features/quest/panel_ids.h"
#include "features/ranks/panel_ids.h"
#include "framework/res_kit.h"
#include "panel_fixture.h"
#include "ui/panels/system_view.h"

namespace {

struct PingEvent {};

// A panel that does something random in each of its callbacks, such as opening or closing panels.
class Wild : public SystemView {
 public:
  static inline int made = 0, alive = 0, hearing = 0;
  static inline bool calm = false;
  Wild() {
    ++made, ++alive;
    BShowMask = Chance(2), NeedOpenAnim = Chance(2), NeedCloseAnim = Chance(2), BContorlLobby = Chance(4);
  }
  ~Wild() override { --alive; }
  static bool Chance(int of) { return !calm && Random::Int(0, of) == 0; }
  static void Act();
  void Leave() {
    if (Chance(3)) return CloseUI(node->GetOrAdd<Animator>(), 11, [this] { CloseSelf(); });
    CloseSelf();
  }

 private:
  void OnListenEvent() override {
    Listen<PingEvent>([] { ++hearing; });
  }
  void OnOpen() override {
    Every(0.05, [this] {
      if (Chance(20)) Leave();
    });
    MoveTo(*node, {100, 0, 0}, 5);
    LoadPrefab("UIPart", node, [](Node*) {});
    if (Chance(8)) Act();
    if (Chance(8)) Leave();
  }
  void OnClose() override {
    if (Chance(4)) Act();
  }
};
class UIQuestShop : public Wild {};
class UIPassLevelUp : public Wild {};
class UIMissionEntryGuide : public Wild {};
class UIRank : public Wild {};

void Wild::Act() {
  const std::vector<UIPanel*> open = UIKit::Table();
  UIPanel* const any = open.empty() ? nullptr : open[Random::Int(0, int(open.size()))];
  switch (Random::Int(0, 9)) {
    case 0:
      LayerManager::OpenPanel<UIQuestShop>(LayerID::UIQuestShop);
      break;
    case 1:
      LayerManager::OpenPanel<UIPassLevelUp>(LayerID::UIPassLevelUp);
      break;
    case 2:
      LayerManager::OpenPanel<UIMissionEntryGuide>(LayerID::UIMissionEntryGuide);
      break;
    case 3:
      LayerManager::OpenPanel<UIRank>(LayerID::UIRank);
      break;
    case 4:
      if (any) any->Hide();
      break;
    case 5:
      if (any) any->Show();
      break;
    case 6:
      UIKit::ClosePanel(any);
      break;
    default:
      if (auto* wild = dynamic_cast<Wild*>(any)) wild->Leave();
  }
}

struct Orders : PanelFixture {};

TEST_F(Orders, LeaveNothingBehind) {
  const auto counts = [&] {
    Wild::hearing = 0;
    GameApp::Interface().SendEvent(PingEvent{});
    return std::array<std::size_t, 8>{engine.NodeCount(),
                                      engine.WaitCount(),
                                      TimerCount(),
                                      Tweens::Count(),
                                      std::size_t(Wild::alive),
                                      std::size_t(Wild::hearing),
                                      UIKit::Table().size(),
                                      std::size_t(ResMgr::Instance().Count())};
  };
  const auto closeAll = [&] {
    Wild::calm = true;
    do {
      UIKit::CloseAllPanel();
      Run(0.01);
    } while (!UIKit::Table().empty());
    Run(2);
    Wild::calm = false;
  };
  Random::Seed(7);
  LayerManager::OpenPanel<UIRank>(LayerID::UIRank);
  closeAll();
  const auto before = counts();
  while (Wild::made < 1000) {
    Wild::Act();
    if (Random::Int(0, 3) == 0) Run(0.02);
  }
  EXPECT_GT(Wild::alive, 0);
  closeAll();
  EXPECT_EQ(counts(), before);
}

}  // namespace
