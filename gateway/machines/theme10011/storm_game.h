#pragma once
// The table-wide game: all players draw cards, which boost a wheel. The wheel multiplies everybody's coins.

#include "gateway/play/rng.h"
#include "gateway/play/table_game.h"
#include "protocol/CommonDefine.msg.h"
#include "protocol/Theme1011.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "rules/theme10011/storm_wheel.h"
#include "rules/theme10011/thunder.h"

class StormGame : public TableGame {
 public:
  static constexpr int kNeededCoins = 30, kLastRound = StormWheel::kPlayers + 1;
  StormGame() : TableGame(Meter::Credits, kNeededCoins, 0, StormWheel::kPlayers) {}

  Added Adds(const Slot2::Rsp_Spin& answer) const override {
    if (answer.curFeature == Slot2::FEATURE_FREE_GAME) return {};
    int coins = 0;
    for (const auto& reel : answer.themeInfo->wheel->reels)
      for (const std::int32_t symbol : reel->symbols) coins += Thunder::CoinsOf(symbol);
    return {.progress = coins, .credit = Thunder::WorthOfCoins(coins, answer.betCoin)};
  }
  void Play(Slot2::TCbResult&, Rng&) const override {}  // nothing to do yet: the players draw cards first

  // If the player sends a choice again, the reply is the current state.
  std::vector<msg::Sub<Slot2::Rsp_CBPlayerPick>> Picked(Slot2::TCbResult& result, const Slot2::Req_CBPlayerPick& pick,
                                                        std::int64_t userID, Rng& rng) const override {
    std::vector<msg::Sub<Slot2::Rsp_CBPlayerPick>> told;
    const auto tell = [&] {
      told.push_back(Slot2::Rsp_CBPlayerPick{
          .round = pick.round, .cbResult = msg::Clone(result), .pick = pick.pick, .pickUID = userID});
    };
    const std::size_t rounds = result.pickResult.empty() ? 0 : result.pickResult.front()->pick.size();
    if (pick.round == kLastRound && rounds == std::size_t(StormWheel::kPlayers)) {
      Settle(result, pick.pick == 1, rng);
    } else if (pick.round < kLastRound && rounds == 0) {
      std::vector<int> cards = Cards(std::clamp<int>(pick.pick, 0, StormWheel::kCards - 1), rng);
      for (std::size_t i = 0; i < result.users.size(); ++i) result.pickResult.push_back(Slot2::TCbPicks{});
      for (int round = 0; round < StormWheel::kPlayers; ++round) {
        for (std::size_t i = 0; i < result.pickResult.size(); ++i) {
          Slot2::TCbPick drawn{.round = round + 1};
          if (int(i) == round) drawn.picks = {cards[i]};
          result.pickResult[i]->pick.push_back(std::move(drawn));
        }
        if (round + 1 == StormWheel::kPlayers) Draw(result, rng);
        tell();
      }
      return told;
    }
    tell();
    return told;
  }

 private:
  // Returns a different card for each player. The first one is the real player's (`own`).
  static std::vector<int> Cards(int own, Rng& rng) {
    std::vector<int> cards;
    for (int i = 0; i < StormWheel::kCards; ++i)
      if (i != own) cards.push_back(i);
    std::ranges::shuffle(cards, rng);
    cards.insert(cards.begin(), own);
    return cards;
  }
  static void Draw(Slot2::TCbResult& result, Rng& rng) {
    const StormWheel::Game game = StormWheel::Draw(rng);
    Slot2::TZeusCbPlay play;
    play.userPickList = game.cards, play.otherBoosterList = game.others, play.wheelResult = game.stops;
    for (const std::vector<int>& fields : game.fields)
      play.boosterIndexList.push_back(Slot2::TBoosterIndex{.index = fields});
    const std::int64_t own = result.users.front()->credit;
    for (std::size_t i = 0; i < result.users.size(); ++i) {
      Slot2::TCbUser& user = *result.users[i];
      if (i > 0) user.credit = CreditBeside(own, user.credit, rng);
      user.win = user.credit * game.Times();
      play.finalWinMultiList.push_back(Slot2::TCbPickCard{.userID = user.userID, .pickID = StormWheel::DrawAgain(rng)});
    }
    result.usersWin = result.users;
    result.cbPlays = msg::Serialize(play);
  }
  static void Settle(Slot2::TCbResult& result, bool isOwnRisked, Rng& rng) {
    const auto play = msg::Parse<Slot2::TZeusCbPlay>(*result.cbPlays);
    for (std::size_t i = 0; play && i < std::min(result.users.size(), play->finalWinMultiList.size()); ++i) {
      const bool isRisked = i == 0 ? isOwnRisked : rng() % 2 == 0;
      Slot2::TCbUser& user = *result.users[i];
      if (isRisked) user.win = user.win * play->finalWinMultiList[i]->pickID / 10;
      result.pickResult[i]->pick.push_back(Slot2::TCbPick{.picks = {isRisked ? 1 : 0}, .round = kLastRound});
    }
    result.usersWin = result.users;
  }
};
