#include "gateway/play/round.h"

#include "gateway/play/begin_features.h"
#include "gateway/play/chance.h"
#include "gateway/play/pots.h"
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

// Puts a result into the message of the base game or of the free game: both have the same fields.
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
  TJpWin won = plan.pots->Win(plan.jackpot->serveId, plan.bet);
  if (!machine.jackpotsApart) game.baseWin = game.baseWin + won.jpWin;
  game.jpWin.push_back(std::move(won));
}

void DrawJackpot(SlotMachine::Plan& plan, const SlotMachine& machine, Chance& chance) {
  // Each jackpot pays out about a hundredth of the stakes.
  constexpr std::uint64_t kReturn = 100;
  if (std::ranges::count(machine.jackpotWheels, plan.wheel) == 0) return;
  for (const SlotMachine::Jackpot& jackpot : machine.jackpots) {
    const bool wins =
        plan.wish ? plan.Wishes("jackpot") && plan.wish->Number() == jackpot.serveId
                  : plan.bet >= jackpot.unlockBet && chance() % (kReturn * std::uint64_t(jackpot.multiple)) == 0;
    if (wins) return void(plan.jackpot = &jackpot);
  }
}

// Some of the spins that bring something say so while the reels still turn.
bool IsAnnounced(const SlotMachine::Plan& plan, bool brings, Chance& chance) {
  constexpr std::uint64_t kOneIn = 4;
  return brings && (plan.wish ? plan.wish->isAnnounced : chance() % kOneIn == 0);
}

// Bets, so that a win is more than a little one. What a dialog announces shall be worth it.
constexpr std::int64_t kGood = 5, kLeastOfFreeGames = 10;
constexpr int kTries = 2000, kFewTries = 200;  // then chance keeps what it has drawn

}  // namespace

void Round::Begin(Chance& chance) {
  TThemeInfo info{.ngWin = 0, .ngBet = machine->defaultBet};
  const Wish nothing("nothing");
  Show(info, machine->Draw({.wheel = machine->wheel, .bet = machine->defaultBet, .wish = &nothing}, chance));
  info.bonusLvBetList = machine->levels;
  last = Rsp_Spin{.betCoin = machine->defaultBet, .themeInfo = std::move(info)};
  machine->Begin(*last);
}

void Round::Warm(const std::vector<std::int64_t>& bets, std::int64_t nowMillis, Chance& chance) {
  int done = 0;
  WarmOn(done, std::numeric_limits<int>::max(), bets, nowMillis, chance);
}

bool Round::WarmOn(int& done, int atOnce, const std::vector<std::int64_t>& bets, std::int64_t nowMillis,
                   Chance& chance) {
  // A row of lamps may take a thousand spins. It remembers the bets that have lit them, which shall be his.
  // What fills with every tenth spin is left in between.
  constexpr int kSpins = 304, kLast = 1007, kMore = 100;
  const int others = int(bets.size()) - 1, all = others * kSpins + kLast;
  for (; done < all; ++done, --atOnce) {
    if (atOnce == 0) return false;
    lucks = {};  // only his own are followed
    PlayTurn(bets[std::size_t(std::min(done / kSpins, others))], {}, nowMillis, chance, [] {});
  }
  // He finds reels that have won nothing.
  for (int i = 0; i < kMore && last->themeInfo->ngWin > 0; ++i) PlayTurn(bets.back(), {}, nowMillis, chance, [] {});
  machine->BeginWay(*last);
  lucks = {};
  last->finishedFeatures.clear();
  last->curMill = 0;
  jackpotsWon.clear();
  return true;
}

void Round::PlayTurn(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Chance& chance,
                     const std::function<void()>& seen) {
  Spin(bet, wish, nowMillis, chance);
  seen();
  while (Pending() != FEATURE_MAIN_GAME)
    if (HasFreeSpin())
      FreeSpin({}, nowMillis, chance), seen();
    else if (Pending() != FEATURE_PICK_GAME)
      Collect();
    else if (Pick({.featureGame = std::int32_t(2 + chance() % 2), .pickType = std::int32_t(chance() % 8)}, nowMillis,
                  chance))
      seen();
}

