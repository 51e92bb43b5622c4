// The base game, and free games whose wilds stay and multiply. Those of the houses begin with some.

#include "protocol/ThemeCommon.msg.h"
#include "slot/commands.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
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
  static constexpr int kWildLands = 10;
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
  Task<> ShowFeature(Moment) override {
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
 protected:
  Transition Curtain(const char* sound) const { return {.effect = "Transition_10002", .sound = sound}; }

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

  Task<> Open(Moment) override {
    Sound().PlaySound("th10002_free_dialog_start_show");
    co_await ShowDialog({.panel = "UIFreeDialog_10002",
                         .spins = Slot().FreeGame->totalFreeSpins,
                         .behind = Curtain("th10002_transition_free")});
    Begin();
  }
  void Begin() {
    if (Slot().MainGame) ShowReels(View().BoardAt(FreeBoard), Slot().MainGame->wheel);
    Sound().DealMusic_PlayFreeSpinLoopMusic("th10002_free_bgm");
  }

  // A moon on the first reel.
  Task<> More(int spins) override {
    co_await ShowBringers(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
    co_await ShowFreeAdd(spins);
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

  Task<> Close(Moment) override {
    Sound().StopAllLoopMusic();
    Sound().PlaySound("th10002_window_gongxi");
    co_await ShowDialog({.panel = "UIFreeDialog_10002",
                         .kind = FeatureDialog::Collect,
                         .win = Slot().GetTotalWin(),
                         .behind = Curtain("th10002_transition_free")});
    Wilds().Clear();
  }

 private:
  Element<Node> freeMore{*this, "FreeMore"};
  Element<Text> banner{*this, "TextFreeMore"};
};

// A house's free games, with what the way to it has brought.
class HouseSpins : public FreeSpins_10002 {
  Element<Node> copies{*this, "Copies"};

  int FirstNumber() const override { return std::max(*Map()->extraMulti, 1); }

  Task<> Enter(Moment now) override {
    const int more = Map()->extraSpins;
    Wilds().each = Map()->extraMulti == 2 ? 2 : 1;
    co_await FreeSpins_10002::Enter(now);
    const auto free = Slot().FreeGame;
    if (now.turn != TURN_SPIN_STATUS::Start || !free) co_return;
    co_await WaitTimeAsync(Pause("SFG_start_delay"));
    if (more < 1 || more >= free->freeSpins) co_return;
    // They are added before his eyes.
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(free->freeSpins - more, free->totalFreeSpins - more, 0);
    SendCommand<UpdateBottomFreeGameTimeCommand>();
    co_await ShowFreeAdd(more);
    TellSpins();
    SendCommand<UpdateBottomFreeGameTimeCommand>();
  }
  Task<> Open(Moment) override {
    co_await static_cast<UITheme_10002&>(View()).meter->Advance(0.3F);
    Sound().StopAllLoopMusic();
    Sound().PlaySound("th10002_mapfree_dialog_start_show");
    co_await ShowDialog({.panel = "UISuperFreeDialog_10002",
                         .spins = Slot().FreeGame->totalFreeSpins,
                         .behind = Curtain("th10002_transition_mapfree"),
                         .fill = ListSkills});
    Begin();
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
