#pragma once
// A table-wide game in which players take seats or other places. A player gets a place for enough ticket symbols in one
// spin.

#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/table_game.h"
#include "gateway/play/wishes.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/ThemeCommon/bonus_game.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"

class SeatGameRules : public TableGame {
 public:
  struct Rules {
    std::int32_t socialId = 0, places = 0;
    std::int32_t ticket = 0;  // ID of the ticket symbol
    int fewest = 1;
    // Enough tickets in one spin earn at least bet / `share` coins, which the table-wide game pays later.
    std::int64_t share = 1;
  };
  explicit SeatGameRules(Rules rules) : TableGame(Meter::Places, rules.places, rules.socialId), rules_(rules) {}

  Added Adds(const Slot2::Rsp_Spin& answer) const override {
    if (answer.curFeature != Slot2::FEATURE_MAIN_GAME || !answer.themeInfo) return {};
    int tickets = 0, cells = 0;
    for (const auto& reel : answer.themeInfo->wheel->reels) {
      tickets += int(std::ranges::count(reel->symbols, rules_.ticket));
      cells += int(reel->symbols.size());
    }
    if (tickets < rules_.fewest) return {};
    const bool isFull = tickets == cells;
    return {.progress = isFull ? needed : 1,
            .credit = CreditFor(answer.betCoin) * (isFull ? 1 : tickets - rules_.fewest + 1)};
  }
  std::int64_t CreditFor(std::int64_t bet) const override { return bet / rules_.share; }

  // Results that can be wished for. "tickets 3": three tickets land. "table game": a board full of tickets.
  static constexpr const char *kTickets = "tickets", *kAll = "table game";
  static bool Wishes(const SlotMachine::Plan& plan) { return plan.Wishes(kTickets) || plan.Wishes(kAll); }

  // Puts tickets on the board. They replace symbols for which `mayGo` returns true.
  void PutTickets(Slot2::TWheelInfo& window, const SlotMachine::Plan& plan, Rng& rng,
                  const std::function<bool(int symbol, Cell at)>& mayGo) const {
    constexpr std::uint64_t kSomeOneIn = 25, kMore = 4;
    std::size_t tickets = rng() % kSomeOneIn == 0 ? 1 + rng() % kMore : 0;
    if (plan.wish) tickets = plan.Wishes(kTickets) ? std::size_t(plan.wish->Number(0, rules_.fewest)) : 0;
    std::vector<std::int32_t*> places;
    for (int x = 0; x < int(window.reels.size()); ++x)
      for (int y = 0; std::int32_t& symbol : window.reels[std::size_t(x)]->symbols)
        if (const Cell at{x, y++}; plan.Wishes(kAll) || mayGo(symbol, at)) places.push_back(&symbol);
    if (plan.Wishes(kAll)) tickets = places.size();
    std::ranges::shuffle(places, rng);
    for (std::size_t i = 0; i < std::min(tickets, places.size()); ++i) *places[i] = rules_.ticket;
  }

 protected:
  // Pays the players at the end of the table-wide game. `times`: multiplier of each place. Returns each player's sum of
  // multipliers.
  static std::vector<std::int32_t> Pay(Slot2::TCbResult& result, std::span<const std::int64_t> times) {
    std::vector<std::int32_t> all;
    for (std::size_t place = 0; place < result.users.size(); ++place) {
      const auto& user = result.users[place];
      auto own = std::ranges::find(result.usersWin, *user->userID, [](const auto& other) { return *other->userID; });
      if (own == result.usersWin.end()) {
        result.usersWin.push_back(msg::Clone(*user));
        own = std::prev(result.usersWin.end());
        (*own)->win = 0, (*own)->mult = 0;
      }
      (*own)->win = (*own)->win + user->credit * times[place];
      (*own)->mult = (*own)->mult + std::int32_t(times[place]);
    }
    for (const auto& user : result.usersWin) all.push_back(user->mult);
    return all;
  }

 private:
  const Rules rules_;
};