void Round::Give(std::int32_t kind, std::int32_t spins, std::int64_t bet, std::int64_t nowMillis, Chance& chance) {
  Begin(chance);
  last->betCoin = last->themeInfo->ngBet = bet;
  last->curFeature = FEATURE_MAIN_GAME;
  last->featureList = {FEATURE_MAIN_GAME};
  last->curMill = nowMillis;
  isByChance = false;
  BeginFreeGames(*last, FreeGames(spins, bet, *last->themeInfo));
  machine->Give(*last, kind);
}

// A spin of the base game and all that its reels bring.
static Rsp_Spin Drawn(const SlotMachine& machine, const SlotMachine::Plan& plan, std::int64_t nowMillis,
                      Chance& chance) {
  const auto result = machine.Draw(plan, chance);
  TThemeInfo info{.ngBet = plan.bet};
  info.bonusLvBetList = machine.levels;
  Show(info, result);
  PayJackpot(info, machine, plan);
  Rsp_Spin answer{.betCoin = plan.bet, .curFeature = FEATURE_MAIN_GAME, .curMill = nowMillis};
  if (plan.last->mapInfo) answer.mapInfo = msg::Clone(*plan.last->mapInfo);  // another answer may be drawn
  answer.featureList = {FEATURE_MAIN_GAME};
  if (result.freeSpins > 0) BeginFreeGames(answer, FreeGames(result.freeSpins, plan.bet, info));
  answer.themeInfo = std::move(info);
  machine.Complete(answer, plan, result, chance);
  answer.themeInfo->ngWin = machine.Won(answer);
  return answer;
}

// What a spin of the base game has come to.
struct Round::Outcome {
  Rsp_Spin answer;
  std::vector<std::int64_t> jackpotResets, jackpotsWon;
  bool isFair = false;  // it pays no closed jackpot, and announces nothing for next to nothing

  bool HasFeature() const { return answer.featureList.size() > 1; }
  bool IsBelow(std::int64_t coins) const {
    return !HasFeature() && jackpotsWon.empty() && answer.themeInfo->ngWin < coins;
  }
  bool IsEmpty() const { return IsBelow(1); }
};

void Round::Spin(std::int64_t bet, const std::optional<Wish>& wish, std::int64_t nowMillis, Chance& chance) {
  SlotMachine::Plan plan{.wheel = machine->wheel, .bet = bet, .wish = wish ? &*wish : nullptr, .last = last.get()};
  DrawJackpot(plan, *machine, chance);
  const std::function<Outcome()> draw = [&, plan]() mutable {
    Outcome outcome{.jackpotResets = jackpotResets};
    Pots pots(*machine, outcome.jackpotResets, nowMillis / 1000);
    plan.pots = &pots;
    outcome.answer = Drawn(*machine, plan, nowMillis, chance);
    outcome.isFair = !pots.hasPaidClosed && !FallsShort(outcome.answer);
    outcome.jackpotsWon = std::move(pots.won);
    return outcome;
  };
  Outcome outcome = draw();
  if (!wish) Follow(outcome, draw, bet, chance);
  Luck& luck = lucks.With(bet);
  const auto count = [](int& spins, bool isOne) { spins = isOne ? spins + 1 : 0; };
  count(luck.plainSpins, !outcome.HasFeature());
  count(luck.smallSpins, outcome.IsBelow(kGood * bet));
  count(luck.poorSpins, outcome.IsBelow(bet));
  count(luck.emptySpins, outcome.IsEmpty());
  outcome.answer.themeInfo->awardPreview = IsAnnounced(plan, outcome.HasFeature(), chance);
  last = std::move(outcome.answer);
  jackpotResets = std::move(outcome.jackpotResets);
  jackpotsWon = std::move(outcome.jackpotsWon);
  isByChance = !wish;
  if (!isByChance) return;
  // What the game of a whole table pays comes on top.
  constexpr int kKept = 5, kPaidAtTable = 5;
  luck.Stake(kKept + (machine->CommonGame() ? kPaidAtTable : 0));
  luck.Win(double(last->themeInfo->ngWin) / double(bet));
}

