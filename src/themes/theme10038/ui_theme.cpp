#include "themes/theme10038/ui_theme.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10038 {

constexpr float kPreviewTime = 4.767F;  // seconds of the effect that announces a large win

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10038_" + sound); }

void UITheme_10038::OnInit() {
  award = {.sounds = {"reward_wind"}, .seconds = kPreviewTime, .mutesMusic = true};
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout({Mini, Minor});
  beavers = node->Add<Beavers>();
  rooms = node->Add<Rooms>();
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  blower = blowerNode->Add<Blower>();
  blower->Init(*wind);
  MachineView::OnInit();
  for (int i = 0; i < kBoards; ++i) {
    houses_[std::size_t(i)] = places[i]->Add<HouseBoard>();
    houses_[std::size_t(i)]->Init(BoardAt(i), {.machine = kMachine,
                                               .first = "leaves",
                                               .symbol = Mansion::kScatter,
                                               .symbolLands = "BuzzSaw_Scatter_1",
                                               .jackpotAppears = "coin_result",
                                               .breaksTogether = true});
  }
}

std::vector<Ref<SlotGame>> UITheme_10038::MakeBoards() {
  constexpr BoardSetup kSetups[kBoards] = {
      {}, {.strips = 1002, .lines = 1002}, {.rows = 4, .strips = 1010, .lines = 1010}};
  const auto typeOf = [](int symbol) {
    if (symbol == Mansion::kScatter) return SymbolType::Scatter;
    return symbol == Mansion::kHat ? SymbolType::Bonus : symbol == kWild ? SymbolType::Wild : SymbolType::Normal;
  };
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, typeOf(id), id));
  return BoardsOf(kSetups, places, symbols);
}

MachineState* UITheme_10038::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureFreeGame ? free.Get() : nullptr;
}

// The board with four rows needs more space: hides the beavers above the reels, and shrinks the mansion.
void UITheme_10038::OnBoardShown(int board) {
  constexpr float kSmallScale = 0.83F;
  for (int i = 0; i < kBoards; ++i) rims[i]->SetActive(i == board);
  const bool isHigh = board == HighBoard;
  beavers->Show(!isHigh);
  ScaleTo(*mansion, isHigh ? kSmallScale : 1, 0.4F);
}

void UITheme_10038::ShowRoom(bool isShown) { FadeTo(*above, isShown ? 1 : 0, 0.5F); }

float UITheme_10038::Foot() const {
  constexpr float kRimY = -322, kCell = 140;
  return kRimY + kCell * float(Board().RowCount);
}

void UITheme_10038::PreviewEffect() {
  MachineView::PreviewEffect();
  After(kPreviewTime, [] { SlotSound::Instance().DealMusic_OutMuteLoopMusic(); });
}

void UITheme_10038::PlayLanding(int reel) const {
  const auto& reels = Board().gameResult.FinalValues;
  const auto has = [&](int symbol) {
    return std::size_t(reel) < reels.size() && std::ranges::count(reels[std::size_t(reel)], symbol) != 0;
  };
  if (Shown() == BaseBoard && has(Mansion::kScatter)) Play("BuzzSaw_Scatter_" + std::to_string(reel + 1));
  if (has(Mansion::kHat)) Play("HardHat_Scatter_" + std::to_string(reel + 1));
}

void UITheme_10038::Welcome() { Play("Welcome to the Raduro Zavidiv Let it roll"); }

Task<> UITheme_10038::Celebrate() {
  constexpr float kShowTime = 4, kExitTime = 1;
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("congratulations");
  Play("reward_transition");
  ScreenShaker::On(*node, kShowTime).run();
  hasCelebrated_ = true;
  co_await ShowEffectFor(*bigPrize, kShowTime);
  co_await WaitTimeAsync(kExitTime);
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
}

Task<> UITheme_10038::AllowSkip(Task<> waiting) {
  maySkip_ = true;
  co_await waiting;
  maySkip_ = false;
  MachineState::ResetSkip();
}

Task<> UITheme_10038::DropHammer() {
  constexpr float kSwingTime = 1, kFallTime = 0.6F, kShakeTime = 1, kSize = 300;
  constexpr Vec2 kHighPlace{120, 620}, kRimPlace{120, 190};
  const Ref<Node> hammer =
      AddImage(node, "Hammer", {kSize, kSize}, Resources::Load<Sprite>("theme10038/kinds_3"))->node;
  hammer->anchoredPosition = kHighPlace;
  hammer->rotation = {0, 0, 30};
  Play("Hammer_fall");
  RotateTo(*hammer, {0, 0, -50}, kSwingTime)->SetEase(Ease::OutQuad);
  co_await WaitTimeAsync(kSwingTime);
  AnchorMoveTo(*hammer, kRimPlace, kFallTime)->SetEase(Ease::InQuad);
  RotateTo(*hammer, {0, 0, 30}, kFallTime)->SetEase(Ease::InQuad);
  co_await WaitTimeAsync(kFallTime);
  ShakePosition(*node, kShakeTime, {10, 10, 0});
  co_await WaitTimeAsync(kShakeTime);
  FadeOut(*hammer);
  hammer->DestroyLater();
}

// Moves the high board up until its fourth row is visible.
Task<> UITheme_10038::DriveUp() {
  constexpr float kPause = 1.5F, kRiseTime = 0.5F, kCell = 140;
  const std::array<Ref<Node>, 2> parts = {places[HighBoard].Get(), rims[HighBoard].Get()};
  for (const Ref<Node>& part : parts) part->anchoredPosition.y -= kCell;
  co_await WaitTimeAsync(kPause);
  for (const Ref<Node>& part : parts)
    AnchorMoveTo(*part, part->anchoredPosition + Vec2{0, kCell}, kRiseTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kRiseTime);
}

Task<> UITheme_10038::BigWinEffect() {
  constexpr float kPause = 1;
  if (!hasCelebrated_) co_await WaitTimeAsync(kPause);
}

Task<> UITheme_10038::EndTurn(bool isReEnter) {
  co_await MachineView::EndTurn(isReEnter);
  hasCelebrated_ = false;
}

}  // namespace Theme10038
