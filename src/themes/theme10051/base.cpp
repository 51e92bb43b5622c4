#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "themes/theme10051/bubble_spins.h"

using DelayManager::WaitTimeAsync;

namespace Theme10051 {

namespace {

class BaseSpins_10051 : public BubbleSpins<BaseSpins> {
  Task<> Result(StepContext now) override {
    previewDelay = Pause("MG_win_bonus");
    return BaseSpins::Result(now);
  }
  Bubbles BubblesFromReply() const override {
    const auto own = OwnMessage<Slot2::TZevezoDavuderThemeInfo>(SlotModel().MainGame);
    return {own->specialSymbol, own->scatterItemList};
  }
  // Lets treats fly from the bubbles to the frogs. The spin only waits for the treats in these cases:
  // - the wheel gets better prizes
  // - a feature follows
  Task<> Feed() override {
    constexpr float kWheelShowTime = 4, kShowTime = 1.5F;
    const Fed fed = Fed::At(SlotModel().LastBet);
    const bool isWheelBetter = fed.wheel != Theme().smallWheel->Sectors();
    Theme().frogs->StartRoutine(Theme().Feed(fed));
    if (isWheelBetter)
      co_await WaitTimeAsync(kWheelShowTime);
    else if (SlotModel().HasFreeGame || SlotModel().HasBonusGame)
      co_await WaitTimeAsync(kShowTime);
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10051>(); }

}  // namespace Theme10051
