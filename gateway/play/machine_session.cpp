#include "gateway/play/machine_session.h"

#include "gateway/play/begin_features.h"
#include "gateway/play/player_jackpots.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"

using namespace Slot2;

namespace {

// Writes the reels and wins of a spin into the message of the base game or of the free game.
template <class Game>
void Show(Game& game, const SlotMachine::Result& result) {
  game.wheel = result.window;
  game.upWheel = result.above;
  game.downWheel = result.below;
  game.winLines.clear(), game.winWays.clear();
  for (const TWinLines& line : result.lines) game.winLines.push_back(std::move(*msg::Clone(line)));
  for (const TWinWays& way : result.ways) game.winWays.push_back(std::move(*msg::Clone(way)));
  game.baseWin = result.win;
}

template <class Game>
void PayJackpot(Game& game, const SlotMachine& machine, const SlotMachine::Plan& plan) {
  game.jpWin.clear();
  if (!plan.jackpot) return;
  TJpWin won = plan.jackpots->Win(plan.jackpot->serveId, plan.bet);
  if (!machine.jackpotsApart) game.baseWin = game.baseWin + won.jpWin;
  game.jpWin.push_back(std::move(won));
}

void DrawJackpot(SlotMachine::Plan& plan, const SlotMachine& machine, Rng& rng) {
  // Each jackpot pays out about a hundredth of the stakes.
  constexpr std::uint64_t kReturn = 100;
  if (std::ranges::count(machine.jackpotWheels, plan.wheel) == 0) return;
  for (const SlotMachine::Jackpot& jackpot : machine.jackpots) {
    const bool wins = plan.wish
                          ? plan.Wishes("jackpot") && plan.wish->Number() == jackpot.serveId
                          : plan.bet >= jackpot.unlockBet && rng() % (kReturn * std::uint64_t(jackpot.multiple)) == 0;
    if (wins) return void(plan.jackpot = &jackpot);
  }
}

// Decides whether the reels announce a feature before they stop.
bool IsAnnounced(const SlotMachine::Plan& plan, bool brings, Rng& rng) {
  constexpr std::uint64_t kOneIn = 4;
  return brings && (plan.wish ? plan.wish->isAnnounced : rng() % kOneIn == 0);
}

constexpr std::int64_t kLeastOfBonus = 4;  // the smallest win of a bonus, in bets
// A spin is drawn again until it fits, but at most this often. kFewTries: for rules that matter less.
constexpr int kTries = 2000, kFewTries = 200;

}  // namespace

void MachineSession::Begin(Rng& rng) {
  jackpotResets.resize(machine->jackpots.size());
  TThemeInfo info{.ngWin = 0, .ngBet = machine->defaultBet};
  const Wish nothing("nothing");
  Show(info, machine->Draw({.wheel = machine->wheel, .bet = machine->defaultBet, .wish = &nothing}, rng));
  info.bonusLvBetList = machine->levels;
  last = Rsp_Spin{.betCoin = machine->defaultBet, .themeInfo = std::move(info)};
  machine->Begin(*last);
}

void MachineSession::Warm(const std::vector<std::int64_t>& bets, std::int64_t nowMillis, Rng& rng) {
  int done = 0;
  WarmOn(done, std::numeric_limits<int>::max(), bets, nowMillis, rng);
}

bool MachineSession::WarmOn(int& done, int atOnce, const std::vector<std::int64_t>& bets, std::int64_t nowMillis,
                            Rng& rng) {
  // Numbers of simulated spins:
  //   - kSpins: with each bet but the last
  //   - kLast: with the last bet, which is the player's
  //   - kMore: limit for the additional spins below
  // kSpins and kLast aren't round numbers. Otherwise, a meter that fills every ten spins would always be empty at the
  // end.
  constexpr int kSpins = 304, kLast = 1007, kMore = 100;
  const int others = int(bets.size()) - 1, all = others * kSpins + kLast;
  for (; done < all; ++done, --atOnce) {
    if (atOnce == 0) return false;
    lucks = {};  // these spins are only simulated, so they must not change the player's luck
    PlayTurn(bets[std::size_t(std::min(done / kSpins, others))], {}, nowMillis, rng, [] {});
  }
  // Adds spins until one wins nothing, because the player first sees the reels of the last spin.
  for (int i = 0; i < kMore && last->themeInfo->ngWin > 0; ++i) PlayTurn(bets.back(), {}, nowMillis, rng, [] {});
  machine->BeginWay(*last);
  lucks = {};
  last->finishedFeatures.clear();
  last->curMill = 0;
  jackpotsWon.clear();
  return true;
}

