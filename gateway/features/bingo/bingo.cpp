// Bingo cards. Each spin draws a number for every column of the card. Completed lines win prizes.

#include "api/purchase_scenes.h"
#include "gateway/features/bingo/bingo_cards.h"
#include "gateway/features/goods_lists.h"
#include "gateway/play/rng.h"
#include "gateway/play/wishes.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/product_goods.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"

using namespace PlatEvent;
using Bingo::kGoldWild, Bingo::kWild;

namespace {

enum Action : std::int32_t { kSpin = 1, kPlace, kPlaceGold, kOpen, kSkip };

// Prizes for 1 to 10 lines and for the full card, in ten-thousandths of the full card's prize.
constexpr std::int32_t kShares[] = {500, 700, 1000, 1300, 1700, 2200, 2800, 3500, 4500, 6000, 10'000};
constexpr int kPrizes = int(std::size(kShares));
// The prize grows by this percentage if the player has bought spins for the card.
constexpr std::int32_t kBonusPercent = 50;
constexpr auto kScene = std::int32_t(ItemSceneID::BingoSpins);
constexpr std::int32_t kSpinsSold = 30013;
// Packs of spins for sale. Each pack also has coins.
struct Offer {
  std::int32_t itemID, spins;
  double price;
  std::int64_t coins;
};
constexpr Offer kOffers[] = {{2701, 8, 4.99, 8'000'000}, {2702, 20, 9.99, 18'000'000}};
// Name of a saved value: the card for which the player is buying spins.
constexpr const char* kPayingCardKey = "bingo pays";

LevelRushCfg Cfg() {
  LevelRushCfg cfg{.bingoCfg = LevelRushBingoCfg()};
  for (int i = 1; i < kPrizes; ++i) cfg.bingoCfg->bingoLine.push_back(i);
  cfg.bingoCfg->bingoLine.push_back(std::int32_t(Bingo::kLines.size()));
  cfg.bingoCfg->bonusPool.assign(std::begin(kShares), std::end(kShares));
  for (const Offer& offer : kOffers)
    cfg.productCfg.push_back(
        LevelRushProductCfg{.productID = offer.itemID, .bingoGive = offer.spins, .increase = kBonusPercent});
  return cfg;
}

// Plays a card. The destructor writes the result into the card.
class Play {
 public:
  // Results of the next spins, for tests: the event "bingo spin" sets a value for every column.
  //  1: a number that the card still needs
  //  2: another number
  //  101 or more: a wild
  using Wishes = std::deque<std::vector<std::int64_t>>;

  Play(BingoCards::Card& card, Rng& rng, Wishes& wishes)
      : card_(card), data_(*card.lrData), rng_(rng), wishes_(wishes) {
    for (const auto& column : data_.bingoDial) grid_.push_back(column->row);
  }
  ~Play() {
    for (std::size_t x = 0; x < grid_.size(); ++x) data_.bingoDial[x]->row = grid_[x];
    card_.bingoLine = Bingo::Won(grid_);
    card_.spinTimes = *data_.spinNum;
  }

  bool CanSpin() const { return data_.spinNum > 0 && !Bingo::IsFull(grid_) && Wild() < 0; }
  int Wild() const { return Bingo::NextWild(grid_, data_.bingoStag); }

  void Spin() {
    const std::vector<std::int64_t> wished = wishes_.empty() ? std::vector<std::int64_t>() : wishes_.front();
    if (!wishes_.empty()) wishes_.pop_front();
    data_.spinNum -= 1;
    data_.bingoStag.clear();
    for (int x = 0; x < Bingo::kSize; ++x) {
      const int drawn = Draw(x, wished.empty() ? 0 : int(wished[std::size_t(x)]));
      data_.bingoStag.push_back(drawn);
      std::ranges::replace(grid_[std::size_t(x)], drawn, 0);
    }
  }

  bool Place(std::int32_t wild, int reel, Cell cell) {
    const auto isOnIt = [](int place) { return place >= 0 && place < Bingo::kSize; };
    if (!isOnIt(reel) || !isOnIt(cell.x) || !isOnIt(cell.y) || data_.bingoStag.empty()) return false;
    std::int32_t& drawn = data_.bingoStag[std::size_t(reel)];
    if (drawn != wild || (wild == kWild && cell.x != reel) || Bingo::At(grid_, cell) == 0) return false;
    drawn = -drawn;
    Bingo::At(grid_, cell) = 0;
    return true;
  }

  // Plays all remaining spins. Each wild goes to the line that needs the fewest numbers.
  void ToTheEnd() {
    while (Wild() >= 0 || CanSpin())
      if (const int reel = Wild(); reel >= 0)
        Place(data_.bingoStag[std::size_t(reel)], reel, BestFor(reel));
      else
        Spin();
  }

 private:
  int Draw(int column, int wished) {
    constexpr unsigned kWilds = 5, kGoldWilds = 2;  // chance of each wild, in percent
    const unsigned luck = unsigned(rng_() % 100);
    if (wished >= kWild) return wished;
    if (wished == 0 && luck < kGoldWilds) return kGoldWild;
    if (wished == 0 && luck < kGoldWilds + kWilds && Bingo::HasRoom(grid_, column)) return kWild;
    std::vector<int> numbers;
    for (int i = column == 0 ? 1 : 0; i < Bingo::kNumbers; ++i) {
      const int number = column * Bingo::kNumbers + i;
      const bool isNeeded = std::ranges::count(grid_[std::size_t(column)], number) > 0;
      if (wished == 0 || isNeeded == (wished == 1)) numbers.push_back(number);
    }
    return numbers.empty() ? Draw(column, 2) : numbers[rng_() % numbers.size()];
  }

  Cell BestFor(int reel) const {
    Cell best;
    int fewest = Bingo::kSize + 1;
    for (const Bingo::Line& line : Bingo::kLines)
      for (const Cell cell : line) {
        const int missing = Bingo::Missing(grid_, line);
        const bool isFree = Bingo::At(grid_, cell) != 0;
        if (!isFree || missing >= fewest || (data_.bingoStag[std::size_t(reel)] == kWild && cell.x != reel)) continue;
        fewest = missing, best = cell;
      }
    return best;
  }

  BingoCards::Card& card_;
  LRBingoData& data_;
  Rng& rng_;
  Wishes& wishes_;
  Grid grid_;
};

class BingoTable : public ActivityPart {
 public:
  explicit BingoTable(const FeatureHost& host) : ActivityPart(host), cards_(host), rng_(host.seed + 1) {
    Activities::Make(CLevel::NewLevelRush,
                     {.config = [](const Player&) { return msg::Serialize(Cfg()); },
                      .standing = [] { return msg::Serialize(UserNewLevelRushInfo{.expireTime = 0}); }});
    AlwaysRuns(CLevel::NewLevelRush, 1);
    Before(GET_PLAT_INFO, [this](const Player& player) {
      cards_.Review(player);
      cards_.Tell(player);
    });
    OnSay(CLevel::NewLevelRush, [this](GatewayClient& client, Player& player, const Req_ActiveSend& request) {
      if (const auto asked = msg::Parse<LevelRushSend>(*request.data)) Act(client, player, *asked);
    });
    OnCollect(CLevel::NewLevelRush, [this](GatewayClient& client, Player& player, const auto& request) {
      if (const auto asked = msg::Parse<LevelRushCollect>(*request.otherMsg)) Pay(client, player, asked->order);
    });
    Answer<Req_CacheBingoPayIndex>(
        CACHE_BINGO_PAY_INDEX, [this](GatewayClient& client, Player& player, const auto& request) {
          host_.players.SaveValue(player.userID, kPayingCardKey, std::to_string(*request.bingoIndex));
          client.Send(Lobby(CACHE_BINGO_PAY_INDEX), Rsp_CacheBingoPayIndex{.bingoIndex = *request.bingoIndex});
        });
    for (const Offer& offer : kOffers) {
      ProductInfo product{.itemID = offer.itemID, .scene = kScene, .price = offer.price};
      product.goods.push_back(Pro_GoodsInfo{.id = kSpinsSold, .type = 20, .num = offer.spins});
      product.goods.push_back(GoodsLists::SoldCoins(offer.coins));
      product.goods.push_back(GoodsLists::VipPointsFor(offer.price));
      host_.store.Sell(std::move(product), [this, &offer](Purchase& purchase) { AddSpins(purchase, offer.spins); });
    }
    host_.store.onPaid.push_back(ShowSpins);
    host_.store.onOrder.push_back([this](const Player& player, Order& order) {
      order.card = std::int32_t(host_.players.Number(player.userID, kPayingCardKey));
    });
    OnWish("bingo card", [this](Player& player, const Wish& wish) {
      cards_.Deal(player, kStake * player.packWorth, int(wish.Number(0, BingoCards::kSpins)));
      cards_.Tell(player);
    });
    OnWish("bingo spin", [this](Player& player, const Wish& wish) {
      if (wish.numbers.size() == Bingo::kSize) wished_[player.userID].push_back(wish.numbers);
    });
  }

 private:
  // Stake of a card that doesn't come from a level rush, in coins at level 1. Prizes are multiples of the stake.
  static constexpr std::int64_t kStake = 100'000;

  void Act(GatewayClient& client, const Player& player, const LevelRushSend& asked) {
    const auto card = cards_.Load(player, asked.bingoIndex);
    if (!card) return;
    {
      Play play(*card, rng_, wished_[player.userID]);
      if (asked.acType == kSpin && play.CanSpin()) play.Spin();
      if (asked.acType == kPlace || asked.acType == kPlaceGold)
        play.Place(asked.acType == kPlace ? kWild : kGoldWild, asked.wildPos, {asked.xPos, asked.yPos});
      if (asked.acType == kSkip) play.ToTheEnd();
    }
    cards_.Keep(player, asked.bingoIndex, *card);
    card->acType = *asked.acType;
    if (asked.acType == kSpin || asked.acType == kSkip) card->bingoStag = card->lrData->bingoStag;
    Reply(client, CLevel::NewLevelRush, msg::Serialize(*card));
  }

  // Plays the card's remaining spins, and pays the card. The reply has no coins if the card was already paid.
  void Pay(GatewayClient& client, Player& player, std::int32_t number) {
    RewardInfo reward;
    if (const auto card = cards_.Load(player, number)) {
      Play(*card, rng_, wished_[player.userID]).ToTheEnd();
      const int prize = Bingo::PrizeFor(card->bingoLine, kPrizes);
      if (prize >= 0)
        reward.coin = Bingo::Coins(card->lrData->bingoPool, kShares[prize], card->purchase > 0 ? kBonusPercent : 0);
      cards_.End(player, number);
      host_.goods.Give(player, reward);
    }
    Award(client, CLevel::NewLevelRush, std::move(reward));
  }

  // Adds bought spins to a bingo card. If this card no longer exists, the spins go to a new one.
  void AddSpins(Purchase& purchase, int spins) {
    const Player& player = purchase.player;
    std::int32_t number = purchase.order.card;
    if (!cards_.Load(player, number)) {
      number = cards_.Deal(player, kStake * player.packWorth);
      cards_.Tell(player);
    }
    const auto card = cards_.Load(player, number);
    card->lrData->spinNum += spins;
    card->spinTimes = *card->lrData->spinNum;
    card->purchase += 1;
    card->lrData->purchased = *card->purchase;
    cards_.Keep(player, number, *card);
    // Removes the spins from the reward, because the card already has them.
    std::erase_if(purchase.reward.rewardGoods, [](const auto& goods) { return goods->id == kSpinsSold; });
  }
  static void ShowSpins(Purchase& purchase) {
    constexpr std::int32_t kWithPicture = 1;
    for (const Offer& offer : kOffers)
      if (offer.itemID == purchase.product.itemID)
        purchase.reward.rewardGoods.push_back(
            Pro_GoodsInfo{.id = kSpinsSold, .type = kWithPicture, .num = offer.spins});
  }

  BingoCards cards_;
  Rng rng_;
  std::map<std::int64_t, Play::Wishes> wished_;  // by the player's ID
};

}  // namespace

namespace Bingo {
void Add(const FeatureHost& host) { host.gateway.Add<BingoTable>(host); }
}  // namespace Bingo
