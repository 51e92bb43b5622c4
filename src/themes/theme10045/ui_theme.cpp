#include "themes/theme10045/ui_theme.h"

#include "api/guide.h"
#include "protocol/Theme1045.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/super_meter.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10045 {

static int Credits() {
  return OwnMessage<Slot2::TRaziRavidirMapInfo>(GameApp::Interface().GetModel<ISlotGameModel>()->MapInfo)->mapCredits;
}
static std::vector<int> KeepersIn(const msg::Sub<Slot2::TBonusGame>& bonus) {
  const auto own = OwnMessage<Slot2::TRaziRavidirBonusGame>(bonus);
  std::vector<int> keepers;
  for (const int keeper : own->type)
    if (keeper >= 1 && keeper <= kKeepers) keepers.push_back(keeper - 1);
  return keepers;
}

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10045_" + sound); }

void UITheme_10045::OnInit() {
  base = AddBaseSpins(*node);
  MachineView::OnInit();
  bonus = AddBonus(*node, BoardAt(BonusBoard));
  PutPots({0, 1});
  ThreePots().full = kFullPot;
  ThreePots().flightSound = "";
  ThreePots().arrivalSound = "coin_hit";
  ThreePots().Show(Levels());
  constexpr float kTipShowTime = 2;
  node->Add<SuperMeter>(
      kCredits, [] { return Credits(); },
      BetLock::Parts{.sounds = {"th10045_", "meter_lock", "meter_unlock"},
                     .displayTime = kTipShowTime,
                     .comes = BetLock::AsItCloses});
}

bool UITheme_10045::IsSuper() const { return Credits() >= kCredits; }
Task<> UITheme_10045::ShowSuper() {
  constexpr float kShowTime = 2;
  PunchScale(*superWon, {0.25F, 0.25F, 0}, 0.6F, 2);
  FadeIn(*superWon);
  co_await WaitTimeAsync(kShowTime);
}

void UITheme_10045::OnBoardShown(int board) {
  PotsView::OnBoardShown(board);
  superWon->SetActive(false);
  if (board != BaseBoard || !bonus) return;
  ThreePots().node->SetActive(true);
  ThreePots().Gather({});
  if (auto* const meter = node->Get<SuperMeter>()) meter->Show();
}

std::vector<Ref<SlotGame>> UITheme_10045::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1010, .isCells = true}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf(kMachine, id, PotOf(id) < 0 ? SymbolType::Normal : SymbolType::Scatter, id));
  auto boards = BoardsOf(kBoards, places, symbols);
  // The symbols of the koi, the dragon and the tiger are animated until the next spin.
  boards[BaseBoard]->onReelStop = [this, &board = *boards[BaseBoard]](int reel) {
    for (int keeper = 0; keeper < kKeepers; ++keeper) Wake(board, kFirstKeeper + keeper, reel, "loop");
  };
  // A coin's number includes its value, so many numbers share one picture.
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) {
      const int look = id >= 10000 ? std::min(id / 10000, 4) * 10000 : 100;
      return SymbolOf(kMachine, id, SymbolType::Bonus, look);
    });
  return boards;
}

MachineState* UITheme_10045::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureBonusGame ? bonus.Get() : nullptr;
}

int UITheme_10045::PotOf(int symbol) const {
  return symbol >= kFirstKeeper && symbol < kFirstKeeper + kKeepers ? symbol - kFirstKeeper : -1;
}

FeaturePots::Levels UITheme_10045::Levels() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto own = OwnMessage<Slot2::TRaziRavidirThemeInfo>(slot->MainGame);
  FeaturePots::Levels levels{};
  for (std::size_t i = 0; i < std::min(levels.size(), own->collectStatus.size()); ++i)
    levels[i] = std::clamp(int(own->collectStatus[i]), 0, kFullPot);
  // After a bonus, the pots that have opened the bonus are empty.
  if (IsBonusOver())
    for (const int keeper : KeepersIn(slot->BonusGame)) levels[std::size_t(keeper)] = 0;
  return levels;
}

std::vector<int> UITheme_10045::Opened() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  return slot->HasBonusGame ? KeepersIn(slot->BonusGame) : std::vector<int>();
}

void UITheme_10045::Welcome() {
  Play("Game_Start");
  auto* const meter = node->Get<SuperMeter>();
  if (!meter->IsLocked() || GetSystem<IGuideSystem>()->IsNeedGuide()) return;
  Play("meter_lock");
  meter->Explain();
}

}  // namespace Theme10045
