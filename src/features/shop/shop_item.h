#pragma once

#include "api/base_classes.h"
#include "engine/animator.h"
#include "engine/element.h"
#include "engine/tween.h"

namespace PlatEvent {
struct ProductInfo;
}
struct ShopProduct;

// A pack in the store: its price, its coins or diamonds with all bonuses, and its additional goods.
class ShopItem : public AbstractMonoController {
 public:
  void InitGoods(const msg::Sub<PlatEvent::ProductInfo>& info, const ShopProduct& product, bool bMaxPrice,
                 int indent = 0);
  void PlayAnim();
  // Returns the unit of the shown coins, such as thousands, for use in other packs. Returns 0 if none is chosen yet.
  int Indent() const { return indent_; }

 private:
  void OnListenButton() override;
  void OnListenEvent() override;
  void UpdateMult();
  void CheckLotteryTickets();
  void ShowDiamonds(std::int64_t amount, double sale);
  void ShowCoins(std::int64_t amount, double sale);
  void ShowCoupon(std::int64_t amount);
  void InitNiuDanJi();
  void CheckClevel();
  bool IsCoins() const;

  Element<Node> root{*this, "root"}, nCoupon{*this, "nCoupon"}, niudanji{*this, "niudanji"}, Clevel{*this, "Clevel"};
  Element<Image> type{*this, "type"}, bg{*this, "bg"}, Shine{*this, "Shine"}, saleIcon{*this, "saleIcon"};
  Element<Image> totalmultIcon{*this, "totalmultIcon"}, totalmultIcon_1{*this, "totalmultIcon_1"},
      multIcon{*this, "multIcon"}, capsule{*this, "niudanji/type"};
  Element<Text> totalmult{*this, "totalmult"}, totalmult_1{*this, "totalmult_1"}, mult{*this, "mult"},
      counts{*this, "counts"}, oldCounts{*this, "oldCounts"}, EXCount{*this, "EXCount"}, price{*this, "price"},
      capsuleMult{*this, "niudanji/mult"}, propID{*this, "propID"};
  Element<Button> buy{*this, "buy"}, info{*this, "info"}, goodsBtn{*this, "goodsBtn"};

  msg::Sub<PlatEvent::ProductInfo> productInfo_;
  bool bMaxPrice_ = false;
  std::int64_t totalCoin_ = -1;
  int indent_ = 0;
  Ref<Node> wheel_;
  Ref<Tween> couponComes_;
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
};
