#include "tools/machine_odds.h"

#include "gateway/play/machine_session.h"
#include "gateway/play/rng.h"
#include "gateway/play/table_game.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/collecting.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/jackpots.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"

using namespace Slot2;

namespace {

class Player {
 public:
  Player(const SlotMachine& machine, std::int64_t bet) : rng_(std::uint64_t(bet)) {
    odds_.bet = bet;
    session_.machine = &machine;
    tableTimes_ = TimesAtTable();
    session_.Begin(rng_);
  }
  MachineOdds Play(int spins) {
    for (; odds_.spins < spins; ++odds_.spins) PlayTurn();
    return Done();
  }
  // Plays visits of 40 spins each. A visit begins with the meters that the last player has left at the machine. The
  // player's own progress, such as a map, begins again.
  MachineOdds PlayVisits(int spins) {
    constexpr int kSpinsPerVisit = 40;
    session_.Warm({odds_.bet}, Now(), rng_);
    for (; odds_.spins < spins; ++odds_.spins) {
      if (odds_.spins % kSpinsPerVisit == 0) session_.machine->BeginWay(*session_.last);
      PlayTurn();
    }
    return Done();
  }
  MachineOdds PlayPrizes(std::int32_t kind, int freeSpins, int games) {
    for (int i = 0; i < games; ++i) {
      session_.Give(kind, freeSpins, odds_.bet, Now(), rng_);
      EndTurn(0);
    }
    return odds_;
  }

 private:
  std::int64_t Now() {
    constexpr std::int64_t kMillisOfSpin = 4000;
    return now_ += kMillisOfSpin;
  }
  void PlayTurn() {
    session_.Spin(odds_.bet, {}, Now(), rng_);
    const std::int64_t won = session_.last->themeInfo->ngWin;
    odds_.shares["reels"].coins += won;
    odds_.wins += won > 0;
    empty_ = won > 0 || session_.last->featureList.size() > 1 ? 0 : empty_ + 1;
    odds_.longestEmpty = std::max(odds_.longestEmpty, empty_);
    dull_ = won >= MachineOdds::kGoodWin * odds_.bet || session_.last->featureList.size() > 1 ? 0 : dull_ + 1;
    odds_.longestDull = std::max(odds_.longestDull, dull_);
    plain_ = session_.last->featureList.size() > 1 ? 0 : plain_ + 1;
    odds_.longestPlain = std::max(odds_.longestPlain, plain_);
    NoteFeatures(1);
    Note(session_.last->themeInfo->jpWin);
    NoteTableGame();
    EndTurn(won);
  }
  MachineOdds Done() {
    // Finds jackpots that were never won. One isn't missing if a larger one was won, or a win of as many coins: some
    // machines exchange jackpots for the next larger one, or pay small ones as normal coins.
    bool hasLarger = false;
    for (const SlotMachine::Jackpot& jackpot : session_.machine->jackpots | std::views::reverse) {
      const bool isOpen = odds_.bet >= jackpot.unlockBet, came = odds_.jackpots.contains(jackpot.serveId);
      if (came && !isOpen) odds_.closed.insert(jackpot.serveId);
      hasLarger = hasLarger || came || largest_ >= odds_.bet * jackpot.multiple;
      if (isOpen && !hasLarger) odds_.missing.insert(jackpot.serveId);
    }
    return odds_;
  }
  void EndTurn(std::int64_t won) {
    while (session_.Pending() != FEATURE_MAIN_GAME) won += GoOn();
    const double bets = double(won) / double(odds_.bet);
    odds_.squares += bets * bets;
  }
  std::int64_t GoOn() {
    if (session_.HasFreeSpin()) return FreeSpin(), 0;
    if (session_.Pending() == FEATURE_PICK_GAME) return Pick(), 0;
    return Collect();
  }
  void FreeSpin() {
    const std::size_t before = session_.last->featureList.size();
    const std::int64_t wonBefore = session_.last->freeGame->fgWin;
    session_.FreeSpin({}, Now(), rng_);
    ++odds_.freeSpins;
    games_.push_back(session_.last->freeGame->fgWin - wonBefore);
    NoteFeatures(before);
    NoteTableGame();
    Note(session_.last->freeGame->jpWin);
  }
  std::int64_t Collect() {
    const std::int32_t feature = session_.Pending();
    if (feature == FEATURE_BONUS_GAME) Note(session_.last->bonusGame->jpWin);
    const bool hasMore = feature == FEATURE_BONUS_GAME && session_.machine->BringsMore(*session_.last);
    const std::int64_t coins = session_.Collect();
    amidFreeGames_ += coins;
    if (feature == FEATURE_FREE_GAME)
      NoteBestGame();
    else if (!games_.empty())
      games_.back() += coins;
    MachineOdds::Share& share = odds_.shares[NameOf(feature)];
    share.coins += coins;
    // Counts how often a feature pays only little. Doesn't count bonuses that also bring something else than coins, or
    // bonuses without coins during free games.
    if (!hasMore && (coins > 0 || !session_.IsAmidFreeGame())) {
      ++share.collected;
      share.small += (feature == FEATURE_FREE_GAME ? amidFreeGames_ : coins) < MachineOdds::kSmallWin * odds_.bet;
    }
    if (!session_.IsAmidFreeGame()) amidFreeGames_ = 0;
    return coins;
  }
  void NoteBestGame() {
    const std::vector<std::int64_t> games = std::exchange(games_, {});
    const auto best = std::ranges::max_element(games);
    if (best == games.end() || 2 * *best <= std::reduce(games.begin(), games.end())) return;
    ++odds_.oneWonMost;
    odds_.lastWonMost += best == games.end() - 1;
    odds_.lastByChance += 1.0 / double(games.size());
  }
  // Makes the choice for which the machine waits, at random.
  void Pick() {
    constexpr int kTries = 1000;
    for (int i = 0; i < kTries; ++i) {
      const std::size_t before = session_.last->featureList.size();
      const Req_DoPick pick{.featureGame = std::int32_t(2 + rng_() % 2), .pickType = std::int32_t(rng_() % 8)};
      if (session_.Pick(pick, Now(), rng_)) return NoteFeatures(before - 1);
    }
    throw std::runtime_error("the machine takes no choice");
  }

