#include "themes/theme10007/contest_halves.h"

#include "engine/random.h"
#include "engine/resources.h"
#include "engine/time.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "slot/machine/boards.h"
#include "slot/machine/symbol_looks.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10007/define.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;
using namespace FishingContest;

namespace Theme10007 {

// ---- The pool ----

void ContestPool::Fill(const ContestGame& game) {
  constexpr int kStrips = 2021;
  constexpr BoardSetup kSetup[] = {{.rows = kPoolRows, .strips = kStrips, .lines = kStrips}};
  std::vector<Symbol> symbols = {SymbolOf(kMachine, 0, SymbolType::Normal, 0)};
  for (int id = kFirstFish; id <= kBox; ++id) symbols.push_back(SymbolOf(kMachine, id, SymbolType::Bonus, id));
  board_ = BoardsOf(kSetup, boards, symbols).front();
  board_->node->SetActive(true);
  board_->mIsNeedSendCommond = false;
  board_->onReelStop = [](int) { SlotSound::Instance().PlayReelStop(); };
  for (int player = 0; player < kPlayers; ++player) ShowHook(player, &game.spins.front());
}

void ContestPool::ShowHook(int player, const TableSpin* spin) {
  const bool isGold = spin && std::ranges::count(spin->goldHooks, player) != 0;
  plain[player]->SetActive(!isGold);
  gold[player]->SetActive(isGold);
  doubled[player]->SetActive(isGold);
}

Node* ContestPool::FishAt(Cell at) const { return board_->LineAnim()->GetAnim(at.x, at.y, UILineAnimType::Symbol); }

void ContestPool::Write(Node& fish, int points) {
  Node* const amount = fish.FindDeep("Amount");
  if (!amount) return;
  amount->SetActive(points > 0);
  amount->Get<Text>()->SetText(std::to_string(points));
}

// Runs `show`, but lasts at least `seconds`.
static Task<> AtLeast(float seconds, Task<> show) {
  const double end = Time::RealNow() + seconds;
  co_await show;
  if (end > Time::RealNow()) co_await WaitTimeAsync(float(end - Time::RealNow()));
}

// Sorts the players by their points, and then counts up the player's own points.
static Task<> Rank(UISocial_10007& contest) {
  constexpr float kPause = 0.5F;
  co_await contest.Rank();
  co_await WaitTimeAsync(kPause);
  contest.CountOwn();
}

Task<> ContestPool::Play(UISocial_10007& contest, const ContestGame& game) {
  constexpr float kStartDelay = 0.3F, kPauseBeforeStart = 1, kRobTime = 2, kPullTime = 2.5F, kLastPullTime = 2.8F,
                  kRanksShowTime = 3;
  for (int i = 0; i < int(game.spins.size()); ++i) {
    const TableSpin& spin = game.spins[std::size_t(i)];
    const TableSpin* const next = std::size_t(i) + 1 < game.spins.size() ? &spin + 1 : nullptr;
    round->SetText("ROUND 1: SPIN " + std::to_string(i + 1) + " OF " + std::to_string(game.spins.size()));
    co_await WaitTimeAsync(kStartDelay);
    co_await Turn(spin);
    co_await WaitTimeAsync(kPauseBeforeStart);
    const Grid points = Robbed(spin);
    const auto isGold = [&spin](int player) { return std::ranges::count(spin.goldHooks, player) != 0; };
    const double hooked = Time::RealNow() + kRobTime;
    co_await Rob(spin);
    if (isGold(0)) co_await Double(0, points[0]);
    if (hooked > Time::RealNow()) co_await WaitTimeAsync(float(hooked - Time::RealNow()));
    const int last = int(game.users.size()) - 1;
    for (int player = 0; player <= last; ++player) {
      const std::vector<int>& column = points[std::size_t(player)];
      if (player > 0 && isGold(player)) co_await Double(player, column);
      co_await AtLeast(player == last ? kLastPullTime : kPullTime,
                       Pull(contest, player, column, isGold(player) ? 2 : 1, next));
    }
    co_await AtLeast(kRanksShowTime, Rank(contest));
  }
  pool->SetActive(false);
}

Task<> ContestPool::Turn(const TableSpin& spin) {
  constexpr float kTurnTime = 3, kFrames = 12;
  board_->LineAnim()->ClearType(UILineAnimType::Symbol, true);
  Slot2::TWheelInfo wheel;
  for (const std::vector<int>& column : spin.pool) wheel.reels.push_back(Slot2::TReelInfo{.symbols = column});
  auto stops = board_->GetStopSpinConfig([&](int reel) {
    return GetSystem<ISlotGameSystem>()->GetCommonReelStopCfg(reel, board_->SymbolSize, 0, kFrames);
  });
  co_await SpinSideBoard(*board_, {.Wheel = std::move(wheel)}, {}, std::move(stops), kTurnTime);
  board_->IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (at.SymbolId == 0) return;
    if (Node* const fish = board_->LineAnim()->CreateAnim(UILineAnimType::Symbol, at, true))
      Write(*fish, PointsOf(at.SymbolId));
  });
}