// Chance decides, but how often it is asked depends on how he has fared. Who has lost much more than usual gets a
// stretch in which the reels try thrice to win him something, and who is ahead wins less and waits longer for features.
// So an evening has its hills, and all machines pay back the same over weeks, whatever their rules would give.
// Reels that bring more than coins stay as they are.
void Round::Follow(Outcome& outcome, const std::function<Outcome()>& draw, std::int64_t bet, Chance& chance) {
  const Luck& luck = lucks.With(bet);
  // None of so many may be as wanted, such as a feature that some meter has yet to fill for. Then the first one stays.
  const auto drawUntil = [&](int tries, const auto& isWanted) {
    for (int i = 0; i < tries; ++i)
      if (Outcome next = draw(); next.isFair && isWanted(next)) return outcome = std::move(next), true;
    return false;
  };
  const auto happens = [&](double share) { return double(chance() % 1000) < 1000 * share; };
  const auto isAny = [](const Outcome&) { return true; };
  const auto isAlike = [features = outcome.answer.featureList](const Outcome& next) {
    return next.answer.featureList == features;
  };
  if (!outcome.isFair && !drawUntil(kTries, isAlike)) drawUntil(kTries, isAny);
  if (!outcome.HasFeature() && machine->BringsMore(outcome.answer)) return;

  if (luck.holds) {
    for (int again = 0; again < 2 && outcome.IsBelow(bet); ++again) drawUntil(kTries, isAny);
  } else {
    // Of the other spins so many win less than their stake, or nothing. Large wins come as the reels bring them.
    constexpr double kLarge = 25, kLargeAhead = 60, kVeryFar = 600;
    constexpr double kPoor = 0.7, kPoorAhead = 0.95, kNoFeature = 0.9, kNotEmpty = 0.2;
    const double ahead = luck.Ahead();
    if (outcome.HasFeature() && happens(kNoFeature * luck.Ahead(kVeryFar)))
      drawUntil(kFewTries, [](const Outcome& next) { return !next.HasFeature(); });
    if (outcome.IsBelow(std::int64_t(std::lerp(kLarge, kLargeAhead, ahead)) * bet) &&
        happens(std::lerp(kPoor, kPoorAhead, ahead)))
      drawUntil(kFewTries, [&, isEmpty = !happens(kNotEmpty)](const Outcome& next) {
        return next.IsBelow(bet) && next.IsEmpty() == isEmpty;
      });
  }

  if (!outcome.HasFeature() && luck.WantsFeature(chance()))
    drawUntil(kFewTries, [](const Outcome& next) { return next.HasFeature(); });
  const auto wins = [&](std::int64_t atLeast) {
    constexpr std::int64_t kLittle = 3;
    const std::int64_t below = atLeast + kLittle * bet;
    drawUntil(kTries, [=](const Outcome& next) { return next.IsBelow(below) && !next.IsBelow(atLeast); });
  };
  if (outcome.IsBelow(kGood * bet) && luck.WantsGoodWin(chance())) wins(kGood * bet);
  if (outcome.IsBelow(bet) && luck.WantsStake(chance())) wins(bet);
  if (outcome.IsEmpty() && luck.WantsAny(chance())) wins(bet / 2);
}

// Their last ones see to it that they have been worth it, one time sooner than another.
void Round::FreeSpin(const std::optional<Wish>& wish, std::int64_t nowMillis, Chance& chance) {
  constexpr int kLastOnes = 5;
  const bool mayWait = chance() % 2 == 0;
  const auto before = msg::Clone(*last);
  const std::vector<std::int64_t> resets = jackpotResets;
  for (int i = 0; i < kTries; ++i) {
    last = msg::Clone(*before);
    last->curMill = nowMillis;
    jackpotResets = resets;
    Pots pots(*machine, jackpotResets, nowMillis / 1000);
    DrawFreeSpin(*before, pots, wish, chance);
    jackpotsWon = pots.won;
    const TFreeGame& game = *last->freeGame;
    const bool bringsMore = !jackpotsWon.empty() || last->featureList.size() > before->featureList.size();
    const std::int64_t due = kLeastOfFreeGames * game.bet * std::max(kLastOnes - game.freeSpins, 0) / kLastOnes;
    const bool lags = !bringsMore && game.fgWin < due && (game.freeSpins == 0 || (!mayWait && i < kFewTries));
    if (wish || !(lags || pots.hasPaidClosed || FallsShort(*last))) return;
  }
}

