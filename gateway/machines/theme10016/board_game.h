#pragma once
// The table-wide board game between two teams. Each player's tickets are multiplied by the result of the player's team.

#include "gateway/play/rng.h"
#include "gateway/play/table_game.h"
#include "protocol/Theme1016.msg.h"
#include "protocol/ThemeCommon/main_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "protocol/ThemeCommon/wheels.msg.h"
#include "protocol/ThemeCommon/wins.msg.h"
#include "rules/theme10016/dice_board.h"
#include "rules/theme10016/dice_town.h"

class BoardGame : public TableGame {
 public:
  static constexpr int kNeededTickets = 30, kRounds = 3;
  BoardGame() : TableGame(Meter::Credits, kNeededTickets) {}

  Added Adds(const Slot2::Rsp_Spin& answer) const override {
    int tickets = 0;
    for (const auto& reel : answer.themeInfo->wheel->reels)
      for (const std::int32_t symbol : reel->symbols) tickets += DiceTown::TicketsOf(symbol);
    return {.progress = tickets, .credit = DiceTown::WorthOfTickets(tickets, answer.betCoin)};
  }
  void Play(Slot2::TCbResult&, Rng&) const override {}  // nothing to do yet: the player chooses a team first

  // If the player sends a choice again, the reply is the same.
  std::vector<msg::Sub<Slot2::Rsp_CBPlayerPick>> Picked(Slot2::TCbResult& result, const Slot2::Req_CBPlayerPick& pick,
                                                        std::int64_t userID, Rng& rng) const override {
    const int team = std::clamp<int>(pick.pick, DiceBoard::Red, DiceBoard::Blue);
    if (result.cbPlays->empty()) Draw(result, team, userID, rng);
    return {
        Slot2::Rsp_CBPlayerPick{.round = pick.round, .cbResult = msg::Clone(result), .pick = team, .pickUID = userID}};
  }

 private:
  static void Draw(Slot2::TCbResult& result, int ownTeam, std::int64_t userID, Rng& rng) {
    using namespace DiceBoard;
    const Game game = DiceBoard::Draw(kRounds, rng);
    Slot2::TRichManCbPlay play{.redBeginDicePoint = game.firstRoll[Red], .blueBeginDicePoint = game.firstRoll[Blue]};
    for (const Turn& turn : game.turns) {
      const bool isRed = turn.team == Red;
      (isRed ? play.redDiceList : play.blueDiceList).push_back(Slot2::TPosition{.x = turn.dice[0], .y = turn.dice[1]});
      (isRed ? play.redPosList : play.bluePosList).push_back(turn.square);
      if (turn.card != NoCard) (isRed ? play.redChanceResult : play.blueChanceResult).push_back(turn.card);
      if (turn.coin > 0) play.coinCardResult.push_back(turn.coin);
      play.totalBuildList.push_back(Slot2::TReelInfo{.symbols = turn.after});
    }
    play.redPersonMulti = {game.TimesOf(Red)}, play.bluePersonMulti = {game.TimesOf(Blue)};
    const std::int64_t own =
        *(*std::ranges::find(result.users, userID, [](const auto& user) { return *user->userID; }))->credit;
    int others = 0;
    for (const auto& user : result.users) {
      const bool isOwn = user->userID == userID;
      const int team = isOwn ? ownTeam : others++ % kTeams == 0 ? 1 - ownTeam : ownTeam;
      if (!isOwn) user->credit = CreditBeside(own, user->credit, rng);
      user->win = user->credit * game.TimesOf(team);
      (team == Red ? play.redList : play.blueList).push_back(user);
    }
    result.usersWin = result.users;
    result.cbPlays = msg::Serialize(play);
  }
};
