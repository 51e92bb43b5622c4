#include "themes/theme10068/ui_theme.h"

#include "protocol/Theme1068.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "rules/theme10068/genies.h"
#include "slot/machine/boards.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/super_meter.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;

namespace Theme10068 {

void Play(const std::string& sound) { SlotSound::Instance().PlaySound("th10068_" + sound); }

void UITheme_10068::OnInit() {
  award = {.sounds = {"win_forecast", "19"}, .seconds = 4.5F};
  needsBonusJackpots = true;
  base = AddBaseSpins(*node);
  MachineView::OnInit();
  bonus = AddBonus(*this);
  PutPots();
  for (const char* const tip : {"LowTip", "BonusTip1"}) Jackpots().Promise(*node->FindDeep(tip)->Get<Text>());
  ThreePots().flight = 0.6F;
  ThreePots().isThrown = false;
  ThreePots().flightSound = "fly";
  ThreePots().arrivalSound = "collect";
  constexpr float kTipTime = 3;
  const auto lit = [this] {
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    const bool isSuper =
        slot->HasBonusGame && OwnMessage<Slot2::TRirozozaDaverBonusGame>(slot->BonusGame)->isSuperReSpin == 1;
    return isSuper ? kLights : int(OwnMessage<Slot2::TRirozozaDaverThemeInfo>(slot->MainGame)->reSpinTimes);
  };
  node->Add<SuperMeter>(kLights, lit,
                        BetLock::Parts{.displayTime = kTipTime, .comes = BetLock::OnPress, .holds = true});
}

std::vector<Ref<SlotGame>> UITheme_10068::MakeBoards() {
  constexpr BoardSetup kBoards[] = {{}, {.isCells = true}, {.isCells = true}};
  std::vector<Symbol> symbols;
  const auto add = [&](int id, SymbolType type) { symbols.push_back(SymbolOf(kMachine, id, type, id)); };
  for (int id = 0; id < kSymbols; ++id) add(id, SymbolType::Normal);
  add(kWild, SymbolType::Wild);
  for (int genie = 0; genie < Genies::kGenies; ++genie) add(Genies::kFirstCall + genie, SymbolType::Scatter);
  for (int jackpot = 0; jackpot < Genies::kJackpots; ++jackpot) add(Genies::kFirstJackpot + jackpot, SymbolType::Bonus);
  auto boards = BoardsOf(kBoards, places, symbols);
  for (const Ref<SlotGame>& board : boards)
    SetSymbolFactory(*board, [](int id) { return SymbolOf(kMachine, id, SymbolType::Bonus, kCoin); });
  return boards;
}

MachineState* UITheme_10068::StateOf(E_FEATURE_GAME feature) {
  return feature == FeatureMainGame ? base.Get() : feature == FeatureBonusGame ? bonus.Get() : nullptr;
}

int UITheme_10068::PotOf(int symbol) const { return Genies::CallOf(symbol); }

FeaturePots::Levels UITheme_10068::Levels() const {
  const auto own = OwnMessage<Slot2::TRirozozaDaverThemeInfo>(GetModel<ISlotGameModel>()->MainGame);
  const auto level = [](int said) { return std::clamp(said, 0, FeaturePots::kFull); };
  return {level(own->leftLv), level(own->midLv), level(own->rightLv)};
}

std::vector<int> UITheme_10068::Opened() const {
  const auto slot = GetModel<ISlotGameModel>();
  const auto own = OwnMessage<Slot2::TRirozozaDaverBonusGame>(slot->BonusGame);
  std::vector<int> opened;
  if (!slot->HasBonusGame || own->reSpinTypeList.empty()) return opened;
  for (const Genies::Genie genie : {Genies::Left, Genies::Right, Genies::Middle})
    if (Genies::TakesPart(own->reSpinTypeList.front(), genie)) opened.push_back(genie);
  return opened;
}

void UITheme_10068::PreviewEffect() {
  constexpr float kKissTime = 2.75F, kGenieTime = 3.5F;
  Node& genie = *node->FindDeep("preview")->Find("Host");
  genie.SetActive(true);
  MachineView::PreviewEffect();
  After(kKissTime, [] { Play("kiss"); });
  After(kGenieTime, [&genie] { FadeOut(genie); });
}

Task<> UITheme_10068::EndTurn(bool isReEnter) {
  constexpr float kPauseAfterBonus = 2;
  if (GetModel<ISlotGameModel>()->HasBonusGameInSpin) co_await DelayManager::WaitTimeAsync(kPauseAfterBonus);
  co_await PotsView::EndTurn(isReEnter);
}

void UITheme_10068::Welcome() { Play("27"); }

}  // namespace Theme10068