void MachineSession::PlayTurn(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Rng& rng,
                              const std::function<void()>& seen) {
  Spin(bet, wish, nowMillis, rng);
  seen();
  while (Pending() != FEATURE_MAIN_GAME)
    if (GoOn(nowMillis, rng)) seen();
}
bool MachineSession::GoOn(std::int64_t nowMillis, Rng& rng) {
  if (HasFreeSpin()) return FreeSpin({}, nowMillis, rng), true;
  if (Pending() != FEATURE_PICK_GAME) return Collect(), false;
  return Pick({.featureGame = std::int32_t(2 + rng() % 2), .pickType = std::int32_t(rng() % 8)}, nowMillis, rng);
}

void MachineSession::Give(std::int32_t kind, std::int32_t spins, std::int64_t bet, std::int64_t nowMillis, Rng& rng) {
  Begin(rng);
  last->betCoin = last->themeInfo->ngBet = bet;
  last->curFeature = FEATURE_MAIN_GAME;
  last->featureList = {FEATURE_MAIN_GAME};
  last->curMill = nowMillis;
  isByChance = false;
  BeginFreeGames(*last, FreeGames(spins, bet, *last->themeInfo));
  machine->Give(*last, kind);
}

// Draws a spin of the base game and all that its reels bring.
static Rsp_Spin Drawn(const SlotMachine& machine, const SlotMachine::Plan& plan, std::int64_t nowMillis, Rng& rng) {
  const auto result = machine.Draw(plan, rng);
  TThemeInfo info{.ngBet = plan.bet};
  info.bonusLvBetList = machine.levels;
  Show(info, result);
  PayJackpot(info, machine, plan);
  Rsp_Spin answer{.betCoin = plan.bet, .curFeature = FEATURE_MAIN_GAME, .curMill = nowMillis};
  if (plan.last->mapInfo) answer.mapInfo = msg::Clone(*plan.last->mapInfo);  // a copy, as the spin may be drawn again
  answer.featureList = {FEATURE_MAIN_GAME};
  if (result.freeSpins > 0) BeginFreeGames(answer, FreeGames(result.freeSpins, plan.bet, info));
  answer.themeInfo = std::move(info);
  machine.Complete(answer, plan, result, rng);
  answer.themeInfo->ngWin = machine.Won(answer);
  // `ngBet` is the spin's bet, which the game needs only to continue a feature.
  if (answer.featureList.size() == 1) answer.themeInfo->ngBet.clear();
  return answer;
}

// Returns the bet of a feature, which may differ from the bet of the last spin.
static std::int64_t BetOf(const Rsp_Spin& spin, std::int32_t feature) {
  const std::int64_t bet = feature == FEATURE_FREE_GAME    ? *spin.freeGame->bet
                           : feature == FEATURE_BONUS_GAME ? *spin.bonusGame->bet
                                                           : 0;
  return bet > 0 ? bet : *spin.betCoin;
}

// A drawn spin of the base game, which may still be replaced by another one.
struct MachineSession::Outcome {
  Rsp_Spin answer;
  std::vector<std::int64_t> jackpotResets, jackpotsWon;
  // false if the spin pays a jackpot for which the bet is too low, or begins a bonus that pays less than kLeastOfBonus
  bool isFair = false;

