// The jackpot game: twelve tiles with jackpots under them. The first jackpot that comes up three times is won.

#include "api/jackpots.h"
#include "engine/frame.h"
#include "protocol/Theme1006.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "slot/commands.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/match_three.h"
#include "slot/picks/taps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10006/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;

namespace Theme10006 {

namespace {

constexpr float kShakeTime = 1;  // in seconds
constexpr int kFirstTier = 11, kTiers = 4, kGrand = 3, kDoubleGrand = 4, kTiles = 12;

class Match : public MachineState {
  Element<Node> board{*this, "MatchGame"}, superJackpots{*this, "SuperJackpots"}, jackpots{*this, "JpNode"},
      matchMarks{*this, "MatchMarks"};
  Elements<Text> superAmounts{*this, "textJp1{}", kTiers};
  Element<Text> title{*this, "MatchTitle"};
  SavedProgress<std::vector<int>> taps{"JackpotChoose"};

  UITheme_10006& Theme() const { return static_cast<UITheme_10006&>(View()); }

  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    const auto game = SlotModel().BonusGame;
    const auto own = OwnMessage<Slot2::TDragonFireBonusGame>(game);
    const bool isSuper = own->isSuperMerge;
    std::vector<int> tiers = own->pickList;
    for (int& tier : tiers) tier = std::clamp(tier - kFirstTier, 0, kDoubleGrand);
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    if (!now.isReEnter) co_await Introduce(isSuper);
    SlotSound::Instance().DealMusic_EnterBonusGame("th10006_pickgame_bgm");
    ShowTable(isSuper);
    co_await Tiles(tiers, isSuper)->Play(tiers, taps);
    if (!tiers.empty() && !game->jpWin.empty() && !IsCollected(tiers.back()))
      co_await Win(*game->jpWin.front(), tiers.back());
    TurnTotal::AddRemaining();
    co_await Collected(FeatureBonusGame);
    for (Node* const shown : {board.Get(), matchMarks.Get(), superJackpots.Get()}) ShowSoftly(*shown, false);
    ShowSoftly(*jackpots, true);
    Theme().TheMeters().Show();
    View().ContinueTurn(now.isReEnter);
  }

  // Announces the jackpot game. The board with the tiles appears behind the dialog.
  Task<> Introduce(bool isSuper) {
    constexpr float kWakeTime = 2.5F, kChangeTime = 1, kTipTime = 2.6F, kPlayTime = 3;
    co_await DelayManager::WaitTimeAsync(kWakeTime);
    Play(isSuper ? "Super Jackpot" : "Dragon Jackpot");
    Play("pickgame_transitiong");
    SlotSound::Instance().PlayFadeToMinVlomeMusic();
    After(*this, kChangeTime, [this, isSuper] { ShowTable(isSuper); });
    After(*this, kTipTime, [] {
      SlotSound::Instance().StopAllLoopMusic();
      SlotSound::Instance().DealMusic_OutMuteLoopMusic();
      Play("jackpot_tips");
    });
    co_await ShowDialog({.panel = "Effect_Theme10006_MatchDragon",
                         .game = isSuper ? "SUPER MATCH" : "",
                         .inputDelay = kPlayTime,
                         .continueDelay = 0});
  }
  void ShowTable(bool isSuper) {
    constexpr float kMeterDelay = 0.2F;
    if (board->ActiveSelf()) return;
    After(*this, kMeterDelay, [this] { Theme().TheMeters().Show(); });  // the dragons fall asleep again
    Theme().jackpots->FreezeForBonus();
    ShowJackpots(*SlotModel().BonusGame, isSuper);
    board->SetActive(true);
    board->GetOrAdd<MatchThree>()->Close();
  }

  // Prepares the tiles. `tiers`: the jackpots that the player will find, in this order.
  MatchThree* Tiles(const std::vector<int>& tiers, bool isSuper) {
    auto* const tiles = board->GetOrAdd<MatchThree>();
    tiles->tapSound = "th10006_pick_click";
    tiles->shimmers = 4;
    tiles->opens = 0.4F, tiles->meanwhile = PickTiles::Meanwhile::AtOnce;
    const bool isPicked = taps.Get().size() >= tiers.size();  // before re-entry
    tiles->shines = isPicked ? 0 : 1;
    const auto mark = [this, isSuper](std::vector<int> found, bool isOver) {
      for (int& tier : found) tier -= isSuper;
      matchMarks->GetOrAdd<MatchMarks>()->Show(found, -1, isOver);
    };
    tiles->onTapped = [mark](const std::vector<int>& tapped) { mark(tapped, false); };
    tiles->onSeen = [this, count = tiers.size()](const std::vector<int>& seen) {
      if (seen.size() == count) PunchScale(*board, {0.04F, 0.04F, 0}, kShakeTime, 6);
    };
    tiles->onOver = [mark, tiers] {
      SlotSound::Instance().StopAllLoopMusic();
      Play("pick_win");
      mark(tiers, true);
    };
    std::vector<int> opened = tiers;
    for (int& tier : opened) tier -= isSuper;
    tiles->others = Others(opened, kTiles, kTiers);
    for (int& tier : tiles->others) tier += isSuper;
    return tiles;
  }

  // Shows the jackpots above the tiles. In a super match, the last jackpot is worth twice the GRAND.
  void ShowJackpots(const Slot2::TBonusGame& game, bool isSuper) {
    title->SetText(isSuper ? "SUPER MATCH" : "JACKPOT MATCH");
    jackpots->SetActive(!isSuper);
    superJackpots->SetActive(isSuper);
    if (!isSuper) return;
    const int unit = GetSystem<IJackPotSystem>()->Indent();
    for (int i = 0; i < kTiers; ++i) {
      const int tier = std::min(i + 1, kGrand);
      // the server sends no amounts for locked jackpots, so the amounts are calculated here
      std::int64_t amount = game.bet * SlotModel().ServeIdToJpMul(tier);
      if (tier < int(game.jpShow.size()) && game.jpShow[std::size_t(tier)]->jpWin > 0) {
        const Slot2::TJpWin& shown = *game.jpShow[std::size_t(tier)];
        amount = shown.jpWin / std::max<std::int64_t>(shown.jpMulti, 1);
      }
      superAmounts[i]->SetText(Coins::GetNumberIndent(i + 1 == kDoubleGrand ? amount * 2 : amount, unit));
    }
  }

  Task<> Win(const Slot2::TJpWin& won, int tier) {
    auto shown = msg::Clone(won);
    shown->jpId = tier;
    co_await ShowJackpot(shown, {.countsWhole = true});
    if (tier == kDoubleGrand) SendCommand<ReSetJpCommand>(kGrand);
  }
};

}  // namespace

MachineState* AddMatch(Node& on) { return on.Add<Match>(); }

}  // namespace Theme10006
