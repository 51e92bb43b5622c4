#include "themes/theme10051/ui_theme.h"

#include "protocol/Theme1051.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/bet_lock.h"
#include "slot/machine/boards.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;
using namespace FrogChoir;

namespace Theme10051 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10051_" + sound); }

void UITheme_10051::OnInit() {
  base = AddBaseSpins(*node);
  free = AddFreeSpins(*node);
  wheel = AddWheelGame(*node);
  MachineView::OnInit();
  treats = flights->Add<Treats>();
  jackpots = jpNode->Add<Jackpots>();
  jackpots->Init();
  smallWheel = wheelNode->Add<SmallWheel>();
  frogs = frogsNode->Add<Theme10051::Frogs>();
  frogs->jackpots = jackpots;
  frogs->wheel = smallWheel;
  frogs->Init();
  FollowBetChanges(*frogs, [this](std::int64_t, bool) {
    if (Shown() == BaseBoard) frogs->Show(Fed::Now());
  });
}

std::vector<Ref<SlotGame>> UITheme_10051::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.strips = 1011, .lines = 1011}};
  std::vector<Symbol> symbols;
  for (const int id : kSymbols)
    symbols.push_back(
        SymbolOf(kMachine, id, id == kWild || id == kTimesWild ? SymbolType::Wild : SymbolType::Normal, id));
  return BoardsOf(kBoards, places, symbols);
}

MachineState* UITheme_10051::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame    ? base.Get()
         : feature == FeatureFreeGame  ? free.Get()
         : feature == FeatureBonusGame ? wheel.Get()
                                       : nullptr;
}

// --- The singers ---

FrogChoir::Frogs UITheme_10051::AllSingers() const {
  FrogChoir::Frogs singers = 0;
  const auto own = OwnMessage<Slot2::TZevezoDavuderFreeGame>(GetModel<ISlotGameModel>()->FreeGame);
  for (const int frog : own->type)
    if (frog >= 1 && frog <= White) singers |= BitOf(frog - 1);
  return singers;
}

FrogChoir::Frogs UITheme_10051::Singers() const {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  FrogChoir::Frogs singers = AllSingers();
  if (!slot->HasBonusGame || Shown() != FreeBoard) return singers;
  const auto own = OwnMessage<Slot2::TZevezoDavuderBonusGame>(slot->BonusGame);
  if (own->wheelIndexResult.empty()) return singers;
  const auto stop = std::size_t(own->wheelIndexResult.front());
  const int brings = stop < own->wheelConfig.size() ? own->wheelConfig[stop] : 0;
  return brings >= 1 && brings <= White ? singers & ~BitOf(brings - 1) : singers;
}

void UITheme_10051::ShowSinging(FrogChoir::Frogs singers, bool isAtOnce) {
  frogs->Sing(singers, isAtOnce);
  jackpots->OpenMarks((singers & BitOf(Gold)) != 0);
  jackpots->Fill(OwnMessage<Slot2::TZevezoDavuderFreeGame>(GetModel<ISlotGameModel>()->FreeGame)->jackpotCollect,
                 false);
}

Task<> UITheme_10051::ShowSingers(FeatureDialog::Kind kind, int spins, std::function<Task<>()> pays) {
  constexpr float kAddedShowTime = 4.083F;
  const FrogChoir::Frogs singers = AllSingers();
  return ShowDialog({.panel = "UIFreeInDialog_10051",
                     .kind = kind,
                     .spins = spins,
                     .autoCloseDelay = kind == FeatureDialog::More ? kAddedShowTime : 0,
                     .pays = std::move(pays),
                     .fill = [singers, times = Fed::Now().times](Node& on) {
                       for (int frog = Blue; frog < White; ++frog)
                         on.FindDeep("Singer" + std::to_string(frog))->SetActive((singers & BitOf(frog)) != 0);
                       on.FindDeep("Words2")->Get<Text>()->SetText("WILDS X" + std::to_string(times));
                     }});
}

void UITheme_10051::OnBoardShown(int board) {
  if (!frogs) return;
  if (board == BaseBoard) {
    jackpots->OpenMarks(false);
    return frogs->Show(Fed::Now());
  }
  ShowSinging(Singers(), true);
  // If the wheel is yet to turn, the small wheel still shows what can be won there.
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  smallWheel->ShowFree(slot->HasBonusGame ? OwnMessage<Slot2::TZevezoDavuderBonusGame>(slot->BonusGame)->wheelConfig
                                          : OwnMessage<Slot2::TZevezoDavuderFreeGame>(slot->FreeGame)->wheelConfig);
}

Task<std::vector<int>> UITheme_10051::FlyTreats() {
  const std::vector<int> owners = co_await treats->Fly([this](int owner) {
    return owner >= Treats::kMarks ? jackpots->PlaceOf(owner - Treats::kMarks) : frogs->MouthOf(owner);
  });
  for (const int owner : owners)
    if (owner < kFrogs) frogs->Eat(owner);
  co_return owners;
}

Task<> UITheme_10051::Feed(Fed fed) {
  std::vector<int> owners = co_await FlyTreats();
  co_await frogs->Grow(std::move(owners), std::move(fed));
}

// --- Effects ---

void UITheme_10051::PreviewEffect() {
  constexpr float kShowTime = 4;
  Play("r4");
  Play("reward_tips");
  StartRoutine(ShowEffectFor(*prepareRoot, kShowTime));
}

Task<> UITheme_10051::BigWinEffect() {
  constexpr float kPauseAfterFreeGames = 1.5F, kShowTime = 5;
  if (State() == FeatureNone && GetModel<ISlotGameModel>()->HasFreeGameInSpin)
    co_await WaitTimeAsync(kPauseAfterFreeGames);
  Play("reward_transition");
  Play("r3");
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  StartRoutine(ShowEffectFor(*bigWinEffect, kShowTime));
  co_await WaitTimeAsync((*AbstractSlotLocalCfg::instance)["MG_win_linetobigwin"]);
}

void UITheme_10051::Welcome() { Play("r7"); }

}  // namespace Theme10051
