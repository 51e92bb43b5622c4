// The base game, free games with sticky wilds, and the free games that are won on the map.

#include "api/free_games.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/previewed_spins.h"
#include "slot/machine/reel_dimmer.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/sticky_wilds.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10002/skills.h"
#include "themes/theme10002/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10002 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

class BaseSpins_10002 : public PreviewedSpins {
 public:
  BaseSpins_10002() { previewDelay = 4.16F; }

 private:
  std::vector<bool> moons_, apples_;  // for each reel: true if a scatter (moon) or a wild (apple) lands on it

  // Some reels turn longer:
  // - the third one, after scatters (moons) on the first two
  // - the last one, after wilds on the three reels before it
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const float seconds = Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {
        {.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0b00100, .seconds = seconds},
        {.counts = [](int symbol) { return symbol == kWild; }, .from = 3, .reels = 0b10000, .seconds = seconds}};
    AnticipationPlan plan = Anticipate(reels, rules);
    moons_.clear(), apples_.clear();
    for (std::size_t reel = 0; reel < reels.size(); ++reel) {
      moons_.push_back(std::ranges::count(reels[reel], kScatter) != 0);
      apples_.push_back(std::ranges::count(reels[reel], kWild) != 0);
      plan.sound[reel] = moons_.back() || apples_.back() ? int(reel) : -1;
    }
    return plan;
  }
  // True if one more moon wins free games, or one more apple wins respins.
  bool AwaitsMoon() const { return moons_[0] && moons_[1]; }
  bool AwaitsApple() const { return apples_[1] && apples_[2] && apples_[3]; }

  std::string LandingSound(int reel) override { return ReelSound(reel); }
  std::string ReelSound(int reel) override {
    constexpr const char* kPlain = "";
    constexpr const char* kDisappointment = "th10002_bigpreVoc";
    if (View().WasQuickStopped()) return "th10002_reel_stop";
    if (moons_.empty()) return kPlain;  // the first spin was refused
    switch (reel) {
      case 0:
        return moons_[0] ? "th10002_symbol_scatter" : kPlain;
      case 1:
        return moons_[1] ? "th10002_symbol_scatter2" : kPlain;
      case 2:
        return AwaitsMoon() && !moons_[2] ? kDisappointment : kPlain;
      case 4:
        if (!AwaitsApple()) return kPlain;
        return !apples_[4] ? kDisappointment : HasPreview() ? kSilent : "th10002_reel_notify";
      default:
        return kPlain;
    }
  }
  // Also plays the sound of wilds (apples), and that of the third moon.
  void ReelLands(int reel, bool isQuickStop) override {
    BaseSpins::ReelLands(reel, isQuickStop);
    if (apples_.empty()) return;
    const bool hasMiddleApple = apples_[1] || apples_[2] || apples_[3];
    if (isQuickStop ? IsLast(reel) && hasMiddleApple : reel > 0 && apples_[std::size_t(reel)])
      Sound().PlaySound("th10002_map_symbol");
    if (!isQuickStop && reel == 2 && moons_[2]) Sound().PlaySound("th10002_symbol_scatter3");
  }
  std::string AnticipationSound(int rule) override {
    if (rule == Moons) return AwaitsMoon() ? "th10002_reel_notify" : kSilent;
    return AwaitsApple() ? "th10002_reel_notify2" : kSilent;
  }
  Task<> Result(StepContext now) override {
    static_cast<UITheme_10002&>(View()).respinWilds->Clear();
    return PreviewedSpins::Result(now);
  }
  // Wilds (apples) fly into the basket. The celebration of a large win waits for them.
  Task<> ShowWin(StepContext now) override {
    const bool isSmall = !SpinWin::Of(E_FEATURE_GAME::FeatureMainGame).HasDisplay();
    if (isSmall) co_await BaseSpins::ShowWin(now);
    if (!now.isReEnter) co_await static_cast<UITheme_10002&>(View()).meter->Collect();
    if (!isSmall) co_await BaseSpins::ShowWin(now);
  }
  bool AreRespinsNext() const { return SlotModel().HasBonusGame && BonusGame()->respinBonus; }
  bool AreFreeGamesNext() const {
    return SlotModel().HasFreeGame && !OwnMessage<Slot2::THoodFreeGame>(SlotModel().FreeGame)->mapFg;
  }
  float PaylineTime(StepContext) const override {
    return AreRespinsNext() || AreFreeGamesNext() ? SecondsOf({.won = 1, .none = 1, .large = 0.5F}) : 0;
  }
  Task<> ShowFeature(StepContext now) override {
    if (now.isReEnter) co_return;
    Sound().StopAllLoopMusic();
    if (AreFreeGamesNext())
      co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    if (AreRespinsNext()) co_await ShowTriggerWilds(View().Board());
  }
};

