// The base game and the free games. In both, flying saucers can drop wilds onto the reels.

#include "engine/resources.h"
#include "protocol/Theme1023.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10023/ui_theme.h"

using enum E_FEATURE_GAME;
using namespace Saucers;

namespace Theme10023 {

namespace {

// In seconds. The reels never wait that long, because `LandReels` stops them when the saucer has dropped all wilds.
constexpr float kEndlessDelay = 3600;

// Returns the cell; none if it is outside of the board.
std::optional<Cell> CellOf(const msg::Sub<Slot2::TPosition>& at) {
  constexpr int kReels = 5, kRows = 3;
  if (!at || at->x < 0 || at->x >= kReels || at->y < 0 || at->y >= kRows) return {};
  return Cell{at->x, at->y};
}
// Returns the cells on which the saucer drops wilds, at most 25.
std::vector<Cell> CellsOf(const std::vector<msg::Sub<Slot2::TPosition>>& list) {
  constexpr std::size_t kMaxCells = 25;
  std::vector<Cell> cells;
  for (const auto& at : list)
    if (const auto cell = CellOf(at); cell && cells.size() < kMaxCells) cells.push_back(*cell);
  return cells;
}
std::map<Cell, StickyWild> WildsOf(const std::vector<msg::Sub<Slot2::TPosValInfo>>& list, Colour colour) {
  std::map<Cell, StickyWild> wilds;
  for (const auto& wild : list)
    if (const auto cell = CellOf(wild->pos)) wilds[*cell] = {.symbol = kWilds[colour], .times = wild->value};
  return wilds;
}

// Stops the reels. Tries again on each frame, as paused reels can't stop yet.
Task<> LandReels(Ref<SlotGame> board) {
  while (board && board->InSpin) {
    board->QuickStop();
    co_await NextFrame();
  }
}

template <class Spins>
class SaucerSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  UITheme_10023& Theme() const { return static_cast<UITheme_10023&>(this->View()); }
  float PaylineTime(StepContext) const override { return SmallWinLinesTime(this->View(), 2); }
};

// ---- The base game ----

class BaseSpins_10023 : public SaucerSpins<BaseSpins> {
 public:
  BaseSpins_10023() { previewDelay = 2.5F, alwaysPlaysReelSound = true; }

 private:
  std::optional<StickyWilds> wilds_;
  bool isBrought_ = false, isLate_ = false;

  // If a saucer brings wilds to the reels, there is no preview of a large win.
  bool HasPreview() const override { return !Message()->trBlueBonus && BaseSpins::HasPreview(); }

  // While a saucer drops wilds on the reels, STOP ends its flight. In the first second, STOP does nothing.
  bool AllowsQuickStop() const override {
    return Theme().fleet->IsAway() ? Theme().fleet->MayBeCalled() : BaseSpins::AllowsQuickStop();
  }
  void OnStopPressed() override {
    if (!Theme().fleet->MayBeCalled()) return;
    Theme().fleet->CallBack();
    StartRoutine(LandReels(&View().Board()));
  }

  msg::Sub<Slot2::TAlienThemeInfo> Message() const { return OwnMessage<Slot2::TAlienThemeInfo>(SlotModel().MainGame); }
  StickyWilds& Wilds() {
    if (!wilds_) wilds_.emplace(View().BoardAt(BaseBoard));
    return *wilds_;
  }

  void SpinStart() override {
    // The saucer's wilds roll away with the reels.
    for (const auto& [at, wild] : Wilds().All()) View().BoardAt(BaseBoard).ReplaceSymbol(at.x, at.y, wild.symbol);
    Wilds().Clear();
    BaseSpins::SpinStart();
  }
  Task<> Result(StepContext now) override {
    const auto own = Message();
    isBrought_ = own->trBlueBonus && !now.isReEnter;
    co_await BaseSpins::Result(now);
    if (!isBrought_) co_return;
    StartRoutine(Theme().fleet->Bring(
        Blue, CellsOf(own->blueWildAddOrder), View().Board(), [this](Cell at) { Wilds().Raise(at, kWilds[Blue]); },
        [this] { StartRoutine(LandReels(&View().Board())); }, "Random Wilds Awarded"));
  }

  // Returns how many reels before the last one have signs: symbols that can win free games.
  static int ReelsWithSigns(const Grid& reels) {
    const auto has = [](const std::vector<int>& reel) { return std::ranges::any_of(reel, IsSign); };
    return int(std::ranges::count_if(reels.begin(), reels.end() - 1, has));
  }
  // The last reel turns longer after signs on two reels.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    constexpr float kLast = 8, kOtherReelsDelay = 0.5F;
    const AnticipationRule signs{.counts = IsSign,
                                 .from = kPromised,
                                 .reels = !isBrought_ && ReelsWithSigns(reels) >= kPromised ? 0b10000U : 0U,
                                 .seconds = kLast,
                                 .animateDelay = kWithLight};
    AnticipationPlan plan = Anticipate(reels, std::span(&signs, 1));
    isLate_ = plan.Lit(int(reels.size()) - 1);
    for (std::size_t reel = 0; reel < reels.size(); ++reel) {
      if (isBrought_)
        plan.delay[reel] = kEndlessDelay;
      else if (isLate_ && reel + 1 < reels.size())
        plan.delay[reel] = kOtherReelsDelay;
      if (plan.sound[reel] >= 0) plan.sound[reel] = isLate_ || reel + 2 < reels.size() ? int(reel) : -1;
    }
    return plan;
  }
  std::string LandingSound(int reel) override { return "th10023_scatter" + std::to_string(reel + 1); }
  // While the last reel turns longer, only symbols that can win free games have a landing sound.
  std::string ReelSound(int) override { return isLate_ && !View().WasQuickStopped() && !HasPreview() ? kSilent : ""; }
  std::string AnticipationSound(int) override { return kSilent; }

