// The free games. Frames on the reels grow, and become houses with prizes at the end.

#include "api/free_games.h"
#include "protocol/Theme1038.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "slot/commands.h"
#include "slot/machine/boards.h"
#include "slot/machine/free_spins.h"
#include "slot/machine/jackpot_bar.h"
#include "slot/machine/saved_progress.h"
#include "slot/machine/turn_total.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10038/ui_theme.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10038 {

namespace {

constexpr float kGrowTime = 1.1F;  // pause after new frames have appeared around cells, in seconds
constexpr int kBrushRoom = 1, kHammerRoom = 2;

class FreeSpins_10038 : public FreeSpins {
 public:
  FreeSpins_10038() {
    presentation = {.dialog = "UIFGDialog_10038",
                    .music = "freegame_bgm",
                    .begin = {"freegame_star", "Free game awarded"},
                    .end = {"freegame_end"},
                    .paysAtPress = true};
    lines = {.won = 3, .none = 0.6F, .large = 0};
    alwaysPlaysReelSound = true;
  }

 private:
  UITheme_10038& Theme() const { return static_cast<UITheme_10038&>(View()); }
  HouseBoard& Frames() const { return Theme().Houses(); }
  msg::Sub<Slot2::TMansionFreeGame> Message() const {
    return OwnMessage<Slot2::TMansionFreeGame>(SlotModel().FreeGame);
  }
  int BoardNumber() override { return Message()->fgType == HammerGames ? HighBoard : FreeBoard; }
  // Returns the kind of frame around each cell: `kStraw`, `kWood`, `kBricks` or `kNoFrame`.
  Grid FirstLevels() const { return GridOf(Message()->frameInfo); }
  Grid Levels() const { return AreHousesDue() ? GridOf(Message()->endFrameInfo) : FirstLevels(); }
  // True if the frames on the board now turn into houses with prizes.
  bool AreHousesDue() const {
    return !Message()->endFrameInfo.empty() && (Rooms::IsOpen() || SlotModel().FreeGame->freeSpins < 1);
  }

  // --- Start ---
  Task<> Open(StepContext now) override;
  Task<> ShowMissed();
  // Ends the night, and starts the music of the free games. `isHigh`: whether the board with four rows is visible.
  Task<> EndNight(bool isHigh);
  Task<> Enter(StepContext now) override;
  // Puts frames around some cells at the start. `isHigh`: whether the board with four rows is already visible.
  Task<> ShowOpening(bool isHigh = false);
  Task<> ShowFrames(Grid levels, float seconds);
  Task<> ThrowHats();
  Task<> Paint();
  Task<> HammerFrames(bool isHigh);
  msg::Sub<Slot2::TWheelInfo> FirstReels() override;
  void LoadBoard();

  // --- Spins ---
  AnticipationPlan PlanAnticipation(const Grid& reels) override {
    const AnticipationRule hats{.counts = [](int symbol) { return symbol == Mansion::kHat; }, .reels = 0};
    return Anticipate(reels, std::span(&hats, 1));
  }
  void ReelLands(int reel, bool isQuickStop) override {
    FreeSpins::ReelLands(reel, isQuickStop);
    Theme().PlayLanding(reel);
  }
  std::string LandingSound(int) override { return kSilent; }  // PlayLanding has these sounds
  void SpinStart() override {
    FreeSpins::SpinStart();
    Theme().rooms->Light(true);
  }
  void OnStopPressed() override { Theme().Stopped(); }
  // The reply already includes new free spins, which are shown later. Until then, counts down from the old number.
  void ShowSpinsLeft() override {
    const Ref<IFreeGameModel> shown = GetModel<IFreeGameModel>();
    const bool isInside = Rooms::IsOpen() && AreHousesDue() && hasSeen_.Get() != TheMansion;
    if (!isInside || shown->TotalTimes == 0) return FreeSpins::ShowSpinsLeft();
    GetSystem<IFreeGameSystem>()->UpdateFreeTimes(std::max(shown->RemainTimes - 1, 0), shown->TotalTimes, 0);
  }
  Task<> BeforeWin(StepContext now) override;
  Task<> AfterLines(StepContext now) override;
  Task<> More(int) override { co_return; }  // no dialog: the helmets have announced the added spins

