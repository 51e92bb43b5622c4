#pragma once

#include "api/base_classes.h"
#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct GoodsCfg;
struct StoreExchangeCfg;
}  // namespace PlatEvent

// A card for goods that are sold for points: the goods, the price, and how many more the player may buy today.
class EXShopItem : public AbstractMonoController {
 public:
  void InitGoods(const msg::Sub<PlatEvent::StoreExchangeCfg>& offer, int limitNum);
  void PlayAnim();

 private:
  void OnListenButton() override;
  void ShowShortage();

  Element<Image> type{*this, "type"}, gray{*this, "gray"};
  Element<Text> info{*this, "info"}, price{*this, "price"}, count{*this, "count"}, goodsCount{*this, "goodsCount"},
      error{*this, "error"};
  Element<Node> tip{*this, "tip"};
  Element<Button> buy{*this, "buy"};

  static constexpr int kNoLimit = -1;
  msg::Sub<PlatEvent::StoreExchangeCfg> offer_;
  int limitNum_ = 0;
  bool canPay_ = false, isTipShown_ = false;
};
