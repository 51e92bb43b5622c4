// The base game and the free games. In both, winning symbols break.

#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/cascade.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "themes/theme10013/magic.h"
#include "themes/theme10013/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10013 {

namespace {

SlotSound& Sound() { return SlotSound::Instance(); }

template <class Spins, class Own>
class BreakingSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  UITheme_10013& Theme() const { return static_cast<UITheme_10013&>(this->View()); }
  virtual msg::Sub<Own> Steps() const = 0;
  virtual SlotFallGame::LayerArea Large() const { return {}; }  // the area into which no symbols fall
  virtual void Replaced(const std::set<Cell>& /*broken*/, const Slot2::TWheelInfo& /*next*/) {}

  void SpinStart() override {
    Spins::SpinStart();
    Theme().Lights().Reset();
  }
  // Lets the first reel land at once, without the usual delay.
  ReelStopCfg StopOf(int reel, float late) const override {
    ReelStopCfg stop = Spins::StopOf(reel, late);
    if (reel == 0) stop.stopDelay = late;
    return stop;
  }
  Task<> BeforeWin(StepContext now) override {
    const msg::Sub<Own> own = Steps();
    if (now.isReEnter || own->winInfoList.empty()) co_return;
    this->View().ShowLines();
    co_await PlayCascade(this->View().Board(), CascadeIn(*own),
                         {.next = [this](int step) { return BreakAndFall(step); }, .fadesMusic = false});
  }

 private:
  Task<> BreakAndFall(int step) {
    const msg::Sub<Own> own = Steps();
    const msg::Sub<Slot2::TWheelInfo> next = own->reelInfoList[std::size_t(step) + 1];
    const Ref<SlotGame> board = &this->View().Board();
    std::vector<Cell> broken;
    for (const auto& at : own->winInfoList[std::size_t(step)]->winPos) broken.push_back({at->x, at->y});
    return Break(Theme().Falling(), {.positions = broken,
                                     .waitBack = [=, this](const auto&) { Shatters(*board, broken, step); },
                                     .replaceResult =
                                         [=, this] {
                                           ShowReels(*board, next);
                                           board->ShowAllSymbol(true);
                                           Replaced({broken.begin(), broken.end()}, *next);
                                         },
                                     .endBack = {},
                                     .ignoreLayer = Large(),
                                     .landConfig = {HeardOnce(), HeardOnce()}});
  }
  void Shatters(SlotGame& board, const std::vector<Cell>& broken, int step) {
    UILineAnim& layers = *board.LineAnim();
    for (const Cell at : broken) {
      const Node* const cell = board.GetCell(at.x, at.y);
      if (!cell || Large().Has(at)) continue;
      Shatter(*layers.Layer(UILineAnimType::SymbolAfter2).parent, cell->Position(), kIce);
      board.ContorlStaticSymbolDisplay(at.x, at.y, false);
      for (const UILineAnimType type : {UILineAnimType::Symbol, UILineAnimType::Kuang})
        if (Node* const moving = layers.GetAnim(at.x, at.y, type)) FadeOut(*moving);
    }
    Theme().Lights().Light(step);
  }
  static std::function<void()> HeardOnce() {
    return [isHeard = std::make_shared<bool>()] {
      if (!std::exchange(*isHeard, true)) Play("ice_hit");
    };
  }
};

class BaseSpins_10013 : public BreakingSpins<BaseSpins, Slot2::TZidUvaThemeInfo> {
 public:
  BaseSpins_10013() {
    previewDelay = 1.5F;
    lines = {.won = 0, .none = 0};
  }

 private:
  msg::Sub<Slot2::TZidUvaThemeInfo> Steps() const override {
    return OwnMessage<Slot2::TZidUvaThemeInfo>(SlotModel().MainGame);
  }
};

class FreeSpins_10013 : public BreakingSpins<FreeSpins, Slot2::TZidUvaFreeGame> {
 public:
  FreeSpins_10013() {
    presentation = {.dialog = "UIFgDialog_10013",
                    .boardTransition = Way(1, 2),
                    .back = Way(1.5F, 1.5F),
                    .music = "freegame_bgm",
                    .begin = {"freegame_star"},
                    .end = {"freegame_end"},
                    .fill =
                        [this](Node& dialog) {
                          for (int i = TimesWilds; i <= LargeSymbol; ++i)
                            if (Node* const told = dialog.FindDeep("Kind" + std::to_string(i)))
                              told->SetActive(i == Steps()->fgType);
                        },
                    .ownReels = true};
  }

 private:
  SavedProgress<bool> hasWheelStopped_{"IsInWheel13"};
  Magic* magic_ = nullptr;

