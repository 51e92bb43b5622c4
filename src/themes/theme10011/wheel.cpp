// Two strips roll side by side. The first one stops at coins, the second one at a jackpot.

#include "slot/machine/machine_dialog.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/base_reel.h"
#include "themes/theme10011/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10011 {

namespace {

// The wheel looks like two reels. These are the jackpots on the second reel, from 0 for MINI to 4 for GRAND.
constexpr int kFields[] = {1, 2, 0, 3, 0, 2, 4, 1, 0, 3, 0};

struct UIWheel_10011Data : UIPanelData {
  WheelPrize prize;
};

class UIWheel_10011 : public MachineDialog {
  Element<Node> coinField{*this, "CoinField"}, coinStrip{*this, "CoinStrip"}, jackpotStrip{*this, "JackpotStrip"},
      winner{*this, "Winner"};
  Elements<Node> jackpotFields{*this, "JackpotField{}", kJackpots};

  void OnOpen() override {
    winner->SetActive(false);
    StartRoutine(Spin());
  }
  BaseReel& Fill(Node& strip, std::vector<Node*> fields, std::ptrdiff_t lands, std::function<void()> stopped) {
    std::vector<BaseReel::ReelIconCfg> icons;
    for (Node* const field : fields) {
      Node* const icon = field->Copy(&strip);
      icon->SetActive(true);
      icons.push_back({.key = std::to_string(icons.size()), .node = icon});
    }
    auto* const reel = strip.Add<BaseReel>();
    BaseReel::ReelCfg motion = BaseReel::BonusWheel(5, fields.front()->Size(), kWheelSpeed);
    motion.key = std::to_string(lands < std::ptrdiff_t(fields.size()) ? lands : 0);
    reel->Init(std::move(icons), std::move(motion), std::move(stopped));
    return *reel;
  }
  Task<> Spin() {
    constexpr float kStartDelay = 1, kPrizeShowTime = 0.5F, kShowTime = 2;
    const WheelPrize prize = Data<UIWheel_10011Data>()->prize;
    std::vector<Node*> coins, jackpots;
    for (const std::int64_t amount : prize.coins) {
      coins.push_back(coinField->Copy(coinField->Parent()));
      coins.back()->FindDeep("Amount")->Get<Text>()->SetText(Coins::TransGoldValue(amount, 3));
    }
    for (const int jackpot : kFields) jackpots.push_back(jackpotFields[jackpot].Get());
    if (coins.empty()) coins.push_back(coinField.Get());
    const auto stopped = std::make_shared<Promised<bool>>(*this);
    BaseReel& first = Fill(*coinStrip, coins, std::ranges::find(prize.coins, prize.won) - prize.coins.begin(), [] {});
    BaseReel& second = Fill(*jackpotStrip, jackpots, std::ranges::find(kFields, prize.jackpot) - std::begin(kFields),
                            [stopped] { stopped->Set(true); });
    co_await WaitTimeAsync(kStartDelay);
    Play("respin_wheel");
    first.StartSpin();
    second.StartSpin();
    co_await *stopped;
    SlotSound::Instance().StopSound("th10011_respin_wheel");
    Play("wheel_stop");
    co_await WaitTimeAsync(kPrizeShowTime);
    winner->SetActive(true);
    co_await WaitTimeAsync(kShowTime);
    co_await prize.tells();
    GoOn();
    CloseSelf();
  }
};

}  // namespace

Task<> TurnWheel(WheelPrize prize) { return RunDialog<UIWheel_10011>(UIWheel_10011Data{.prize = std::move(prize)}); }

}  // namespace Theme10011
