// A purse with coins beside the reels. The player can take it at any time.

#include "protocol/Theme1007.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/events/turn.h"
#include "slot/machine/dialog_sum.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "slot/views/pop_motion.h"
#include "themes/theme10007/ui_theme.h"
#include "ui/panels/pop_up_queue.h"

namespace Theme10007 {

namespace {

class Purse : public AbstractMonoController {
  Element<Button> button{*this, "Purse"};
  bool isTaken_ = false;

  void OnInit() override {
    AbstractMonoController::OnInit();
    button->Click([this] {
      if (!isTaken_) StartRoutine(Take());
    });
    Breathe(*button->node);
    Show();
  }
  void OnListenEvent() override {
    Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { Show(); });
    Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent&) { Show(); });
  }
  std::int64_t Coins() const {
    const auto own = OwnMessage<Slot2::THookFishThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
    return own->clickFlag ? 0 : *own->clickCoin;
  }
  void Show() { button->node->SetActive(!isTaken_ && Coins() > 0); }

  Task<> Take() {
    const QueuedPopUp mine(PopUpPriority::Award, *this);  // automatic play waits for the dialog
    const std::int64_t coins = Coins();
    isTaken_ = true;
    SlotSound::Instance().StopAllLoopMusic();  // the next spin starts the music again
    Play("freegame_end");
    co_await ShowDialog({.panel = "theme10007_fgDialog",
                         .kind = FeatureDialog::Collect,
                         .game = "THE PURSE",
                         .picture = "theme10007/symbol_2001",
                         .win = coins,
                         .fill = [coins](Node& dialog) { CountSum(dialog, coins, {.lasts = 1}); }});
    if (SlotGameNet::Instance) SlotGameNet::Instance->ReqClickFeedback();
    Show();
  }
};

}  // namespace

void AddPurse(Node& on) { on.Add<Purse>(); }

}  // namespace Theme10007
