#include "themes/theme10004/small_slot.h"

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10004/cfg.h"
#include "themes/theme10004/define.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10004 {

static Transition Way() {
  return {.effect = "UIChangeAnim1_10004",
          .sound = "th10004_slot_transition",
          .coverTime = (*AbstractSlotLocalCfg::instance)["Map_Transition"]};
}

// A small slot machine beside its pay table. It spins until it wins.
class UITigerTheme_10004 : public MachineDialog {
  Elements<Node> reels{*this, "Reels{}", 1}, rows{*this, "row{}", int(kPrizes.size())};
  Elements<Text> prizes{*this, "prize{}", int(kPrizes.size())};
  Element<Node> nWinLine{*this, "nWinLine"}, winRow{*this, "winRow"};

  void OnOpen() override {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    for (int i = 0; i < prizes.Count(); ++i)
      prizes[i]->SetText(Coins::TransGoldValue(
          slot->BonusGame->bet * kPrizes[std::size_t(i)].worth / std::max<std::int64_t>(slot->BaseBet, 1), 3));
    nWinLine->SetActive(false);
    winRow->SetActive(false);
    StartRoutine(Play());
  }

  Task<> Play() {
    constexpr int kMaxVoices = 5;
    constexpr float kShowTime = 2, kPauseAfterLast = 1, kFrames = 12;
    constexpr BoardSetup kSetup[] = {{.reels = kSmallReels, .strips = 1041, .lines = 1041}};
    const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
    std::vector<Symbol> symbols;
    for (const int id : kSmallSymbols) symbols.push_back(SymbolOf("10004", id, SymbolType::Normal, id));
    for (const int id : {1011, 1012}) symbols.push_back(SymbolOf("10004", id, SymbolType::Normal, kDiamond));
    const Ref<SlotGame> board = BoardsOf(kSetup, reels, symbols).front();
    board->node->SetActive(true);
    board->onReelStop = [](int) { SlotSound::Instance().PlayReelStop(); };
    const auto game = OwnMessage<Slot2::TRirezidoBonusGame>(GetModel<ISlotGameModel>()->BonusGame);
    game->lsInfo.ensure();
    const auto& spins = game->lsInfo->reelInfo;
    co_await WaitTimeAsync(kShowTime);
    Sound("slot_star");
    Sound("Spin until you win");
    co_await ShowDialog({.panel = "UITigerDialog_10004"});
    co_await WaitTimeAsync(cfg["Map_Slot_SpinStar"]);
    for (std::size_t i = 0; i < spins.size(); ++i) {
      Sound("classic_" + std::to_string(std::min(int(i) + 1, kMaxVoices)));
      const auto stops = board->GetStopSpinConfig([&](int reel) {
        return GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(reel, board->SymbolSize, 0, kFrames);
      });
      co_await SpinSideBoard(*board, {.Wheel = spins[i]->wheel}, {}, stops, cfg["Map_Slot_SpinTime"]);
      co_await WaitTimeAsync(i + 1 < spins.size() ? cfg["Map_Slot_Delay"] : kPauseAfterLast);
    }
    Sound("slot_reward");
    winRow->SetActive(true);
    const int won = game->lsInfo->winLines.empty() ? 0 : int(*game->lsInfo->winLines.front()->symbol);
    const auto row = std::ranges::find(kPrizes, won, &SlotPrize::row);
    if (row != kPrizes.end()) {
      nWinLine->SetActive(true);
      nWinLine->SetPosition(rows[int(row - kPrizes.begin())]->Position());
    }
    co_await WaitTimeAsync(cfg["Map_Slot_Win"]);
    Sound("slot_result");
    co_await ShowDialog({.panel = "UITigerDialog_10004",
                         .kind = FeatureDialog::Collect,
                         .win = GetModel<ISlotGameModel>()->BonusGame->bonusWin,
                         .boardTransition = Way()});
    GoOn();
    CloseSelf();
  }
  static void Sound(const std::string& name) { SlotSound::Instance().PlaySound("th10004_" + name); }
};

Task<> PlaySmallSlot() {
  co_await Cover(Way());
  co_await RunDialog<UITigerTheme_10004>();
}

}  // namespace Theme10004
