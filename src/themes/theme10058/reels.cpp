// The base game and the free games.

#include "engine/random.h"
#include "protocol/Theme1058.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "slot/events/bars.h"
#include "slot/machine/boards.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/merged_wilds.h"
#include "slot/machine/reel_dimmer.h"
#include "slot/machine/spin_steps.h"
#include "slot/sound/slot_sound.h"
#include "themes/theme10058/ui_theme.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10058 {

namespace {

template <class Spins>
class PeacockSpins : public Spins {
 protected:
  using StepContext = MachineState::StepContext;
  PeacockSpins() { this->stopPlaysOneSound = true; }

  // Anticipation after two scatters, and after four or five bonus symbols.
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const float seconds = this->Pause("MG_ting_scatter");
    const AnticipationRule rules[] = {
        {.counts = [](int symbol) { return symbol == kScatter; }, .seconds = seconds},
        {.counts = [](int symbol) { return symbol >= kBonus; }, .from = 4, .to = 5, .seconds = seconds}};
    AnticipationPlan plan = Anticipate(reels, rules);
    for (std::size_t reel = 0; reel < plan.sound.size(); ++reel)  // each reel has its own sound for coins
      if (plan.sound[reel] > 0) plan.sound[reel] = int(reel) + 1;
    return plan;
  }
  std::string LandingSound(int sound) override {
    if (sound == 0) return "th10058_scatter_stop";
    return "th10058_bonus_stop" + std::to_string(this->View().WasQuickStopped() ? 1 : sound);
  }
  std::string AnticipationSound(int) override { return "th10058_draw"; }

  void SpinStart() override {
    Spins::SpinStart();
    if (tall_) tall_->Part();
  }

  Task<> JoinWilds(StepContext now) {
    constexpr float kShowTime = 1.5F;
    SlotGame& board = this->View().Board();
    if (!tall_) tall_.emplace(board, kWild);
    Grid wilds = board.gameResult.FinalValues;
    for (std::vector<int>& reel : wilds)
      for (int& symbol : reel) symbol = symbol == kWild;
    if (!tall_->Join(wilds, !now.isReEnter) || now.isReEnter) co_return;
    if (board.GetWinLineCount() > 0) Play("wild_pay" + std::to_string(Random::Int(1, 4)));
    co_await WaitTimeAsync(kShowTime);
  }

  // Highlights the symbols that have won a feature, scatters first.
  Task<> Announce(StepContext now, bool hasSpins) {
    if (now.isReEnter) co_return;
    if (hasSpins) co_await ShowScatters();
    if (this->SlotModel().HasBonusGame) co_await ShowCoins();
  }

  // Rings the bell, then animates the scatters.
  Task<> ShowScatters() {
    constexpr float kRingTime = 1.672F;
    SlotGame& board = this->View().Board();
    const Ref<ReelDimmer> shade = board.node->template GetOrAdd<ReelDimmer>();
    SlotSound::Instance().PlayCommonBell();
    shade->Come(board, [](int symbol) { return symbol == kScatter; });
    co_await WaitTimeAsync(kRingTime);
    Play("scatter_active");
    ShowMoving(board, [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Scatter; });
    co_await WaitTimeAsync(this->Pause("MG_scatter_enter"));
    SlotSound::Instance().StopSound("th10058_scatter_active");
    if (shade) shade->Leave();
  }
  // Animates the coins (the bonus symbols), then rings the bell.
  Task<> ShowCoins() {
    constexpr float kPause = 0.5F;
    SlotGame& board = this->View().Board();
    board.LineAnim()->ClearType(UILineAnimType::SymbolAfter2, true);  // removes the animation of the scatters
    ShowMoving(board, [](const ResultSymbol& at) { return at.SymbolType == SymbolType::Bonus; });
    Play("respin_stop1");
    co_await WaitTimeAsync(kPause);
    co_await LightTriggerSymbols(board, this->Pause("MG_scatter_enter"));
  }

 private:
  std::optional<MergedWilds> tall_;
};

class BaseSpins_10058 : public PeacockSpins<BaseSpins> {
  Task<> BeforeWin(StepContext now) override { return JoinWilds(now); }
  Task<> ShowFeature(StepContext now) override { return Announce(now, SlotModel().HasFreeGame); }
};

class FreeSpins_10058 : public PeacockSpins<FreeSpins> {
 public:
  FreeSpins_10058() {
    previewDelay = 3;
    presentation = {.dialog = "UIFreegameDialog_10058",
                    .music = "bgm_fg",
                    .begin = {"fg_trigger"},
                    .end = {"fg_end1"},
                    .musicDelay = 1,
                    .startDelay = 1,
                    .musicDelayAfterBonus = 1,
                    .opensOnce = true,
                    .bell = Bell::Never};
  }

