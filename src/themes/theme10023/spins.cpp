// The base game, which the blue saucer sometimes visits, and the free games of the other saucers.

#include "engine/resources.h"
#include "protocol/Theme1023.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10023/ui_theme.h"

using namespace Saucers;

namespace Theme10023 {

namespace {

constexpr float kUntilCalled = 3600;  // seconds: in effect, until the saucer has gone

// None if the cell is outside of the board.
std::optional<Cell> CellOf(const msg::Sub<Slot2::TPosition>& at) {
  constexpr int kReels = 5, kRows = 3;
  if (!at || at->x < 0 || at->x >= kReels || at->y < 0 || at->y >= kRows) return {};
  return Cell{at->x, at->y};
}
// At most 25 cells, so that the player needn't wait too long for the saucer.
std::vector<Cell> CellsOf(const std::vector<msg::Sub<Slot2::TPosition>>& list) {
  constexpr std::size_t kMost = 25;
  std::vector<Cell> cells;
  for (const auto& at : list)
    if (const auto cell = CellOf(at); cell && cells.size() < kMost) cells.push_back(*cell);
  return cells;
}
std::map<Cell, StayingWild> WildsOf(const std::vector<msg::Sub<Slot2::TPosValInfo>>& list, Colour colour) {
  std::map<Cell, StayingWild> wilds;
  for (const auto& wild : list)
    if (const auto cell = CellOf(wild->pos)) wilds[*cell] = {.symbol = kWilds[colour], .times = wild->value};
  return wilds;
}

// Stops the reels at once. Tries it on each frame, as reels that were paused behind a panel have to turn first.
Task<> LandReels(Ref<SlotGame> board) {
  while (board && board->InSpin) {
    board->QuickStop();
    co_await NextFrame();
  }
}

template <class Spins>
class SaucerSpins : public Spins {
 protected:
  using Moment = MachineState::Moment;
  UITheme_10023& Theme() const { return static_cast<UITheme_10023&>(this->View()); }
  // A single payline is shown for less time than several. After a big-win celebration there is no wait.
  float LinesFor(Moment) const override { return SmallWinLinesTime(this->View(), 2); }
};

// ---- The base game ----

class BaseSpins_10023 : public SaucerSpins<BaseSpins> {
 public:
  BaseSpins_10023() { previewDelay = 2.5F; }

 private:
  std::optional<StayingWilds> wilds_;
  bool isBrought_ = false, isLate_ = false;

  // The blue saucer comes without an announcement of its win.
  bool Announces() const override { return !Message()->trBlueBonus && BaseSpins::Announces(); }

  // STOP calls the saucer back, but only once the player has seen it.
  bool MayHurry() const override {
    return Theme().fleet->IsAway() ? Theme().fleet->MayBeCalled() : BaseSpins::MayHurry();
  }
  void Stopped() override {
    if (!Theme().fleet->MayBeCalled()) return;
    Theme().fleet->CallBack();
    StartRoutine(LandReels(&View().Board()));
  }

  msg::Sub<Slot2::TAlienThemeInfo> Message() const { return Own<Slot2::TAlienThemeInfo>(Slot().MainGame); }
  StayingWilds& Wilds() {
    if (!wilds_) wilds_.emplace(View().BoardAt(BaseBoard));
    return *wilds_;
  }

  void SpinStart() override {
    Wilds().Clear();
    BaseSpins::SpinStart();
  }
  Task<> Result(Moment now) override {
    const auto own = Message();
    isBrought_ = own->trBlueBonus && !now.isReEnter;
    co_await BaseSpins::Result(now);
    if (!isBrought_) co_return;
    StartRoutine(Theme().fleet->Bring(
        Blue, CellsOf(own->blueWildAddOrder), View().Board(), [this](Cell at) { Wilds().Raise(at, kWilds[Blue]); },
        [this] { StartRoutine(LandReels(&View().Board())); }, "Random Wilds Awarded"));
  }

  // The last reel has an anticipation if two of the first four reels show a sign.
  ReelMarks Marks(const Grid& reels) override {
    constexpr float kLast = 8, kOthers = 0.5F;
    isLate_ = false;
    if (isBrought_) return {.delay = std::vector(reels.size(), kUntilCalled)};
    const Promise signs{.counts = IsSign, .from = kPromised, .reels = 0b10000, .seconds = kLast, .stirs = kWithLight};
    ReelMarks marks = Anticipate(reels, std::span(&signs, 1));
    isLate_ = marks.Lit(int(reels.size()) - 1);
    for (std::size_t reel = 0; reel < reels.size(); ++reel) {
      if (isLate_ && reel + 1 < reels.size()) marks.delay[reel] = kOthers;
      if (marks.sound[reel] >= 0) marks.sound[reel] = isLate_ || reel + 2 < reels.size() ? int(reel) : -1;
    }
    return marks;
  }
  std::string LandingSound(int reel) override { return "th10023_scatter" + std::to_string(reel + 1); }
  // Silences the reels during an anticipation, in which only signs are heard. `LightReel` plays its sound.
  std::string ReelSound(int) override { return isLate_ && !View().WasHurried() && !Announces() ? kSilent : ""; }
  std::string LateSound(int) override { return kSilent; }