class FreeSpins_10002 : public StickyWildSpins {
 public:
  FreeSpins_10002() {
    presentation = {.dialog = "UIFreeDialog_10002",
                    .boardTransition = Transition{.effect = "Transition_10002",
                                                  .sound = "th10002_transition_free",
                                                  .coverTime = Pause("FG_start_change"),
                                                  .exitTime = 2},
                    .music = "free_bgm",
                    .begin = {"free_dialog_start_show"},
                    .end = {"free_dialog_collect_show", "window_gongxi"},
                    .musicDelay = 2,
                    .startDelay = 2,
                    .paysAtPress = true,
                    .ownReels = true};
    lines = {.won = 1, .none = 0.5F, .large = 0};
  }

 protected:
  msg::Sub<Slot2::THoodFreeGame> Game() const { return OwnMessage<Slot2::THoodFreeGame>(SlotModel().FreeGame); }
  std::map<Cell, StickyWild> Kept() const override {
    const auto game = Game();
    const std::vector<Grid> numbers = GridsOf(game->multiWildGrid);
    std::map<Cell, StickyWild> kept;
    for (const auto& at : game->wildGrid) {
      const Cell cell{at->x, at->y};
      const bool isKnown = !numbers.empty() && std::size_t(cell.x) < numbers.front().size() &&
                           std::size_t(cell.y) < numbers.front()[std::size_t(cell.x)].size();
      kept[cell] = {kWild, isKnown ? numbers.front()[std::size_t(cell.x)][std::size_t(cell.y)] : FirstNumber()};
    }
    return kept;
  }
  virtual int FirstNumber() const { return 1; }
  // Only chooses the landing sounds. No reel turns longer.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule rules[] = {{.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0},
                                      {.counts = [](int symbol) { return symbol == kWild; }, .reels = 0}};
    hasWild_ = std::ranges::any_of(reels, [](const auto& reel) { return std::ranges::count(reel, kWild) > 0; });
    return Anticipate(reels, rules);
  }
  std::string LandingSound(int rule) override {
    if (View().WasQuickStopped()) return ReelSound(0);
    return rule == Moons ? "th10002_symbol_scatter" : "th10002_symbol_wild";
  }
  // After STOP, all reels share one sound.
  std::string ReelSound(int) override {
    return !View().WasQuickStopped() ? "" : hasWild_ ? "th10002_wild_add" : "th10002_reel_stop";
  }

  // In the last dialog, the transition begins as soon as the button is pressed.
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = StickyWildSpins::DialogOf(kind);
    if (kind == FeatureDialog::Collect) dialog.continueDelay = 0;
    return dialog;
  }
  // Called when a scatter (a moon) on the first reel has won more spins.
  Task<> More(int spins) override {
    co_await WaitTimeAsync(kBellDelay);
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, kBellTime);
    co_await ShowFreeAdd(spins);
    PlayMusic();
  }
  // Also animates the scatters (moons) that have won the free games, until the next spin.
  Task<> Close(StepContext now) override {
    constexpr int kNeededScatters = 3;
    co_await StickyWildSpins::Close(now);
    View().ShowBoard(BaseBoard);
    SlotGame& base = View().Board();
    if (base.GetResultCount(SymbolType::Scatter) < kNeededScatters) co_return;
    ShowMoving(base, [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Scatter; });
  }
  // Seconds before the bell, and from the bell until the extra spins are shown.
  static constexpr float kBellDelay = 0.7F, kBellTime = 2;
  Task<> ShowFreeAdd(int spins) {
    constexpr float kShowTime = 1.6F;
    Sound().PlaySound("th10002_extra_free");
    banner->SetText("+" + std::to_string(spins) + (spins == 1 ? " FREE GAME" : " FREE GAMES"));
    const Ref<Node> ribbon = freeMore.Get();
    ribbon->SetActive(true);
    ribbon->scale = {0.4F, 0.4F, 1};
    ScaleTo(*ribbon, 1, 0.3F)->SetEase(Ease::OutBack);
    co_await WaitTimeAsync(kShowTime);
    FadeOut(*ribbon);
  }

 private:
  bool hasWild_ = false;  // true: a wild lands in this spin
  Element<Node> freeMore{*this, "FreeMore"};
  Element<Text> banner{*this, "TextFreeMore"};
};

// The free games of a house on the map, improved by the player's skills.
class HouseSpins : public FreeSpins_10002 {
 public:
  HouseSpins() {
    presentation.begin = {"mapfree_dialog_start_show"};
    presentation.musicDelay = 1.5F, presentation.startDelay = 0;
    presentation.bell = Bell::Never;
  }

 private:
  Element<Node> copies{*this, "Copies"};

  int pendingSpins_ = 0;  // extra spins that the player has won on the map, but hasn't seen yet
  bool areWildsPending_ = false;

