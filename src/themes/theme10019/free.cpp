// The free games. Scatters bring frames around cells, and in the end, each frame turns into a house with a prize.

#include "engine/frame.h"
#include "engine/random.h"
#include "protocol/Theme1019.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/lines_time.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/spin_steps.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10019/ui_theme.h"
#include "themes/theme10019/wheels.h"
#include "ui/delay_manager.h"

using enum E_FEATURE_GAME;
using DelayManager::WaitTimeAsync;

namespace Theme10019 {

namespace {

constexpr const char* kScatterPicture = "theme10019/symbol_32";
constexpr float kGrowTime = 1.1F;         // seconds until a new frame has appeared
constexpr float kCurtainExitTime = 0.9F;  // seconds from the change of boards until the transition has left the screen

class FreeSpins_10019 : public FreeSpins {
 public:
  FreeSpins_10019() {
    presentation = {.dialog = "UIFreeStartDialog_10019",
                    .endDialog = "UIFreeEndDialog_10019",
                    .boardTransition = Transition{.effect = "Effect_Theme10019_FreeChange",
                                                  .sound = "th10019_freegame_transition",
                                                  .coverTime = 1,
                                                  .exitTime = kCurtainExitTime},
                    .music = "freegame",
                    .begin = {"freegame_star"},
                    .end = {"freegame_end"}};
  }

 private:
  UITheme_10019& Theme() const { return static_cast<UITheme_10019&>(View()); }
  HouseBoard& Frames() const { return Theme().Houses(); }
  msg::Sub<Slot2::T3ZiriviZadeFreeGame> Message() const {
    return OwnMessage<Slot2::T3ZiriviZadeFreeGame>(SlotModel().FreeGame);
  }
  int Kind() const { return Message()->fgType; }
  bool IsSuper() const { return Kind() >= SuperSaws; }
  int BoardNumber() override { return IsSuper() ? SuperBoard : FreeBoard; }

  // --- Start ---
  Task<> Enter(StepContext now) override;
  Task<> Open(StepContext now) override;
  msg::Sub<Slot2::TWheelInfo> FirstReels() override;
  Task<> ShowOpening();
  void SpinStart() override;
  void RemovePassing();
  Grid BaseReels() const {
    return GetSystem<ISlotGameSystem>()->HandleCommonSpinResultMsg(SlotModel().MainGame->wheel, 0, 0);
  }
  int Rows() const { return IsSuper() ? 6 : 3; }
  void TakeOff(Cell at);
  Task<> RunSaws();
  Task<> RunSaw(Cell from);
  Task<> TurnIntoMansions();
  Task<> DropHats();
  Task<> SpinHats(const msg::Sub<Slot2::TWheelInfo>& wheel);

  // --- Spins ---
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule scatters{.counts = [](int symbol) { return symbol == WolfHouses::kScatter; }, .reels = 0};
    return Anticipate(reels, std::span(&scatters, 1));
  }
  std::string LandingSound(int) override { return "th10019_freegame_scatter"; }
  Task<> BeforeWin(StepContext now) override;
  float PaylineTime(StepContext now) const override;
  Task<> More(int) override {
    return ShowTriggerSymbols(View().Board(), {SymbolType::Scatter}, Pause("MG_scatter_enter"));
  }

  // --- End ---
  std::int64_t PaidLater(StepContext) override { return SlotModel().FreeGame->freeSpins > 0 ? 0 : SumOf(Houses()); }
  std::vector<House> Houses() const;
  // Shows nothing, because Close shows the jackpots.
  Task<> ShowUnseenJackpots() override { co_return; }
  Task<> Close(StepContext now) override;
  Task<> BlowHousesAway();
  Task<> TellJackpots();