  // True if the spin brings a worthwhile feature. Some features are played at the average of earlier bets. If this is
  // half the current bet or less, the feature doesn't count.
  bool HasFeature() const { return HasAny() && 2 * BetOf(answer, answer.featureList.back()) > answer.betCoin; }
  bool HasAny() const { return answer.featureList.size() > 1; }
  bool IsBelow(double bets) const {
    return !HasFeature() && jackpotsWon.empty() && double(answer.themeInfo->ngWin) < bets * double(answer.betCoin);
  }
  bool Lacks(const Luck::Wait& wait) const { return wait.bets == Luck::kFeature ? !HasFeature() : IsBelow(wait.bets); }
};

void MachineSession::Spin(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Rng& rng) {
  SlotMachine::Plan plan{.wheel = machine->wheel, .bet = bet, .wish = wish ? &*wish : nullptr, .last = last.get()};
  DrawJackpot(plan, *machine, rng);
  const std::function<Outcome()> draw = [&, plan]() mutable {
    Outcome outcome{.jackpotResets = jackpotResets};
    PlayerJackpots jackpots(*machine, outcome.jackpotResets, nowMillis / 1000);
    plan.jackpots = &jackpots;
    outcome.answer = Drawn(*machine, plan, nowMillis, rng);
    outcome.isFair = !jackpots.hasPaidClosed && !FallsShort(outcome.answer);
    outcome.jackpotsWon = std::move(jackpots.won);
    return outcome;
  };
  Outcome outcome = draw();
  Luck& luck = lucks.With(bet);
  if (!wish) Follow(luck, outcome, draw, rng);
  for (std::size_t i = 0; i < luck.waited.size(); ++i)
    luck.waited[i] = outcome.Lacks(Luck::kWaits[i]) ? luck.waited[i] + 1 : 0;
  outcome.answer.themeInfo->awardPreview = IsAnnounced(plan, outcome.HasAny(), rng);
  last = std::move(outcome.answer);
  jackpotResets = std::move(outcome.jackpotResets);
  jackpotsWon = std::move(outcome.jackpotsWon);
  isByChance = !wish;
  if (!isByChance) return;
  // Percentages of the bet that a machine keeps. Machines with a table-wide game keep more, because that game pays,
  // too.
  constexpr int kKept = 5, kPaidAtTable = 5;
  luck.Stake(kKept + (machine->CommonGame() ? kPaidAtTable : 0));
  luck.Win(double(last->themeInfo->ngWin) / double(bet));
}

// Replaces a spin that doesn't fit the player's luck by a new one:
//   - An unfair spin (Outcome::isFair) is always replaced.
//   - A spin that brings more than coins, such as a step on a map, stays.
//   - In a lucky stretch (Luck::holds), a spin that wins less than the stake gets two more chances.
//   - Otherwise, most spins are replaced by one that wins less than the stake. Large wins stay.
//   - After a long wait for a win or feature (Luck::kWaits), a spin without it is replaced.
void MachineSession::Follow(const Luck& luck, Outcome& outcome, const std::function<Outcome()>& draw, Rng& rng) {
  // Replaces the spin by a new one for which `isWanted` returns true. If `tries` draws don't bring one, the old spin
  // stays.
  const auto drawUntil = [&](int tries, const auto& isWanted) {
    for (int i = 0; i < tries; ++i)
      if (Outcome next = draw(); next.isFair && isWanted(next)) return outcome = std::move(next), true;
    return false;
  };
  const auto happens = [&](double share) { return double(rng() % 1000) < 1000 * share; };
  const auto isAny = [](const Outcome&) { return true; };
  const auto isAlike = [features = outcome.answer.featureList](const Outcome& next) {
    return next.answer.featureList == features;
  };
  if (!outcome.isFair && !drawUntil(kTries, isAlike)) drawUntil(kTries, isAny);
  if (machine->BringsMore(outcome.answer)) return;

  if (luck.holds) {
    for (int again = 0; again < 2 && outcome.IsBelow(1); ++again) drawUntil(kTries, isAny);
  } else {
    const double ahead = luck.Ahead();
    // probability that the spin is replaced by one that wins less than the stake
    double less = std::lerp(0.9, 0.97, ahead);
    if (outcome.HasFeature())
      less = std::lerp(0, 0.9, ahead);
    else if (!outcome.IsBelow(std::lerp(15, 60, ahead)))
      less = 0;
    if (happens(less))
      drawUntil(kFewTries, [isEmpty = happens(0.65)](const Outcome& next) {
        return next.IsBelow(1) && (next.answer.themeInfo->ngWin == 0) == isEmpty;
      });
  }

  for (std::size_t i = 0; i < luck.waited.size(); ++i) {
    // After a long wait, the player gets a win of at least `wait.bets` bets. `more`: how much higher this win may be.
    const double more = happens(0.15) ? 20 : 3;
    const Luck::Wait& wait = Luck::kWaits[i];
    if (outcome.Lacks(wait) && luck.IsDue(i, rng()))
      drawUntil(kFewTries, [&](const Outcome& next) {
        return !next.Lacks(wait) && (next.HasFeature() ? wait.bets == Luck::kFeature : next.IsBelow(wait.bets + more));
      });
  }
}

