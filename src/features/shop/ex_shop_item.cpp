#include "features/shop/ex_shop_item.h"

#include "api/goods.h"
#include "api/goods_ids.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "features/shop/exchange_pop.h"
#include "features/shop/goods_names.h"
#include "features/shop/panel_ids.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/row_moves.h"

using namespace Define::C_Common;

void EXShopItem::PlayAnim() {
  constexpr float kSwellScale = 1.07F, kGrowTime = 0.12F, kShrinkTime = 0.2F;
  // The card grows and shrinks but stays in place, so the player can press its button during the animation.
  Swell(*node, kSwellScale, kGrowTime, kShrinkTime);
}

void EXShopItem::InitGoods(const msg::Sub<PlatEvent::StoreExchangeCfg>& offer, int limitNum) {
  constexpr Color kRed{0.9882F, 0.3F, 0.25F, 1}, kGreen{0.62F, 0.94F, 0.35F, 1}, kWhite{1, 1, 1, 1};
  offer_ = offer;
  limitNum_ = limitNum;
  canPay_ = GetModel<IGoodsModel>()->GetNormalPropNum(GoodsID::ExchangeCoin) >= offer->point;
  tip->SetActive(false);
  if (!offer->cfg.empty()) {
    const PlatEvent::GoodsCfg& goods = *offer->cfg.front();
    const Vec2 place = type->node->Size();
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(goods, {.image = type}, [&](const LocalItemsCfg& row) {
      const std::int64_t most = offer->cfg.back()->num;
      const bool isRandom = goods.type == GoodsCfgType::GOLD && most > goods.num;
      info->SetText(isRandom ? "Random Coins" : NameOfGoods(goods, row));
      goodsCount->SetText(AmountOfGoods(goods, most));
    });
    FitPicture(*type, place.y, type->node->scale.y);
  }
  price->SetText(std::to_string(*offer->point));
  price->SetColor(canPay_ ? kWhite : kRed);
  count->Show(limitNum != kNoLimit);
  count->SetText("left: " + std::to_string(limitNum));
  count->SetColor(limitNum > 0 ? kGreen : kRed);
  error->SetText(canPay_ ? "Time Exhausted" : "Token Shortage");
  gray->Show(!canPay_ || limitNum == 0);
  gray->rayTarget = false;  // lets a press through to the button below, which tells why the offer can't be bought
}

void EXShopItem::OnListenButton() {
  buy->Click([this] {
    if (!canPay_ || limitNum_ == 0) return ShowShortage();
    LayerManager::OpenPanel(
        Define::C_Layer::LayerID::UILobbyExPOP,
        UIExchangePopData{
            .cfg = offer_->cfg.front(), .id = offer_->id, .limitNum = limitNum_, .price = *offer_->point});
  });
}

void EXShopItem::ShowShortage() {
  constexpr float kRiseTime = 0.5F, kRise = 60;
  constexpr double kStayTime = 2;
  if (std::exchange(isTipShown_, true)) return;
  tip->SetActive(true);
  tip->GetOrAdd<CanvasGroup>()->alpha = 0;
  FadeTo(*tip, 1, kRiseTime);
  tip->anchoredPosition.y -= kRise;
  LocalMoveBy(*tip, {0, kRise, 0}, kRiseTime);
  ::After(*this, kStayTime, [this] {
    tip->SetActive(false);
    isTipShown_ = false;
  });
}
