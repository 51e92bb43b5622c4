#pragma once
// The server's side of the challenge: merging.cpp has the merge game, pipes.cpp the pipe game.

#include "api/goods_ids.h"
#include "gateway/features/challenge/challenge_rank.h"
#include "gateway/features/challenge/merge_game.h"
#include "gateway/features/challenge/pipe_game.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/pass.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/challenge.msg.h"

namespace ChallengeGames {

using namespace PlatEvent;

enum Prop : std::int32_t { kToken = Define::C_Common::GoodsID::MergeProp, kMoreTokens, kMoreItems, kJoker };
enum Game : std::int32_t { kMerge, kPipes };
//  kPlays: a game is running
//  kChooses: the player has to choose a multiplier for the next game
//  kIsPaid: the final prize was paid, but the player may not have seen it
enum Phase : std::int32_t { kPlays, kChooses, kIsPaid };
constexpr std::int32_t kSpinsForTokens = 16;

struct Chest {
  std::int64_t coins;
  std::int32_t diamonds;  // price for opening the chest without a key
};
constexpr Chest kChests[] = {{60'000, 10}, {150'000, 20}, {400'000, 45}};
constexpr std::size_t kMaxChests = 4;

class ChallengeHall : public FeaturePart {
 public:
  explicit ChallengeHall(const FeatureHost& host);

 private:
  // For each chest, the multiplier of the game that has won the chest.
  using Multis = std::vector<std::int32_t>;
  // Data for handling a request. Changes are saved afterwards.
  struct Visit {
    GatewayClient& client;
    Player& player;
    ChallengeGameInfo& game;
    std::int64_t& end;    // end of the current week, in Unix seconds
    std::int64_t& spins;  // number of spins since the player got the last tokens
    Multis& chests;
  };
  static constexpr const char *kTimesKey = "challenge times", *kPass = "challenge pass",
                              *kPassEndKey = "challenge pass end", *kLateKey = "challenge late";
  std::int64_t Now() const { return host_.gateway.nowMillis() / 1000; }

  struct Standing {
    msg::Sub<ChallengeGameInfo> game;
    std::int64_t end = 0, spins = 0;
    Multis chests;
  };
  Standing Load(const Player& player);
  void Keep(const Player& player, const Standing& known) {
    game_.Keep(player, *known.game);
    std::string times = std::to_string(known.end) + " " + std::to_string(known.spins);
    for (const std::int32_t multi : known.chests) times += " " + std::to_string(multi);
    host_.players.SaveValue(player.userID, kTimesKey, times);
  }
  RewardInfo LeftIn(const Player& player, const ChallengeGameInfo& game, Multis chests) const;

  template <class Handle>
  void Visited(GatewayClient& client, Player& player, Handle handle) {
    Standing known = Load(player);
    if (known.game->mergeGame) known.game->mergeGame->changeInfo.clear();
    handle(Visit{client, player, *known.game, known.end, known.spins, known.chests});
    Keep(player, known);
  }
  template <class Request>
  void AnswerVisit(std::int32_t command, void (ChallengeHall::*answer)(const Visit&, const Request&)) {
    Answer<Request>(command, [this, answer](GatewayClient& client, Player& player, const auto& request) {
      Visited(client, player, [&](const Visit& visit) { (this->*answer)(visit, request); });
    });
  }

  // --- Data for the game ---

  static msg::Sub<ChallengeGameInfo> Full(const Player& player, const ChallengeGameInfo& game);
  Rsp_GetPlatInfo LoginData(const Player& player);
  PassInfo PassConfig(const Player& player, std::int64_t end) const;
  bool IsTimeToInvite(const Player& player);
  void TellMeter(const Visit& visit, double speed, bool isQuiet, bool invites = false);
  void TellProgress(const Visit& visit, const Req_GetProgress&);
  void TellPass(const Visit& visit, const Req_ChallengePass&);
  void TellGame(const Visit& visit, const Req_GetChallengeGameInfo&);
  void TellLevel(const Visit& visit) { visit.client.Send(Lobby(NOTIFY_MERGE_MOVE), *visit.game.mergeGame); }
  void TellBoard(const Visit& visit);  // sends the board without the data that stays the same during a level

  // --- Tokens ---

  void CountSpin(GatewayClient& client, Player& player, const Seat&, std::int64_t);
  // Returns the factor for all coins that the challenge pays. It grows with the player's bets.
  std::int64_t Worth(const Player& player) const { return pass_.For(player).times; }
  // Returns the price of a typical spin of this player, in coins.
  std::int64_t Spin(const Player& player) const { return pass_.For(player).spin; }
  // Returns the coins of the final prize. The merge game and the pipe game have the same final prize.
  std::int64_t FinalCoins(const Player& player) const {
    return std::max(MergeTable::kFinalCoins * Worth(player), MergeTable::kFinalSpins * Spin(player));
  }
  void FollowBets(const Player& player, ChallengeGameInfo& game) const;
  std::int64_t InChest(const Player& player, std::int32_t multi, std::int64_t coins) const;
  bool PayDiamonds(const Visit& visit, std::int32_t price);
  void SellTokens(const Visit& visit, const Req_ExchangeProp& request);
  void StockPacks();
  void UseTokens(const Visit& visit, std::int32_t count);
  std::int64_t RankedTokens(const Player& player, std::int64_t end) const;
  int UseBoosts(const Visit& visit, std::int32_t boost);

  // --- A game begins ---

  bool IsNewHere(const Player& player);
  void OfferMultis(const Visit& visit, const Req_ChallengeMulti&);
  void Begin(const Visit& visit, const Req_ChooseMulti& request);

  // --- On the merge board ---

  bool IsMerging(const Visit& visit) const { return visit.game.needMulti != kChooses && visit.game.mergeGame; }
  void Act(const Visit& visit, const Req_MoveTool& request);
  void Take(const Visit& visit, const Req_MoveToolNew& request);
  void Reward(const Visit& visit, int level);
  void Collect(const Visit& visit, const Req_MergeCollect& request);
  std::optional<RewardInfo> EndLevel(const Visit& visit, std::int32_t level);
  std::optional<RewardInfo> EndGame(const Visit& visit);
  void Use(const Visit& visit, const Req_UseProp& request);

  // --- Chests and keys ---

  void BringChest(const Visit& visit);
  static std::int32_t TakeMulti(const ChallengeGameInfo& game, Multis& chests, std::size_t place = 0);
  void Open(const Visit& visit, const Req_OpenTreasureChest& request);

  // --- The pipes ---

  static msg::Sub<PipeGame> Pipes(const Visit& visit);
  static void Keep(const Visit& visit, const PipeGame& pipes) { visit.game.gameMsg = msg::Serialize(pipes); }
  void SpinPipes(const Visit& visit, const Req_PipeStartTurn&);
  template <class Answer>
  void Lay(const Visit& visit, PipeGame& pipes, int pipe, Answer& answer);
  void ChooseColor(const Visit& visit, const Req_PipeSetColor& request);
  void SetPipeMulti(const Visit& visit, const Req_SetPipeGameMulti& request);
  void EndPipes(const Visit& visit, const Req_PipeCollectReward& request);
  void OpenPipeChest(const Visit& visit, const Req_OpenPipeBox& request);

  // --- Events that tests and developers can trigger ---

  void AddWishes();

  const PlayerRecord<ChallengeGameInfo> game_{host_.players, "challenge game"};
  const ChallengeRank rank_;
  Pass pass_;
  MergeTable merging_;
  PipeTable pipes_;
  // What next_events.txt wants for a player.
  struct Wished {
    std::int32_t chest = 0;                   // 0: random
    std::optional<std::int32_t> pipeOutcome;  // none: random
    bool hasKey = false, hasBubble = false;
  };
  std::map<std::int64_t, Wished> wished_;  // by the player's ID
};

}  // namespace ChallengeGames
