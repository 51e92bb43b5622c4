// Plays the challenge's games at the gateway, from the first step to the final prize. Each step costs and pays what it
// announces.

#include "base/time_units.h"
#include "features_fixture.h"
#include "gateway/features/challenge/merge_game.h"
#include "gateway/features/mail/mailbox.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "rules/pipe_board.h"

using namespace PlatEvent;

namespace {

constexpr std::int32_t kToken = 20001, kMoreTokens = 20002, kMoreItems = 20003, kJoker = 20004;
constexpr std::int32_t kMerge = 0, kPipes = 1, kRank = 104;

struct ChallengeGateway : FeaturesTest {
  ChallengeGateway() {
    // A player with high bets, whose prizes are larger than a beginner's.
    ServerPlayer().level = 60, ServerPlayer().usualBet = 600'000, ServerPlayer().coins = 60'000'000;
    ServerPlayer().diamonds = 100'000;
    Reconnect();
    LookAgain();
  }
  void LookAgain() { Say(GET_PLAT_INFO, Req_GetPlatInfo()); }
  void Begin(std::int32_t game, std::int32_t multi = 1) {
    Wish("challenge game " + std::to_string(game));
    Say(SET_CHALLENGE_MULTI, Req_ChooseMulti{.multi = multi});
  }
  const ChallengeGameInfo& Game() {
    Say(GET_CHALLENGE_GAME_INFO, Req_GetChallengeGameInfo());
    return *info->gameInfo;
  }
  msg::Sub<PipeGame> PipesNow() { return msg::Parse<PipeGame>(*Game().gameMsg); }
  int Has(std::int32_t thing) { return goods.Count(ServerPlayer(), thing); }
  // Checks that the player can choose a multiplier for the next game: `needMulti` becomes 1.
  void ExpectTheNextGame() {
    ServerPlayer().pbStatus = 0;
    EXPECT_NE(*Game().needMulti, 1);
    Say(GET_CHALLENGE_MULTI, Req_ChallengeMulti());
    EXPECT_EQ(*Game().needMulti, 1);
  }

  struct Purse {
    std::int64_t coins = 0, diamonds = 0, tokens = 0;
    bool operator==(const Purse&) const = default;
    friend void PrintTo(const Purse& it, std::ostream* out) {
      *out << it.coins << " coins, " << it.diamonds << " diamonds, " << it.tokens << " tokens";
    }
    void Add(const GoodsCfg& goods) {
      if (goods.type == 1) coins += *goods.num;
      if (goods.type == 2) diamonds += *goods.num;
      if (goods.type == 6) tokens += *goods.num;
    }
  };
  Purse Balance() { return {ServerPlayer().coins, ServerPlayer().diamonds, Has(kToken)}; }