  // --- End ---
  enum Shown { Nothing, TheHouses, TheMansion };
  std::vector<House> Houses() const;
  std::vector<House> Jackpots() const;                 // uncollected jackpots, in the order in which their houses pay
  std::int64_t UnpaidCoins() const;                    // coins that the houses haven't paid yet
  Task<> ShowUnseenJackpots() override { co_return; }  // not here: jackpots are shown when their houses pay
  std::int64_t PaidLater(StepContext) override { return SumOf(Houses()) + Rooms::Worth(); }
  Task<> BlowHousesAway();
  Task<> PayJackpot(House house);
  Task<> Close(StepContext now) override;

  SavedProgress<> hasSeen_{"houses"};
  // The last kind of houses that has paid. Straw pays first, then wood, then bricks.
  SavedProgress<> blownAway_{"housesGone"};
  int kind_ = HatGames;
};

// ---- Start ----

Task<> FreeSpins_10038::Open(StepContext now) {
  const bool areHats = Message()->fgType == HatGames;
  if (now.isReEnter && !areHats) co_await ShowMissed();
  if (const auto won = OwnMessage<Slot2::TMansionThemeInfo>(SlotModel().MainGame);
      now.isReEnter && areHats && won->appHat == 1)
    Theme().beavers->PutOn(won->perReelAppHatNum);
  hasSeen_.Set(TheMansion);  // after a re-entry, the prizes won before these free games aren't shown again
  co_await (areHats ? FreeSpins::Open(now) : EndNight(false));
  LoadBoard();
}

Task<> FreeSpins_10038::EndNight(bool isHigh) {
  constexpr float kPause = 0.5F, kHammerPause = 1;
  PlayMusic();
  if (Message()->fgType != HammerGames) {
    if (Message()->fgType == BrushGames) Theme().rooms->TakeTool(kBrushRoom, true);
    co_await WaitTimeAsync(kPause);
    co_return Theme().rooms->Light(true);  // the night turns into the dusk of the free games
  }
  Theme().rooms->TakeTool(kHammerRoom, true);
  Theme().rooms->Light(true);
  co_await WaitTimeAsync(kHammerPause);
  if (!isHigh) co_await Theme().DropHammer();
}

// On re-entry, shows the prizes that were won before these free games, unless the player has seen them.
Task<> FreeSpins_10038::ShowMissed() {
  if (!Rooms::IsOpen() || hasSeen_.Get() == TheMansion) co_return co_await Theme().rooms->ShowGamesPlate();
  if (AreHousesDue() && hasSeen_.Get() < TheHouses) {
    const Grid levels = Levels();
    View().ShowBoard(levels.front().size() > 3 ? HighBoard : FreeBoard);
    ShowReels(View().Board(), SlotModel().FreeGame->wheel);
    Frames().Show(levels);
    TurnTotal::Withhold(UnpaidCoins());
    co_await Theme().AllowSkip(BlowHousesAway());
    Frames().Clear();
  }
  co_await Theme().rooms->Visit([this] { hasSeen_.Set(TheMansion); });
}

void FreeSpins_10038::LoadBoard() {
  SlotGame& board = View().BoardAt(BoardNumber());
  board.ForgetWins();
  Theme().HousesOn(BoardNumber()).Clear();
  ShowReels(board, FirstReels());
}

// Returns the symbols before the first spin. Only HatGames begin with symbols on the board.
msg::Sub<Slot2::TWheelInfo> FreeSpins_10038::FirstReels() {
  if (Message()->fgType == HatGames) return FreeSpins::FirstReels();
  Slot2::TWheelInfo empty;
  for (int x = 0; x < kReels; ++x) {
    Slot2::TReelInfo reel;
    reel.symbols.assign(std::size_t(View().BoardAt(BoardNumber()).RowCount), 0);
    empty.reels.push_back(std::move(reel));
  }
  return empty;
}

Task<> FreeSpins_10038::Enter(StepContext now) {
  const bool begins = now.turn == TURN_SPIN_STATUS::Start;
  if (!begins) Theme().HousesOn(BoardNumber()).Show(Levels());
  co_await FreeSpins::Enter(now);
  kind_ = Message()->fgType;
  Theme().rooms->OpenDoor(kind_ == DoorGames);
  if (begins) co_await ShowOpening();
}

Task<> FreeSpins_10038::ShowOpening(bool isHigh) {
  constexpr float kPause = 1, kShowTime = 1.5F;
  kind_ = Message()->fgType;
  Theme().rooms->OpenDoor(kind_ == DoorGames);
  if (kind_ == HatGames) co_await ThrowHats();
  if (kind_ == BrushGames) co_await Paint();
  if (kind_ == HammerGames) co_await HammerFrames(isHigh);
  if (kind_ != DoorGames) co_return;
  co_await WaitTimeAsync(kPause);
  co_await ShowFrames(FirstLevels(), kShowTime);
}

// Lets all frames appear together.
Task<> FreeSpins_10038::ShowFrames(Grid levels, float seconds) {
  co_await Frames().Grow(levels, 0);
  co_await WaitTimeAsync(seconds);
}

Task<> FreeSpins_10038::ThrowHats() {
  Grid levels = FirstLevels();
  const Grid& reels = View().Board().gameResult.FinalValues;
  for (std::size_t x = 0; x < std::min(levels.size(), reels.size()); ++x)
    for (std::size_t y = 0; y < std::min(levels[x].size(), reels[x].size()); ++y)
      if (reels[x][y] != Mansion::kHat) levels[x][y] = kNoFrame;
  co_await ShowFrames(levels, kGrowTime);
  co_await Theme().beavers->Throw(Frames(), GridOf(Message()->hatPos));
  co_await ShowFrames(FirstLevels(), kGrowTime);
}

// Paints the first frames around cells, column by column.
Task<> FreeSpins_10038::Paint() {
  constexpr float kEntryTime = 0.5F, kDipTime = 0.833F, kNextDelay = 0.2F, kStrokeTime = 0.5F, kDryTime = 1;
  const Grid levels = FirstLevels();
  const int rows = View().Board().RowCount;
  Ref<Node> brush;
  for (int x = 0; x < int(levels.size()); ++x) {
    if (std::ranges::count(levels[std::size_t(x)], int(kStraw)) == 0) continue;
    const bool isFirst = !brush;
    if (isFirst) brush = Frames().Put("theme10038/kinds_2", {0, 0}, 1.3F);
    MoveTo(*brush, Frames().PlaceOf({x, 0}), isFirst ? kEntryTime : kNextDelay);
    co_await WaitTimeAsync(isFirst ? kEntryTime : kNextDelay);
    if (isFirst) {
      PunchScale(*brush, {0.3F, 0.3F, 0}, kDipTime, 2);
      co_await WaitTimeAsync(kDipTime);
    }
    Play("new_paint");
    MoveTo(*brush, Frames().PlaceOf({x, rows - 1}), kStrokeTime);
    for (int y = 0; y < std::min(rows, int(levels[std::size_t(x)].size())); ++y) {
      Frames().Frame({x, y}, levels[std::size_t(x)][std::size_t(y)], false);
      if (brush) brush->SetAsLastSibling();
      co_await WaitTimeAsync(kStrokeTime / float(rows));
    }
  }
  co_await WaitTimeAsync(kDryTime);
  if (brush) brush->DestroyLater();
  Theme().rooms->TakeTool(kBrushRoom, false);
}

Task<> FreeSpins_10038::HammerFrames(bool isHigh) {
  constexpr float kEntryTime = 1, kNextDelay = 0.5F, kSwingTime = 0.1F, kRingTime = 0.6F, kShowTime = 1;
  if (!isHigh) co_await Theme().DriveUp();
  const Grid levels = FirstLevels();
  const Ref<Node> hammer = Frames().Put("theme10038/kinds_3", {0, 0}, 1.2F);
  constexpr Vec3 kOffset{30, 40, 0};
  int column = -1;  // the column of the hammer's last hit; -1: no hit yet
  for (int x = 0; x < int(levels.size()); ++x)
    for (int y = 0; y < int(levels[std::size_t(x)].size()); ++y) {
      const int level = levels[std::size_t(x)][std::size_t(y)];
      if (level == kNoFrame) continue;
      const Vec3 place = Frames().PlaceOf({x, y}) + kOffset;
      if (column != x) {
        const float moves = std::exchange(column, x) < 0 ? kEntryTime : kNextDelay;
        RotateTo(*hammer, {0, 0, -50}, moves);
        MoveTo(*hammer, place, moves);
        co_await WaitTimeAsync(moves);
      }
      Play("Hammer_hit");
      MoveTo(*hammer, place, kSwingTime);
      RotateTo(*hammer, {0, 0, 30}, kSwingTime)->SetEase(Ease::InQuad);
      co_await WaitTimeAsync(kSwingTime);
      Frames().Frame({x, y}, level, false);
      if (hammer) hammer->SetAsLastSibling();
      RotateTo(*hammer, {0, 0, -50}, kRingTime);
      co_await WaitTimeAsync(kRingTime);
    }
  co_await WaitTimeAsync(kShowTime);
  if (hammer) hammer->DestroyLater();
  Theme().rooms->TakeTool(kHammerRoom, false);
}

// ---- Spins ----

// Lets the hats that have landed improve the frames, from straw to wood to bricks.
Task<> FreeSpins_10038::BeforeWin(StepContext now) {
  constexpr float kFlightTime = 1, kCelebrationTime = 3.1F, kRollTime = 1, kRollTimeBeforeVisit = 0.6F;
  rolls = Rooms::IsOpen() ? kRollTimeBeforeVisit : kRollTime;
  if (now.isReEnter) {
    Frames().Show(Levels());
    if (Rooms::IsJackpotTold(Houses())) hasSeen_.Set(TheMansion);
    const int seen = hasSeen_.Get();
    std::int64_t unseen = seen < TheHouses ? UnpaidCoins() : 0;
    if (seen < TheMansion) unseen += Rooms::Worth();
    co_return TurnTotal::Withhold(unseen);
  }
  if (SlotModel().FreeGame->triggerFreeSpins > 0 && !Rooms::IsOpen())
    co_await ShowTriggerSymbols(View().Board(), {SymbolType::Bonus}, kCelebrationTime, BellMusic::GoesOn);
  const auto own = Message();
  std::set<Cell> hats;  // cells of hats that stay where they have landed
  View().Board().IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (at.SymbolId == Mansion::kHat) hats.insert({at.x, at.y});
  });
  for (const auto& move : own->frameTrans) {
    if (!move->oldPos || !move->newPos) continue;
    const Cell to{move->newPos->x, move->newPos->y};
    hats.erase({move->oldPos->x, move->oldPos->y});
    Play("freegame_hat_fly");
    co_await Frames().Fly("theme10038/flies", {move->oldPos->x, move->oldPos->y}, to, kFlightTime);
    Frames().Frame(to, kind_ == DoorGames ? int(kBricks) : Raised(Frames().LevelAt(to)));
    co_await SkippableWait(kGrowTime);
  }
  co_await Frames().Grow(Levels(), kGrowTime, hats);
}

