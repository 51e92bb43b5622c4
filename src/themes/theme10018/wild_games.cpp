// The free games behind the doors: each tall wild takes its reel until their end, and brings a game more.

#include "protocol/Theme1018.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/bars/bottom_bar.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/kept_place.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10018/scarab_spins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10018 {

namespace {

class WildGames : public ScarabSpins<FreeSpins> {
 public:
  WildGames() {
    usual = {.dialog = "UIWildFreeStartDialog_10018",
             .endDialog = "UIWildFreeEndDialog_10018",
             .behind = Transition{.effect = "Effect_Theme10018_Zhuanchang", .sound = "th10018_freegame2_transition"},
             .music = "freegame2_bg",
             .begin = {"freegame2_star"},
             .end = {"freegame2_end"}};
  }

 private:
  Element<Node> announced{*this, "wildFreeEffect"}, wildStrip{*this, "wildStrip"};
  KeptPlace<std::vector<int>> taken_{"wildFree"};  // reels
  std::vector<int> new_;

  int BoardNumber() override { return WildBoard; }
  const std::vector<msg::Sub<Slot2::TJpWin>>& Jackpots() const override { return Slot().FreeGame->jpWin; }

  // --- Around them ---

  Task<> Open(Moment now) override {
    constexpr float kSeen = 2;
    if (!now.isReEnter) {
      SlotSound::Instance().PlayCommonBell();
      announced->SetActive(true);
      co_await Pass(kSeen);
      announced->SetActive(false);
    }
    co_await FreeSpins::Open(now);
  }
  Task<> Enter(Moment now) override {
    Theme().Wilds().Clear();
    if (now.isReEnter)
      for (const int reel : taken_.Get()) Theme().Wilds().Put(reel);
    co_await FreeSpins::Enter(now);
  }
  Task<> Close(Moment now) override {
    co_await FreeSpins::Close(now);
    Theme().Wilds().Clear();
  }

  // --- A spin ---

  Task<> BeforeWin(Moment now) override {
    constexpr float kSeen = 0.5F;
    const auto reels = View().Board().gameResult.FinalValues;
    TallWilds& wilds = Theme().Wilds();
    std::vector<Task<>> slides;
    new_.clear();
    for (int reel = 0; reel < int(reels.size()); ++reel) {
      const int lowest = LowestPart(reels[std::size_t(reel)], kTallWild);
      if (lowest < 0 || wilds.IsOn(reel)) continue;
      new_.push_back(reel);
      slides.push_back(wilds.Put(reel, now.isReEnter ? kRows - 1 : lowest));
    }
    if (!now.isReEnter && !slides.empty()) Play("wild_transition");
    for (Task<>& slide : slides) co_await slide;
    taken_.Set(wilds.Reels());
    if (!now.isReEnter && !slides.empty()) co_await Pass(kSeen);
    if (!now.isReEnter) co_await TellJackpot();
  }
  // Each new one sends its game to the counter.
  Task<> More(int) override {
    constexpr float kSeen = 1;
    const auto bar = UIKit::GetPanel<UIBottomNormalNode>();
    Node* const counter = bar ? bar->node->FindDeep("TextFreeGame") : nullptr;
    Play("spin_fly");
    const Node& wild = *wildStrip->FindDeep("Figure");
    for (const int reel : new_)
      if (counter) FlyCopy(wild, View().Board().Reels[std::size_t(reel)]->GetCellPos(kRows / 2), *counter);
    co_await WaitTimeAsync(kCopyFlies);
    Play("times_hit");
    if (counter) PunchScale(*counter, {0.4F, 0.4F, 0}, 0.4F, 1);
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    co_await Pass(kSeen);
  }
};

}  // namespace

MachineState* AddWildGames(Node& on) { return on.Add<WildGames>(); }

}  // namespace Theme10018
