// The base game, and free games whose wilds stay and multiply. Those of the houses begin with some.

#include "api/free_games.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/staying_wilds.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10002/skills.h"
#include "themes/theme10002/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10002 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

class BaseSpins_10002 : public BaseSpins {
 public:
  BaseSpins_10002() { previewDelay = 4.16F; }

 private:
  std::vector<bool> disappoints_;  // which reels

  // Moons on the first two reels make the third one late, wilds on the three after the first the last one.
  ReelMarks Marks(const Grid& reels) override {
    const float seconds = Pause("MG_ting_scatter");
    const Promise promises[] = {
        {.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0b00100, .seconds = seconds},
        {.counts = [](int symbol) { return symbol == kWild; }, .from = 3, .reels = 0b10000, .seconds = seconds}};
    ReelMarks marks = Anticipate(reels, promises);
    const auto has = [&](std::size_t reel, int symbol) { return std::ranges::count(reels[reel], symbol) != 0; };
    bool isRow = true;  // of moons; one that stands alone promises nothing
    disappoints_.assign(reels.size(), false);
    for (std::size_t reel = 0; reel < reels.size(); ++reel) {
      isRow = isRow && has(reel, kScatter);
      marks.sound[reel] = isRow ? int(reel) : has(reel, kWild) ? kWildLands : -1;
      disappoints_[reel] = marks.Lit(int(reel)) && !has(reel, marks.light[reel] == Moons ? kScatter : kWild);
    }
    return marks;
  }
  std::string LandingSound(int landed) override {
    return landed == kWildLands ? "th10002_map_symbol"
                                : "th10002_symbol_scatter" + (landed > 0 ? std::to_string(landed + 1) : "");
  }
  void ReelLands(int reel, bool isHurried) override {
    BaseSpins::ReelLands(reel, isHurried);
    if (!isHurried && std::size_t(reel) < disappoints_.size() && disappoints_[std::size_t(reel)])
      Sound().PlaySound("th10002_bigpreVoc");
  }
  std::string LateSound(int promise) override {
    return promise == Moons ? "th10002_reel_notify" : "th10002_reel_notify2";
  }
  Task<> BeforeWin(Moment now) override {
    if (!now.isReEnter) co_await static_cast<UITheme_10002&>(View()).meter->Collect();
  }
  Task<> ShowFeature(Moment now) override {
    if (now.isReEnter) co_return;
    Sound().StopAllLoopMusic();
    if (Slot().HasFreeGame && !Own<Slot2::THoodFreeGame>(Slot().FreeGame)->mapFg)
      co_await ShowBringers(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    if (Slot().HasBonusGame && BonusGame()->respinBonus) {
      Sound().PlaySound("th10002_respin_trigger");
      co_await ShowBringers(View().Board(), {SymbolType::Wild}, Pause("MG_scatter_enter"));
    }
  }
};

class FreeSpins_10002 : public StayingWildSpins {
 public:
  FreeSpins_10002() {
    usual = {.dialog = "UIFreeDialog_10002",
             .behind = Transition{.effect = "Transition_10002", .sound = "th10002_transition_free"},
             .music = "free_bgm",
             .begin = {"free_dialog_start_show"},
             .end = {"free_dialog_collect_show", "window_gongxi"}};
  }

 protected:
  msg::Sub<Slot2::THoodFreeGame> Game() const { return Own<Slot2::THoodFreeGame>(Slot().FreeGame); }
  std::map<Cell, StayingWild> Kept() const override {
    const auto game = Game();
    const std::vector<Grid> numbers = GridsOf(game->multiWildGrid);
    std::map<Cell, StayingWild> kept;
    for (const auto& at : game->wildGrid) {
      const Cell cell{at->x, at->y};
      const bool isKnown = !numbers.empty() && std::size_t(cell.x) < numbers.front().size() &&
                           std::size_t(cell.y) < numbers.front()[std::size_t(cell.x)].size();
      kept[cell] = {kWild, isKnown ? numbers.front()[std::size_t(cell.x)][std::size_t(cell.y)] : FirstNumber()};
    }
    return kept;
  }
  virtual int FirstNumber() const { return 1; }
  void Stayed(int) override { Sound().PlaySound("th10002_symbol_wild"); }
  ReelMarks Marks(const Grid& reels) override {
    const Promise moons{.counts = [](int symbol) { return symbol == kScatter; }, .reels = 0};
    return Anticipate(reels, std::span(&moons, 1));
  }
  std::string LandingSound(int) override { return "th10002_symbol_scatter"; }