// Draws the next free spin into a copy of the last reply.
static void DrawFreeSpin(Rsp_Spin& answer, const SlotMachine& machine, const SlotMachine::Plan& plan, Rng& rng) {
  TFreeGame& game = *answer.freeGame;
  const auto result = machine.Draw(plan, rng);
  Show(game, result);
  PayJackpot(game, machine, plan);
  game.triggerFreeSpins = result.freeSpins;
  game.freeSpins = game.freeSpins - 1 + result.freeSpins;
  game.totalFreeSpins = game.totalFreeSpins + result.freeSpins;
  answer.curFeature = FEATURE_FREE_GAME;
  answer.finishedFeatures.clear();
  machine.Complete(answer, plan, result, rng);
  const bool brings = result.freeSpins > 0 || answer.featureList.size() > plan.last->featureList.size();
  game.awardPreview = IsAnnounced(plan, brings, rng);
  game.fgWin = game.fgWin + machine.Won(answer);
}

// Returns 0 before the round's good game. If that game fails to bring the sum, the later ones try.
std::int64_t MachineSession::DueInFreeSpin(Rng& rng) {
  constexpr std::int64_t kMinTenths = 60, kMaxTenths = 150;  // of a bet
  const TFreeGame& game = *last->freeGame;
  const bool isFirst = game.fgWin == 0 && game.freeSpins == game.totalFreeSpins;
  if (!round || isFirst)
    round = {.least = game.bet * (kMinTenths + std::int64_t(rng() % (kMaxTenths - kMinTenths))) / 10,
             .gamesAfterGoodOne = std::int32_t(rng() % std::uint64_t(std::max(*game.freeSpins, 1)))};
  return game.freeSpins - 1 > round->gamesAfterGoodOne ? 0 : round->least;
}

