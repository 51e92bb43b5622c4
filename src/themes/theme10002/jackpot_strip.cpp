#include "themes/theme10002/jackpot_strip.h"

#include "slot/machine/machine_dialog.h"
#include "slot/sound/slot_sound.h"
#include "slot/wheels/base_reel.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10002 {

namespace {

constexpr int kTiers = 4;
constexpr int kFields[] = {0, 1, 0, 1, 2, 0, 1, 3, 0, 1, 2};
constexpr int kStops[kTiers] = {5, 3, 4, 7};  // for each jackpot, the field at which the strip stops

struct UIWheel_10002Data : UIPanelData {
  int tier = 0;
  std::vector<std::int64_t> worths;
};

// A strip of jackpots that rolls like a reel, and stops at the one that was won.
class UIWheel_10002 : public MachineDialog {
  Elements<Node> fields{*this, "field{}", kTiers};
  Element<Node> strip{*this, "strip"}, wheel_node{*this, "wheel_node"};

  void OnOpen() override {
    wheel_node->SetActive(false);
    StartRoutine(Spin());
  }
  Task<> Spin() {
    constexpr float kEntryTime = 0.5F, kPlayTime = 0.6F, kRollTime = 1, kPrizeShowTime = 1, kShowTime = 1.2F;
    const auto& worths = Data<UIWheel_10002Data>()->worths;
    for (int i = 0; i < std::min(kTiers, int(worths.size())); ++i)
      fields[i]->FindDeep("Worth")->Get<Text>()->SetText(Coins::TransSymbolValue(worths[std::size_t(i)], 3));
    std::vector<BaseReel::ReelIconCfg> icons;
    for (const int tier : kFields) {
      Node* const icon = fields[tier]->Copy(strip.Get());
      icon->SetActive(true);
      icons.push_back({.key = std::to_string(icons.size()), .node = icon});
    }
    const int tier = std::clamp(Data<UIWheel_10002Data>()->tier, 0, kTiers - 1);
    const auto stopped = std::make_shared<Promised<bool>>(*this);
    auto* const reel = strip->Add<BaseReel>();
    reel->Init(std::move(icons),
               {.itemCount = 5,
                .key = std::to_string(kStops[tier]),
                .cellSize = fields[0]->Size(),
                .upBounce = 0,
                .upBounceTime = 0,
                .speedUpTime = 1,
                .rotateTime = 5,
                .maxSpeed = 1800,
                .downBounce = 35,
                .speedDownTime = 2},
               [stopped] { stopped->Set(true); });
    SlotSound& sound = SlotSound::Instance();
    co_await WaitTimeAsync(kEntryTime);
    sound.PlaySound("th10002_wheel_popin");
    co_await WaitTimeAsync(kPlayTime);
    sound.DealMusic_EnterBonusGame("th10002_wheel_bgm");
    co_await WaitTimeAsync(kRollTime);
    sound.PlaySound("th10002_wheel_roll");
    reel->StartSpin();
    co_await *stopped;
    sound.StopSound("th10002_wheel_roll");
    sound.StopAllLoopMusic();
    sound.PlaySound("th10002_option");
    co_await WaitTimeAsync(kPrizeShowTime);
    wheel_node->SetActive(true);
    co_await WaitTimeAsync(kShowTime);
    sound.PlaySound("th10002_wheel_popout");
    GoOn();  // the jackpot's dialog opens while the strip closes
    PopOut(0, [this] { CloseSelf(); });
  }
};

}  // namespace

Task<> RollToJackpot(int tier, std::vector<std::int64_t> worths) {
  return RunDialog<UIWheel_10002>(UIWheel_10002Data{.tier = tier, .worths = std::move(worths)});
}

}  // namespace Theme10002