  static Transition Way(float covers, float leaves) {
    return {
        .effect = "UIFgTrans_10013", .sound = "th10013_freegame_transition", .coverTime = covers, .exitTime = leaves};
  }
  void OnInit() override {
    BreakingSpins::OnInit();
    magic_ = node->Add<Magic>();
    magic_->Begin(View().BoardAt(1));
  }

  msg::Sub<Slot2::TZidUvaFreeGame> Steps() const override {
    return OwnMessage<Slot2::TZidUvaFreeGame>(SlotModel().FreeGame);
  }
  SlotFallGame::LayerArea Large() const override { return Magic::LargeIn(Steps()); }
  void Replaced(const std::set<Cell>& broken, const Slot2::TWheelInfo& next) override {
    const SlotFallGame::LayerArea large = Large();
    if (large.width == 0 || !broken.contains({large.x, large.y})) return;
    magic_->ReplaceLarge(Steps(), next.reels.at(std::size_t(large.x))->symbols.at(std::size_t(large.y)));
  }

  // --- A spin ---

  void SpinStart() override {
    magic_->Clear();
    BreakingSpins::SpinStart();
  }
  AnticipationPlan PlanAnticipation(const Grid&) override {
    constexpr std::size_t kReels = 5;
    return {.delay = std::vector<float>(kReels, Magic::Duration(Steps())),
            .light = std::vector<int>(kReels, -1),
            .sound = std::vector<int>(kReels, -1)};
  }
  void LandAll(StepContext now) override {
    const msg::Sub<Slot2::TZidUvaFreeGame> own = Steps();
    if (!now.isReEnter) {
      FreeSpins::LandAll(now);
      if (Magic::Duration(own) > 0) Theme().Conjure();
      magic_->StartRoutine(magic_->Conjure(own, Theme().Penguin().node->Position()));
      return;
    }
    // After re-entry, shows the spin's final result.
    magic_->Clear();
    Land(EndOf(SlotModel().FreeGame, *own), now);
    if (const auto large = Large(); large.width > 0)
      magic_->ShowLarge(own, View().Board().gameResult.GetSymbolValue(large.x, large.y));
  }
  void ReelLands(int reel, bool isQuickStop) override {
    BreakingSpins::ReelLands(reel, isQuickStop);
    if (IsLast(reel)) magic_->HideFrames();
  }
  bool AllowsQuickStop() const override { return false; }
  Task<> BeforeWin(StepContext now) override {
    constexpr float kWildReelsPause = 0.4F;
    if (!now.isReEnter && !Steps()->wRFgWildPos.empty()) co_await WaitTimeAsync(kWildReelsPause);
    magic_->Rest();
    co_await BreakingSpins::BeforeWin(now);
    if (!now.isReEnter) Theme().Lights().AnimateLast(int(Steps()->winInfoList.size()));
  }
  float PaylineTime(StepContext) const override { return SpinWin::Of(FeatureFreeGame).HasDisplay() ? 0 : 0.25F; }

  // --- Start and end of the free games ---

  // After re-entry, shows the wheel again only if it had not stopped before.
  Task<> Enter(StepContext now) override {
    presentation.reopensOnReturn = !hasWheelStopped_.Get();
    return BreakingSpins::Enter(now);
  }
  Task<> Open(StepContext now) override {
    constexpr float kIceHoldTime = 0.833F, kMusicDelay = 1.833F;
    if (!now.isReEnter) Sound().PlayCommonBell();
    co_await Theme().Freeze(true);
    Theme().Lights().LightAll();
    DelayManager::WaitTime(kIceHoldTime, [theme = Ref(&Theme())] { theme->StartRoutine(theme->Freeze(false)); });
    DelayManager::WaitTime(kMusicDelay, [] { Sound().DealMusic_PlayNormalLoopMusic("th10013_wheel_bgm"); });
    co_await TurnWheel(Steps()->fgType, Theme().Ice());
    hasWheelStopped_.Set(true);
    co_await BreakingSpins::Open(now);
    CloseWheel();
    Theme().Lights().Reset();
  }
  // Newly won free spins have no dialog: the bottom bar shows their number.
  Task<> More(int) override {
    constexpr float kShowTime = 1.5F;
    co_await WaitTimeAsync(kShowTime);
    Theme().Lights().Reset();
  }
  Task<> Close(StepContext now) override {
    co_await BreakingSpins::Close(now);
    Theme().Lights().Reset();
    magic_->Clear();
  }
};

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10013>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10013>(); }

}  // namespace Theme10013