  Task<> BeforeWin(Moment now) override {
    const auto own = Message();
    Theme().fleet->CallBack();
    if (own->trBlueBonus) Wilds().Set(WildsOf(own->wildStickyPos, Blue));
    if (now.isReEnter) co_return;
    const Grid reels = View().Board().gameResult.FinalValues;
    const auto has = [](const std::vector<int>& reel) { return std::ranges::any_of(reel, IsSign); };
    if (Slot().HasFreeGame) {
      StartRoutine(Theme().fleet->Celebrate(Theme().FreeColour()));
      ShowMoving(View().Board(), [](const ResultSymbol& at) { return IsSign(at.SymbolId); });
    } else if (std::ranges::count_if(reels.begin(), reels.end() - 1, has) >= kPromised) {
      Play("Almost");
    }
    if (own->trBlueBonus) co_return Theme().fleet->Show(Theme().CountsNow());
    co_await Theme().fleet->Collect(View().Board(), Theme().CountsNow());
  }
  float BeforeNiceWin() const override { return Slot().HasFreeGame ? Pause("MG_win_linetobigwin") : 0; }
  Task<> ShowFeature(Moment now) override {
    constexpr float kRests = 0.2F;
    if (now.isReEnter) co_return;
    co_await Pass(kRests);
    co_await ShowBringers(View().Board(), {SymbolType::Scatter}, Pause("FG_start_show"));
  }
};

// ---- Free games ----

class FreeSpins_10023 : public SaucerSpins<StayingWildSpins> {
 public:
  FreeSpins_10023() {
    const auto sky = [](const char* voice) {
      return Transition{.effect = "UIFreeChange_10023",
                        .sound = "th10023_freegame_transition",
                        .covers = 1.5F,
                        .leaves = 0.3F,
                        .fill = [voice](Node&) { Play(voice); }};
    };
    usual = {.dialog = "UIFgDialog_10023",
             .behind = sky("Any Wilds"),
             .back = sky("Spin for Wilds"),
             .music = "freegame",
             .begin = {"freegame_star", "Free Game Awarded"},
             .end = {"freegame_end", "Congratulations"},
             .fill = [this](Node& dialog) { ShowColour(dialog); }};
  }

 private:
  msg::Sub<Slot2::TAlienFreeGame> Message() const { return Own<Slot2::TAlienFreeGame>(Slot().FreeGame); }
  std::map<Cell, StayingWild> Kept() const override {
    return WildsOf(Message()->fgWildStickyPos, Theme().FreeColour());
  }

  void ShowColour(Node& dialog) const {
    const Colour colour = Theme().FreeColour();
    const auto show = [&](const char* name, const std::string& sprite) {
      dialog.FindDeep(name)->Get<Image>()->sprite = Resources::Load<Sprite>("theme10023/" + sprite);
    };
    show("Bringer", "fills_" + std::to_string(colour + 1));
    show("Wild", "symbol_" + std::to_string(kWilds[colour]));
    show("Prize", "symbol_" + std::to_string(kWilds[colour]));
    dialog.FindDeep("Wilds")->Get<Text>()->SetText("x " + std::to_string(Theme().CountsNow()[colour]));
  }
  // On re-entry, first waits for the end of the bell that announces the free games.
  Task<> Open(Moment now) override {
    if (now.isReEnter) co_await Pass(Pause("FG_start_show"));
    co_await StayingWildSpins::Open(now);
  }
  Task<> Close(Moment now) override {
    constexpr float kRests = 0.5F;
    co_await Pass(kRests);
    co_await StayingWildSpins::Close(now);
  }
  bool MayHurry() const override { return false; }  // no STOP, as the saucer visits each spin

  // The saucer flies over each spin, also when it has no more wilds to bring.
  void LandAll(Moment now) override {
    const std::vector<Cell> order = CellsOf(Message()->wildAddOrder);
    isBrought_ = !now.isReEnter;
    StayingWildSpins::LandAll(now);
    if (!isBrought_) return;
    const int wild = kWilds[Theme().FreeColour()];
    StartRoutine(Theme().fleet->Bring(
        Theme().FreeColour(), order, View().Board(), [this, wild](Cell at) { Wilds().Raise(at, wild); },
        [this] { StartRoutine(LandReels(&View().Board())); }, Slot().FreeGame->freeSpins % 2 == 1 ? "GO GO GO" : ""));
  }
  ReelMarks Marks(const Grid& reels) override {
    return isBrought_ ? ReelMarks{.delay = std::vector(reels.size(), kUntilCalled)} : ReelMarks{};
  }
  std::string ReelSound(int) override { return kSilent; }  // the reels land silently, after the saucer has gone
  Task<> BeforeWin(Moment) override {
    Theme().fleet->CallBack();
    Theme().fleet->Show(Theme().CountsNow());
    Wilds().Set(Kept());  // with the multipliers that the server sent
    co_return;
  }

  bool isBrought_ = false;
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10023>(); }
StayingWildSpins* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10023>(); }

}  // namespace Theme10023
