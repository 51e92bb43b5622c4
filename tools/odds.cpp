// odds 10000 [SPINS]   what a machine of the stand-in gateway pays back, how often its reels win, and how often its
// features come, by its rules alone: 100,000 spins at the lowest, the usual and the highest bet. It should pay back 88
// to 98 %, win in 25 to 35 % of its spins, and bring each feature once in 30 to 200.

#include <cstdio>

#include "engine/folders.h"
#include "gateway/round.h"
#include "protocol/CommonDefine.msg.h"

using namespace Slot2;

namespace {

struct Share {
  std::int64_t times = 0, coins = 0;
};

class Player {
 public:
  Player(const SlotMachine& machine, std::int64_t bet) : bet_(bet) {
    round_.machine = &machine;
    round_.jackpotResets.resize(machine.jackpots.size());
    round_.Begin(chance_);
  }
  // A feature's prize: what each kind of its games is worth.
  void PlayPrizes(int games) {
    constexpr int kKinds = 4, kSpins = 8;
    for (int kind = 0; kind < kKinds; ++kind) {
      std::int64_t spins = 0, won = 0;
      for (int i = 0; i < games; ++i) {
        round_.Give(kind, kSpins, bet_, Now(), chance_);
        for (; round_.HasFreeSpin(); ++spins) round_.FreeSpin({}, Now(), chance_);
        won += round_.Collect();
      }
      std::printf("kind %d: %d free spins bring %.1f bets, and become %.1f\n", kind, kSpins,
                  double(won) / double(bet_) / games, double(spins) / games);
    }
  }
  void Play(int spins) {
    for (int i = 0; i < spins; ++i) {
      round_.Spin(bet_, {}, Now(), chance_);
      shares_["reels"].coins += round_.last->themeInfo->ngWin;
      wins_ += round_.last->themeInfo->ngWin > 0;
      NoteFeatures(1);
      Note(round_.last->themeInfo->jpWin);
      while (round_.Pending() != FEATURE_MAIN_GAME) GoOn();
    }
    Print(spins);
  }

 private:
  std::int64_t Now() {
    constexpr std::int64_t kMillisOfSpin = 4000;
    return now_ += kMillisOfSpin;
  }
  void GoOn() {
    if (round_.HasFreeSpin()) {
      const std::size_t before = round_.last->featureList.size();
      round_.FreeSpin({}, Now(), chance_);
      NoteFeatures(before);
      return Note(round_.last->freeGame->jpWin);
    }
    if (round_.Pending() == FEATURE_PICK_GAME) return Pick();
    if (round_.Pending() == FEATURE_BONUS_GAME) Note(round_.last->bonusGame->jpWin);
    const std::string name = NameOf(round_.Pending());
    shares_[name].coins += round_.Collect();
  }
  // Any of what he is offered.
  void Pick() {
    constexpr int kTries = 1000;
    for (int i = 0; i < kTries; ++i) {
      const std::size_t before = round_.last->featureList.size();
      const Req_DoPick pick{.featureGame = std::int32_t(2 + chance_() % 2), .pickType = std::int32_t(chance_() % 8)};
      if (round_.Pick(pick, Now(), chance_)) return NoteFeatures(before - 1);
    }
    throw std::runtime_error("the machine takes no choice");
  }

  static std::string NameOf(std::int32_t feature) {
    return feature == FEATURE_FREE_GAME ? "free games" : feature == FEATURE_BONUS_GAME ? "bonus" : "choice";
  }
  void NoteFeatures(std::size_t from) {
    const auto& features = round_.last->featureList;
    for (std::size_t i = from; i < features.size(); ++i) ++shares_[NameOf(features[i])].times;
  }
  void Note(const std::vector<msg::Sub<TJpWin>>& jackpots) {
    for (const auto& jackpot : jackpots) {
      Share& share = jackpots_[jackpot->jpId];
      ++share.times, share.coins += jackpot->jpWin;
    }
  }

  void Print(int spins) const {
    const double staked = double(bet_) * spins;
    std::int64_t paid = 0;
    for (const auto& [name, share] : shares_) paid += share.coins;
    std::printf("bet %lld: pays back %.1f %%, wins in %.1f %% of the spins\n", static_cast<long long>(bet_),
                100 * double(paid) / staked, 100 * double(wins_) / spins);
    const auto line = [&](const std::string& name, const Share& share, const char* note) {
      std::printf("  %-12s %5.1f %%", name.c_str(), 100 * double(share.coins) / staked);
      if (share.times > 0) std::printf("   once in %.0f spins", double(spins) / double(share.times));
      std::printf("%s\n", note);
    };
    for (const auto& [name, share] : shares_) line(name, share, "");
    for (const auto& [id, share] : jackpots_) line("jackpot " + std::to_string(id), share, ", among the above");
  }

  Round round_;
  std::int64_t bet_, now_ = 1'700'000'000'000, wins_ = 0;
  Chance chance_{1};
  std::map<std::string, Share> shares_;  // of what is paid
  std::map<std::int32_t, Share> jackpots_;
};

}  // namespace

int main(int count, char** arguments) try {
  if (count < 2) {
    std::fputs("odds 10000 [SPINS]\n", stderr);
    return 2;
  }
  constexpr int kSpins = 100'000;
  const auto machine = SlotMachine::Load("gateway/machines/theme" + std::string(arguments[1]) + "/rules.json");
  if (machine->isPrize) return Player(*machine, machine->defaultBet).PlayPrizes(10'000), 0;
  for (const std::int64_t bet : std::set{machine->bets.front(), machine->defaultBet, machine->bets.back()})
    Player(*machine, bet).Play(count > 2 ? std::stoi(arguments[2]) : kSpins);
} catch (const std::exception& error) {
  std::fprintf(stderr, "odds: %s\n", error.what());
  return 1;
}
