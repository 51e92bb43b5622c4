#include "themes/theme10005/ui_theme.h"

#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10005 {

constexpr BoardSetup kSetups[kBoards] = {
    {.rows = 4}, {.rows = 4, .strips = 1011}, {.rows = 4, .strips = 1041, .isCells = true}};

bool UITheme_10005::IsLocked(int column) const { return jackpots->Locked()[std::size_t(column)]; }

void UITheme_10005::OnInit() {
  award = {.sounds = {"reward_tips"}, .seconds = 4};
  const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
  bigWin = {.sounds = {"reward_win", "Unbelievable"}, .seconds = 2, .displayDelay = cfg["bigWin_big"]};
  niceWinDelay = cfg["bigWin_Nice"];
  base_ = AddBaseSpins(*node);
  free_ = AddFreeSpins(*node);
  MachineView::OnInit();
  bonus_ = AddBonus(*node, BoardAt(LinkBoard));
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  meter = meterNode->Add<WitchMeter>();
  meter->flights = node;
  hosts_.reserve(std::size_t(hosts.Count()));
  for (int i = 0; i < hosts.Count(); ++i) {
    hosts_.emplace_back(hosts[i].Get());
    hosts[i]->node->GetOrAdd<Button>()->Click([this, i] {
      if (Character& host = hosts_[std::size_t(i)]; host.IsIdle()) host.Play("play");
    });
  }
}

std::vector<Ref<SlotGame>> UITheme_10005::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(SymbolOf("10005", id,
                               id == kScatter ? SymbolType::Scatter
                               : id == kWild  ? SymbolType::Wild
                                              : SymbolType::Normal,
                               id));
  for (int id = kFirstOrb; id <= kLastOrb; ++id) symbols.push_back(SymbolOf("10005", id, SymbolType::Bonus, id));
  return BoardsOf(kSetups, places, symbols);
}

MachineState* UITheme_10005::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame    ? base_.Get()
         : feature == FeatureFreeGame  ? free_.Get()
         : feature == FeatureBonusGame ? bonus_.Get()
                                       : nullptr;
}

// Shows the effect before a big-win celebration. At the end of a turn with a feature, the effect isn't shown again.
Task<> UITheme_10005::BigWinEffect() {
  constexpr float kQuietTime = 2;
  if (State() == FeatureNone && !areOrbsPending) co_return;
  SlotSound::Instance().PlayFadeToMinVlomeMusic();
  After(kQuietTime, [] { SlotSound::Instance().PlayFadeToMaxVlomeMusic(); });
  co_await MachineView::BigWinEffect();
}

Task<> UITheme_10005::EndTurn(bool isReEnter) {
  constexpr float kPauseAfterFeature = 0.5F;
  const bool isNice = SpinWin::OfTurn().size == UIBigWinType::NICE;  // a nice win's celebration has its own pause
  if (!isReEnter && !areOrbsPending && !isNice) co_await WaitTimeAsync(kPauseAfterFeature);
  co_await MachineView::EndTurn(isReEnter);
  if (std::exchange(areOrbsPending, false)) co_await meter->Collect();
}

std::vector<int> UITheme_10005::ShowColumns(const std::array<Column, kReels>& columns, bool isNew) {
  std::vector<int> filled;
  for (int x = 0; x < kReels; ++x) {
    const Column& column = columns[std::size_t(x)];
    spins[x]->SetText(column.isFull ? "WON!" : std::to_string(column.left));
    closed[x]->SetActive(!column.Turns() && !column.isFull);
    locked[x]->SetActive(IsLocked(x));
    if (column.isFull && isNew && !full[x]->ActiveSelf()) {
      filled.push_back(x);
      PunchScale(*spins[x]->node, {0.4F, 0.4F, 0}, 0.5F, 1);
    }
    full[x]->SetActive(column.isFull);
  }
  return filled;
}

void UITheme_10005::BeginSpin(const std::array<Column, kReels>& columns) {
  for (int x = 0; x < kReels; ++x)
    if (const Column& column = columns[std::size_t(x)]; column.Turns())
      spins[x]->SetText(std::to_string(column.left - 1));
}

bool UITheme_10005::LightLast(const CellBoard& cells, const Grid& grid, const std::array<Column, kReels>& columns) {
  bool isAny = false;
  for (int x = 0; x < kReels; ++x) {
    const bool isLit = columns[std::size_t(x)].Turns() && OrbsIn(grid[std::size_t(x)]) == kRows - 1;
    last[x]->SetActive(isLit);
    if (!isLit) continue;
    isAny = true;
    const auto& column = grid[std::size_t(x)];
    last[x]->SetPosition(cells.PlaceOf({x, int(std::ranges::find_if_not(column, IsOrb) - column.begin())}));
  }
  return isAny;
}

void UITheme_10005::HostConjures() {
  SlotSound::Instance().PlaySound("th10005_epiclink_pick");
  for (Character& host : hosts_) host.Play("play2");
}

}  // namespace Theme10005