// ---- End ----

std::vector<House> FreeSpins_10038::Houses() const {
  if (!AreHousesDue()) return {};
  const auto own = Message();
  const auto game = SlotModel().FreeGame;
  JackpotWins won(game->jpWin);
  return HousesOf(Levels(), GridOf(own->houseReward), Mansion::PrizeOf, game->bet,
                  [&](int jackpot) { return PaidBy(won, jackpot, game->bet); });
}

std::vector<House> FreeSpins_10038::Jackpots() const {
  std::vector<House> all = Houses();
  std::ranges::stable_sort(all, {}, &House::level);
  return JackpotsLeft(std::move(all));
}

std::int64_t FreeSpins_10038::UnpaidCoins() const {
  std::int64_t coins = SumOf(Jackpots());
  for (const House& house : Houses())
    if (!house.jackpot && house.level > blownAway_.Get()) coins += house.coins;
  return coins;
}

// Pays the houses at the end of the free games. A prize from the mansion may follow.
Task<> FreeSpins_10038::AfterLines(StepContext now) {
  constexpr float kReturnTime = 0.5F;
  if (!AreHousesDue()) co_return;
  if (now.isReEnter) co_await WaitTimeAsync(kReturnTime);
  View().Board().HideShowServerLine();
  if (hasSeen_.Get() < TheHouses) co_await Theme().AllowSkip(BlowHousesAway());
  if (!Rooms::IsOpen()) co_return;
  Frames().Clear();
  if (hasSeen_.Get() < TheMansion) {
    co_await Theme().rooms->Visit([this] { hasSeen_.Set(TheMansion); });
    hasSeen_.Set(TheMansion);
  }
  if (SlotModel().FreeGame->freeSpins < 1) co_return;
  const bool isHigh = View().Shown() == HighBoard;
  co_await EndNight(isHigh);
  LoadBoard();
  View().ShowBoard(BoardNumber());
  ShowSpinsLeft();
  View().UpdateBottomBar(BettingDisplayStatus::FreeSpin, E_FEATURE_GAME::FeatureFreeGame);
  co_await ShowOpening(isHigh);
}

