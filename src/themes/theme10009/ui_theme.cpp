#include "themes/theme10009/ui_theme.h"

#include "engine/random.h"
#include "engine/resources.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"

using enum E_FEATURE_GAME;

namespace Theme10009 {

namespace {

constexpr const char* kTiers[Dolls::kJackpots] = {"MINI", "MINOR", "MAJOR", "MAXI", "GRAND"};

bool IsWild(int id) { return id >= kWild && id <= kLastWild; }
SymbolType TypeOf(int id) {
  return IsWild(id) ? SymbolType::Wild : id == kScatter ? SymbolType::Scatter : SymbolType::Bonus;
}
// Returns the symbol whose picture is used. Coins with different worths have different numbers, but one picture.
int LookOf(int id) {
  using namespace Dolls;
  if (IsWild(id)) return kWild;
  if (IsCount(id)) return kNoCount + 1;
  return id >= kGatheredOn ? int(GathersOn) : id >= kGathered ? int(Gathers) : id >= kCoin ? kCoin + 1 : id;
}

}  // namespace

void Play(const char* sound) { SlotSound::Instance().PlaySound(std::string("th10009_") + sound); }

void UITheme_10009::OnInit() {
  niceWinDelay = (*AbstractSlotLocalCfg::instance)["bigWin_Nice"];
  award = {.sounds = {"reward_tips", "Bigwin"}, .seconds = 3.5F};
  base = AddBaseSpins(*node);
  MachineView::OnInit();
  free = AddFreeSpins(*node, BoardAt(FreeBoard));
  respins = AddRespins(*node, BoardAt(RespinBoard));
  jackpots = jpNode->Add<JackpotBar>();
  jackpots->FillFromLayout();
  jackpots->freezes = JackpotBar::WithBoard;
  for (Element<Skeleton>& host : hosts) dolls.emplace_back(host.Get());
  hostButton->Click([this] {
    constexpr double kRestTime = 1.2;
    if (Time::Now() < restsUntil || Shown() >= int(dolls.size())) return;
    restsUntil = Time::Now() + kRestTime;
    dolls[std::size_t(Shown())].Play("play2");
  });
}

// The base game and the free games choose between two sets of reel strips at random.
std::vector<Ref<SlotGame>> UITheme_10009::MakeBoards() {
  const int other = Random::Int(0, 2);
  const BoardSetup boards[] = {{.strips = 2001 + other, .lines = 2001},
                               {.strips = 2011 + other, .lines = 2011},
                               {.rows = Dolls::kRows, .strips = 2021, .lines = 2021, .isCells = true}};
  std::vector<Symbol> symbols;
  for (int id = 1; id <= kPlainSymbols; ++id) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Normal, id));
  for (const int id : {kWild, kScatter}) symbols.push_back(SymbolOf(kMachine, id, TypeOf(id), id));
  auto made = BoardsOf(boards, places, symbols);
  for (const Ref<SlotGame>& board : made)
    SetSymbolFactory(*board, [](int id) { return SymbolOf(kMachine, id, TypeOf(id), LookOf(id)); });
  return made;
}

MachineState* UITheme_10009::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame    ? base.Get()
         : feature == FeatureFreeGame  ? free.Get()
         : feature == FeatureBonusGame ? respins.Get()
                                       : nullptr;
}

void UITheme_10009::OnBoardShown(int board) { spinButtonMask->SetActive(board != FreeBoard); }

// ---- Effects ----

void UITheme_10009::HideGreeting() {
  constexpr float kExitTime = 0.85F;
  if (std::exchange(isGreeted, true)) return;
  ScaleTo(*greeting, 0, kExitTime)->SetEase(Ease::InBack)->OnComplete([this] { greeting->SetActive(false); });
}

// Shows the effect that announces a big win.
Task<> UITheme_10009::BigWinEffect() {
  const float seen = (*AbstractSlotLocalCfg::instance)["bigWin_big"];
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  Play("cornucopia_full");
  Play("Excellent");
  for (Character& doll : dolls) doll.Play("play");
  Task<> effect = ShowEffectFor(*bigPrize, seen);
  if (State() == FeatureMainGame) co_return std::move(effect).Detach();
  co_await effect;
}

Task<> UITheme_10009::AnnounceJackpot(int jackpot) {
  constexpr float kShowTime = 3.5F;
  const std::string tier = kTiers[jackpot];
  announcedCoin->sprite = Resources::Load<Sprite>("theme10009/coin_" + tier);
  announcedWords->SetText(tier + " JACKPOT!");
  Play("jackpot_tips");
  jackpots->HighlightJackpot(jackpot).Detach();
  co_await ShowEffectFor(*announced, kShowTime);
}

}  // namespace Theme10009