  // A moon on the first reel.
  Task<> More(int spins) override {
    co_await ShowBringers(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    co_await ShowFreeAdd(spins);
  }
  // The moons that brought them dance until the next spin.
  Task<> Close(Moment now) override {
    constexpr int kBringing = 3;
    co_await StayingWildSpins::Close(now);
    SlotGame& base = View().BoardAt(BaseBoard);
    if (base.GetResultCount(SymbolType::Scatter) < kBringing) co_return;
    View().ShowBoard(BaseBoard);
    ShowMoving(base, [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Scatter; });
  }
  Task<> ShowFreeAdd(int spins) {
    constexpr float kSeen = 1.6F;
    Sound().PlaySound("th10002_extra_free");
    banner->SetText("+" + std::to_string(spins) + (spins == 1 ? " FREE GAME" : " FREE GAMES"));
    const Ref<Node> ribbon = freeMore.Get();
    ribbon->SetActive(true);
    ribbon->scale = {0.4F, 0.4F, 1};
    ScaleTo(*ribbon, 1, 0.3F)->SetEase(Ease::OutBack);
    co_await WaitTimeAsync(kSeen);
    ribbon->SetActive(false);
  }

 private:
  Element<Node> freeMore{*this, "FreeMore"};
  Element<Text> banner{*this, "TextFreeMore"};
};

// A house's free games, with what the way to it has brought.
class HouseSpins : public FreeSpins_10002 {
 public:
  HouseSpins() {
    usual.begin = {"mapfree_dialog_start_show"};
    usual.end = {"window_gongxi"};
  }

 private:
  Element<Node> copies{*this, "Copies"};

  int waiting_ = 0;  // spins that the way has brought: they are added before his eyes

  int FirstNumber() const override { return std::max(*Map()->extraMulti, 1); }
  void TellSpins() override {
    const auto& free = Slot().FreeGame;
    if (free)
      GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins - waiting_, free->totalFreeSpins - waiting_,
                                                    free->triggerFreeSpins);
  }

  Task<> Enter(Moment now) override {
    const auto free = Slot().FreeGame;
    const bool begins = now.turn == TURN_SPIN_STATUS::Start && free;
    if (begins && Map()->extraSpins < free->freeSpins) waiting_ = std::max(*Map()->extraSpins, 0);
    Wilds().each = Map()->extraMulti == 2 ? 2 : 1;
    co_await FreeSpins_10002::Enter(now);
    if (!begins) co_return;
    co_await Pass(Pause("SFG_start_delay"));
    const int more = std::exchange(waiting_, 0);
    if (more < 1) co_return;
    TellSpins();
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    co_await ShowFreeAdd(more);
  }
  FeatureDialog DialogOf(FeatureDialog::Kind kind) override {
    FeatureDialog dialog = FreeSpins_10002::DialogOf(kind);
    if (dialog.behind) dialog.behind->sound = "th10002_transition_mapfree";
    if (kind == FeatureDialog::Collect) dialog.press = "th10002_mapfree_dialog_collect_show";
    if (kind != FeatureDialog::Start) return dialog;
    dialog.panel = "UISuperFreeDialog_10002";
    dialog.spins -= waiting_;
    dialog.fill = ListSkills;
    return dialog;
  }
  Task<> Open(Moment now) override {
    co_await static_cast<UITheme_10002&>(View()).meter->Advance(0.3F);
    co_await FreeSpins_10002::Open(now);
  }
  static void ListSkills(const Node& dialog) {
    constexpr float kFaint = 0.45F;
    const auto map = Map();
    const std::vector<int> skills = Cfg_10002::SkillsOf(map->stage);
    for (std::size_t i = 0; Node* const line = dialog.FindDeep("Line" + std::to_string(i)); ++i) {
      line->SetActive(i < skills.size());
      if (i >= skills.size()) continue;
      const bool isWon = IsWon(*map, skills[i]);
      line->Find("Name")->Get<Text>()->SetText(SkillName(skills[i]));
      line->Find("Right")->SetActive(isWon);
      line->GetOrAdd<CanvasGroup>()->alpha = isWon ? 1 : kFaint;
    }
  }

  // Wilds that copy themselves do so before the win counts.
  Task<> BeforeWin(Moment now) override {
    co_await FreeSpins_10002::BeforeWin(now);
    const auto game = Game();
    for (std::size_t i = 0; i < std::min(game->initWildPos.size(), game->wildPos.size()); ++i) {
      const auto &from = game->initWildPos[i], &to = game->wildPos[i];
      if (!now.isReEnter) co_await Copy({from->x, from->y}, {to->x, to->y});
      Wilds().Raise({to->x, to->y}, kWild);
    }
  }
  Task<> Copy(Cell from, Cell to) {
    constexpr float kWay = 0.5F;
    Node* const source = Wilds().At(from);
    if (!source) co_return;
    Sound().PlaySound("th10002_wild_move");
    const Ref<Node> flying = source->Copy(copies.Get());
    flying->SetPosition(source->Position());
    flying->Find("Times")->SetActive(false);  // a copy counts anew
    MoveTo(*flying, View().Board().Reels[std::size_t(to.x)]->GetCellPos(to.y), kWay);
    co_await WaitTimeAsync(kWay);
    if (flying) flying->DestroyLater();
  }
};

}  // namespace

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