// Blows the houses away, and pays their prizes. STOP skips the animation and the jackpots' dialogs.
Task<> FreeSpins_10038::BlowHousesAway() {
  constexpr float kBuildTime = 0.2F, kEntryTime = 1, kReachTime = 1.8F, kInterval = 0.1F, kPause = 1;
  constexpr float kPauseBeforeDialog = 0.4F, kExitTime = 1, kHurriedExitTime = 2;
  SlotSound::Instance().StopAllLoopMusic();
  SlotSound::Instance().PlayMusic("th10038_wolfgame_bgm");
  Frames().Darken();
  Theme().ShowRoom(false);
  Play("Wolf is coming");
  Theme().blower->Come(Theme().Foot(), kBear);
  const std::vector<House> jackpots = Jackpots();
  for (House& house : Houses()) {
    Frames().Build(std::move(house));
    co_await SkippableWait(kBuildTime);
  }
  co_await WaitTimeAsync(kEntryTime);
  for (const int level : {kStraw, kWood, kBricks}) {
    if (!Frames().Has(level)) continue;
    if (level <= blownAway_.Get()) {  // blown away before a re-entry
      Frames().OpenAtOnce(level);
    } else {
      if (!IsStepSkipped()) Theme().blower->Blow(1, kReachTime), Play("wolf_destroy");
      co_await SkippableWait(kReachTime);
      co_await Frames().Open(level, kInterval);
      blownAway_.Set(level);
    }
    bool hasJackpot = false;
    for (const House& house : jackpots) {
      if (house.level != level) continue;
      if (!std::exchange(hasJackpot, true)) co_await SkippableWait(kPauseBeforeDialog);
      co_await PayJackpot(house);
    }
    if (!hasJackpot) co_await SkippableWait(kPause);
    if (UnpaidCoins() == 0) hasSeen_.Set(TheHouses);
  }
  Theme().blower->Leave();
  co_await WaitTimeAsync(IsStepSkipped() ? kHurriedExitTime : kExitTime);
  Theme().ShowRoom(true);
}