  static std::string NameOf(std::int32_t feature) {
    return feature == FEATURE_FREE_GAME ? "free games" : feature == FEATURE_BONUS_GAME ? "bonus" : "choice";
  }
  void NoteFeatures(std::size_t from) {
    const auto& features = session_.last->featureList;
    for (std::size_t i = from; i < features.size(); ++i) {
      MachineOdds::Share& share = odds_.shares[NameOf(features[i])];
      ++share.times, share.begun += session_.last->curFeature == FEATURE_MAIN_GAME;
    }
  }
  // Adds the player's credit from the table-wide game. Counts it with the average factor by which this game multiplies
  // credits.
  void NoteTableGame() {
    if (const TableGame* const game = session_.machine->CommonGame())
      odds_.atTable += double(game->Adds(*session_.last).credit) * tableTimes_;
  }
  void Note(const std::vector<msg::Sub<TJpWin>>& jackpots) {
    for (const auto& jackpot : jackpots) {
      MachineOdds::Share& share = odds_.jackpots[jackpot->jpId];
      ++share.times, share.coins += jackpot->jpWin;
      largest_ = std::max<std::int64_t>(largest_, jackpot->jpWin);
    }
  }

  // Returns the average factor by which the table-wide game multiplies a player's credit. If the game offers a choice,
  // takes the first one.
  double TimesAtTable() {
    constexpr int kGames = 2000;
    constexpr std::int64_t kCredit = 1'000'000;
    Rng rng{2};
    const TableGame* const game = session_.machine->CommonGame();
    double won = 0, brought = 0;
    for (int i = 0; game && i < kGames; ++i) {
      TCbResult result;
      const std::size_t players = game->meter == TableGame::Meter::Places ? std::size_t(game->needed) : game->players;
      for (std::size_t user = 1; user <= players; ++user)
        result.users.push_back(TCbUser{.userID = std::int64_t(user), .credit = kCredit});
      game->Play(result, rng);
      if (result.usersWin.empty()) game->Picked(result, {.round = 1, .pick = 0}, 1, rng);
      for (const auto& user : result.usersWin) won += double(user->win), brought += double(kCredit);
    }
    return brought > 0 ? won / brought : 0;
  }