  std::vector<Ref<Node>> passing_;  // hats, mansions and amounts on the board, which the next spin removes
  // 0 until the wolf has come to blow the houses away; then 1
  SavedProgress<> hasWolfCome_{"freeCollect"};
};

// ---- Start ----

Task<> FreeSpins_10019::Open(StepContext now) {
  SlotSound::Instance().StopAllLoopMusic();
  if (Kind() == Plain)
    co_await FreeSpins::Open(now);
  else if (IsSuper())
    co_await Cover(*presentation.boardTransition);
  Theme().HousesOn(BoardNumber()).Clear();
}

// Returns the reels that have won the free games. If the new board has more rows, repeats symbols to fill it.
msg::Sub<Slot2::TWheelInfo> FreeSpins_10019::FirstReels() {
  const auto wheel = msg::Clone(*SlotModel().MainGame->wheel);
  for (const auto& reel : wheel->reels)
    for (int row = int(reel->symbols.size()); row < Rows(); ++row)
      reel->symbols.push_back(reel->symbols[std::size_t(row - Rows() / 2)]);
  return wheel;
}

Task<> FreeSpins_10019::Enter(StepContext now) {
  constexpr float kPauseBeforeFirst = 1;
  const bool begins = now.turn == TURN_SPIN_STATUS::Start, isPlain = Kind() == Plain;
  Theme().DullSymbols(begins && (Kind() == Hats || Kind() == SuperHats));
  presentation.musicDelay = isPlain ? kPauseBeforeFirst : 0;
  if (!begins) {
    Theme().wheels->StandAgain();
    Theme().HousesOn(BoardNumber()).Show(GridOf(Message()->frameInfo));
  }
  co_await FreeSpins::Enter(now);
  if (begins && isPlain) {
    StartRoutine(Frames().Grow(GridOf(Message()->frameInfo), kGrowTime));
    co_await WaitTimeAsync(kPauseBeforeFirst);
    co_return Theme().wolf->Stand();
  }
  Theme().wolf->Stand();
  if (!begins) co_return;
  if (IsSuper()) co_await WaitTimeAsync(kCurtainExitTime);
  co_await ShowOpening();
}

Task<> FreeSpins_10019::ShowOpening() {
  const int kind = Kind();
  if (kind == Saws || kind == SuperSaws) co_await RunSaws();
  if (kind == Mansions || kind == SuperMansions) co_await TurnIntoMansions();
  if (kind == Hats || kind == SuperHats) co_await DropHats();
  co_await Frames().Grow(GridOf(Message()->frameInfo), kGrowTime);
  Theme().DullSymbols(false);
}

void FreeSpins_10019::SpinStart() {
  FreeSpins::SpinStart();
  RemovePassing();
}
void FreeSpins_10019::RemovePassing() {
  for (const Ref<Node>& thing : std::exchange(passing_, {}))
    if (thing) thing->DestroyLater();
}

// Empties this cell, so that the caller can show a moving picture there.
void FreeSpins_10019::TakeOff(Cell at) {
  constexpr int kPlainSymbol = 1;
  SlotGame& board = View().Board();
  board.ReplaceSymbol(at.x, at.y, kPlainSymbol);
  board.ContorlStaticSymbolDisplay(at.x, at.y, false);
}

// Moves each saw symbol across the board to the right. The cells on its way get frames.
Task<> FreeSpins_10019::RunSaws() {
  constexpr float kPause = 1, kWakeTime = 2.2F, kInterval = 2;
  co_await WaitTimeAsync(kPause);
  Play("land_transition");
  const std::vector<Cell> saws = WolfHouses::Saws(BaseReels());
  for (const Cell saw : saws)
    for (const int row : WolfHouses::RowsOf(saw, Rows()))
      if (Node* const cell = View().Board().GetCell(saw.x, row)) PunchScale(*cell, {0.3F, 0.3F, 0}, kWakeTime, 6);
  co_await WaitTimeAsync(kWakeTime);
  for (const Cell saw : saws) {
    std::vector<Task<>> running;
    for (const int row : WolfHouses::RowsOf(saw, Rows())) running.push_back(RunSaw({saw.x, row}));
    for (Task<>& one : running) co_await one;
    co_await WaitTimeAsync(kInterval);
  }
}

// Moves a saw to the right, beyond the board's edge. Each cell on the way gets a frame, or a better one.
Task<> FreeSpins_10019::RunSaw(Cell from) {
  constexpr float kColumnInterval = 0.5F;
  HouseBoard& frames = Frames();
  const int columns = int(View().Board().Reels.size()) - from.x;
  TakeOff(from);
  const Ref<Node> saw = frames.Put("theme10019/saw", from, 1);
  co_await WaitTimeAsync(kColumnInterval);
  Play("land_leave");
  const float time = kColumnInterval * float(columns);
  LocalMoveBy(*saw, {frames.CellSize() * float(columns), 0, 0}, time)->SetEase(Ease::Linear);
  TweenTo([saw] { return saw->rotation.z; }, [saw](float angle) { saw->rotation.z = angle; }, -360 * time * 2, time)
      ->SetTarget(*saw)
      ->SetEase(Ease::Linear);
  for (int x = from.x; x < from.x + columns; ++x) {
    const Cell at{x, from.y};
    if (frames.LevelAt(at) < kBricks) frames.Frame(at, Raised(frames.LevelAt(at)));
    co_await WaitTimeAsync(kColumnInterval);
  }
  SlotSound::Instance().StopSound("th10019_land_leave");
  if (saw) saw->DestroyLater();
}

Task<> FreeSpins_10019::TurnIntoMansions() {
  constexpr float kPause = 1, kTurnTime = 1.75F, kFramedScale = 0.8F, kShrinkTime = 0.3F;
  co_await WaitTimeAsync(kPause);
  for (const Cell mansion : WolfHouses::Mansions(BaseReels())) {
    std::vector<Ref<Node>> shown;
    Play("land_change");
    for (const int row : WolfHouses::RowsOf(mansion, Rows())) {
      TakeOff({mansion.x, row});
      shown.push_back(Frames().Put("theme10019/houses_3", {mansion.x, row}, 1));
      shown.back()->scale = {0.2F, 0.2F, 1};
      ScaleTo(*shown.back(), 1, kTurnTime / 2)->SetEase(Ease::OutBack);
    }
    co_await WaitTimeAsync(kTurnTime);
    for (const Ref<Node>& house : shown)
      if (house) ScaleTo(*house, kFramedScale, kShrinkTime);
    passing_.insert(passing_.end(), shown.begin(), shown.end());
    for (const int row : WolfHouses::RowsOf(mansion, Rows())) Frames().Frame({mansion.x, row}, kBricks);
    co_await WaitTimeAsync(kGrowTime);
  }
}

// Spins the reels once. Hat symbols that land grow and shake.
Task<> FreeSpins_10019::DropHats() {
  constexpr float kSplitTime = 1, kStandTime = 4.433F, kGiantScale = 1.7F, kShrinkTime = 0.3F;
  const auto wheel = Message()->hatItemList;
  if (!wheel) co_return;
  co_await SpinHats(wheel);
  Play("freegame_scatter");
  std::vector<Ref<Node>> hats;
  for (int x = 0; x < int(wheel->reels.size()); ++x)
    for (int y = 0; y < int(wheel->reels[std::size_t(x)]->symbols.size()); ++y) {
      const int symbol = wheel->reels[std::size_t(x)]->symbols[std::size_t(y)];
      if (symbol < kHat || symbol >= kHat + kHats) continue;
      TakeOff({x, y});
      hats.push_back(Frames().Put("theme10019/symbol_" + std::to_string(symbol), {x, y}, 1));
      ScaleTo(*hats.back(), kGiantScale, kStandTime * 0.6F);
    }
  co_await WaitTimeAsync(kSplitTime);
  Play("scatter_division");
  for (const Ref<Node>& hat : hats)
    if (hat) ShakePosition(*hat, kStandTime - kSplitTime, {6, 6, 0}, 40);
  co_await WaitTimeAsync(kStandTime - kSplitTime);
  for (const Ref<Node>& hat : hats)
    if (hat) ScaleTo(*hat, 1, kShrinkTime);
  passing_.insert(passing_.end(), hats.begin(), hats.end());
}

// Spins the reels once, without a bet, and stops them on the symbols in `wheel`.
Task<> FreeSpins_10019::SpinHats(const msg::Sub<Slot2::TWheelInfo>& wheel) {
  constexpr float kStopDelay = 4, kFrames = 12;
  const Ref<SlotGame> board = &View().Board();
  const Ref<ISlotGameSystem> rules = GetSystem<ISlotGameSystem>();
  const auto starts = board->GetStartSpinConfig([&](int reel) {
    ReelStartCfg cfg = rules->GetCommonReelStartCfg(reel, board->SymbolSize);
    cfg.maxSpeed /= 2;
    return cfg;
  });
  const auto stops = board->GetStopSpinConfig([&](int) {
    ReelStopCfg cfg = rules->GetCommonReelStopCfg(0, board->SymbolSize, kStopDelay, kFrames);
    cfg.speedDownTime *= 2;
    return cfg;
  });
  const auto fillers = [&](int rows) {
    constexpr int kLast = 11;
    Slot2::TWheelInfo hidden;
    for (std::size_t x = 0; x < wheel->reels.size(); ++x) {
      Slot2::TReelInfo reel;
      for (int y = 0; y < rows; ++y) reel.symbols.push_back(Random::Int(1, kLast));
      hidden.reels.push_back(std::move(reel));
    }
    return hidden;
  };
  co_await SpinSideBoard(*board, {.Wheel = wheel, .UpWheel = fillers(1), .DownWheel = fillers(3)}, starts, stops);
  board->mIsNeedSendCommond = true;
}

// ---- Spins ----

// Each landed scatter improves its cell's frame, for example from straw to wood. Some scatters also pay.
Task<> FreeSpins_10019::BeforeWin(StepContext now) {
  constexpr float kFlightTime = 0.5F, kPayTime = 1.2F;
  const auto own = Message();
  if (now.isReEnter) {
    Frames().Show(GridOf(own->frameInfo));
    // The displayed total leaves out what the houses haven't paid yet.
    if (SlotModel().FreeGame->freeSpins < 1)
      TurnTotal::Withhold(SumOf(hasWolfCome_.Get() == 0 ? Houses() : JackpotsLeft(Houses())));
    co_return;
  }
  const bool isAtOnce = own->fgType == Mansions || own->fgType == SuperMansions;
  const auto next = [&](Cell at) { return isAtOnce ? int(kBricks) : Raised(Frames().LevelAt(at)); };
  Grid levels = View().Board().gameResult.FinalValues;
  for (int x = 0; x < int(levels.size()); ++x)
    for (int y = 0; y < int(levels[std::size_t(x)].size()); ++y) {
      int& cell = levels[std::size_t(x)][std::size_t(y)];
      cell = cell == WolfHouses::kScatter ? next({x, y}) : Frames().LevelAt({x, y});
    }
  co_await Frames().Grow(levels, kGrowTime);
  for (const auto& move : own->frameTrans) {
    if (!move->oldPos || !move->newPos) continue;
    const Cell to{move->newPos->x, move->newPos->y};
    Play("scatter_fly");
    co_await Frames().Fly(kScatterPicture, {move->oldPos->x, move->oldPos->y}, to, kFlightTime);
    if (Frames().LevelAt(to) < kBricks) Frames().Frame(to, next(to));
    co_await WaitTimeAsync(kGrowTime);
  }
  Frames().Show(GridOf(own->frameInfo));
  std::int64_t coins = 0;
  for (const auto& extra : own->extraWin) {
    if (!extra->pos) continue;
    passing_.push_back(Frames().ShowAmount({extra->pos->x, extra->pos->y}, extra->win));
    coins += extra->win;
  }
  if (coins == 0) co_return;
  co_await WaitTimeAsync(kPayTime);
  TurnTotal::AddPart(coins);
}

float FreeSpins_10019::PaylineTime(StepContext now) const {
  return SlotModel().FreeGame->triggerFreeSpins > 0 ? FreeSpins::PaylineTime(now) : FreeLinesTime(View().Board());
}

// ---- End ----

std::vector<House> FreeSpins_10019::Houses() const {
  const auto own = Message();
  const auto game = SlotModel().FreeGame;
  JackpotWins won(game->jpWin);
  return HousesOf(GridOf(own->frameInfo), GridOf(own->frameReward), WolfHouses::PrizeOf, game->bet,
                  [&](int jackpot) { return won.Next(jackpot); });
}

Task<> FreeSpins_10019::Close(StepContext now) {
  constexpr float kWheelsDelay = 0.733F;
  SlotSound::Instance().StopAllLoopMusic();
  RemovePassing();
  Frames().Darken();
  if (now.isReEnter && hasWolfCome_.Get() != 0) {
    for (House& house : Houses()) Frames().Build(std::move(house));
    for (const int level : {kStraw, kWood, kBricks}) Frames().OpenAtOnce(level);
    co_await TellJackpots();
  } else {
    co_await BlowHousesAway();
    ::After(*this, kWheelsDelay, [this] {
      Theme().ShowRoom(true);
      Theme().ShowJackpots(true);
    });
  }
  TurnTotal::AddRemaining();
  co_await FreeSpins::Close(now);
  Frames().Clear();
}

Task<> FreeSpins_10019::BlowHousesAway() {
  constexpr float kBuildTime = 0.4F, kShowTime = 0.6F, kSinkTime = 1.2F, kFadeTime = 1, kEntryTime = 1.5F,
                  kPause = 1.3F;
  constexpr float kReaches[] = {0, 2.8F, 3.2F, 3.6F}, kRests[] = {0, 1.517F, 2.067F, 3.267F}, kInterval = 0.2F,
                  kPauseBeforeExit = 0.5F;
  constexpr float kFootHeight = 106, kHighFootHeight = 420, kSize = 330, kSmallSize = 236;
  std::vector<House> houses = Houses();
  std::ranges::shuffle(houses, std::mt19937(std::uint32_t(SlotModel().FreeGame->fgWin)));
  for (House& house : houses) {
    Frames().Build(std::move(house));
    co_await WaitTimeAsync(kBuildTime);
  }
  co_await WaitTimeAsync(kShowTime);
  Theme().wolf->Sink();
  co_await WaitTimeAsync(kSinkTime);
  Theme().ShowRoom(false);
  if (IsSuper()) Theme().ShowJackpots(false);
  co_await WaitTimeAsync(kFadeTime);
  Play("wolf_appear");
  IsSuper() ? Theme().blower->Come(kHighFootHeight, kSmallSize) : Theme().blower->Come(kFootHeight, kSize);
  co_await WaitTimeAsync(kEntryTime);
  SlotSound::Instance().PlayMusic("th10019_wolf_bgm");
  co_await WaitTimeAsync(kPause);
  hasWolfCome_.Set(1);
  for (const int level : {kStraw, kWood, kBricks}) {
    if (!Frames().Has(level)) continue;
    Theme().blower->Blow(level, kReaches[level]);
    Play("wolf_destroy");
    co_await WaitTimeAsync(kReaches[level]);
    co_await Frames().Open(level, kInterval);
    co_await WaitTimeAsync(kRests[level]);
  }
  co_await TellJackpots();
  co_await WaitTimeAsync(kPauseBeforeExit);
  Theme().blower->Leave();
}

Task<> FreeSpins_10019::TellJackpots() {
  constexpr float kPayTime = 0.3F;
  for (const House& house : JackpotsLeft(Houses())) {
    co_await ShowJackpot(house.jackpot, {.countsWhole = true});
    Frames().Shine(house.at);
    TurnTotal::AddPart(house.jackpot->jpWin, true, kPayTime);
    co_await WaitTimeAsync(kPayTime);
  }
}

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10019>(); }

}  // namespace Theme10019
