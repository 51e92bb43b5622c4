#include "themes/theme10030/ui_theme.h"
#include "ui/panels/panel_transitions.h"

#include "api/bets.h"
#include "api/jackpots.h"
#include "engine/tween.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/events/turn.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/jackpot_score.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10030 {

namespace {

constexpr int kFreeReels = 1011, kSuperReels = 1012;
constexpr BoardSetup kBoards[] = {
    {}, {.strips = kFreeReels, .lines = kFreeReels}, {.reels = 3, .strips = 1021, .lines = 1021}};

SymbolType TypeOf(int id) {
  if (id == kScatter) return SymbolType::Scatter;
  if (id == kWild) return SymbolType::Wild;
  if (IsRapid(id)) return SymbolType::WildFC;
  return IsBonus(id) ? SymbolType::Bonus : SymbolType::Normal;
}

}  // namespace

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10030_" + sound); }

void UITheme_10030::OnInit() {
  bigWin = {.sounds = {"reward_transition"},
            .seconds = 2,
            .shakeTime = 1,
            .mutesMusic = true,
            .displayDelay = (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]};
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  slots = AddSmallSlots(*node, BoardAt(SmallBoard));
  jackpots_ = jpNode->Add<JackpotBar>();
  jackpots_->FillFromLayout({5, 6, 7, 8, 9});
  MarkRapid(-1);
  lock_ = bank->Add<BetLock>();
  lock_->Init(
      {.lock = bankGrey.Get(),
       .tip = bankTip.Get(),
       .button = bankButton.Get(),
       .sounds = {"th10030_", "raise_unlock", "raise_lock"},
       .displayTime = 3,
       .comes = BetLock::AsItCloses,
       .holds = true,
       .tellsRaised = true,
       .startsSilent = true},
      [this] { return GetModel<ISlotGameModel>()->UnLockBgCoin; }, [](bool) {});
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) {
    ShowLamps(OwnMessage<Slot2::DodedFreeGame>(GetModel<ISlotGameModel>()->FreeGame)->trFgTimes, false);
  });
}

std::vector<Ref<SlotGame>> UITheme_10030::MakeBoards() {
  std::vector<Symbol> symbols;
  const auto add = [&](int from, int to) {
    for (int id = from; id <= to; ++id)
      symbols.push_back(SymbolOf("10030", id, TypeOf(id), IsBonus(id) ? kFirstBonus : id));
  };
  add(1, kLastPlain), add(kWild, kLastSmallWild), add(kScatter, kScatter), add(kFirstBonus, kLastBonus);
  add(kRapid, kWildRapid);
  return BoardsOf(kBoards, places, symbols);
}

MachineState* UITheme_10030::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : slots.Get();
}

void UITheme_10030::LoadFreeReels() {
  const bool isSuper = OwnMessage<Slot2::DodedFreeGame>(GetModel<ISlotGameModel>()->FreeGame)->isSFG;
  LoadReels(BoardAt(FreeBoard), isSuper ? kSuperReels : kFreeReels, kFreeReels);
}

// ---- Around the reels ----

void UITheme_10030::OnBoardShown(int board) {
  bank->SetActive(board == BaseBoard);
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (board == BaseBoard && slot->HasFreeGameInSpin && !slot->HasFreeGame) ShowMoving(IsScatter);
}

void UITheme_10030::ShowMoving(bool (*isIt)(int symbol)) {
  ::ShowMoving(Board(), [isIt](const ResultSymbol& at) { return isIt(at.SymbolId); });
}

// Shows this number of lit lamps. If all are lit, they pulse to announce super free games. The needle points to the
// lamp that has just been lit.
void UITheme_10030::ShowLamps(int count, bool isNew) {
  constexpr float kDegreesPerLamp = 22.5F, kShowTime = 2, kPulseTime = 0.3F, kPulseScale = 1.3F;
  constexpr int kMiddleLamp = 5;
  for (int i = 0; i < kLamps; ++i) {
    Node& lamp = *lamps[i];
    lamp.SetActive(i < count);
    Tweens::Kill(&lamp);
    lamp.scale = {1, 1, 1};
    if (count == kLamps) ScaleTo(lamp, kPulseScale, kPulseTime)->SetLoops(-1, Loop::Yoyo);
  }
  if (!isNew) return;
  needle->rotation = {0, 0, float(kMiddleLamp - count) * kDegreesPerLamp};
  needle->SetActive(true);
  After(kShowTime, [this] { needle->SetActive(false); });
}

void UITheme_10030::ShowSmallPays(std::int64_t bet) {
  // - kDigits: longer wins are shortened, e.g. to "1.23K"
  // - kWidestBet: jackpots are shortened if the highest bet has more digits
  constexpr int kDigits = 3, kWidestBet = 8;
  for (Node* const part : {jpBonus.Get(), smallTable.Get()}) ShowSoftly(*part, bet > 0);
  if (bet > 0) {
    std::vector<Ref<SlotJPScoreChange>> scores;
    for (const Element<Text>& jackpot : smallJackpots) scores.push_back(jackpot->node->Get<SlotJPScoreChange>());
    GetSystem<IJackPotSystem>()->StartScoreAnimation(
        bet, scores, std::vector(kJackpots, true), Coins::GetIndent(GetSystem<IBetSystem>()->GetMaxBet(), kWidestBet));
  }
  for (int i = 0; i < kSmallPays; ++i)
    textSmallPays[i]->SetText(Coins::TransSymbolValue(bet * TenthsOf(SmallWin(i + 1)) / 10, kDigits));
}

Task<> UITheme_10030::MarkSmallWin(SmallWin win) {
  constexpr float kShowTime = 2;
  if (win == SmallWin::None) co_return co_await MachineState::SkippableWait(kShowTime);
  Play("result_transition");
  if (IsJackpot(win))
    jackpots_->HighlightJackpot(JackpotOf(win)).Detach();
  else
    PunchScale(*smallPays[int(win) - 1], {0.3F, 0.3F, 0}, kShowTime, 5);
  co_await MachineState::SkippableWait(kShowTime);
}

void UITheme_10030::MarkRapid(int jackpot) {
  for (int i = 0; i < kJackpots; ++i) rapidMarks[i]->SetActive(i == jackpot);
  if (jackpot >= 0) jackpots_->HighlightJackpot(jackpot).Detach();
}

// Announces a large win in the base game.
void UITheme_10030::PreviewEffect() {
  constexpr float kShowTime = 5;
  if (State() == FeatureFreeGame) return;
  Play("reward_tips");
  FadeIn(*preview);
  After(kShowTime, [this] {
    FadeOut(*preview);
    SlotSound::Instance().StopSound("th10030_reward_tips");
  });
}

// Waits before the effect, so that the player sees how the feature has ended.
Task<> UITheme_10030::BigWinEffect() {
  constexpr float kPauseAfterFreeGames = 3, kPauseAfterSmallSlots = 2;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const float pause = slot->HasFreeGameInSpin    ? kPauseAfterFreeGames
                      : slot->HasBonusGameInSpin ? kPauseAfterSmallSlots
                                                 : 0;
  if (State() == FeatureNone && pause > 0) co_await WaitTimeAsync(pause);
  co_await MachineView::BigWinEffect();
}

}  // namespace Theme10030