  MachineOdds odds_;
  MachineSession session_;
  std::int64_t largest_ = 0;  // the largest jackpot that was won
  std::int64_t now_ = 1'700'000'000'000, amidFreeGames_ = 0;
  std::vector<std::int64_t> games_;  // what each game of the current round of free games has won
  // Number of spins in the series that are still going on. Their maximums are MachineOdds::longestEmpty, longestDull
  // and longestPlain.
  int empty_ = 0, dull_ = 0, plain_ = 0;
  Rng rng_;
  double tableTimes_ = 0;
};

}  // namespace

double MachineOdds::PaysBack() const {
  std::int64_t paid = 0;
  for (const auto& [name, share] : shares) paid += share.coins;
  return 100 * double(paid) / double(bet) / spins;
}

double MachineOdds::AtTable() const { return 100 * atTable / double(bet) / spins; }

double MachineOdds::Error() const {
  const double mean = PaysBack() / 100;
  return 100 * std::sqrt(std::max(squares / spins - mean * mean, 0.0) / spins);
}

std::vector<std::string> MachineOdds::Faults(double errors) const {
  std::vector<std::string> faults;
  const auto say = [&](bool isWrong, const std::string& what) {
    if (isWrong) faults.push_back(what);
  };
  const auto text = [](auto number) { return std::to_string(std::llround(double(number))); };
  const double back = PaysBack() + AtTable(), rng = errors * Error();
  say(back < kMinPayback - rng || back > kMaxPayback + rng, "it pays back " + text(back) + " %");
  say(longestEmpty > kMaxEmpty, text(longestEmpty) + " spins in a row bring nothing");
  say(longestDull > kMaxDull,
      text(longestDull) + " spins in a row bring neither a feature nor " + text(kGoodWin) + " bets");
  say(longestPlain > kMaxPlain, text(longestPlain) + " spins in a row bring no feature");
  for (const auto& [name, share] : shares) {
    const double small = double(share.collected) * kMaxSmallWins / 100, times = double(spins) / kMaxFeatureInterval;
    say(double(share.small) > small + errors * std::sqrt(small), text(share.small) + " of " + text(share.collected) +
                                                                     ' ' + name + " bring less than " +
                                                                     text(kSmallWin) + " bets");
    say(share.begun > 0 && double(share.begun) < times - errors * std::sqrt(times),
        name + " come once in " + text(spins / std::max<std::int64_t>(share.begun, 1)) + " spins");
  }
  for (const std::int32_t id : closed) say(true, "jackpot " + text(id) + " is won though it is closed");
  const bool isLong = spins > 2 * errors * kMaxJackpotInterval;
  for (const std::int32_t id : missing) say(isLong, "jackpot " + text(id) + " never comes");
  return faults;
}

MachineOdds OddsOf(const SlotMachine& machine, std::int64_t bet, int spins) { return Player(machine, bet).Play(spins); }

MachineOdds OddsOfVisits(const SlotMachine& machine, std::int64_t bet, int spins) {
  return Player(machine, bet).PlayVisits(spins);
}

MachineOdds OddsOfPrize(const SlotMachine& machine, std::int32_t kind, int freeSpins, int games) {
  return Player(machine, machine.defaultBet).PlayPrizes(kind, freeSpins, games);
}