// Plays a free spin, and draws it again until it follows these rules:
//   - Most free spins win little.
//   - One of them, drawn beforehand, raises the total to the round's least sum, if the others haven't yet.
//   - After 40 free spins, no more are added.
void MachineSession::FreeSpin(const std::optional<Wish>& wish, std::int64_t nowMillis, Rng& rng) {
  constexpr int kMostSpins = 40;
  constexpr std::int64_t kLittle = 2;
  const bool mayWinMuch = rng() % 5 == 0;
  const auto before = msg::Clone(*last);
  const std::vector<std::int64_t> resets = jackpotResets;
  SlotMachine::Plan plan{.bet = before->freeGame->bet, .wish = wish ? &*wish : nullptr, .last = before.get()};
  machine->PlanFreeSpin(*before, plan);
  DrawJackpot(plan, *machine, rng);
  const std::int64_t due = DueInFreeSpin(rng);
  // A draw that wins more than kLittle bets. It is used if no later draw wins less. For the round's good game, this is
  // the smallest one that brings the sum, so that the game isn't much better than needed.
  msg::Sub<Rsp_Spin> much;
  int tries = kTries, spins = 0;
  for (int i = 0; i < tries; ++i) {
    last = msg::Clone(*before);
    last->curMill = nowMillis;
    jackpotResets = resets;
    PlayerJackpots jackpots(*machine, jackpotResets, nowMillis / 1000);
    plan.jackpots = &jackpots;
    DrawFreeSpin(*last, *machine, plan, rng);
    jackpotsWon = jackpots.won;
    if (wish) return;
    const TFreeGame& game = *last->freeGame;
    if (i == 0) spins = *(game.totalFreeSpins > kMostSpins ? before->freeGame->totalFreeSpins : game.totalFreeSpins);
    if (game.totalFreeSpins != spins && (much || i < kFewTries)) continue;
    const bool bringsMore = !jackpotsWon.empty() || last->featureList.size() > before->featureList.size();
    const bool lags = !bringsMore && game.fgWin < due;
    if (lags || jackpots.hasPaidClosed || FallsShort(*last)) continue;
    const bool isLittle = game.fgWin - before->freeGame->fgWin <= kLittle * game.bet;
    if (much ? isLittle && !bringsMore : isLittle || bringsMore || mayWinMuch) return;
    if (!much) tries = i + kFewTries;
    if (!much || (due > 0 && !bringsMore && game.fgWin < much->freeGame->fgWin)) much = msg::Clone(*last);
  }
  if (!much) return;
  last = std::move(much);
  jackpotResets = resets;
  jackpotsWon.clear();
}

// True if the spin begins a bonus that pays less than kLeastOfBonus. A bonus without coins is allowed if the spin also
// wins free games.
bool MachineSession::FallsShort(const Rsp_Spin& spin) const {
  if (spin.featureList.back() != FEATURE_BONUS_GAME || machine->BringsMore(spin)) return false;
  const std::int64_t win = machine->WinOf(spin, FEATURE_BONUS_GAME);
  const bool isPart = std::ranges::count(spin.featureList, std::int32_t(FEATURE_FREE_GAME)) != 0;
  return win < kLeastOfBonus * spin.bonusGame->bet && !(isPart && win == 0);
}

bool MachineSession::Pick(const Req_DoPick& pick, std::int64_t nowMillis, Rng& rng) {
  const auto before = msg::Clone(*last);
  const std::vector<std::int64_t> resets = jackpotResets;
  for (int i = 0; i < kTries; ++i) {
    last = msg::Clone(*before);
    jackpotResets = resets;
    PlayerJackpots jackpots(*machine, jackpotResets, nowMillis / 1000);
    const SlotMachine::Plan plan{
        .wheel = machine->wheel, .bet = last->betCoin, .last = before.get(), .jackpots = &jackpots};
    const bool isPicked = machine->Picked(*last, pick, plan, rng);
    jackpotsWon = jackpots.won;
    if (!isPicked || !(jackpots.hasPaidClosed || FallsShort(*last))) return isPicked;
  }
  return true;
}

std::int32_t MachineSession::Pending() const {
  return last->featureList.empty() ? FEATURE_MAIN_GAME : last->featureList.back();
}
bool MachineSession::HasFreeSpin() const { return Pending() == FEATURE_FREE_GAME && last->freeGame->freeSpins > 0; }
bool MachineSession::IsAmidFreeGame() const {
  return std::ranges::count(last->featureList, std::int32_t(FEATURE_FREE_GAME)) != 0;
}

std::int64_t MachineSession::Collect() {
  const std::int32_t feature = Pending();
  const std::int64_t win = machine->WinOf(*last, feature);
  const std::int64_t bet = BetOf(*last, feature);
  last->featureList.pop_back();
  last->finishedFeatures = {feature};
  last->curFeature = FEATURE_MAIN_GAME;
  last->themeInfo->ngWin = last->themeInfo->ngWin + win;  // the sum of all wins since the spin that began the turn
  if (feature == FEATURE_FREE_GAME) last->freeGame = TFreeGame{};
  if (feature == FEATURE_BONUS_GAME) last->bonusGame = TBonusGame{};
  machine->Collected(*last, feature);
  if (isByChance) lucks.Win(win, bet);
  return win;
}