  // No music until the banner for the extra spins has closed.
  std::string Music() const override { return pendingSpins_ > 0 ? "" : FreeSpins_10002::Music(); }
  int FirstNumber() const override { return std::max(*Map()->extraMulti, 1); }
  std::map<Cell, StickyWild> Kept() const override {
    return areWildsPending_ ? std::map<Cell, StickyWild>() : FreeSpins_10002::Kept();
  }
  void ShowSpinsLeft() override {
    const auto& free = SlotModel().FreeGame;
    if (free)
      GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins - pendingSpins_,
                                                    free->totalFreeSpins - pendingSpins_, free->triggerFreeSpins);
  }

  Task<> Enter(StepContext now) override {
    const auto free = SlotModel().FreeGame;
    const bool begins = now.turn == TURN_SPIN_STATUS::Start && free;
    if (begins && Map()->extraSpins < free->freeSpins) pendingSpins_ = std::max(*Map()->extraSpins, 0);
    Wilds().each = Map()->extraMulti == 2 ? 2 : 1;
    areWildsPending_ = begins;
    co_await FreeSpins_10002::Enter(now);
    if (begins) co_await Begin();
  }
  // Shows what the player's skills add at the start of the free games: first the extra spins, then the first wilds.
  Task<> Begin() {
    constexpr float kWildsShowTime = 0.5F;
    if (pendingSpins_ > 0) {
      Sound().PlaySound("th10002_extra_free");
      co_await WaitTimeAsync(kBellDelay);
      Sound().PlayCommonBell();
      co_await WaitTimeAsync(kBellTime);
      co_await ShowFreeAdd(pendingSpins_);
      pendingSpins_ = 0;
      PlayMusic();
    }
    ShowSpinsLeft();
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    co_await WaitTimeAsync(Pause("SFG_start_delay"));
    areWildsPending_ = false;
    Wilds().Set(Kept());
    if (std::ranges::any_of(Wilds().All(), [](const auto& held) { return held.second.times > 1; }))
      Sound().PlaySound("th10002_wild_add");
    co_await WaitTimeAsync(kWildsShowTime);
  }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = FreeSpins_10002::DialogOf(kind);
    if (kind != FeatureDialog::Start) return dialog;
    dialog.boardTransition->sound = "th10002_transition_mapfree", dialog.boardTransition->exitTime = 1.8F;
    dialog.panel = "UISuperFreeDialog_10002";
    dialog.spins -= pendingSpins_;
    dialog.fill = ListSkills;
    return dialog;
  }
  Task<> Open(StepContext now) override {
    MapMeter& meter = *static_cast<UITheme_10002&>(View()).meter;
    co_await meter.Advance();
    co_await meter.LeaveMap();
    co_await FreeSpins_10002::Open(now);
  }
  static void ListSkills(const Node& dialog) {
    constexpr float kFaintAlpha = 0.45F;
    const auto map = Map();
    const std::vector<int> skills = Cfg_10002::SkillsOf(map->stage);
    for (std::size_t i = 0; Node* const line = dialog.FindDeep("Line" + std::to_string(i)); ++i) {
      line->SetActive(i < skills.size());
      if (i >= skills.size()) continue;
      const bool isWon = IsWon(*map, skills[i]);
      line->Find("Name")->Get<Text>()->SetText(SkillName(skills[i]));
      line->Find("Right")->SetActive(isWon);
      line->GetOrAdd<CanvasGroup>()->alpha = isWon ? 1 : kFaintAlpha;
    }
  }

  // Copies wilds before the win is counted, if the player has won this extra on the map.
  Task<> BeforeWin(StepContext now) override {
    co_await FreeSpins_10002::BeforeWin(now);
    const auto game = Game();
    for (std::size_t i = 0; i < std::min(game->initWildPos.size(), game->wildPos.size()); ++i) {
      const auto &from = game->initWildPos[i], &to = game->wildPos[i];
      if (!now.isReEnter) co_await Copy({from->x, from->y}, {to->x, to->y});
      Wilds().Raise({to->x, to->y}, kWild);
    }
  }
  Task<> Copy(Cell from, Cell to) {
    constexpr float kTravelTime = 0.5F;
    Node* const source = Wilds().At(from);
    if (!source) co_return;
    const Vec3 end = View().Board().Reels.at(std::size_t(to.x))->GetCellPos(to.y);
    Sound().PlaySound("th10002_wild_move");
    const Ref<Node> flying = source->Copy(copies.Get());
    flying->SetPosition(source->Position());
    flying->Find("Times")->SetActive(false);  // a copy starts without a multiplier
    MoveTo(*flying, end, kTravelTime);
    co_await WaitTimeAsync(kTravelTime);
    if (flying) flying->DestroyLater();
  }
};

}  // namespace

Task<> ShowTriggerWilds(SlotGame& board) {
  constexpr float kDanceTime = 2.1F;
  Sound().PlaySound("th10002_respin_trigger");
  ShowMoving(board, [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Wild; });
  const Ref<ReelDimmer> shade = board.node->GetOrAdd<ReelDimmer>();
  shade->Come(board, [](int) { return false; });  // darkens all symbols; the wilds are animated in front of the shade
  co_await WaitTimeAsync(kDanceTime);
  if (shade) shade->Leave();
}

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10002>(); }
MachineState* AddFreeSpins(Node& on, SlotGame& board) {
  auto* const spins = on.Add<FreeSpins_10002>();
  spins->StayOn(board);
  return spins;
}
MachineState* AddHouseSpins(Node& on, SlotGame& board) {
  auto* const spins = on.Add<HouseSpins>();
  spins->StayOn(board);
  return spins;
}

}  // namespace Theme10002