  const LastSaid<Rsp_GetPlatInfo> told{GET_PLAT_INFO};
  const LastSaid<Rsp_GetChallengeGameInfo> info{GET_CHALLENGE_GAME_INFO};
};

TEST_F(ChallengeGateway, EachTurnOfThePipesCostsAndPaysWhatItAnnounces) {
  constexpr int kMulti = 2;
  const LastSaid<Rsp_PipeStartTurn> turn(PIPE_GAME_START_TURN);
  const LastSaid<Rsp_PipeSetColor> color(PIPE_GAME_CHANGE_COLOR);
  Begin(kPipes, kMulti);
  goods.Add(ServerPlayer(), kToken, 100'000);
  const auto laid = [](const PipeGame& game, int pipe) {
    return *game.levelInfo[std::size_t(game.curLv) - 1]->onePipeInfo[std::size_t(pipe) - 1]->moveStep;
  };
  std::set<int> outcomes;
  int level = 1, chests = 0;
  for (int spin = 0; level <= PipeBoard::kLevels; ++spin) {
    ASSERT_LT(spin, 2'000);
    SCOPED_TRACE(spin);
    const int times = 1 + spin / 5 % 3;
    Say(SET_PIPE_GAME_MULTI, Req_SetPipeGameMulti{.multi = times});
    // Each result is wished for once, because some results are rare.
    if (spin < PipeBoard::kChest) Wish("pipe turn " + std::to_string(spin + 1));
    if (spin % 7 == 0) goods.Add(ServerPlayer(), kMoreItems, kMulti);
    if (spin % 11 == 0) goods.Add(ServerPlayer(), kJoker, kMulti);
    const auto before = PipesNow();
    Purse due = Balance();
    const int jokers = Has(kJoker);
    const bool isSure = Has(kMoreItems) >= kMulti;
    Say(PIPE_GAME_START_TURN, Req_PipeStartTurn());
    const int outcome = turn->outcomeType;
    outcomes.insert(outcome);
    due.tokens -= kMulti * times;
    due.coins += *turn->keySellCoin;
    for (const auto& prize : turn->reward) due.Add(*prize);
    EXPECT_EQ(Balance(), due);
    EXPECT_EQ(turn->reward.empty(), outcome < PipeBoard::kCoins || outcome == PipeBoard::kChest);
    // The symbols on the reels must fit the result.
    constexpr int kWild = 100, kSymbols[] = {0, 101, 102, 103, 201, 202, 301, 401};
    const auto& shown = turn->symbolID;
    const bool areAlike = shown[0] == shown[1] && shown[1] == shown[2];
    if (isSure)
      EXPECT_EQ(shown, (std::vector<std::int32_t>{kWild, kSymbols[outcome], kWild}));
    else
      EXPECT_EQ(areAlike ? shown[0] : 0, kSymbols[outcome]);
    if (isSure) EXPECT_NE(outcome, PipeBoard::kNothing);
    EXPECT_EQ(Has(kMoreItems), 0);
    int pipe = outcome <= PipeBoard::kPipe3 ? outcome : 0;
    if (pipe > 0 && jokers > 0) {
      EXPECT_EQ(laid(*PipesNow(), pipe), laid(*before, pipe)) << "the player can still choose a pipe";
      const int other = spin % 2 == 0 ? pipe : pipe % PipeBoard::kPipes + 1;
      Say(PIPE_GAME_CHANGE_COLOR, Req_PipeSetColor{.originColor = pipe, .setColor = other});
      EXPECT_EQ(Has(kJoker), jokers - (other == pipe ? 0 : kMulti));
      EXPECT_EQ(*turn->keyType, 0);
      due.coins += *color->keySellCoin;
      EXPECT_EQ(Balance(), due);
      pipe = other;
    }
    const auto after = PipesNow();
    bool isWhole = false;
    for (int each = 1; each <= PipeBoard::kPipes; ++each) {
      const int all = PipeBoard::JointsOf(level, each);
      EXPECT_EQ(laid(*after, each), std::min(all, laid(*before, each) + (each == pipe ? times : 0)));
      isWhole |= laid(*after, each) == all;
    }
    if (outcome == PipeBoard::kChest) ++chests;
    ASSERT_EQ(after->pipeBoxData.size(), std::size_t(std::min(chests, 4)));
    if (outcome == PipeBoard::kChest && chests <= 4) {
      EXPECT_EQ(*after->pipeBoxData.back()->boxType, *turn->chestType);
      EXPECT_EQ(*after->pipeBoxData.back()->boxMul, times);
    }
    // A level pays nothing before its end.
    due = Balance();
    if (isWhole) due.coins += *after->lvReward[std::size_t(level) - 1]->coinReward;
    Say(PIPE_COLLECT_REWARD, Req_PipeCollectReward{.colType = 1, .colLv = level});
    EXPECT_EQ(Balance(), due);
    level += isWhole;
    EXPECT_EQ(*PipesNow()->curLv, std::min(level, PipeBoard::kLevels));
    if (HasFailure()) return;
  }
  EXPECT_EQ(outcomes.size(), 8U) << "all outcomes have come";
  const std::int64_t last = *PipesNow()->lvReward.back()->coinReward;
  Purse due = Balance();
  due.coins += last;
  // The game may request a prize again. The reply repeats the prize, but nothing is paid twice.
  const LastSaid<Rsp_PipeCollectReward> paid(PIPE_COLLECT_REWARD);
  for (const int type : {1, 2, 1}) {
    Say(PIPE_COLLECT_REWARD, Req_PipeCollectReward{.colType = type, .colLv = PipeBoard::kLevels});
    EXPECT_EQ(*paid->reward->coin, last);
    EXPECT_EQ(Balance(), due);
  }
  ExpectTheNextGame();
}

// A player who merges whatever fits, delivers what is ready, and sells something when the board is full.
struct MergePlayer : ChallengeGateway {
  MergePlayer() { Begin(kMerge, kMulti); }
  static constexpr int kMulti = 2;
  enum Collect { kOrder = 1, kThing, kBubble, kLevel, kSell, kUndo, kFinal };
  // An item's family is its ID, divided by kFamily. When the player presses an item of family kCoins or higher, it pays
  // a reward.
  static constexpr int kFamily = 100, kCoins = 6;

  MergeGame& Board() { return *(board = Game().mergeGame); }
  bool IsLocked(int cell) const { return std::ranges::count(board->wheel->lockPos, cell) > 0; }
  bool IsBubble(int cell) const {
    return std::ranges::any_of(board->wheel->allBubble, [cell](const auto& each) { return each->pos == cell; });
  }
  bool IsFree(int cell) const {
    return board->wheel->pos[std::size_t(cell)] != 0 && !IsLocked(cell) && !IsBubble(cell);
  }
  int At(int cell) const { return board->wheel->pos[std::size_t(cell)]; }
  std::vector<std::int32_t> CellsFor(const TMergeTarget& order) const {
    std::vector<std::int32_t> cells;
    for (const auto& wanted : order.toolANum)
      for (int cell = 0; cell < MergeBoard::kCells; ++cell)
        if (IsFree(cell) && At(cell) == wanted->goodsId && std::ranges::count(cells, cell) == 0) {
          cells.push_back(cell);
          break;
        }
    return cells;
  }
  bool Deliver() {
    for (const auto& order : Board().target) {
      const auto cells = CellsFor(*order);
      if (order->complete == 1 || cells.size() != order->toolANum.size()) continue;
      Purse due = Balance();
      due.coins += *order->reward;
      Say(MERGE_COLLECT, Req_MergeCollect{.type = kOrder, .targetId = order->id, .posId = cells});
      EXPECT_EQ(Balance(), due);
      Board();
      for (const int cell : cells) EXPECT_EQ(At(cell), 0);
      return true;
    }
    return false;
  }
  bool Merge() {
    Board();
    for (int from = 0; from < MergeBoard::kCells; ++from)
      for (int to = 0; to < MergeBoard::kCells; ++to) {
        const int id = At(from);
        if (from == to || id / kFamily >= kCoins || !IsFree(from) || IsBubble(to) || At(to) != id || id % kFamily > 6)
          continue;
        const auto wheel = msg::Clone(*board->wheel);
        wheel->pos[std::size_t(from)] = 0;
        wheel->pos[std::size_t(to)] = id + 1;
        Say(MERGE_MOVE_NEW, Req_MoveToolNew{.type = 1, .data = msg::Serialize(MoveTool1{.wheels = wheel})});
        Board();
        EXPECT_EQ(At(to), id + 1);
        EXPECT_FALSE(IsLocked(to));
        return true;
      }
    return false;
  }
  bool Spawn() {
    Purse due = Balance();
    std::set<int> wanted;
    for (const auto& order : Board().target)
      if (order->complete != 1)
        for (const auto& each : order->toolANum) wanted.insert(each->goodsId / kFamily);
    const std::vector<std::int32_t> before = board->wheel->pos;
    const auto room = std::ranges::count(before, 0);
    Say(PUT_MOVE_DEGRADE_TOOL, Req_MoveTool{.type = 1});
    const bool isNew = std::ranges::count(Board().wheel->pos, 0) < room;
    if (isNew) due.tokens -= kMulti;
    for (int cell = 0; cell < MergeBoard::kCells; ++cell)
      if (At(cell) != before[std::size_t(cell)]) EXPECT_TRUE(wanted.contains(At(cell) / kFamily));
    EXPECT_EQ(Balance(), due);
    return isNew;
  }
  // Sells the smallest item. If an item is locked in a bubble, buys that item instead, so that it can be merged.
  void MakeRoom() {
    Purse due = Balance();
    if (!board->wheel->allBubble.empty()) {
      const Bubble& bubble = *board->wheel->allBubble.front();
      due.diamonds -= *bubble.price;
      Say(MERGE_COLLECT, Req_MergeCollect{.type = kBubble, .extPos = bubble.pos});
      EXPECT_EQ(Balance(), due);
      return;
    }
    int smallest = -1;
    for (int cell = 0; cell < MergeBoard::kCells; ++cell)
      if (IsFree(cell) && (smallest < 0 || At(cell) % kFamily < At(smallest) % kFamily)) smallest = cell;
    ASSERT_GE(smallest, 0);
    const auto priceOf = [this](int id) {
      const auto price = std::ranges::find(board->itemPrice, id, [](const auto& each) { return *each->itemID; });
      return *(*price)->cash;
    };
    due.coins += priceOf(At(smallest));
    if (At(smallest) / kFamily < kCoins) Say(MERGE_COLLECT, Req_MergeCollect{.type = kSell, .changePos = smallest});
    Say(MERGE_COLLECT, Req_MergeCollect{.type = kThing, .sellPos = smallest});
    EXPECT_EQ(Balance(), due);
  }
  msg::Sub<MergeGame> board;
};

TEST_F(MergePlayer, EachLevelOfTheMergeBoardPaysWhatItSays) {
  const LastSaid<Rsp_MergeReward> paid(MERGE_COLLECT);
  goods.Add(ServerPlayer(), kToken, 100'000);
  for (int level = 1; level <= MergeBoard::kLevels; ++level) {
    SCOPED_TRACE(level);
    EXPECT_EQ(*Board().lv, level);
    // An order must pay at least as much as the earlier orders that need fewer items.
    std::vector<std::pair<int, std::int64_t>> orders;
    for (const auto& order : board->target) {
      int pieces = 0;
      for (const auto& wanted : order->toolANum) pieces += 1 << (wanted->goodsId % kFamily - 1);
      for (const auto& [less, reward] : orders)
        if (less <= pieces) EXPECT_LE(reward, *order->reward);
      orders.emplace_back(pieces, *order->reward);
    }
    // Locked items can't be moved. Their sale can be taken back, and doesn't unlock them.
    const int room = int(std::ranges::find(board->wheel->pos, 0) - board->wheel->pos.begin());
    for (const int cell : std::vector(board->wheel->lockPos)) {
      const auto wheel = msg::Clone(*board->wheel);
      std::swap(wheel->pos[std::size_t(cell)], wheel->pos[std::size_t(room)]);
      const auto before = board->wheel->pos;
      Say(MERGE_MOVE_NEW, Req_MoveToolNew{.type = 1, .data = msg::Serialize(MoveTool1{.wheels = wheel})});
      EXPECT_EQ(Board().wheel->pos, before);
      Say(MERGE_COLLECT, Req_MergeCollect{.type = kSell, .changePos = cell});
      EXPECT_EQ(Board().wheel->pos[std::size_t(cell)] / 100, MergeBoard::kCoins);
      Say(MERGE_COLLECT, Req_MergeCollect{.type = kUndo, .revokePos = cell});
      EXPECT_EQ(Board().wheel->pos, before);
      EXPECT_TRUE(IsLocked(cell));
    }
    for (int step = 0; !MergeTable::AllDelivered(Board()); ++step) {
      ASSERT_LT(step, 1'500);
      // Requests the level's prize too early, which must neither pay nor end the level.
      Say(MERGE_COLLECT, Req_MergeCollect{.type = kLevel, .lvReward = level});
      if (!Deliver() && !Merge() && !Spawn()) MakeRoom();
      ASSERT_FALSE(HasFailure()) << step;
    }
    Purse due = Balance();
    due.coins += kMulti * board->levelReward[std::size_t(level) - 1]->rewardInfo->coin;
    const bool hasStamps = bool(board->levelReward[std::size_t(level) - 1]->rewardInfo->stamp);
    Say(MERGE_COLLECT, Req_MergeCollect{.type = kLevel, .lvReward = level});
    EXPECT_EQ(Balance(), due);
    EXPECT_EQ(bool(paid->stamp), hasStamps);
  }
  const RewardInfo& base = *Board().levelReward.back()->rewardInfo;
  const std::int64_t coins = kMulti * base.coin, diamonds = kMulti * base.gold;
  const Purse now = Balance();
  for (int time = 0; time < 2; ++time) {  // the game requests the prize again if the player has left before seeing it
    Say(MERGE_COLLECT, Req_MergeCollect{.type = kFinal});
    EXPECT_EQ(*paid->coin, coins);
    EXPECT_EQ(Balance(), (Purse{now.coins + coins, now.diamonds + diamonds, now.tokens}));
  }
  ExpectTheNextGame();
}

// After a reconnect, the game reports everything since the disconnect with one board.
TEST(MergeTable, AcceptsBoardsThatMovesAndMergesLeadTo) {
  using Items = std::vector<int>;  // the first cells of the first area; negative: locked
  struct Case {
    Items before, after;
    std::optional<int> best;
  };
  const Case kCases[] = {
      {{101, 101, 201, 201}, {0, 102, 0, 202}, 2},
      {{101, 101, 101, 101}, {0, 0, 0, 103}, 3},
      {{101, 102, 0}, {102, 0, 101}, 0},
      {{-101, 101, 102}, {102, 102, 0}, 2},
      {{801, 102, 102, 102}, {0, 104, 0, 0}, 4},  // with a joker
      {{-101, 0}, {0, 101}, {}},                  // a locked item has moved
      {{-101, -101}, {0, 102}, {}},               // two locked items were merged
      {{101, 102}, {0, 103}, {}},
      {{101, 101, 101}, {102, 0, 0}, {}},  // an item has disappeared
      {{101, 0}, {101, 101}, {}},
  };
  MergeTable table(1);
  for (const Case& each : kCases) {
    SCOPED_TRACE(testing::PrintToString(each.before) + " to " + testing::PrintToString(each.after));
    MergeGame game = table.New(1);
    const std::vector<int> cells = MergeBoard::CellsOf(0);
    const auto told = msg::Clone(*game.wheel);
    for (std::size_t i = 0; i < each.before.size(); ++i) {
      game.wheel->pos[std::size_t(cells[i])] = std::abs(each.before[i]);
      if (each.before[i] < 0) game.wheel->lockPos.push_back(cells[i]);
      told->pos[std::size_t(cells[i])] = each.after[i];
    }
    const std::vector<std::int32_t> before = game.wheel->pos;
    EXPECT_EQ(table.Move(game, *told), each.best);
    EXPECT_EQ(game.wheel->pos, each.best ? told->pos : before);
  }
}

TEST(MergeTable, AcceptsAMoveMadeBeforeTheLastBubbleWasSeen) {
  MergeTable table(1);
  MergeGame game = table.New(1);
  const auto one = std::size_t(MergeBoard::CellsOf(0)[0]), other = std::size_t(MergeBoard::CellsOf(0)[1]);
  game.wheel->pos[one] = game.wheel->pos[other] = 101;
  const auto told = msg::Clone(*game.wheel);
  told->pos[one] = 0, told->pos[other] = 102;
  const auto bubble = table.Blow(game, 103, 0);
  EXPECT_EQ(table.Move(game, *told), 2);
  EXPECT_TRUE(table.BubbleAt(game, bubble->pos));
}

// The player wins a chest, and chooses another multiplier before opening the chest. The old multiplier must count.
TEST_F(MergePlayer, AChestPaysByTheMultiplierWithWhichItWasWon) {
  const auto open = [this](std::int32_t multi) {
    Wish("merge level 1\nchallenge chest 1");
    EXPECT_TRUE(Deliver());
    const auto game = msg::Parse<ChallengeGameInfo>(players->LoadValue(ServerPlayer().userID, "challenge game"));
    game->needMulti = 1;
    players->SaveValue(ServerPlayer().userID, "challenge game", msg::Serialize(*game));
    Say(SET_CHALLENGE_MULTI, Req_ChooseMulti{.multi = multi});
    const std::int64_t before = ServerPlayer().coins;
    Say(OPEN_TREASURE_CHEST, Req_OpenTreasureChest{.type = 1, .boxType = 1, .isExt = 0});
    return ServerPlayer().coins - before;
  };
  const std::int64_t pays = open(kMulti);
  EXPECT_GT(pays, 0);
  EXPECT_EQ(open(5 * kMulti), pays);
}

// --- Both games ---

// Without a key, a chest costs the price on screen. A key opens only its own kind of chest.
TEST_F(ChallengeGateway, ChestsOpenForTheirPriceOrTheirKey) {
  const auto put = [this](std::vector<std::int32_t> chests, std::int32_t key) {
    const auto game = msg::Parse<ChallengeGameInfo>(players->LoadValue(ServerPlayer().userID, "challenge game"));
    game->box = std::move(chests);
    game->key = key;
    players->SaveValue(ServerPlayer().userID, "challenge game", msg::Serialize(*game));
  };
  enum { kForDiamonds = 1, kByKey };
  Begin(kMerge);
  std::int64_t last = 0;
  for (const auto& chest : std::vector(Game().boxConfig)) {
    const std::int32_t kind = chest->boxType, other = kind % 3 + 1, price = chest->needGems;
    SCOPED_TRACE(kind);
    struct Try {
      int how, diamonds, key;
      bool opens;
    };
    for (const Try& each : {Try{kForDiamonds, price - 1, 0, false}, Try{kForDiamonds, price, 0, true},
                            Try{kByKey, 0, other, false}, Try{kByKey, 0, kind, true}}) {
      put({other, kind}, each.key);
      ServerPlayer().diamonds = each.diamonds;
      const std::int64_t before = ServerPlayer().coins;
      Say(OPEN_TREASURE_CHEST, Req_OpenTreasureChest{.type = each.how, .boxType = kind, .isExt = 0});
      using Kinds = std::vector<std::int32_t>;
      EXPECT_EQ(Game().box, each.opens ? Kinds{other} : (Kinds{other, kind}));
      EXPECT_EQ(ServerPlayer().diamonds, each.diamonds - (each.opens && each.how == kForDiamonds ? price : 0));
      if (each.opens) {
        EXPECT_GT(ServerPlayer().coins - before, last) << "a better chest pays more";
        EXPECT_EQ(*Game().key, 0);
      } else {
        EXPECT_EQ(ServerPlayer().coins, before);
      }
    }
    put({kind}, 0);
    ServerPlayer().diamonds = price;
    const std::int64_t before = ServerPlayer().coins;
    Say(OPEN_TREASURE_CHEST, Req_OpenTreasureChest{.type = kForDiamonds, .boxType = kind, .isExt = 0});
    last = ServerPlayer().coins - before;
  }
}

TEST_F(ChallengeGateway, TokensAndBoostsAreSoldAsTheyAreOffered) {
  const auto offers = msg::Clone(Game());
  for (const auto& offer : offers->purGems)
    for (const int missing : {1, 0}) {
      ServerPlayer().diamonds = offer->gemsNum - missing;
      Purse due = Balance();
      if (missing == 0) due = {due.coins, 0, due.tokens + offer->propNum};
      Say(EXCHANGE_PROP_GEMS, Req_ExchangeProp{.gemsNum = *offer->gemsNum});
      EXPECT_EQ(Balance(), due);
    }
  EXPECT_EQ(offers->buffInfo.size(), 9U);
  for (const auto& pack : offers->buffInfo) {
    const Purse before = Balance();
    const int boosts = Has(pack->buffID);
    EXPECT_TRUE(store.Paid(ServerPlayer().userID, pack->itemID));
    EXPECT_EQ(Has(pack->buffID), boosts + pack->buffNum);
    EXPECT_EQ(Has(kToken), before.tokens + pack->propNum);
    EXPECT_GE(ServerPlayer().coins, before.coins + pack->coin);
  }
}

// The game promises: "All the rewards you get will be multiplied by 5, including the Final Prize, Level Prize, Treasure
// Chest rewards, etc."
TEST_F(ChallengeGateway, AHigherPriceMultipliesAllRewards) {
  const LastSaid<Rsp_ChallengeMulti> offer(GET_CHALLENGE_MULTI);
  const auto rewards = [this](std::int32_t game, std::int32_t multi) {
    Begin(game, multi);
    std::vector<std::int64_t> coins;
    const auto now = msg::Clone(Game());
    if (game == kPipes) {
      const auto pipes = msg::Parse<PipeGame>(*now->gameMsg);
      for (const auto& level : pipes->lvReward) coins.push_back(*level->coinReward);
      for (const auto& level : pipes->lvReward)
        for (const auto& stamps : level->cfg) coins.push_back(*stamps->num);
    } else {
      for (const auto& level : now->mergeGame->levelReward) {
        const RewardInfo prize = MergeTable::PrizeOf(*level, multi);
        coins.push_back(*prize.coin);
        if (prize.stamp) coins.push_back(*prize.stamp->num);
      }
      for (const auto& order : now->mergeGame->target) coins.push_back(*order->reward);
      for (const auto& item : now->mergeGame->itemPrice) coins.push_back(*item->cash);
    }
    return coins;
  };
  // Marks the guide as seen. Otherwise, the first game would start without the choice of a multiplier.
  ServerPlayer().pbStatus = 0;
  for (const std::int32_t game : {kMerge, kPipes}) {
    Wish("challenge game " + std::to_string(game));
    Say(GET_CHALLENGE_MULTI, Req_ChallengeMulti());
    const auto once = rewards(game, 1);
    EXPECT_EQ(std::ranges::count(once, *offer->finalReward), 1);
    for (const std::int32_t multi : offer->multi) {
      auto expected = once;
      for (std::int64_t& coins : expected) coins *= multi;
      EXPECT_EQ(rewards(game, multi), expected) << game << " " << multi;
    }
  }
}

// A full meter pays tokens. The player's item kMoreTokens adds some more.
TEST_F(ChallengeGateway, SixteenSpinsFillTheMeter) {
  constexpr int kSpins = 16, kTokens = 12;
  const LastSaid<Rsp_NotifySpinChallenge> meter(NOTIFY_SPIN_CHALLENGE);
  ServerPlayer().coins = 100'000'000;
  SitDown();
  const struct {
    std::int32_t game, multi, more;
  } cases[] = {{kMerge, 1, 1}, {kMerge, 3, 3}, {kPipes, 1, kTokens}};
  for (const auto& [game, multi, more] : cases)
    for (const bool isBoosted : {false, true}) {
      Begin(game, multi);
      if (isBoosted) goods.Add(ServerPlayer(), kMoreTokens, 1);
      const int before = Has(kToken);
      for (int spin = 1; spin <= kSpins; ++spin) {
        EXPECT_EQ(Has(kToken), before);
        Want("nothing");
        Spin(30'000);
        EXPECT_EQ(*meter->speed, double(spin) / kSpins);
      }
      EXPECT_EQ(Has(kToken), before + kTokens + (isBoosted ? more : 0));
      EXPECT_EQ(*meter->toolNum, Has(kToken));
      EXPECT_EQ(Has(kMoreTokens), 0);
    }
}

// The first five players rise by a tier, and players below place 15 fall. The prize is that of the old tier.
TEST_F(ChallengeGateway, ThePeriodsEndPaysThePlaceAndChangesTheTier) {
  const LastSaid<Rsp_GetRankList> list(GET_RANK_LIST);
  const LastSaid<Rsp_CollectRankReward> paid(COLLECT_RANK_REWARD);
  int tier = told->info->userRankDataInfo->challengeRankDan;
  std::set<int> tiers;
  for (const int tokens : {1'000, 290, 1'000, 240, 170, 1'000, 1'000, 1'000, 1'000, 30, 5, 5, 5, 5, 5, 5}) {
    Wish(FormatText("challenge pass {0}\nchallenge ends 5", tokens));
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = kRank});
    int place = 0;
    for (std::size_t i = 0; i < list->rankInfoList.size(); ++i) {
      EXPECT_EQ(*list->rankInfoList[i]->rank, int(i) + 1);
      if (i > 0) EXPECT_LE(*list->rankInfoList[i]->score, *list->rankInfoList[i - 1]->score);
      if (list->rankInfoList[i]->userID == ServerPlayer().userID) place = int(i) + 1;
    }
    SCOPED_TRACE(FormatText("place {0} in tier {1}", place, tier));
    ASSERT_GT(place, 0);
    EXPECT_EQ(*list->userRankInfo->score, tokens);
    Purse due = Balance();
    const auto& prizes =
        told->cfg->rankChallengeCfg->pointsReward.at(std::size_t(tier) - 1)->dayReward.back()->pointReward;
    if (std::size_t(place) <= prizes.size())
      for (const auto& prize : prizes[std::size_t(place) - 1]->goods) due.Add(*prize);
    tier = std::clamp(tier + (place <= 5) - (place > 15), 1, 5);
    tiers.insert(tier);
    now += 6;
    LookAgain();
    EXPECT_EQ(*told->info->userRankDataInfo->challengeRankDan, tier);
    for (int time = 0; time < 2; ++time) {
      Say(COLLECT_RANK_REWARD, Req_CollectRankReward{.rankType = kRank});
      EXPECT_EQ(Balance(), due);
    }
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = kRank});
    EXPECT_FALSE(list->userRankInfo && list->userRankInfo->userID == ServerPlayer().userID)
        << "the next period has just begun";
  }
  EXPECT_EQ(tiers.size(), 5U);
}

TEST_F(ChallengeGateway, TheRankingCountsTheDaysOfItsWeek) {
  const std::pair<int, int> cases[] = {
      {7 * kDaySeconds, 1}, {6 * kDaySeconds + 10, 1}, {6 * kDaySeconds - 10, 2}, {10, 7}};
  for (const auto& [left, day] : cases) {
    Wish("challenge ends " + std::to_string(left));
    LookAgain();
    EXPECT_EQ(*told->info->userRankDataInfo->challengeRankDay, day) << left;
  }
}

// On the last day, the page says that the ranking is over for players who aren't in it.
TEST_F(ChallengeGateway, NobodyEntersTheRankingOnTheLastDay) {
  const LastSaid<Rsp_GetRankList> list(GET_RANK_LIST);
  for (const std::int64_t left : {kDaySeconds - 10, kDaySeconds + 10}) {
    Begin(kMerge);
    Wish("challenge ends " + std::to_string(left));
    Say(PUT_MOVE_DEGRADE_TOOL, Req_MoveTool{.type = 1});
    Say(GET_RANK_LIST, Req_GetRankList{.rankType = kRank});
    EXPECT_EQ(list->userRankInfo.has(), left > kDaySeconds);
    now += 8 * kDaySeconds;
    LookAgain();
  }
}

// Just after a period has ended, the player's clock goes back by eight hours. The next period must still last a week.
TEST_F(ChallengeGateway, APeriodLastsAWeekEvenIfTheTimeZoneChanges) {
  const auto end = [this] { return *told->cfg->challengePassInfo->cfg->endTime; };
  now = 1'768'176'000;  // 2026-01-12; a fixed date, so that each run is the same
  LookAgain();
  now = end() + 60;
  setenv("TZ", "PST8", 1);
  tzset();
  LookAgain();
  unsetenv("TZ");
  tzset();
  EXPECT_GT(end() - now, 6 * kDaySeconds);
}

// Prizes and chests that the player hasn't collected when the challenge ends. They must come by mail.
struct LeftOfChallenge : ChallengeGateway {
  std::int64_t Left() {
    now += 14 * kDaySeconds;
    LookAgain();
    const auto mail = Mailbox(host).Of(ServerPlayer())->mail.back();
    return mail->title == "Challenge" ? *mail->packages.front()->num : 0;
  }
};

TEST_F(LeftOfChallenge, AnUnclaimedPrizeComesByMail) {
  Wish("merge level 7");
  const std::int64_t merged = *Game().mergeGame->levelReward.back()->rewardInfo->coin;
  EXPECT_EQ(Left(), merged);
  for (const auto& [level, boosts] : {std::pair(3, 0), {8, 0}, {3, 1}}) {
    Wish(FormatText("pipe level {0}\ntokens 5\nboosts {1}\npipe turn 1", level, boosts));
    const auto rewards = PipesNow()->lvReward;
    Say(PIPE_GAME_START_TURN, Req_PipeStartTurn());
    EXPECT_EQ(Left(), rewards[std::size_t(level) - 1]->coinReward + (level == 8 ? *rewards.back()->coinReward : 0));
  }
  Wish("pipe key 1\ntokens 5\nboosts 1\npipe turn 3");
  const std::int64_t spin = PipesNow()->lvReward.front()->coinReward;
  Say(PIPE_GAME_START_TURN, Req_PipeStartTurn());
  EXPECT_EQ(Left(), spin) << "for the key";
}

TEST_F(LeftOfChallenge, AnUnopenedChestOfThePipesPaysTheSameByMail) {
  constexpr int kKind = 2, kTimes = 3, kForDiamonds = 1;
  Wish("pipe level 1");
  const auto game = msg::Parse<ChallengeGameInfo>(players->LoadValue(ServerPlayer().userID, "challenge game"));
  const auto pipes = msg::Parse<PipeGame>(*game->gameMsg);
  for (int i = 0; i < 2; ++i) pipes->pipeBoxData.push_back(PipeBoxData{.boxType = kKind, .boxMul = kTimes});
  game->gameMsg = msg::Serialize(*pipes);
  players->SaveValue(ServerPlayer().userID, "challenge game", msg::Serialize(*game));
  const Purse before = Balance();
  Say(OPEN_PIPE_GAME_BOX, Req_OpenPipeBox{.type = kForDiamonds, .boxType = kKind, .boxMul = kTimes});
  EXPECT_EQ(before.diamonds - Balance().diamonds, kTimes * Game().boxConfig[kKind - 1]->needGems);
  EXPECT_EQ(PipesNow()->pipeBoxData.size(), 1U);
  const std::int64_t opened = Balance().coins - before.coins;
  EXPECT_GT(opened, 0);
  EXPECT_EQ(Left(), opened);
}

}  // namespace
