#include "themes/theme10065/ui_theme.h"

#include "engine/random.h"
#include "protocol/Theme1065.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/walking_block.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;

namespace Theme10065 {

namespace {

constexpr BoardSetup kBoards[] = {{.strips = 1001},
                                  {.strips = 1011},
                                  {.rows = 5, .strips = 1022, .isCells = true},
                                  {.rows = 8, .strips = 1021, .isCells = true}};

bool IsEgg(int symbol) { return (symbol >= 2000 && symbol < 5000) || (symbol > 200 && symbol < 500); }

SymbolType TypeOf(int id) {
  if (id == kScatter) return SymbolType::Scatter;
  if (id == kWild) return SymbolType::WildFC;
  return IsEgg(id) ? SymbolType::Bonus : SymbolType::Normal;
}

int NestOf(int egg) { return (egg < 1000 ? egg / 100 : egg / 1000) - 2; }

// Returns the symbol whose picture is used, as many symbols share one picture.
int LookOf(int id) {
  if (IsEgg(id)) return id < 1000 ? id : kEggs[NestOf(id)];
  return CashSymbol10065(id).kind == BlockSymbol::Gem ? kGem : kCoin;
}

}  // namespace

void UITheme_10065::OnInit() {
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  bonus = AddBonus(*node, BoardAt(LowBoard), BoardAt(HighBoard));
  PutPots();
  constexpr float kWalkTime = 5;
  LetThemAct({"UI_appears", "UI_steal", "UI_steal", "UI_walk"}, [this](const std::string& sound) {
    if (sound == "UI_walk") After(kWalkTime, [] { SlotSound::Instance().PlaySound("th10065_UI_side"); });
  });
  ThreePots().rises = "diamond_rise";
}

std::vector<Ref<SlotGame>> UITheme_10065::MakeBoards() {
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(Number(), id, TypeOf(id), id));
  for (const int id : kEggs) symbols.push_back(SymbolOf(Number(), id, TypeOf(id), id));
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) { return SymbolOf("10065", id, TypeOf(id), LookOf(id)); });
  boards[BaseBoard]->onReelStop = [this, &board = *boards[BaseBoard]](int reel) {
    Wake(board, kDinosaur, reel, "expectation");
  };
  return boards;
}

MachineState* UITheme_10065::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : bonus.Get();
}

// In the bonus, hides the top bar, and moves the jackpots up into the free space.
void UITheme_10065::OnBoardShown(int board) {
  constexpr float kMoveTime = 0.3F, kBelowBarY = -122, kTopY = -16;
  PotsView::OnBoardShown(board);
  if (board == BaseBoard) Move(kDinosaur, "loop", "loop");
  AnchorMoveTo(*jpNode, {0, IsBonusBoard(board) ? kTopY : kBelowBarY}, kMoveTime);
  SendCommand<TopBottomMoveDisappearCommand>(TopBottomMoveDisappearEvent{
      .Disappear = IsBonusBoard(board), .DisappearTime = kMoveTime, .Type = 1, .IsTop = true});
}

// A bonus during free games has no big-win effect, only a pause.
Task<> UITheme_10065::BigWinEffect() {
  constexpr float kPause = 1;
  if (State() == FeatureFreeGame && IsBonusOver()) co_return co_await DelayManager::WaitTimeAsync(kPause);
  co_await PotsView::BigWinEffect();
}
void UITheme_10065::LightDinosaur(int reel) { dinosaurLights_.at(std::size_t(reel)).Show(Board(), reel); }
void UITheme_10065::DarkenDinosaurs() {
  for (ReelLight& light : dinosaurLights_) light.Hide();
}

PotsView::Fanfare UITheme_10065::BigWin() const {
  return IsBonusBoard(Shown()) ? Fanfare{{"reward_transition"}, 3} : Fanfare{{"reward_transition_bg"}, 4};
}
PotsView::Fanfare UITheme_10065::Preview() const {
  const bool isFirst = Random::Int(0, 2) == 0;
  node->FindDeep("PreviewHost")->SetActive(isFirst);
  node->FindDeep("PreviewEggs")->SetActive(!isFirst);
  return isFirst ? Fanfare{{"23_2y", "reward_tips"}, 3.33F} : Fanfare{{"25_1", "reward_tips2"}, 3.23F};
}

std::vector<int> PotsOf(int type) {
  static const std::vector<int> kPots[] = {{}, {0}, {1}, {2}, {0, 1}, {0, 2}, {1, 2}, {0, 1, 2}};
  return type > 0 && type < int(std::size(kPots)) ? kPots[type] : kPots[0];
}

int UITheme_10065::PotOf(int symbol) const { return IsEgg(symbol) ? NestOf(symbol) : -1; }

FeaturePots::Levels UITheme_10065::Levels() const {
  const auto own = OwnMessage<Slot2::TVoRorozThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  return {own->leftLv, own->midLv, own->rightLv};
}

std::vector<int> UITheme_10065::Opened() const {
  const auto slot = GetModel<ISlotGameModel>();
  return slot->HasBonusGame ? PotsOf(OwnMessage<Slot2::TVoRorozBonusGame>(slot->BonusGame)->bgType)
                            : std::vector<int>();
}

void UITheme_10065::Welcome() { SlotSound::Instance().PlaySound("th10065_42"); }

}  // namespace Theme10065