Task<> FreeSpins_10038::PayJackpot(House house) {
  constexpr float kPause = 1, kRollTime = 0.3F;
  const auto won = house.jackpot;
  if (IsStepSkipped()) {
    SendCommand<ReSetJpCommand>(won->jpId);
    co_return TurnTotal::AddPart(won->jpWin, true, 0);
  }
  Frames().Shine(house.at);
  Theme().jackpots->HighlightJackpot(won->jpId).Detach();
  co_await ShowJackpot(won);
  co_await WaitTimeAsync(kPause);
  TurnTotal::AddPart(won->jpWin, true, kRollTime);
}

// Shows no dialog if the free games were won in the mansion, or if a visit to the mansion follows.
Task<> FreeSpins_10038::Close(StepContext now) {
  constexpr float kShowTime = 1, kPause = 0.5F;
  TurnTotal::AddRemaining();
  if (!Rooms::IsOpen()) co_await WaitTimeAsync(kShowTime);
  if (Message()->fgType == HatGames && !Rooms::IsOpen()) {
    co_await FreeSpins::Close(now);
  } else {
    SlotSound::Instance().StopAllLoopMusic();
    co_await Collected(E_FEATURE_GAME::FeatureFreeGame);
  }
  co_await WaitTimeAsync(kPause);
  Frames().Clear();
  Theme().rooms->Light(true);
  Theme().rooms->OpenDoor(false);
}

}  // namespace

MachineState* AddFreeSpins(Node& on) { return on.Add<FreeSpins_10038>(); }

}  // namespace Theme10038
