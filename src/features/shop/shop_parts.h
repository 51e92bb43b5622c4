#pragma once
// The parts of the store's panel. Each part controls its own node.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/frame.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"

namespace PlatEvent {
struct StoreFreeCoinInfo;
}

// Shows the player's balances, VIP level, and bonuses on purchases.
class ShopPurse : public AbstractMonoController {
 public:
  void Refresh();

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void ShowBalances();
  void ShowVip();
  void ShowBonus();

  Element<Text> GoldValue{*this, "GoldValue"}, DiamondValue{*this, "DiamondValue"};
  Element<Image> nVip{*this, "nVip"}, nNextVip{*this, "nNextVip"}, VipFill{*this, "VipFill"};
  Element<Text> VipExp{*this, "VipExp"}, Recharge{*this, "Recharge"};
  Element<Node> Tier{*this, "Tier"};
  Element<Button> BtnVip{*this, "BtnVip"}, BtnLevel{*this, "BtnLevel"}, BtnBonus{*this, "BtnBonus"};
  Element<Text> lLevelMul{*this, "lLevelMul"};
  Element<Text> lBonus{*this, "lBonus"}, lVipMul{*this, "lVipMul"}, lRankMul{*this, "lRankMul"},
      lSaleMul{*this, "lSaleMul"};
  Element<Node> BonusBox{*this, "BonusBox"};
};

// Free coins, which the player can collect every few hours.
class ShopFreeCoins : public AbstractMonoController {
 public:
  static int UnclaimedCoins();
  bool IsFlying() const { return isFlying_; }

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void ShowState();
  Task<> Collect(msg::Sub<PlatEvent::StoreFreeCoinInfo> next, bool isAwaited);

  Element<Image> FreeGift{*this, "FreeGift"};
  Element<Text> FreeCoin{*this, "FreeCoin"}, FreeTime{*this, "FreeTime"};
  Element<Button> BtnFree{*this, "BtnFree"};
  ButtonRequest free_{*this, PlatEvent::COLLECT_STORE_FREE_COIN, {&BtnFree}};
  bool isFlying_ = false;
};

// The chest that opens when the player has four keys. Some packs bring a key.
class ShopChest : public AbstractMonoController {
 public:
  // What the shop shows after the chest. PayBack stands for the pop-ups that follow a purchase.
  enum class Then { Nothing, PayBack };
  void Check(Then then);

 private:
  void OnInit() override;
  void OnEnable() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void ShowKeys();
  void ShowOffer();
  void HideOffer();
  Task<> ShowTip();
  Task<> Open();
  void ShowChest(bool isOpen);
  void Close();  // ends the opening

  static constexpr int kKeys = 4;
  Elements<Image> Key{*this, "Key{}", kKeys, 1};
  Element<Image> ChestClosed{*this, "ChestClosed"}, ChestOpen{*this, "ChestOpen"};
  Element<Button> BtnChest{*this, "BtnChest"};
  Element<Node> ChestTip{*this, "ChestTip"}, NewPlayer{*this, "NewPlayer"}, NewPlayerTip{*this, "NewPlayerTip"},
      AlmostFull{*this, "AlmostFull"};
  Element<Text> lNewPlayer{*this, "lNewPlayer"};
  ButtonRequest reward_{*this, PlatEvent::STORE_OPEN_CHEST};
  bool isOpening_ = false, payBackWaits_ = false;
};

// The page with goods that are sold for points.
class ShopExchange : public AbstractMonoController {
 public:
  void Build(bool animated);
  void PlayAnim();

 private:
  void OnInit() override;
  void OnListenButton() override;
  void OnListenEvent() override;
  void CountDown(std::int64_t pause);

  Element<Text> lPoints{*this, "lPoints"}, lRefresh{*this, "lRefresh"};
  Element<Button> BtnExchangeTip{*this, "BtnExchangeTip"};
  Element<Node> ExchangeTip{*this, "ExchangeTip"}, Offers{*this, "Offers"};
  Element<ScrollView> OfferList{*this, "OfferList"};
  std::vector<Ref<class EXShopItem>> rows_;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// A page with all packs, for people who review the game for an app store.
class ShopPriceList : public AbstractMonoController {
 public:
  void PlayAnim();

 private:
  void OnInit() override;
  void OnListenEvent() override;
  void Fill();

  Element<ScrollView> PriceList{*this, "PriceList"};
  Element<Node> Prices{*this, "Prices"};
  std::vector<Ref<class ShopItem>> rows_;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};

// Arranges cards in two columns. `Perform` plays the cards' animation, two cards at a time.
struct CardColumns {
  static constexpr float kLeftX = 205, kRightX = 545, kWidth = 720;
  static void Place(Node& card, int column, float y) {
    card.anchorMin = card.anchorMax = {0, 1};
    card.anchoredPosition = {column == 0 ? kLeftX : kRightX, y};
  }
  template <class Card>
  static Task<> Perform(std::vector<Ref<Card>> cards) {
    constexpr double kStep = 0.2;
    for (std::size_t i = 0; i < cards.size(); ++i) {
      if (i > 0 && i % 2 == 0) co_await Seconds(kStep);
      if (cards[i]) cards[i]->PlayAnim();
    }
  }
};