  Task<> BeforeWin(StepContext now) override {
    const auto own = Message();
    Theme().fleet->CallBack();
    if (own->trBlueBonus) Wilds().Set(WildsOf(own->wildStickyPos, Blue));
    if (now.isReEnter) co_return;
    if (SlotModel().HasFreeGame) {
      StartRoutine(Theme().fleet->Celebrate(Theme().FreeColour()));
      ShowMoving(View().Board(), [](const ResultSymbol& at) { return IsSign(at.SymbolId); });
    } else if (ReelsWithSigns(View().Board().gameResult.FinalValues) >= kPromised) {
      Play("Almost");
    }
    if (own->trBlueBonus) co_return Theme().fleet->Show(Theme().CountsNow());
    co_await Theme().fleet->Collect(View().Board(), Theme().CountsNow());
  }
  float NiceWinDelay() const override { return SlotModel().HasFreeGame ? Pause("MG_win_linetobigwin") : 0; }
  Task<> ShowFeature(StepContext now) override {
    constexpr float kPause = 0.2F;
    if (now.isReEnter) co_return;
    co_await SkippableWait(kPause);
    co_await LightTriggerSymbols(View().Board(), Pause("FG_start_show"));
  }
};

// ---- Free games ----

class FreeSpins_10023 : public SaucerSpins<StickyWildSpins> {
 public:
  FreeSpins_10023() {
    const auto sky = [](const char* voice) {
      return Transition{.effect = "UIFreeChange_10023",
                        .sound = "th10023_freegame_transition",
                        .coverTime = 1.5F,
                        .exitTime = 0.3F,
                        .fill = [voice](Node&) { Play(voice); }};
    };
    presentation = {.dialog = "UIFgDialog_10023",
                    .boardTransition = sky("Any Wilds"),
                    .back = sky("Spin for Wilds"),
                    .music = "freegame",
                    .begin = {"freegame_star", "Free Game Awarded"},
                    .end = {"freegame_end", "Congratulations"},
                    .fill = [this](Node& dialog) { ShowColour(dialog); },
                    .paysAtPress = true};
  }

 private:
  msg::Sub<Slot2::TAlienFreeGame> Message() const { return OwnMessage<Slot2::TAlienFreeGame>(SlotModel().FreeGame); }
  std::map<Cell, StickyWild> Kept() const override {
    std::map<Cell, StickyWild> wilds = WildsOf(Message()->fgWildStickyPos, Theme().FreeColour());
    if (Theme().isSaucerLoaded)
      for (const Cell at : CellsOf(Message()->wildAddOrder))
        if (const auto wild = wilds.find(at); wild != wilds.end() && --wild->second.times < 1) wilds.erase(wild);
    return wilds;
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
  Task<> Open(StepContext now) override {
    if (now.isReEnter) co_await SkippableWait(Pause("FG_start_show"));
    co_await StickyWildSpins::Open(now);
  }
  Task<> Close(StepContext now) override {
    constexpr float kPause = 0.5F;
    co_await SkippableWait(kPause);
    co_await StickyWildSpins::Close(now);
  }
  // no STOP, as a saucer flies over the reels in each free spin
  bool AllowsQuickStop() const override { return false; }

  // Sends a saucer over the reels in each free spin, even if no wilds are left to drop.
  Task<> Bring(std::function<void()> done) {
    const int wild = kWilds[Theme().FreeColour()];
    return Theme().fleet->Bring(
        Theme().FreeColour(), CellsOf(Message()->wildAddOrder), View().Board(),
        [this, wild](Cell at) { Wilds().Raise(at, wild); }, std::move(done),
        SlotModel().FreeGame->freeSpins % 2 == 1 ? "GO GO GO" : "");
  }
  void LandAll(StepContext now) override {
    isBrought_ = !now.isReEnter;
    Theme().isSaucerLoaded = now.isReEnter && !isWinSeen_.Get() && SlotModel().FreeGame->freeSpins > 0;
    if (Theme().isSaucerLoaded) {
      TurnTotal::Withhold(SlotModel().FeatureBaseWin(FeatureFreeGame));
      Theme().fleet->Show(Theme().CountsNow());
    }
    StickyWildSpins::LandAll(now);
    if (isBrought_) StartRoutine(Bring([this] { StartRoutine(LandReels(&View().Board())); }));
  }
  // If the player has left before this spin's win was shown, the saucer flies again, over the landed reels.
  Task<> SpinEnd(StepContext now) override {
    if (Theme().isSaucerLoaded) {
      co_await SlotGame::AfterEntryPopUps();
      co_await Bring([] {});
      Theme().isSaucerLoaded = now.isReEnter = false;
    }
    co_await StickyWildSpins::SpinEnd(now);
  }
  Task<> ShowWin(StepContext now) override {
    isWinSeen_.Set(true);
    return StickyWildSpins::ShowWin(now);
  }
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    return isBrought_ ? AnticipationPlan{.delay = std::vector(reels.size(), kEndlessDelay)} : AnticipationPlan{};
  }
  std::string ReelSound(int) override { return kSilent; }  // the reels land silently, after the saucer has gone
  Task<> BeforeWin(StepContext) override {
    Theme().fleet->CallBack();
    Theme().fleet->Show(Theme().CountsNow());
    Wilds().Set(Kept());  // restores the wilds with the multipliers that the server has sent
    co_return;
  }

  bool isBrought_ = false;
  SavedProgress<bool> isWinSeen_{"FreeSpinSeen"};
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10023>(); }
StickyWildSpins* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10023>(); }

}  // namespace Theme10023
