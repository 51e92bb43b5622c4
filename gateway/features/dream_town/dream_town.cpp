// The dream town. Spins and timers bring boxes, with points for six towns. The messages call the towns "books".

#include <random>

#include "api/goods_ids.h"
#include "base/time_units.h"
#include "gateway/features/calendar.h"
#include "gateway/features/dream_town/dream_rank.h"
#include "gateway/features/feature_part.h"
#include "gateway/features/mail/mailbox.h"
#include "gateway/features/season_worth.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;

namespace {

constexpr const char* kSpins = "dream spins";  // name of a saved number: the player's spins
constexpr std::int64_t kRandomBoxEvery = 4 * kHourMillis, kTaxesEvery = kDayMillis;

constexpr std::int32_t kBooks = 6, kStars = 5, kFinished = 6;
constexpr std::int32_t kFirstBox = Define::C_Common::GoodsID::BuidDreamBox_1, kKinds = 4,
                       kWildBox = Define::C_Common::GoodsID::BuidDreamBox_5;
struct Box {
  std::int32_t books, points;  // A town is called a book here. The box gives `points` to each of `books` towns.
};
constexpr Box kBoxes[kKinds] = {{1, 15}, {2, 20}, {3, 30}, {4, 50}};
constexpr std::int32_t kWildPoints = 60;

// Points bring a town one reward after the other. Each number says how many points a reward costs:
//   - first five numbers: the town's five stars
//   - sixth number: a wild box, again and again until all towns have five stars
//   - last number: after that, a point in the player's ranking, again and again
constexpr std::int32_t kExp[] = {20, 40, 60, 90, 120, 80, 80};
constexpr std::int64_t kStarCoins[kStars] = {40'000, 80'000, 150'000, 250'000, 400'000};
constexpr std::int64_t kFinalCoins = 10'000'000, kFreeCoins = 6'000, kCrownCoins = 300'000;
// Points in the ranking bring prizes, called crowns:
//  - kCrowns: the total points for the first, the second ... and the sixth crown
//  - kFurtherCrowns: how many more points each later crown needs
constexpr std::int64_t kCrowns[] = {3, 8, 15, 25, 40, 60};
constexpr std::int64_t kFurtherCrowns = 25;

constexpr std::int64_t kSpinsForBox = 12;
constexpr std::int64_t kMemberLevel = 8;  // players take part in the dream town from this level on

// The coins that a star pays: more for later stars and towns.
std::int64_t StarCoins(std::int32_t book, std::int32_t star, std::int64_t worth, std::int64_t spin) {
  return std::max(worth * kStarCoins[star], spin * (star + 1)) * (2 + book) / 2;
}

// The rewards of all boxes that the player opens at once. `worth` and `spin` decide how many coins the rewards have.
struct Opening {
  std::int64_t worth, spin;
  std::vector<msg::Sub<DreamBookAddPoint>> addPoint, overflow;
  RewardInfo stars, finalReward, crowns;
  std::int32_t wildBoxes = 0;
  DreamTownRankPointAdd rank;
};

class TownBuilder : public FeaturePart {
 public:
  explicit TownBuilder(const FeatureHost& host) : FeaturePart(host), rng_(host.seed), worth_(host, "dream town worth") {
    TellAtLogin(&TownBuilder::LoginData);
    OnStake(&TownBuilder::CountSpin);
    Answer(GET_DREAM_TOWN_INFO, &TownBuilder::TellAll);
    Answer(SET_DREAM_TOWN_GUIDE, &TownBuilder::NoteGuide);
    Answer(OPEN_BOOK_NORMAL_BOX, &TownBuilder::OpenBoxes);
    Answer(OPEN_BOOK_WILD_BOX, &TownBuilder::OpenWildBox);
    Answer(COLLECT_BOOK_RANDOM_BOX, &TownBuilder::CollectRandomBox);
    Answer(COLLECT_BOOK_FREE_AWARD, &TownBuilder::CollectTaxes);
    Before(GET_PLAT_INFO, &TownBuilder::Settle);
    Answer<Req_GetRankList>(
        GET_RANK_LIST, DreamRank::kType, [this](GatewayClient& client, Player& player, const auto&) {
          Settle(player);
          client.Send(Lobby(GET_RANK_LIST), DreamRank::List(player, Load(player)->rankPoint, SeasonOf(player), Now()));
        });
    AddWishes();
  }

 private:
  using Town = msg::Sub<UserDreamTownData>;
  std::int64_t Now() const { return host_.gateway.nowMillis(); }

  // --- Saved data ---

  Town Load(const Player& player) const {
    auto town = town_.Of(player);
    town->bookExp.resize(kBooks);
    town->bookLevel.resize(kBooks);
    town->bookRFRTime.resize(kBooks);
    return town;
  }
  msg::Sub<DreamTownCfg> SeasonCfg(const Player& player) const {
    const auto kept = season_.Of(player);
    if (kept->season > 0) return kept;
    // The first season starts in the past. Otherwise, the game would invite new players to the dream town at once.
    constexpr std::int64_t kSeasonAge = 8 * kDayMillis;
    const std::int64_t start = Calendar::Begin(Calendar::DayOf(Now())) - kSeasonAge;
    return DreamTownCfg{.season = 1, .startTime = start, .endTime = start + DreamRank::kSeasonLength};
  }
  DreamRank::Season SeasonOf(const Player& player) const {
    const auto season = SeasonCfg(player);
    return {.start = season->startTime, .end = season->endTime};
  }

  void Deliver(const Player& player, std::int64_t place) {
    const std::string words = "The season is over. Your place among the best builders: " + std::to_string(place) + '.';
    Mailbox(host_).Send(player, "Build Dream", words, {.coin = worth_.Of(player) * DreamRank::PrizeOf(place)});
  }
  // If the season has ended, sends its rewards by mail, and starts the next season.
  void Settle(const Player& player) {
    const auto season = SeasonCfg(player);
    if (season->endTime <= Now()) {
      const Town town = Load(player);
      const std::int32_t place = DreamRank::PlaceOf(town->rankPoint, SeasonOf(player), season->endTime);
      Remember(*town, season->season, place);
      RewardInfo taxes{.coin = 0};
      for (std::int32_t book = 0; book < kBooks; ++book) taxes.coin += TaxesOf(player, *town, book, season->endTime);
      Mailbox(host_).SendLeft(player, "Build Dream", taxes);
      if (place > 0) Deliver(player, place);
      UserDreamTownData fresh{.guideBit = *town->guideBit};
      fresh.history = town->history;
      town_.Keep(player, fresh);
      worth_.End(player);
      season->season = season->season + 1;
      season->startTime = Calendar::Begin(Calendar::DayOf(Now()));
      season->endTime = season->startTime + DreamRank::kSeasonLength;
    }
    season_.Keep(player, *season);
  }
  static void Remember(UserDreamTownData& town, std::int32_t season, std::int32_t place) {
    constexpr std::int32_t kPlaces = 100;
    DreamTownCollection past{.season = season, .rankPoint = *town.rankPoint, .rank = place};
    for (std::int32_t book = 0; book < std::ssize(town.bookLevel); ++book)
      if (town.bookLevel[book] > 0)
        past.bookID.push_back((book + 1) * kPlaces + std::min(town.bookLevel[book], kStars));
    if (!past.bookID.empty()) AddPast(town, std::move(past));
  }
  // Adds a season to the player's history. The newest season comes first.
  static void AddPast(UserDreamTownData& town, msg::Sub<DreamTownCollection> past) {
    town.history.push_back(std::move(past));
    std::ranges::sort(town.history, std::greater(), [](const auto& each) { return *each->season; });
  }

  // --- Data for the game ---

  Rsp_GetPlatInfo LoginData(const Player& player) {
    const auto cfg = SeasonCfg(player);
    const std::int64_t worth = worth_.Of(player), spin = worth_.Spin(player);
    for (std::int32_t book = 0; book < kBooks; ++book) {
      DreamBookCfg row{.bookID = book + 1, .wildAddPoint = kWildPoints, .rankPoint = 1};
      row.lvExp.assign(std::begin(kExp), std::end(kExp));
      for (std::int32_t star = 0; star < kStars; ++star)
        row.lvReward.push_back(GoodsLists::Coins(StarCoins(book, star, worth, spin)));
      row.lvReward.push_back(GoodsLists::Thing(kWildBox, 1));
      cfg->bookCfg.push_back(std::move(row));
    }
    cfg->finalReward.push_back(GoodsLists::Coins(worth * kFinalCoins));
    for (const std::int64_t crown : kCrowns)
      cfg->crownProgress.push_back(
          DreamTownCrownProgress{.crownNum = crown, .crownGoods = GoodsLists::Coins(worth * kCrownCoins)});
    cfg->upCrown = DreamTownUpCrown{.crownUpNum = *std::rbegin(kCrowns),
                                    .intervalNum = kFurtherCrowns,
                                    .crownGoods = GoodsLists::Coins(worth * kCrownCoins)};
    Rsp_GetPlatInfo told;
    told.cfg = PlatCommonCfg{};
    told.cfg->dreamTownCfg = cfg;
    told.cfg->dreamTownRankCfg = DreamRank::Config(worth_.Of(player));
    return told;
  }
  void TellAll(GatewayClient& client, Player& player, const Req_GetDreamTownData&) {
    Settle(player);
    Rsp_GetDreamTownData answer;
    answer.userDreamTownData = Load(player);
    client.Send(Lobby(GET_DREAM_TOWN_INFO), answer);
  }
  void NoteGuide(GatewayClient& client, Player& player, const Req_SetDreamTownGuide& request) {
    constexpr std::int64_t kRewarded = 2;
    const Town town = Load(player);
    Rsp_SetDreamTownGuide answer;
    if (request.needReward == 1 && request.guideBit == kRewarded && town->guideBit < kRewarded)
      answer.rewardInfo = GiveBoxes(player, kFirstBox, 1);
    town->guideBit = std::max(*town->guideBit, *request.guideBit);
    town_.Keep(player, *town);
    answer.guideBit = *town->guideBit;
    client.Send(Lobby(SET_DREAM_TOWN_GUIDE), answer);
  }

  // --- Getting boxes ---

  RewardInfo GiveBoxes(Player& player, std::int32_t box, std::int32_t count) {
    RewardInfo reward;
    reward.rewardGoods.push_back(Pro_GoodsInfo{.id = box, .type = 1, .num = count});
    host_.goods.Give(player, reward);
    return reward;
  }
  // Draws a kind of box. `luck`: makes better boxes more frequent.
  std::int32_t AnyBox(std::int32_t luck) {
    return kFirstBox + rng_.Draw(std::array{12.0, 5.0 + luck, 2.0 + luck, 0.5 + luck / 2.0});
  }
  void CountSpin(GatewayClient& client, Player& player, const Seat& seat, std::int64_t bet) {
    if (player.level < kMemberLevel) return;
    const std::int64_t spins = host_.players.Number(player.userID, kSpins) + 1;
    host_.players.SaveValue(player.userID, kSpins, std::to_string(spins));
    if (spins % kSpinsForBox != 0 && wishesBox_.erase(player.userID) == 0) return;
    const std::vector<std::int64_t> bets = seat.Bets();
    const std::int32_t box = AnyBox(std::int32_t(std::ranges::find(bets, bet) - bets.begin()));
    GiveBoxes(player, box, 1);
    Rsp_OutBookBox won;
    won.box.push_back(GoodsLists::Thing(box, 1));
    client.Send(Lobby(OUT_BOOK_BOX_FROM_SPIN), won);
  }
  void CollectRandomBox(GatewayClient& client, Player& player, const Req_ColBookRanBoxReward& request) {
    const Town town = Load(player);
    Rsp_ColBookRanBoxReward answer{.bookID = request.bookID};
    if (town->bookRBTime <= Now()) {
      answer.rewardInfo = GiveBoxes(player, AnyBox(2), 1);
      town->bookRBTime = Now() + kRandomBoxEvery;
      town_.Keep(player, *town);
    }
    answer.userDreamTownData = town;
    client.Send(Lobby(COLLECT_BOOK_RANDOM_BOX), answer);
  }
  // Returns a town's taxes: coins that the player can collect once a day. Returns 0 if the player has to wait.
  std::int64_t TaxesOf(const Player& player, const UserDreamTownData& town, std::int32_t book, std::int64_t now) const {
    const std::int64_t readyAt = town.bookRFRTime[std::size_t(book)];
    if (readyAt == 0 || readyAt > now) return 0;
    return worth_.Gift(player, kFreeCoins * (book + 1) * std::clamp(town.bookLevel[std::size_t(book)], 1, kStars));
  }
  void CollectTaxes(GatewayClient& client, Player& player, const Req_ColBookFreeReward& request) {
    constexpr std::int32_t kAll = -1;
    const Town town = Load(player);
    Rsp_ColBookFreeReward answer;
    RewardInfo reward{.coin = 0};
    for (std::int32_t book = 0; book < kBooks; ++book) {
      const std::int64_t coins = TaxesOf(player, *town, book, Now());
      if ((request.bookID != kAll && request.bookID != book + 1) || coins == 0) continue;
      answer.bookID.push_back(book + 1);
      answer.rewardCoin.push_back(coins);
      reward.coin = reward.coin + coins;
      town->bookRFRTime[book] = Now() + kTaxesEvery;
    }
    town_.Keep(player, *town);
    host_.goods.Give(player, reward);
    answer.userDreamTownData = town;
    client.Send(Lobby(COLLECT_BOOK_FREE_AWARD), answer);
  }

  // --- Opening boxes ---

  void OpenBoxes(GatewayClient& client, Player& player, const Req_OpenBookNormalBox& request) {
    Rsp_OpenBookNormalBox answer{.openType = request.openType};
    std::array<std::int32_t, kBooks> points{};
    for (std::int32_t kind = 0; kind < kKinds; ++kind) {
      const std::int32_t box = kFirstBox + kind, owned = host_.goods.Count(player, box);
      const std::int32_t count = request.openType == 0 ? owned : std::min(owned, std::int32_t(request.openType == box));
      if (count == 0) continue;
      answer.useItemID.push_back(box);
      answer.userItemNum.push_back(count);
      host_.goods.Add(player, box, -count);
      for (std::int32_t i = 0; i < count; ++i) Fill(points, kBoxes[kind]);
    }
    TellOpened(client, player, points, answer, OPEN_BOOK_NORMAL_BOX);
  }
  void OpenWildBox(GatewayClient& client, Player& player, const Req_OpenBookWildBox& request) {
    Rsp_OpenBookWildBox answer{.bookID = request.bookID};
    std::array<std::int32_t, kBooks> points{};
    const bool isBook = request.bookID >= 1 && request.bookID <= kBooks;
    if (isBook && host_.goods.Count(player, kWildBox) > 0) {
      answer.useItemID.push_back(kWildBox);
      answer.userItemNum.push_back(1);
      host_.goods.Add(player, kWildBox, -1);
      points[std::size_t(request.bookID - 1)] = kWildPoints;
    }
    TellOpened(client, player, points, answer, OPEN_BOOK_WILD_BOX);
  }
  void Fill(std::array<std::int32_t, kBooks>& points, const Box& box) {
    std::array<std::size_t, kBooks> books{0, 1, 2, 3, 4, 5};
    std::ranges::shuffle(books, rng_);
    for (std::int32_t i = 0; i < box.books; ++i) points[books[std::size_t(i)]] += box.points;
  }

  template <class T>
  void TellOpened(GatewayClient& client, Player& player, const std::array<std::int32_t, kBooks>& points, T& answer,
                  std::int32_t command) {
    const Town town = Load(player);
    Opening opening{.worth = worth_.Of(player), .spin = worth_.Spin(player)};
    opening.rank.beforeRankPoint = *town->rankPoint;
    for (std::int32_t book = 0; book < kBooks; ++book)
      if (points[std::size_t(book)] > 0) AddPoints(*town, book, points[std::size_t(book)], opening);
    const std::int64_t before = opening.rank.beforeRankPoint, after = *town->rankPoint;
    opening.rank.afterRankPoint = after;
    opening.crowns.coin = opening.worth * kCrownCoins * (CrownsAt(after) - CrownsAt(before));
    town_.Keep(player, *town);

    RewardInfo all{.coin = opening.stars.coin + opening.finalReward.coin + opening.crowns.coin};
    if (opening.wildBoxes > 0) all.rewardGoods.push_back(WildBoxes(opening.wildBoxes));
    host_.goods.Give(player, all);
    answer.addPoint = std::move(opening.addPoint);
    answer.overflow = std::move(opening.overflow);
    if (opening.finalReward.coin > 0) answer.finalRewardInfo = std::move(opening.finalReward);
    if (opening.crowns.coin > 0) opening.rank.rankRewardInfo = std::move(opening.crowns);
    if (after > before) answer.rankPointAdd = std::move(opening.rank);
    answer.userDreamTownData = town;
    client.Send(Lobby(command), answer);
    if (after > before)
      client.Send(Lobby(RANK_COMMON_POINT_OUT),
                  RankCommonAddPoint{.rankType = DreamRank::kType, .point = after - before, .userPoint = after});
  }
  static Pro_GoodsInfo WildBoxes(std::int32_t count) { return {.id = kWildBox, .type = 1, .num = count}; }
  static std::int64_t CrownsAt(std::int64_t points) {
    const std::int64_t last = *std::rbegin(kCrowns);
    return std::ranges::count_if(kCrowns, [points](std::int64_t crown) { return crown <= points; }) +
           std::max<std::int64_t>(0, points - last) / kFurtherCrowns;
  }

  // Adds points to the town with the number `book`. Enough points bring a star, or another reward once the town has all
  // stars.
  void AddPoints(UserDreamTownData& town, std::int32_t book, std::int32_t points, Opening& opening) {
    std::int32_t &level = town.bookLevel[std::size_t(book)], &exp = town.bookExp[std::size_t(book)];
    const bool hasJustFinished = opening.finalReward.coin > 0;
    if (level >= kFinished)
      return AddRankPoints(town, book, points, hasJustFinished ? opening.overflow : opening.addPoint);
    DreamBookAddPoint change{.bookID = book + 1, .beforeLv = level, .beforeExp = exp, .addPoint = points};
    const std::int32_t wildStart = level == kStars ? exp : 0;
    RewardInfo stars{.coin = 0};
    exp += points;
    for (; level < kStars && exp >= kExp[level]; ++level) {
      exp -= kExp[level];
      stars.coin = stars.coin + StarCoins(book, level, opening.worth, opening.spin);
      if (level == 0) town.bookRFRTime[std::size_t(book)] = Now();
    }
    opening.stars.coin = opening.stars.coin + stars.coin;
    change.rewardInfo = std::move(stars);
    change.afterLv = level;
    const bool isFinished = std::ranges::all_of(town.bookLevel, [](std::int32_t each) { return each >= kStars; });
    const std::int32_t rest = isFinished ? std::exchange(exp, 0) : 0;
    if (level == kStars && exp > wildStart) {
      change.wildStartPoint = wildStart;
      change.wildAddPoint = exp - wildStart;
      if (const std::int32_t boxes = exp / kExp[kStars]; boxes > 0) {
        RewardInfo wild;
        wild.rewardGoods.push_back(WildBoxes(boxes));
        change.wildRewardInfo = std::move(wild);
        opening.wildBoxes += boxes;
      }
      exp %= kExp[kStars];
    }
    change.afterExp = exp;
    opening.addPoint.push_back(std::move(change));
    if (!isFinished) return;
    opening.finalReward.coin = opening.worth * kFinalCoins;
    std::ranges::fill(town.bookLevel, kFinished);
    if (rest > 0) AddRankPoints(town, book, rest, opening.overflow);
  }
  static void AddRankPoints(UserDreamTownData& town, std::int32_t book, std::int32_t points,
                            std::vector<msg::Sub<DreamBookAddPoint>>& to) {
    std::int32_t& exp = town.bookExp[std::size_t(book)];
    const std::int32_t before = exp, won = (exp + points) / kExp[kFinished];
    exp = (exp + points) % kExp[kFinished];
    town.rankPoint = town.rankPoint + won;
    to.push_back(DreamBookAddPoint{.bookID = book + 1,
                                   .beforeLv = kFinished,
                                   .beforeExp = before,
                                   .afterLv = kFinished,
                                   .afterExp = exp,
                                   .addPoint = points,
                                   .addRankPoint = won});
  }

  // --- Wishes: test events that change the player's towns ---

  void AddWishes() {
    const auto on = [this](const char* what, auto change) {
      OnWish(what, [this, change](Player& player, const Wish& wish) {
        const Town town = Load(player);
        change(player, *town, wish);
        town_.Keep(player, *town);
      });
    };
    // Gives boxes. First number: their kind, from 1 (5: wild boxes); second: how many.
    OnWish("dream box", [this](Player& player, const Wish& wish) {
      const auto box = std::int32_t(kFirstBox + std::clamp<std::int64_t>(wish.Number(0, 1), 1, kKinds + 1) - 1);
      GiveBoxes(player, box, std::int32_t(wish.Number(1, 1)));
    });
    OnWish("dream spin", [this](Player& player, const Wish&) { wishesBox_.insert(player.userID); });
    // Sets the stars of a town. First number: the town, from 1; second: its stars.
    on("dream town", [this](Player&, UserDreamTownData& town, const Wish& wish) {
      const auto book = std::size_t(std::clamp<std::int64_t>(wish.Number(0, 1), 1, kBooks) - 1);
      town.bookLevel[book] = std::int32_t(std::clamp<std::int64_t>(wish.Number(1), 0, kStars));
      town.bookExp[book] = 0;
      town.bookRFRTime[book] = town.bookLevel[book] > 0 ? Now() : 0;
    });
    // Finishes all towns except for the first one, which needs one more point.
    on("dream near", [this](Player&, UserDreamTownData& town, const Wish&) {
      town.bookLevel.assign(kBooks, kStars);
      town.bookExp.assign(kBooks, 0);
      town.bookRFRTime.assign(kBooks, Now());
      town.bookLevel[0] = kStars - 1;
      town.bookExp[0] = kExp[kStars - 1] - 1;
    });
    // Finishes all towns, and moves the player to the given place in the ranking.
    on("dream rank", [this](Player& player, UserDreamTownData& town, const Wish& wish) {
      town.bookLevel.assign(kBooks, kFinished);
      town.bookExp.assign(kBooks, 0);
      town.rankPoint =
          wish.Number() < 1 ? 0 : DreamRank::PointsFor(std::int32_t(wish.Number()), SeasonOf(player), Now());
    });
    on("dream ready", [this](Player&, UserDreamTownData& town, const Wish&) {
      town.bookRBTime = 0;
      for (std::int64_t& time : town.bookRFRTime) time = std::min(time, Now());
    });
    on("dream guide", [](Player&, UserDreamTownData& town, const Wish& wish) { town.guideBit = wish.Number(); });
    // Adds the given number of past seasons to the player's history.
    on("dream past", [this](Player& player, UserDreamTownData& town, const Wish& wish) {
      const auto season = SeasonCfg(player);
      for (std::int32_t past = 0; past < wish.Number(); ++past) {
        UserDreamTownData then{.rankPoint = past * 7};
        for (std::int32_t book = 0; book < kBooks; ++book)
          then.bookLevel.push_back(std::clamp(past * 2 + 4 - book, 0, kStars));
        Remember(then, season->season + past, past * 11);
        AddPast(town, then.history.front());
      }
      season->season = season->season + std::int32_t(wish.Number());
      season_.Keep(player, *season);
    });
    OnWish("dream begins", [this](Player& player, const Wish&) {
      const auto season = SeasonCfg(player);
      season->startTime = Now();
      season->endTime = Now() + DreamRank::kSeasonLength;
      season_.Keep(player, *season);
    });
    // Lets the season end after the given number of seconds.
    OnWish("dream ends", [this](Player& player, const Wish& wish) {
      const auto season = SeasonCfg(player);
      season->endTime = Now() + wish.Number() * 1000;
      season_.Keep(player, *season);
    });
  }

  Rng rng_;
  const SeasonWorth worth_;
  const PlayerRecord<UserDreamTownData> town_{host_.players, "dream town"};
  const PlayerRecord<DreamTownCfg> season_{host_.players, "dream season"};
  std::set<std::int64_t> wishesBox_;  // IDs of players whose next spin brings a box, for a test
};

}  // namespace

namespace Dream_town {
void Add(const FeatureHost& host) { host.gateway.Add<TownBuilder>(host); }
}  // namespace Dream_town