// One player's column has a box. Fish from all columns swim into the box, and their points go to this player.
Task<> ContestPool::Rob(const TableSpin& spin) {
  constexpr float kSwimTime = 0.5F, kSoundDelay = 0.2F, kShowTime = 0.5F;
  if (spin.robbed.empty()) co_return;
  Cell box{-1, -1};
  for (int x = 0; x < kPlayers; ++x)
    for (int y = 0; y < kPoolRows; ++y)
      if (spin.pool[std::size_t(x)][std::size_t(y)] == kBox) box = {x, y};
  Node* const into = FishAt(box);
  if (!into) co_return;
  Theme10007::Play("fish_move");
  for (const Cell at : spin.robbed)
    if (Node* const fish = FishAt(at); fish && fish != into) {
      fish->SetAsLastSibling();
      MoveTo(*fish, into->Position(), kSwimTime);
    }
  co_await WaitTimeAsync(kSoundDelay);
  Theme10007::Play("fish_totel");
  co_await WaitTimeAsync(kSwimTime - kSoundDelay);
  for (const Cell at : spin.robbed)
    if (Node* const fish = FishAt(at); fish && fish != into) fish->SetActive(false);
  Write(*into, Robbed(spin)[std::size_t(box.x)][std::size_t(box.y)]);
  PunchScale(*into, {0.4F, 0.4F, 0}, kShowTime, 2);
  co_await WaitTimeAsync(kShowTime);
}

bool ContestPool::IsLeft(int player, int row, const std::vector<int>& column) const {
  const Node* const fish = column[std::size_t(row)] > 0 ? FishAt({player, row}) : nullptr;
  return fish && fish->ActiveSelf();
}

Task<> ContestPool::Double(int player, const std::vector<int>& column) {
  constexpr float kShowTime = 1.1F, kCountDelay = 0.5F;
  Theme10007::Play("collection_tips");
  PunchScale(*doubled[player], {0.6F, 0.6F, 0}, kShowTime, 3);
  co_await WaitTimeAsync(kCountDelay);
  for (int row = 0; row < kPoolRows; ++row)
    if (IsLeft(player, row, column)) Write(*FishAt({player, row}), 2 * column[std::size_t(row)]);
  co_await WaitTimeAsync(kShowTime - kCountDelay);
}

Task<> ContestPool::Pull(UISocial_10007& contest, int player, const std::vector<int>& column, int times,
                         const TableSpin* next) {
  constexpr float kRiseTime = 0.9F, kFlightTime = 0.35F, kSinkTime = 1.5F, kPullHeight = 560;
  Theme10007::Play("fish_get");
  const Vec3 low = hooks[player]->LocalPosition();
  LocalMoveTo(*hooks[player], low + Vec3(0, kPullHeight), kRiseTime);
  co_await WaitTimeAsync(kRiseTime);
  for (int row = 0; row < kPoolRows; ++row) {
    if (!IsLeft(player, row, column)) continue;
    Node& fish = *FishAt({player, row});
    fish.SetAsLastSibling();
    MoveTo(fish, contest.PlateOf(player).Position(), kFlightTime);
    co_await WaitTimeAsync(kFlightTime);
    fish.SetActive(false);
    Theme10007::Play("fish_reward");
    contest.AddPoints(player, column[std::size_t(row)] * times);
  }
  ShowHook(player, next);
  LocalMoveTo(*hooks[player], low, kSinkTime);
}

// ---- The pond ----

