// Two hunts. Players who join pay more for each spin, and collect points:
//   - world hunt: points buy cards, and a full book of cards brings free games
//   - extra bet: points buy spins of a small slot machine

#include <numeric>

#include "gateway/features/calendar.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/goods_lists.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/rng.h"
#include "gateway/play/slot_machine.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/hunts.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/notices.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/Rank.msg.h"
#include "protocol/Theme1070.msg.h"
#include "protocol/ThemeCommon/free_game.msg.h"
#include "protocol/ThemeCommon/spins.msg.h"
#include "protocol/command_ids.h"
#include "rules/bits.h"
#include "rules/extra_stake.h"
#include "rules/fortune_lines.h"

using namespace PlatEvent;

namespace {

// Names of saved numbers:
//   kJoinedNote: the hunts in which the player takes part, with one bit for each
//   kPointsNote: the player's points in the extra bet's ranking
//   kSeasonNote: the end of the ranking's week
constexpr const char *kJoinedNote = "hunts", *kPointsNote = "extra bet points", *kSeasonNote = "extra bet season";
enum Hunt : std::int32_t { kWorldHunt = 1, kExtraBet = 2 };
constexpr std::int32_t kHunts[] = {kWorldHunt, kExtraBet};

constexpr std::int32_t kUnlockLevel = 5, kTool = 18;
constexpr std::int32_t kWorldPercent = 5, kExtraPercent = 25, kCost = 100;
// An average player gets the cards of the world hunt after some 66 spins.
constexpr std::int32_t kWorldCost = 930;
// From each of these bets on, a spin brings kMorePoints more points. The numbers are positions in the machine's list of
// bets.
constexpr std::int32_t kMoreFrom[] = {1, 2, 3}, kMorePoints = 2;
constexpr std::int32_t kBookCount = 4, kCards = 7, kDoubles = 5, kFreeSpins = 8, kMoreSpins = 2;
constexpr std::array<std::int32_t, 8> kStars = {1, 1, 2, 2, 3, 3, 4, 5};  // stars of the eight cards in a book
constexpr std::int32_t kLuckPrice = 5;                                    // diamonds for one more card
constexpr std::int32_t kMachine = 1070;  // the machine of the free games that a full book brings
constexpr std::int32_t kRank = 105, kSpinPoints = 10, kBossPoints[] = {10, 20, 30};
struct WeekPrize {
  std::int32_t rank;  // the last place that wins these coins
  std::int64_t coins;
};
constexpr WeekPrize kWeekPrizes[] = {{1, 3'000'000}, {2, 2'000'000}, {3, 1'000'000}, {10, 300'000}};
constexpr std::int64_t kFirstOther = 900'000;  // ID of the first invented player
constexpr std::int32_t kFirstPicture = 10;
constexpr const char* kNames[] = {"Alma", "Bruno", "Cleo", "Dario", "Edith", "Felix", "Greta", "Hugo", "Iris"};

class HuntMaster : public FeaturePart {
 public:
  explicit HuntMaster(const FeatureHost& host)
      : FeaturePart(host), mailbox_(host), worth_(host, "extra bet worth"), rng_(host.seed) {
    host.tables.OnStake({.adds = [this](GatewayClient& client, std::int64_t bet) {
      return ExtraStakeOf(*host_.players.Of(client), bet);
    }});
    OnStake(&HuntMaster::Collect);
    OnSpin(&HuntMaster::FollowFreeGames);
    for (const std::int32_t command : {GET_PLAT_INFO, GET_RANK_LIST})
      Before(command, [this](const Player& player) { Settle(player); });
    TellAtLogin(&HuntMaster::LoginData);
    Answer(GET_RANK_LIST, kRank, &HuntMaster::TellRanking);
    Answer(CHANGE_HUNT_SWITCH, &HuntMaster::Switch);
    Answer(GET_USER_HUNT_INFO, &HuntMaster::TellStanding);
    Answer(CHECK_OPEN_HUNT_LUCK, &HuntMaster::OfferLuck);
    Answer(OPEN_HUNT_TREASURE, &HuntMaster::OpenTreasure);
    Answer(RISING_FORTUNE_SPIN, &HuntMaster::SpinFortune);
    Answer(COLLECT_RISING_SPIN, &HuntMaster::CollectFortune);
    Answer(GET_BROADCAST_LIST, &HuntMaster::SendWinNotices);
    OnWish("hunt points", [this](Player& player, const Wish& wish) { wished_[player.userID].points = wish.Number(); });
    OnWish("full book", [this](Player& player, const Wish& wish) { FillBook(player, BookOf(wish)); });
    OnWish("hunt games", [this](Player& player, const Wish& wish) {
      const std::int64_t bet = std::max<std::int64_t>(Books(player).avgBet, 10'000);
      host_.tables.Give(player.userID, kMachine, BookOf(wish), std::int32_t(wish.Number(1, kFreeSpins)), bet);
    });
    // Test events call the extra bet "boss". "boss week 500" ends a week of its ranking, at 500 points.
    OnWish("boss week", [this](Player& player, const Wish& wish) {
      host_.players.SaveValue(player.userID, kPointsNote, std::to_string(wish.Number()));
      host_.players.SaveValue(player.userID, kSeasonNote, "1");
    });
    OnWish("boss",
           [this](Player& player, const Wish& wish) { wished_[player.userID].symbol = std::int32_t(wish.Number()); });
    OnWish("boss lost", [this](Player& player, const Wish&) { wished_[player.userID].isLost = true; });
  }

 private:
  // --- Saved data ---
  std::int64_t Number(const Player& player, const char* note) { return host_.players.Number(player.userID, note); }
  bool TakesPart(const Player& player, std::int32_t hunt) {
    return player.level >= kUnlockLevel && HasBit(Number(player, kJoinedNote), hunt);
  }

  TreaSureHuntInfo Books(const Player& player) {
    msg::Sub<TreaSureHuntInfo> saved = books_.Known(player);
    if (!saved) {
      // In older versions, a spin cost four times as much for the same points.
      saved = oldBooks_.Of(player);
      saved->treaPoint = saved->treaPoint * 4;
    }
    TreaSureHuntInfo books = std::move(*saved);
    while (books.codexInfo.size() < kBookCount) books.codexInfo.push_back(TreaCodexInfo{.process = 0, .extraSpin = 0});
    books.treaPoint = *books.treaPoint, books.avgBet = *books.avgBet, books.awardIndex = Award(player);
    return books;
  }
  // A full book of cards wins free games. While they run, returns the book's number; otherwise -1.
  std::int32_t Award(const Player& player) {
    const Seat* const seat = host_.tables.Prize(player.userID, kMachine);
    return seat && seat->IsAmidFreeGame() ? *OwnMessage<Slot2::TTreaHuntFreeGame>(seat->last->freeGame).awardIndex : -1;
  }
  RisingFortuneInfo Fortune(const Player& player) {
    RisingFortuneInfo fortune = std::move(*fortune_.Of(player));
    fortune.sLevel = *fortune.sLevel, fortune.pt = *fortune.pt, fortune.spinCost = kCost, fortune.showRank = 1;
    if (fortune.lineCoin.empty() || (fortune.pt < kCost && !fortune.result)) SetPrizes(player, fortune);
    return fortune;
  }
  // Sets the prizes of the small slot by the player's average bet.
  static void SetPrizes(const Player& player, RisingFortuneInfo& fortune) {
    const std::int64_t bet = fortune.bet > 0 ? *fortune.bet : player.proposedBet;
    fortune.lineCoin.clear();
    for (const std::int64_t tenths : FortuneLines::kPays) fortune.lineCoin.push_back(bet * tenths / 10);
  }

  std::int64_t SeasonEnd(std::int32_t hunt) const {
    using namespace Calendar;
    constexpr std::int64_t kDays = 28;  // length of the world hunt's season
    const std::int64_t now = host_.gateway.nowMillis();
    return hunt == kWorldHunt ? EndOfSeason(now, kDays) : BeginOfWeek(WeekAt(now, kMonday) + 1, kMonday);
  }
  UserHuntInfo Standing(const Player& player) {
    UserHuntInfo standing;
    for (const std::int32_t hunt : kHunts)
      standing.huntInfos.push_back(
          HuntInfo{.info = hunt == kWorldHunt ? msg::Serialize(Books(player)) : msg::Serialize(Fortune(player)),
                   .huntID = hunt,
                   .open = HasBit(Number(player, kJoinedNote), hunt),
                   .endTime = SeasonEnd(hunt),
                   .unlockLv = kUnlockLevel,
                   .onSt = 1});
    return standing;
  }

  void TellStanding(GatewayClient& client, Player& player, const Req_GetUserHuntInfo&) {
    client.Send(Lobby(GET_USER_HUNT_INFO), Rsp_GetUserHuntInfo{.userHuntInfo = Standing(player)});
  }
  Rsp_GetPlatInfo LoginData(const Player& player) {
    openings_[player.userID] = 0;
    TreasureHuntCfg books{.betIncr = kWorldPercent, .openCost = kWorldCost};
    books.showGear.assign(std::begin(kMoreFrom), std::end(kMoreFrom));
    for (std::int32_t book = 0; book < kBookCount; ++book) {
      TreaCodexCfg codex{.process = kDoubles, .freeSpin = kFreeSpins, .extraSpin = kMoreSpins};
      for (std::int32_t card = 0; card < std::ssize(kStars); ++card)
        codex.cards.push_back(CodexCard{.cardID = book * 10 + card, .star = kStars[std::size_t(card)]});
      books.codex.push_back(std::move(codex));
    }
    RisingFortuneCfg fortune{.betIncr = kExtraPercent};
    fortune.bossAdd.assign(std::begin(kBossPoints), std::end(kBossPoints));
    for (const WeekPrize& award : kWeekPrizes) {
      RankAwardCfg row{.rank = award.rank};
      row.goods.push_back(GoodsLists::Coins(award.coins * worth_.Of(player)));
      fortune.awardCfg.push_back(std::move(row));
    }
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{};
    told.cfg->huntCfg = HuntCfg{.treaCfg = std::move(books), .risiCfg = std::move(fortune)};
    told.cfg->roadCfg.push_back(UserNoviceRoadCfg{.pluginID = kTool, .needLv = kUnlockLevel});
    told.info = UserCommonInfo();
    told.info->userIndepInfo = UserIndepInfo{.risingAb = 1};
    told.info->userHuntInfo = Standing(player);
    return told;
  }

  // --- Spins ---

  void Switch(GatewayClient& client, Player& player, const Req_ChangeHuntSwitch& request) {
    if (std::ranges::count(kHunts, *request.huntID) == 0) return;
    const std::int64_t bit = std::int64_t(1) << *request.huntID, open = Number(player, kJoinedNote) & ~bit;
    host_.players.SaveValue(player.userID, kJoinedNote, std::to_string(request.select == 1 ? open | bit : open));
    client.Send(Lobby(CHANGE_HUNT_SWITCH), Rsp_ChangeHuntSwitch{.select = request.select, .huntID = request.huntID});
  }

  std::int64_t ExtraStakeOf(const Player& player, std::int64_t bet) {
    std::int64_t extra = 0;
    if (TakesPart(player, kWorldHunt)) extra += ExtraStake(bet, kWorldPercent);
    if (TakesPart(player, kExtraBet)) extra += ExtraStake(bet, kExtraPercent);
    return extra;
  }

  // Returns the player's average bet, weighted by the points that each bet has brought.
  static std::int64_t AverageBet(std::int64_t before, std::int64_t gathered, std::int64_t bet, std::int64_t points) {
    return before > 0 ? (before * gathered + bet * points) / (gathered + points) : bet;
  }
  // Returns all points that the player has collected, also those already spent on cards.
  static std::int64_t AllPoints(const TreaSureHuntInfo& books) {
    std::int64_t cards = 0;
    for (const auto& book : books.codexInfo) cards += std::ssize(book->cardIDs) + book->process;
    return books.treaPoint + cards * kWorldCost / kCards;
  }

  // Adds a spin's points. The game shows them once the reels have stopped.
  void Collect(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    const std::int64_t wished = std::exchange(wished_[player.userID].points, 0);
    const auto tell = [&](std::int32_t hunt, std::int32_t points, std::int32_t total, std::int64_t mean) {
      Rsp_HuntPtAddNew notice{.huntID = hunt, .totalPt = total, .avgBet = mean};
      notice.addPt = {points};
      client.Send(Lobby(NOTIFY_HUNT_PT_ADD_NEW), notice);
    };
    const auto points = [&] { return std::int32_t(wished > 0 ? wished : 5 + std::int64_t(rng_() % 7)); };
    if (TakesPart(player, kWorldHunt)) {
      TreaSureHuntInfo books = Books(player);
      const auto place = std::ranges::count_if(seat.Bets(), [bet](std::int64_t lower) { return lower < bet; });
      const auto steps = std::ranges::count_if(kMoreFrom, [place](std::int32_t from) { return from <= place; });
      const std::int32_t more = points() + (wished > 0 ? 0 : kMorePoints * std::int32_t(steps));
      books.avgBet = AverageBet(books.avgBet, AllPoints(books), bet, more);
      books.treaPoint += more;
      books_.Keep(player, books);
      tell(kWorldHunt, more, books.treaPoint, books.avgBet);
    }
    if (TakesPart(player, kExtraBet)) {
      RisingFortuneInfo fortune = Fortune(player);
      const std::int32_t more = points();
      const bool wasDue = fortune.pt >= kCost;
      fortune.bet = AverageBet(fortune.bet, fortune.pt, bet, more);
      fortune.pt += more;
      if (!wasDue) SetPrizes(player, fortune);
      fortune_.Keep(player, fortune);
      tell(kExtraBet, more, fortune.pt, fortune.bet);
      if (!wasDue && fortune.pt >= kCost)
        client.Send(Lobby(GET_USER_HUNT_INFO), Rsp_GetUserHuntInfo{.userHuntInfo = Standing(player)});
    }
  }

  // --- Cards ---

  // When the player opens cards for the third time since login, offers one more card for diamonds.
  void OfferLuck(GatewayClient& client, Player& player, const Req_CheckOpenHuntLuck&) {
    constexpr int kOfferedOpening = 3;
    const bool isOffered = ++openings_[player.userID] == kOfferedOpening;
    client.Send(Lobby(CHECK_OPEN_HUNT_LUCK), Rsp_CheckOpenHuntLuck{.extraCost = isOffered ? kLuckPrice : 0});
    if (!isOffered) OpenCards(client, player, false);
  }

  // Draws a card. While the free games of a full book run, draws no card that would fill another book.
  std::int32_t DrawCard(const TreaSureHuntInfo& books) {
    while (true) {
      const std::int32_t card = DrawCard();
      const auto& held = books.codexInfo[std::size_t(card / 10)]->cardIDs;
      if (books.awardIndex < 0 || held.size() + 1 < kStars.size() || std::ranges::count(held, card) != 0) return card;
    }
  }
  static std::int32_t BookOf(const Wish& wish) {
    return std::int32_t(std::clamp<std::int64_t>(wish.Number(), 0, kBookCount - 1));
  }
  // Fills a book except for one card, which is drawn next.
  void FillBook(const Player& player, std::int32_t number) {
    TreaSureHuntInfo books = Books(player);
    auto& held = books.codexInfo[std::size_t(number)]->cardIDs;
    held.clear();
    for (std::int32_t place = 1; place < std::ssize(kStars); ++place) held.push_back(number * 10 + place);
    wished_[player.userID].card = number * 10;
    books_.Keep(player, books);
  }
  std::int32_t DrawCard() {
    constexpr std::int32_t kMaxStars = 5;
    std::array<double, kStars.size()> weights;  // cards with more stars are rarer
    std::ranges::transform(kStars, weights.begin(), [](std::int32_t stars) { return kMaxStars + 2 - stars; });
    const auto book = std::int32_t(rng_() % kBookCount);
    return book * 10 + rng_.Draw(weights);
  }

  void OpenTreasure(GatewayClient& client, Player& player, const Req_OpenHuntTreasure& request) {
    OpenCards(client, player, request.use == 1);
  }
  void OpenCards(GatewayClient& client, Player& player, bool isLucky) {
    TreaSureHuntInfo books = Books(player);
    if (books.treaPoint < kWorldCost) return;
    isLucky = isLucky && player.diamonds >= kLuckPrice;
    if (isLucky) {
      player.diamonds -= kLuckPrice;
      host_.players.Keep(player);
      host_.players.TellAll(client);
    }
    books.treaPoint -= kWorldCost;
    Rsp_OpenHuntTreasure answer;
    for (int i = 0; i < kCards + isLucky; ++i) {
      const std::optional<std::int32_t> wished = std::exchange(wished_[player.userID].card, {});
      const std::int32_t card = wished ? *wished : DrawCard(books);
      TreaCodexInfo& book = *books.codexInfo[std::size_t(card / 10)];
      const bool isNew = std::ranges::count(book.cardIDs, card) == 0;
      (isNew ? answer.cards : answer.repeatCards).push_back(card);
      if (i == kCards) answer.extraCards.push_back(card);
      if (isNew) book.cardIDs.push_back(card);
      if (!isNew) book.process += 1;
      if (book.process >= kDoubles) book.process = 0, book.extraSpin += kMoreSpins;
      if (book.cardIDs.size() < kStars.size()) continue;
      // A full book wins free games, and is emptied.
      host_.tables.Give(player.userID, kMachine, card / 10, kFreeSpins + book.extraSpin, books.avgBet);
      books.awardIndex = card / 10;
      book = TreaCodexInfo{.process = 0, .extraSpin = 0};
    }
    books_.Keep(player, books);
    answer.treaInfo = std::move(books);
    client.Send(Lobby(OPEN_HUNT_TREASURE), answer);
  }

  // --- The small slot ---

  void SpinFortune(GatewayClient& client, Player& player, const Req_RisingFortuneSpin&) {
    RisingFortuneInfo fortune = Fortune(player);
    if (!fortune.result && fortune.pt < fortune.spinCost) return;
    if (!fortune.result) {  // an uncollected result is sent again, instead of drawing a new one
      const std::int32_t lowest = FortuneLines::LowestAt(fortune.sLevel);
      const std::int32_t wished = std::exchange(wished_[player.userID].symbol, 0);
      std::vector<std::int32_t> items(3);
      for (std::int32_t& item : items)
        item = wished >= lowest ? wished : lowest + std::int32_t(rng_() % (FortuneLines::kSymbols - lowest + 1));
      const std::int32_t line = FortuneLines::LineOf(items);
      // From each of these bets on, the game's celebration of the prize is larger.
      constexpr std::int64_t kLargeBets[] = {100'000, 1'000'000, 10'000'000};
      RisingSpinResult result{.lineID = line,
                              .totalWin = fortune.lineCoin[std::size_t(line)],
                              .gear = std::int32_t(std::ranges::count_if(
                                  kLargeBets, [&](std::int64_t from) { return from <= fortune.bet; }))};
      result.itemList = std::move(items);
      fortune.result = std::move(result);
      fortune_.Keep(player, fortune);
    }
    if (!std::exchange(wished_[player.userID].isLost, false))
      client.Send(Lobby(RISING_FORTUNE_SPIN), Rsp_RisingFortuneSpin{.result = fortune.result});
  }

  // Pays a result of the small slot. The reply is sent before the coins, because the game counts up from the old
  // balance.
  void CollectFortune(GatewayClient& client, Player& player, const Req_CollectRisingSpin&) {
    RisingFortuneInfo fortune = Fortune(player);
    if (!fortune.result) return;
    const std::int64_t win = fortune.result->totalWin;
    const std::int32_t line = fortune.result->lineID;
    const bool isBoss = line >= FortuneLines::kFirstBoss;
    const std::int32_t points = kSpinPoints + (isBoss ? kBossPoints[line - FortuneLines::kFirstBoss] : 0);
    fortune.sLevel = FortuneLines::LevelAfter(fortune.sLevel, line);
    fortune.pt -= fortune.spinCost;
    fortune.result = nullptr;
    fortune_.Keep(player, fortune);
    if (isBoss) ownWin_.Keep(player, WinBroadMsgInfo{.win = win, .winType = kExtraBet});
    host_.players.SaveValue(player.userID, kPointsNote, std::to_string(Number(player, kPointsNote) + points));
    client.Send(Lobby(COLLECT_RISING_SPIN), Rsp_CollectRisingSpin{.risiInfo = std::move(fortune), .totalWin = win});
    host_.players.Pay(client, win, Players::BalanceReason::ShownLater);
  }

  // Saves the win of the hunt's free games so far. A banner shows it later.
  void FollowFreeGames(GatewayClient&, Player& player, const SlotMachine& machine, const Slot2::Rsp_Spin& spin) {
    if (machine.gameType != kMachine || !spin.freeGame || spin.freeGame->fgWin <= 0) return;
    const std::int64_t win = spin.freeGame->fgWin;
    ownWin_.Keep(player, WinBroadMsgInfo{.win = win, .mult = std::int32_t(win / spin.betCoin), .winType = kWorldHunt});
  }

  // Returns the player's win in the last free games, for a banner. Returns null while free games run.
  msg::Sub<WinBroadMsgInfo> OwnWin(const Player& player) {
    constexpr std::int64_t kBannerDelay = 25'000;
    const auto own = Award(player) < 0 ? ownWin_.Known(player) : nullptr;
    if (!own) return {};
    if (own->show == 0) own->show = host_.gateway.nowMillis() + kBannerDelay, ownWin_.Keep(player, *own);
    own->baseHead = BaseHead{.userID = player.userID,
                             .nickName = player.nickName,
                             .picUrl = player.picUrl,
                             .picUrl2 = player.picUrl2,
                             .frame = std::int32_t(player.frame)};
    return own;
  }
  // Sends notices of large wins: the player's own, and those of invented players.
  void SendWinNotices(GatewayClient& client, Player& player, const Req_GetBroadcastList&) {
    constexpr std::int64_t kInterval = 4 * 60 * 1000;
    const std::int64_t number = host_.gateway.nowMillis() / kInterval, times = 20 + number % 80;
    const auto who = std::int32_t(number % std::ssize(kNames));
    const bool isOfSlot = number % 2 != 0;
    const std::int64_t inSlot = Fortune(player).lineCoin[std::size_t(FortuneLines::kFirstBoss + number % 3)];
    WinBroad wins;
    if (auto own = OwnWin(player)) wins.msg.push_back(std::move(own));
    wins.msg.push_back(WinBroadMsgInfo{.baseHead = BaseHead{.userID = kFirstOther + who,
                                                            .nickName = kNames[who],
                                                            .picUrl = std::to_string(kFirstPicture + who),
                                                            .picUrl2 = "1",
                                                            .frame = 0},
                                       .win = isOfSlot ? inSlot : times * player.proposedBet,
                                       .mult = std::int32_t(times),
                                       .show = number * kInterval,
                                       .winType = isOfSlot ? kExtraBet : kWorldHunt});
    Rsp_GetBroadcastList answer;
    answer.broadInfos.push_back(BroadInfo{.type = 1, .broad = msg::Serialize(wins)});
    client.Send(Lobby(GET_BROADCAST_LIST), answer);
  }

  static std::int64_t PointsOf(std::int32_t other) { return 90 - 10 * other; }
  // After the end of a week, sends the ranking's prize by mail, and resets the points.
  void Settle(const Player& player) {
    const std::int64_t end = SeasonEnd(kExtraBet), last = host_.players.Number(player.userID, kSeasonNote, end);
    host_.players.SaveValue(player.userID, kSeasonNote, std::to_string(end));
    const bool isOver = Calendar::HasFollowed(end, last);
    const std::int64_t points = isOver ? host_.players.Number(player.userID, kPointsNote) : 0;
    if (isOver) host_.players.SaveValue(player.userID, kPointsNote, "");
    if (points < 1) return;
    std::int32_t place = 1;
    for (std::int32_t other = 0; other < std::ssize(kNames); ++other) place += PointsOf(other) >= points;
    const auto* const award =
        std::ranges::find_if(kWeekPrizes, [place](const WeekPrize& each) { return place <= each.rank; });
    if (award != std::end(kWeekPrizes))
      mailbox_.Send(player, "Golden Slot", "The week is over, and you finished at No. " + std::to_string(place) + "!",
                    {.coin = award->coins * worth_.Of(player)});
    worth_.End(player);
  }
  void TellRanking(GatewayClient& client, Player& player, const Req_GetRankList&) {
    std::vector<msg::Sub<UserRankPointsInfo>> all;
    for (std::int32_t i = 0; i < std::ssize(kNames); ++i)
      all.push_back(UserRankPointsInfo{.userID = kFirstOther + i,
                                       .score = PointsOf(i),
                                       .nickName = kNames[i],
                                       .picUrl = std::to_string(kFirstPicture + i),
                                       .picUrl2 = "1",
                                       .frame = 0});
    Rsp_GetRankList answer{.rankType = kRank, .deadLine = SeasonEnd(kExtraBet)};
    answer.userRankInfo = UserRankPointsInfo{.userID = player.userID,
                                             .score = Number(player, kPointsNote),
                                             .nickName = player.nickName,
                                             .picUrl = player.picUrl,
                                             .picUrl2 = player.picUrl2,
                                             .frame = std::int32_t(player.frame),
                                             .rank = 0};
    // A player without points isn't ranked.
    if (answer.userRankInfo->score > 0) all.push_back(answer.userRankInfo);
    std::ranges::stable_sort(all, std::greater(), [](const auto& entry) { return *entry->score; });
    for (std::size_t i = 0; i < all.size(); ++i) {
      all[i]->rank = std::int32_t(i + 1);
      answer.rankInfoList.push_back(all[i]);
    }
    client.Send(Lobby(GET_RANK_LIST), answer);
  }

  const Mailbox mailbox_;
  const SeasonWorth worth_;
  const PlayerRecord<TreaSureHuntInfo> books_{host_.players, "world hunt books"},
      oldBooks_{host_.players, "world hunt"};
  const PlayerRecord<RisingFortuneInfo> fortune_{host_.players, "extra bet"};
  const PlayerRecord<WinBroadMsgInfo> ownWin_{host_.players, "hunt win"};  // the player's last large win
  Rng rng_;
  std::map<std::int64_t, int> openings_;  // how often a player has opened cards since the login, by the player's ID
  // What next_events.txt wants for a player.
  struct Wished {
    std::int64_t points = 0;           // points that the next spin brings; 0: they depend on the bet
    std::optional<std::int32_t> card;  // the next card
    std::int32_t symbol = 0;           // shown three times by the small slot's next spin; 0: random symbols
    bool isLost = false;               // true: the reply to the small slot's next spin gets lost
  };
  std::map<std::int64_t, Wished> wished_;  // by the player's ID
};

}  // namespace

namespace Hunts {
void Add(const FeatureHost& host) { host.gateway.Add<HuntMaster>(host); }
}  // namespace Hunts
