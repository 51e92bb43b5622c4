// A pick of jackpots. Three UP signs lift all of them by a tier.

#include "protocol/Theme1059.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/plain_entry.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/three_alike.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10059/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10059 {

namespace {

constexpr int kUp = 4, kUpsNeeded = 3;

class JackpotPick : public MachineState {
  Element<Node> board{*this, "PickGame"}, upEffect{*this, "PickJpUpEffect"};
  KeptPlace<std::vector<int>> taps{"Picks"};
  int ups_ = 0;

  JackpotBar& Jackpots() const { return static_cast<UITheme_10059&>(View()).Jackpots(); }

  Task<> Result(Moment) override { co_return; }
  Task<> Enter(Moment now) override {
    const auto game = Slot().BonusGame;
    const std::vector<int> kinds = Own<Slot2::TVuduvidAzuduBonusGame>(game)->pickList;
    if (!now.isReEnter) {
      co_await static_cast<UITheme_10059&>(View()).TheDrums().Swell({Red});
      co_await Cover({.effect = "EffectZC_Red_10059", .sound = "th10059_transition"});
    }
    View().Announce(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    board->SetActive(true);
    ups_ = int(std::ranges::count(kinds | std::views::take(taps.Get().size()), kUp));
    ShowJackpots();
    auto* const tiles = board->GetOrAdd<ThreeAlike>();
    tiles->tapSound = "th10059_pick";
    tiles->show = [](Node& tile, int kind) {
      for (int i = 0; i <= kUp; ++i) tile.FindDeep("Face" + std::to_string(i))->SetActive(i == kind);
    };
    tiles->onOpened = [this](int kind) { return Opened(kind); };
    co_await tiles->Play(kinds, taps);
    if (!game->jpWin.empty()) co_await ShowJackpot(Paid(game->jpWin.front()), "UIJPDialog_10059");
    TurnTotal::JoinRest();
    co_await Cover({.effect = "EffectZC_10059", .sound = "th10059_transition"});
    co_await Collected(FeatureBonusGame);
    board->SetActive(false);
    static_cast<UITheme_10059&>(View()).TheDrums().Rest();
    Jackpots().Thaw();
    View().GoOn(now.isReEnter);
  }

  Task<> Opened(int kind) {
    constexpr float kRises = 2;
    if (kind != kUp || ++ups_ != kUpsNeeded) co_return;
    SlotSound::Instance().PlaySound("th10059_up");
    upEffect->SetActive(true);
    ShowJackpots();
    co_await WaitTimeAsync(kRises);
    upEffect->SetActive(false);
  }

  // The server names the tier that was found; what is paid is the next one.
  msg::Sub<Slot2::TJpWin> Paid(const msg::Sub<Slot2::TJpWin>& found) const {
    auto paid = msg::Clone(*found);
    if (ups_ >= kUpsNeeded) paid->jpId = paid->jpId + 1;
    return paid;
  }
  void ShowJackpots() {
    const auto game = Slot().BonusGame;
    auto shown = game->jpShow;
    for (std::size_t i = 0; ups_ >= kUpsNeeded && i + 1 < shown.size(); ++i) {
      const auto& next = game->jpShow[i + 1];
      auto lifted = msg::Clone(*shown[i]);
      lifted->jpWin = next->jpMulti == 2 ? next->jpWin / 2 : *next->jpWin;
      shown[i] = lifted;
    }
    Jackpots().Freeze(game->bet, shown);
  }
};

}  // namespace

MachineState* AddPick(Node& on) { return on.Add<JackpotPick>(); }

}  // namespace Theme10059