Task<> ContestPond::Play(UISocial_10007& contest, const ContestGame& game) {
  constexpr float kStartDelay = 3;
  for (int i = 0; i < kFish; ++i) {
    const bool isThere = i < int(game.fish.size());
    fish[i]->SetActive(isThere);
    if (!isThere) continue;
    const int points = game.fish[std::size_t(i)];
    const int picture = kFirstFish + (points < 50 ? 1 : points < 100 ? 2 : 3);
    pictures[i]->sprite = Resources::Load<Sprite>("theme10007/symbol_" + std::to_string(picture));
    values[i]->SetText(std::to_string(points));
  }
  std::vector<int> left(kPlayers);
  const auto showTurns = [&](int player) {
    const int turns = left[std::size_t(player)];
    contest.SetTurns(player, turns == 0 ? "" : std::to_string(turns) + (turns == 1 ? " TURN" : " TURNS"));
  };
  const std::vector<int> ranks = contest.Ranks();
  const auto playerOf = [&](int turn) { return int(std::ranges::find(ranks, kTurns[turn]) - ranks.begin()); };
  for (int turn = 0; turn < int(game.fish.size()); ++turn) ++left[std::size_t(playerOf(turn))];
  for (int player = 0; player < kPlayers; ++player) showTurns(player);
  round->SetText("ROUND 2: THE LARGE ONES");
  pond->SetActive(true);
  co_await WaitTimeAsync(kStartDelay);
  for (int turn = 0; turn < int(game.fish.size()); ++turn) {
    const int player = playerOf(turn);
    if (player >= int(game.users.size())) continue;
    --left[std::size_t(player)];
    showTurns(player);
    co_await Catch(contest, turn, player, game.fish[std::size_t(turn)]);
  }
}

// Shows how a player catches a fish. Sometimes another fish escapes first, only for show.
Task<> ContestPond::Catch(UISocial_10007& contest, int turn, int player, int points) {
  constexpr float kGrowTime = 0.5F, kChoiceShowTime = 2.55F, kSinkTime = 2.6F, kSinkAgainDelay = 0.8F, kJumpTime = 0.7F,
                  kBiteTime = 2.14F, kRiseTime = 1.5F, kCountTime = 1, kOwnShowTime = 3.5F, kOwnPause = 1,
                  kOwnCountTime = 1;
  constexpr int kMissesOneIn = 5;
  constexpr Vec3 kAside{90, 50};
  Node& plate = contest.PlateOf(player);
  Theme10007::Play("star_tips");
  ScaleTo(plate, 1.08F, kGrowTime);
  hook->SetPosition(plate.Position());
  hook->SetActive(true);
  co_await WaitTimeAsync(kChoiceShowTime);
  Theme10007::Play("bonus_bait");
  float sinks = kSinkTime;
  while (Random::Int(0, kMissesOneIn) == 0) {
    Node& quick = *fish[Random::Int(turn, kFish)];
    if (!quick.ActiveSelf()) break;
    const Vec3 place = quick.LocalPosition();
    MoveTo(*hook, quick.Position(), sinks);
    co_await WaitTimeAsync(sinks);
    Theme10007::Play("fish_jump");
    LocalMoveTo(quick, place + kAside, kJumpTime);
    co_await WaitTimeAsync(kJumpTime);
    LocalMoveTo(quick, place, kJumpTime);
    co_await WaitTimeAsync(kJumpTime);
    sinks = kSinkAgainDelay;
  }
  Node& caught = *fish[turn];
  MoveTo(*hook, caught.Position(), sinks);
  co_await WaitTimeAsync(sinks);
  Theme10007::Play("fish_bite");
  PunchScale(caught, {0.3F, 0.3F, 0}, kBiteTime, 3);
  co_await WaitTimeAsync(kBiteTime);
  caught.SetAsLastSibling();
  Theme10007::Play("fish_coin");
  MoveTo(*hook, plate.Position(), kRiseTime);
  MoveTo(caught, plate.Position(), kCountTime);
  ScaleTo(caught, 0.5F, kCountTime);
  co_await WaitTimeAsync(kCountTime);
  caught.SetActive(false);
  contest.AddPoints(player, points);
  ScaleTo(plate, 1, kGrowTime);
  co_await WaitTimeAsync(kRiseTime - kCountTime);
  hook->SetActive(false);
  if (!contest.IsOwn(player)) co_return;
  Theme10007::Play("rank_tips");
  SlotSound::Instance().DealMusic_MuteLoopMusic();
  co_await contest.Say("x" + std::to_string(points), kOwnShowTime);
  SlotSound::Instance().DealMusic_OutMuteLoopMusic();
  co_await WaitTimeAsync(kOwnPause);
  contest.CountOwn();
  co_await WaitTimeAsync(kOwnCountTime);
}

}  // namespace Theme10007
