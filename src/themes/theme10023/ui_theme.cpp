#include "themes/theme10023/ui_theme.h"

#include "api/bets.h"
#include "engine/draw/ahead.h"
#include "engine/random.h"
#include "engine/resources.h"
#include "protocol/Theme1023.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/symbol_looks.h"
#include "slot/machine/turning_tips.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/widgets/screen_shaker.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using namespace Saucers;
using DelayManager::WaitTimeAsync;

namespace Theme10023 {

namespace {

AssetRef<Sprite> PlaceOf(Colour colour) {
  constexpr const char* kScenes[] = {"free", "purple", "red", "gold"};
  return Resources::Load<Sprite>(std::string("theme10023/stage_") + kScenes[colour] + "_5x3");
}

}  // namespace

void UITheme_10023::OnInit() {
  fleet = fleetNode->Add<Fleet>();
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  MachineView::OnInit();
  free->StayOn(BoardAt(FreeBoard));
  CycleTips(*tips);
  FollowBetChanges(*fleet, [this](std::int64_t, bool) { fleet->Show(CountsNow()); });
  for (const Colour colour : {Blue, Purple, Red, Gold})
    DrawAhead(*freeScene->FindDeep("Place")->Get<Image>(), PlaceOf(colour));
}

std::vector<Ref<SlotGame>> UITheme_10023::MakeBoards() {
  const BoardSetup setups[kBoards] = {{.strips = Random::Int(1001, 1003)}, {.strips = 1011, .lines = 1011}};
  std::vector<Symbol> symbols;
  const auto add = [&](int id, SymbolType type) { symbols.push_back(SymbolOf(kMachine, id, type, id)); };
  for (const int id : kPaying) add(id, SymbolType::Normal);
  for (int sign = kPlanet; sign <= kLastSign; ++sign) add(sign, SymbolType::Scatter);
  for (const int wild : kWilds) add(wild, SymbolType::Wild);
  return BoardsOf(setups, places, symbols);
}

MachineState* UITheme_10023::StateOf(E_FEATURE_GAME feature) {
  if (feature == FeatureFreeGame) return free.Get();
  return feature == FeatureMainGame ? base.Get() : nullptr;
}

// ---- The saucers ----

Colour UITheme_10023::FreeColour() const {
  return Colour(
      std::clamp<int>(OwnMessage<Slot2::TAlienFreeGame>(GetModel<ISlotGameModel>()->FreeGame)->trFgType, Blue, Gold));
}

// Returns how many wilds each saucer still has. Wilds that a saucer has dropped onto the reels don't count.
Counts UITheme_10023::CountsNow() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto own = OwnMessage<Slot2::TAlienThemeInfo>(slot->MainGame);
  const std::int64_t bet = GetSystem<IBetSystem>()->GetCurBet();
  Counts counts = CountsAt(*own, bet);
  const bool hasBrought[] = {own->trBlueBonus, own->trPurpleFg, own->trRedFg, own->trGoldFg};
  for (std::size_t i = 0; i < std::min(own->resetWildNum.size(), counts.size()); ++i)
    if (hasBrought[i] && bet == slot->LastBet) counts[i] = own->resetWildNum[i];
  const Colour colour = FreeColour();
  if (!slot->HasFreeGame || colour == Blue) return counts;
  const auto game = OwnMessage<Slot2::TAlienFreeGame>(slot->FreeGame);
  const int all = colour == Gold ? game->goldWildNum : colour == Red ? game->redWildNum : game->purpleWildNum;
  counts[colour] = isSaucerLoaded ? all : std::max(all - int(game->wildAddOrder.size()), 0);
  return counts;
}

void UITheme_10023::OnBoardShown(int board) {
  if (!tips) return;
  fleet->CallBack();
  fleet->Show(CountsNow());
  if (board != FreeBoard) return fleet->Follow({});
  freeScene->FindDeep("Place")->Get<Image>()->sprite = PlaceOf(FreeColour());
  fleet->Follow(FreeColour());
}

void UITheme_10023::LightReel(int reel, int rule, bool isOn) {
  constexpr float kPause = 0.5F;
  Cancel(lights_);
  if (isOn) {
    lights_ = After(kPause, [this, reel, rule] {
      MachineView::LightReel(reel, rule, true);
      for (const char* const sound : {"speed_up", "Come On"}) Play(sound);
      fleet->Await(true);
    });
    return;
  }
  MachineView::LightReel(reel, rule, false);
  SlotSound::Instance().StopSound("th10023_speed_up");
  fleet->Await(false);
}

// ---- Effects ----

void UITheme_10023::Welcome() {
  constexpr float kPause = 1;
  isWelcomed_ = true;
  After(kPause, [] { Play("Welcome to RAVUD ORADURIZ"); });
}
// Players who have entered amid a feature are welcomed when it is over.
Task<> UITheme_10023::EndTurn(bool isReEnter) {
  if (!isReEnter && !isWelcomed_) Welcome();
  return MachineView::EndTurn(isReEnter);
}

void UITheme_10023::PreviewEffect() {
  constexpr float kShowTime = 3;
  Play("reward_tips");
  Play("A huge win is coming");
  fleet->Salute();
  StartRoutine(ShowEffectFor(*preview, kShowTime));
  After(kShowTime, [] { SlotSound::Instance().StopSound("th10023_reward_tips"); });
}

Task<> UITheme_10023::BigWinEffect() {
  constexpr float kShowTime = 3, kTurnsEndDelay = 2.333F;
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("reward_transition");
  fleet->Salute();
  ScreenShaker::On(*node, kShowTime).run();
  StartRoutine(ShowEffectFor(*bigPrize, kShowTime));
  After(kShowTime, [] { SlotSound::Instance().StopSound("th10023_reward_transition"); });
  const bool isEnd = State() == FeatureNone;
  co_await WaitTimeAsync(isEnd ? kTurnsEndDelay : (*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

}  // namespace Theme10023