 private:
  Task<> BeforeWin(StepContext now) override {
    co_await OpenSpecials(now);
    co_await JoinWilds(now);
    const int added = SlotModel().FreeGame->triggerFreeSpins;
    if (added > 0 && !now.isReEnter) co_await AddSpins(added);
  }
  Task<> OpenSpecials(StepContext now);
  Task<> ShowFeature(StepContext now) override { return Announce(now, false); }
  Task<> More(int spins) override {
    if (!hasCounted_) co_await AddSpins(spins);  // after re-entry, the spins still have to be added
    hasCounted_ = false;
  }
  Task<> AddSpins(int spins);
  Task<> CountUp(int spins);

  // After a bonus, returns to the free games and celebrates the bonus's win.
  Task<> Open(StepContext now) override {
    if (now.from == FeatureBonusGame) {
      View().ShowBoard(FreeBoard);
      ShowReels(View().Board(), FirstReels());
      ShowSpinsLeft();
      View().UpdateBottomBar(presentation.barStatus, FeatureFreeGame);
      ::After(*this, presentation.musicDelayAfterBonus, [this] { PlayMusic(); });
      co_await CelebrateBonus();
    }
    co_await FreeSpins::Open(now);
  }
  Task<> Close(StepContext now) override {
    if (now.from == FeatureBonusGame) co_await CelebrateBonus();
    co_await FreeSpins::Close(now);
  }

  bool hasCounted_ = false;
};

Task<> FreeSpins_10058::AddSpins(int spins) {
  constexpr float kShowTime = 1.1F;
  hasCounted_ = true;
  co_await ShowScatters();
  Play("fg_add");
  PlayMusic();
  StartRoutine(CountUp(spins));
  co_await WaitTimeAsync(kShowTime);
}

Task<> FreeSpins_10058::CountUp(int spins) {
  constexpr float kInterval = 0.15F;
  const msg::Sub<Slot2::TFreeGame> free = SlotModel().FreeGame;
  for (int left = spins; left >= 0 && hasCounted_; --left) {
    GetArchitecture().SendEvent(
        PreUpDateFreeEvent{.remain = free->totalFreeSpins - free->freeSpins, .total = free->totalFreeSpins - left});
    co_await WaitTimeAsync(kInterval);
  }
}

// Special symbols turn into the symbol that the server has chosen for this spin.
Task<> FreeSpins_10058::OpenSpecials(StepContext now) {
  constexpr float kShakeTime = 0.6F, kOpenTime = 0.4F;
  SlotGame& board = View().Board();
  const Grid& reels = board.gameResult.FinalValues;
  std::vector<Cell> cells;
  for (int x = 0; x < int(reels.size()); ++x)
    for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y)
      if (reels[std::size_t(x)][std::size_t(y)] == kSpecial) cells.push_back({x, y});
  if (cells.empty()) co_return;
  const int special = OwnMessage<Slot2::TVuriveVazevarFreeGame>(SlotModel().FreeGame)->specialSymbol;
  const std::vector<Grid> named =
      GridsOf(OwnMessage<Slot2::TVuriveVazevarBonusGame>(SlotModel().BonusGame)->themeRespin);
  if (!now.isReEnter) {
    for (const Cell at : cells)
      board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter4, board.GetResultSymbol(at.x, at.y), true);
    Play("door_open");
    co_await WaitTimeAsync(kShakeTime);
    board.LineAnim()->ClearType(UILineAnimType::SymbolAfter4, true);
  }
  for (const Cell at : cells) {
    const bool isNamed = special == kBonus && !named.empty();
    const int symbol = isNamed             ? named.front().at(std::size_t(at.x)).at(std::size_t(at.y))
                       : special == kBonus ? board.GetReplaceWightSymbolId(kBonus, at.x)
                                           : special;
    board.ReplaceSymbol(at.x, at.y, symbol);
    if (Node* const opened = board.GetCell(at.x, at.y); opened && !now.isReEnter) {
      opened->scale = {0.3F, 0.3F, 1};
      ScaleTo(*opened, 1, kOpenTime)->SetEase(Ease::OutBack);
    }
  }
  if (!now.isReEnter) co_await WaitTimeAsync(kOpenTime);
}

}  // namespace

MachineState* AddBaseSpins(Node& on) { return on.Add<BaseSpins_10058>(); }
MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10058>(); }

}  // namespace Theme10058