void Round::DrawFreeSpin(const Rsp_Spin& before, Pots& pots, const std::optional<Wish>& wish, Chance& chance) {
  Rsp_Spin& answer = *last;
  TFreeGame& game = *answer.freeGame;
  SlotMachine::Plan plan{.bet = game.bet, .wish = wish ? &*wish : nullptr, .last = &before, .pots = &pots};
  machine->PlanFreeSpin(answer, plan);
  DrawJackpot(plan, *machine, chance);
  const auto result = machine->Draw(plan, chance);
  Show(game, result);
  PayJackpot(game, *machine, plan);
  game.triggerFreeSpins = result.freeSpins;
  game.freeSpins = game.freeSpins - 1 + result.freeSpins;
  game.totalFreeSpins = game.totalFreeSpins + result.freeSpins;
  answer.curFeature = FEATURE_FREE_GAME;
  answer.finishedFeatures.clear();
  machine->Complete(answer, plan, result, chance);
  const bool brings = result.freeSpins > 0 || answer.featureList.size() > before.featureList.size();
  game.awardPreview = IsAnnounced(plan, brings, chance);
  game.fgWin = game.fgWin + machine->Won(answer);
}

// A bonus that leads into free games, or counts to theirs, may bring no coins itself.
bool Round::FallsShort(const Rsp_Spin& spin) const {
  if (spin.featureList.back() != FEATURE_BONUS_GAME || machine->BringsMore(spin)) return false;
  const std::int64_t win = machine->WinOf(spin, FEATURE_BONUS_GAME);
  const bool isPart = std::ranges::count(spin.featureList, std::int32_t(FEATURE_FREE_GAME)) != 0;
  return win < kGood * spin.bonusGame->bet && !(isPart && win == 0);
}

bool Round::Pick(const Req_DoPick& pick, std::int64_t nowMillis, Chance& chance) {
  const auto before = msg::Clone(*last);
  const std::vector<std::int64_t> resets = jackpotResets;
  for (int i = 0; i < kTries; ++i) {
    last = msg::Clone(*before);
    jackpotResets = resets;
    Pots pots(*machine, jackpotResets, nowMillis / 1000);
    const SlotMachine::Plan plan{.wheel = machine->wheel, .bet = last->betCoin, .last = before.get(), .pots = &pots};
    const bool isPicked = machine->Picked(*last, pick, plan, chance);
    jackpotsWon = pots.won;
    if (!isPicked || !(pots.hasPaidClosed || FallsShort(*last))) return isPicked;
  }
  return true;
}

std::int32_t Round::Pending() const { return last->featureList.empty() ? FEATURE_MAIN_GAME : last->featureList.back(); }
bool Round::HasFreeSpin() const { return Pending() == FEATURE_FREE_GAME && last->freeGame->freeSpins > 0; }
bool Round::IsAmidFreeGame() const {
  return std::ranges::count(last->featureList, std::int32_t(FEATURE_FREE_GAME)) != 0;
}

std::int64_t Round::Collect() {
  const std::int32_t feature = Pending();
  const std::int64_t win = machine->WinOf(*last, feature);
  last->featureList.pop_back();
  last->finishedFeatures = {feature};
  last->curFeature = FEATURE_MAIN_GAME;
  last->themeInfo->ngWin = last->themeInfo->ngWin + win;  // all that this turn has paid
  if (feature == FEATURE_FREE_GAME) last->freeGame = TFreeGame{};
  if (feature == FEATURE_BONUS_GAME) last->bonusGame = TBonusGame{};
  machine->Collected(*last, feature);
  if (isByChance) lucks.With(last->betCoin).Win(double(win) / double(last->betCoin));
  return win;
}
