#include "themes/theme10019/ui_theme.h"

#include "protocol/Theme1019.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/celebration.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/social/seat_game.h"
#include "slot/sound/slot_sound.h"
#include "slot/widgets/screen_shaker.h"
#include "themes/theme10019/wheels.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10019 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10019_" + sound); }

void UITheme_10019::OnInit() {
  award = {.sounds = {"reward_tips"}, .seconds = 3.333F, .mutesMusic = true};
  wolf = node->Add<Wolf>();
  wheels = node->Add<Wheels>();
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  bonus = AddWheelBonus(*node);
  blower = blowerNode->Add<Blower>();
  blower->Init(*wind);
  MachineView::OnInit();
  for (int i = 0; i < kBoards; ++i) {
    houses_[std::size_t(i)] = places[i]->Add<HouseBoard>();
    houses_[std::size_t(i)]->Init(BoardAt(i), {.machine = kMachine});
  }
  jpNode->Add<JackpotBar>()->FillFromLayout({Mini, Minor});
  wolf->Idle();
  node->Add<SeatGame>()->Init({.machine = kMachine,
                               .symbol = kTicket,
                               .fewest = 3,
                               .gather = "th10019_social_feature_spot",
                               .fly = "th10019_social_icon_fly",
                               .hit = "th10019_social_icon_hit",
                               .begins = "th10019_feature_transition",
                               .ends = "th10019_social_minecart_mania",
                               .opens = 3.8F,
                               .displayTime = 5.8F,
                               .play = ShowWolfGame,
                               .close = CloseWolfGame});
}

std::vector<Ref<SlotGame>> UITheme_10019::MakeBoards() {
  constexpr BoardSetup kSetups[kBoards] = {
      {}, {.strips = 1011, .lines = 1011}, {.rows = 6, .strips = 1021, .lines = 1021}};
  const auto typeOf = [](int symbol) {
    if (symbol == WolfHouses::kScatter || (symbol >= kHat && symbol < kHat + kHats)) return SymbolType::Scatter;
    if (symbol == WolfHouses::kBonus || symbol == WolfHouses::kSuperBonus) return SymbolType::Bonus;
    if (symbol == kTicket) return SymbolType::BGScatter;
    return symbol == kWild ? SymbolType::Wild : SymbolType::Normal;
  };
  std::vector<Symbol> symbols;
  for (const int id : kSymbols) symbols.push_back(SymbolOf(kMachine, id, typeOf(id), id));
  return BoardsOf(kSetups, places, symbols);
}

MachineState* UITheme_10019::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureMainGame) return base.Get();
  return feature == FeatureFreeGame ? free.Get() : feature == FeatureBonusGame ? bonus.Get() : nullptr;
}

void UITheme_10019::OnBoardShown(int board) {
  for (int i = 0; i < kBoards; ++i) rims[i]->SetActive(i == board);
  room->SetActive(board != SuperBoard);
  seatBoard->SetActive(board != SuperBoard);
}

void WolfSymbol::Dull(bool isDull) {
  constexpr Color kGrey{0.4F, 0.4F, 0.4F, 1};
  const bool isHat = SymbolId >= kHat && SymbolId < kHat + kHats;
  node->Get<Image>()->SetColor(isDull && !isHat ? kGrey : Color{1, 1, 1, 1});
}
void WolfSymbol::OnShow(int value, SymbolType) {
  SymbolId = value;
  const auto* const view = node->GetAbove<UITheme_10019>();
  Dull(view && view->AreSymbolsDull());
}

void UITheme_10019::DullSymbols(bool areDull) {
  if (std::exchange(areSymbolsDull_, areDull) == areDull) return;
  FadeOver(*Board().node);
  for (WolfSymbol* const symbol : node->GetAllBelow<WolfSymbol>()) symbol->Dull(areDull);
}

void UITheme_10019::ShowRoom(bool isShown) {
  FadeTo(*room, isShown ? 1 : 0, 1);
  seatBoard->SetActive(isShown && Shown() != SuperBoard);
}
void UITheme_10019::ShowJackpots(bool isShown) { jpNode->SetActive(isShown); }

void UITheme_10019::LightReel(int reel, int rule, bool isOn) {
  MachineView::LightReel(reel, rule, isOn);
  const float late = (*AbstractSlotLocalCfg::instance)["MG_ting_scatter"];
  if (State() != FeatureMainGame) return;
  if (isOn)
    wolf->Await(late * float(Board().Reels.size() - std::size_t(reel)));
  else if (reel + 1 == int(Board().Reels.size()))
    wolf->Landed();
}

// After a bonus wheel, pauses before the celebration, so that the player can see the wheel's result.
Task<> UITheme_10019::BigWinEffect() {
  constexpr float kShowTime = 2, kPauseAfterWheel = 1.5F;
  if (State() == FeatureFreeGame) co_return;
  if (State() == FeatureNone && IsBonusOver()) co_await WaitTimeAsync(kPauseAfterWheel);
  SlotSound::Instance().DealMusic_MuteLoopMusic();  // mutes the music until the celebration is over
  Play("reward_transition");
  ScreenShaker::On(*node, 1).run();
  ShowEffectFor(*bigPrize, kShowTime).Detach();
  co_await WaitTimeAsync((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

Task<> UITheme_10019::EndTurn(bool isReEnter) {
  wolf->Idle();
  const auto own = OwnMessage<Slot2::T3ZiriviZadeThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  wheels->Rest(own->jpMulti);
  return MachineView::EndTurn(isReEnter);
}

}  // namespace Theme10019
