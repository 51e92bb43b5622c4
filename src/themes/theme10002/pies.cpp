// The player picks one of five pies on the map. The server has already decided the prize.

#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/picks/pick_tiles.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10002/skills.h"
#include "themes/theme10002/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/widgets/button_feedback.h"

using enum E_FEATURE_GAME;

namespace Theme10002 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

// The player picks one of several pies with hidden prizes. Returns a prize for each pie, the won prize first.
std::vector<int> InPies(int won) {
  std::vector<int> pies = {won};
  for (const int bets : kBets)
    if (bets != won) pies.push_back(bets);
  if (won != kSkillWon) pies.push_back(kSkillWon);
  pies.resize(kPies);
  return pies;
}

class Pies : public PickTiles {
 public:
  std::vector<int> pies;

 private:
  void Draw(Node& open, int which) override {
    const int pie = pies[std::size_t(which)];
    const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
    open.FindDeep("Coins")->SetActive(pie != kSkillWon);
    open.FindDeep("Skill")->SetActive(pie == kSkillWon);
    open.FindDeep("Amount")->Get<Text>()->SetText(Coins::TransGoldValue(slot->BonusGame->bet * pie, 3));
    open.FindDeep("SkillName")->Get<Text>()->SetText(SkillName(Cfg_10002::SkillAt(Map()->stage)));
  }
  void Seen() override {
    if (!taps.empty()) Tile(taps.front()).FindDeep("Glow")->SetActive(true);
  }
};

Transition OverMap(float covers, float leaves) {
  return {.effect = "Transition_10002", .sound = "th10002_transition_map", .coverTime = covers, .exitTime = leaves};
}

// Writes the name of the won skill where the dialog otherwise shows coins.
void TellSkill(const Node& dialog) {
  const std::pair<const char*, std::string> words[] = {{"CollectTitle", "FOR THE NEXT HOUSE"},
                                                       {"Caption", "YOU WON"},
                                                       {"TextTotalWin", SkillName(Cfg_10002::SkillAt(Map()->stage))}};
  for (const auto& [place, said] : words)
    if (Node* const text = dialog.FindDeep(place)) text->Get<Text>()->SetText(said);
}

class UIBonusPick_10002 : public MachineDialog {
  Elements<Button> tiles{*this, "Tile{}", kPies};
  SavedProgress<std::vector<int>> pick{"PickBonus"};

  // Each tap on a pie is heard, also after the pick.
  void OnListenButton() override {
    for (const Element<Button>& tile : tiles) {
      KeepOwnSound(*tile->node);
      tile->Click([] { Sound().PlaySound("th10002_pick"); });
    }
  }
  void OnOpen() override { StartRoutine(Play()); }
  Task<> Play() {
    constexpr float kOpenTime = 0.5F, kPrizeShowTime = 1, kShowTime = 1.5F;
    Sound().DealMusic_EnterBonusGame("th10002_mapfree_bgm");
    auto* const pies = node->GetOrAdd<Pies>();
    pies->pies = InPies(BonusGame()->pickRes);
    pies->opens = kOpenTime, pies->seen = kShowTime;
    co_await pies->Pick(1, pick);
    co_await DelayManager::WaitTimeAsync(kPrizeShowTime);
    co_await pies->RevealRemaining(kPies - 1);
    Sound().StopAllLoopMusic();
    co_await TellPrize();
    GoOn();
    CloseSelf();
  }
  // Shows the prize's dialog over the pies, until the transition hides them.
  Task<> TellPrize() {
    Transition back = OverMap(1.3F, 0.5F);
    if (BonusGame()->pickRes == kSkillWon) {
      Sound().PlaySound("th10002_mappick_dialog_collect_show");
      Sound().PlaySound("th10002_window_gongxi");
      return ShowDialog({.panel = "UISuperFreeDialog_10002",
                         .kind = FeatureDialog::Collect,
                         .picture = "theme10002/large stop",
                         .boardTransition = std::move(back),
                         .fill = TellSkill});
    }
    Sound().PlaySound("th10002_free_dialog_start_show");
    return ShowDialog({.panel = "UIFreeDialog_10002",
                       .kind = FeatureDialog::Collect,
                       .game = "PIE",
                       .picture = "theme10002/symbol_5",
                       .win = GetModel<ISlotGameModel>()->BonusGame->bonusWin,
                       .continueDelay = 0,
                       .boardTransition = std::move(back)});
  }
};

class PieStep : public MachineState {
  Task<> Result(StepContext) override { co_return; }
  Task<> Enter(StepContext now) override {
    View().UpdateBottomBar(BettingDisplayStatus::BonusNormal, FeatureBonusGame);
    if (View().Shown() != BaseBoard) View().ShowBoard(BaseBoard);
    const msg::Sub<Slot2::TBonusGame> game = SlotModel().BonusGame;
    // The server may leave out the win, so it is calculated from the prize.
    if (BonusGame()->pickRes != kSkillWon) game->bonusWin = game->bet * BonusGame()->pickRes;
    Sound().StopAllLoopMusic();
    MapMeter& meter = *static_cast<UITheme_10002&>(View()).meter;
    co_await meter.Advance();
    Transition toPies = OverMap(1.1F, 0.7F);
    toPies.sound = "";  // the map has played it already
    co_await Cover(std::move(toPies));
    co_await RunDialog<UIBonusPick_10002>();
    if (BonusGame()->pickRes == kSkillWon) co_await ShowNewSkill(meter);
    co_await meter.LeaveMap();
    TurnTotal::AddRemaining();
    co_await Collected(FeatureBonusGame);
    GetArchitecture().SendEvent(MapStepEvent{});
    View().ContinueTurn(now.isReEnter);
  }
  // Shows on the map the skill that the player has just won, an extra for free games.
  static Task<> ShowNewSkill(MapMeter& meter) {
    constexpr float kShowTime = 2;
    if (const Ref<StageMap> map = meter.OpenedMap()) map->Refresh();
    co_await DelayManager::WaitTimeAsync(kShowTime);
  }
};

}  // namespace

MachineState* AddPieStep(Node& on) { return on.Add<PieStep>(); }

}  // namespace Theme10002
