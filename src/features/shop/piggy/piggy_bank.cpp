#include "features/shop/piggy/piggy_bank.h"

#include "api/activities.h"
#include "api/report.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "features/shop/payments.h"
#include "features/shop/piggy/piggy_coupons.h"
#include "features/shop/shop_events.h"
#include "features/shop/shop_model.h"
#include "protocol/PlatData/props.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "rules/piggy_bank.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/key_badge.h"
#include "ui/widgets/pack_contents.h"

using namespace PlatEvent;

namespace {

constexpr int kBigPig = 2, kCoinPig = 1, kDigits = 14, kScene = Define::C_Report::ZFSceneID::HallPiggyBank;
constexpr auto kName = "PiggyBank";

}  // namespace

// --- One pig ---

void PiggyRow::OnWake() {
  AddKeyBadge(*BuyBtn);
  BuyBtn->Click([this] {
    if (!pig_) return;
    GameApp::Interface().GetSystem<IPayments>()->BuyShopItem(pig_->productInfo, kName, kScene);
  });
  Info->Click([this] {
    if (!pig_) return;
    const Ref<IShopSystem> shop = GameApp::Interface().GetSystem<IShopSystem>();
    ShowPackContents(shop->GetShopInfo(pig_->productInfo->itemID), kName, kScene, false);
  });
}

void PiggyRow::Show(const msg::Sub<SaveProductInfo>& pig, double rate, bool hasCoupon) {
  pig_ = pig;
  ReplaceBroken();
  Full->SetActive(pig->isReachMax == 1);
  Best->SetActive(pig->big == kBigPig);
  BuyBtn->Show(true);
  BuyBtn->SetCaption("OPEN FOR $" + TextOf(*pig->productInfo->price));
  saved->SetText(Coins::TransGoldValue(pig->addCoin, kDigits));
  Line->SetSize({saved->PreferredWidth(), Line->Size().y});
  ShowCoins(CoinsOfPig(pig->addCoin, rate), rate);
  for (Element<Node>* const part : {&AddCoin, &Line, &Percent}) (*part)->SetActive(rate > 0);
  percent->SetText(std::to_string(std::lround(rate * 100)) + "%\nMORE");
  CouponTip->SetActive(hasCoupon);
}

// Shows the coins. If the bonus has changed, the number counts up from 0 to the new amount.
void PiggyRow::ShowCoins(std::int64_t amount, double rate) {
  constexpr float kCountTime = 2;
  const double before = std::exchange(rate_, rate);
  if (before == rate && counting_) return;
  if (counting_) counting_->Kill();
  coins->SetText(Coins::TransGoldValue(amount, kDigits));
  if (before > 0 && rate > 0 && before != rate)
    counting_ = Coins::ShowCoinAnimation(*coins, 0, amount, {}, EGoldShowType::Default, kDigits, -1, kCountTime);
}

bool PiggyRow::Sells(int itemID) const { return pig_ && pig_->productInfo->itemID == itemID; }

void PiggyRow::PlayOpening() {
  BuyBtn->Show(false);
  Whole->SetActive(false);
  Broken->SetActive(true);
  node->SetAsLastSibling();  // drawn last, so that the coins from this pig fly in front of the other pig
}

// Replaces the broken pig with a new one.
void PiggyRow::ReplaceBroken() {
  constexpr float kGrowTime = 0.4F;
  if (!Broken->ActiveSelf()) return;
  Broken->SetActive(false);
  Whole->SetActive(true);
  Whole->scale = {0, 0, 1};
  ScaleTo(*Whole, 1, kGrowTime)->SetEase(Ease::OutBack);
}

// --- Both pigs ---

double PiggyBank::Rate(const SaveProductInfo& pig) {
  const double promotion = GameApp::Interface().GetSystem<ICLevelSystem>()->GetDoublePiggyMult();
  const auto coupon = PiggyCoupons::InEffect();
  return std::max(0.0, promotion) + (pig.breakFirst == 0 && pig.breakGain > 0 ? *pig.breakGain : 0) +
         (coupon ? coupon->extInt / 100.0 : 0);
}
double PiggyBank::BestRate() {
  double best = 0;
  for (const auto& pig : GameApp::Interface().GetModel<IPiggyBankModel>()->ProductInfos)
    if (pig->type == kCoinPig) best = std::max(best, Rate(*pig));
  return best;
}

void PiggyBank::OnInit() {
  AbstractMonoController::OnInit();
  coupons_ = Coupon->GetOrAdd<PiggyCoupons>();
  // Activates a coupon if the player has a new one, or if none is active.
  if (std::exchange(ShopModel::Instance().NewPiggyCouponSave, false) || !PiggyCoupons::InEffect())
    GetSystem<IShopSystem>()->AutoChooseCoupon();
  Refresh();
}

void PiggyBank::OnListenEvent() {
  Listen<PigPaidEvent>([this](const PigPaidEvent& event) {
    for (Element<PiggyRow>* const row : {&SmallPig, &BigPig})
      if ((*row)->Sells(event.itemID)) Open(**row);
  });
  Listen<PiggyBankRefreshEvent>([this](const PiggyBankRefreshEvent&) { Refresh(); });
  Listen<RspChangeSaveCouponTakeEffectEvent>([this](const RspChangeSaveCouponTakeEffectEvent&) { Refresh(); });
  Listen<NotifyPiggyMoveAnimEvent>([this](const NotifyPiggyMoveAnimEvent&) { coupons_->ShowNews(); });
}

void PiggyBank::Open(PiggyRow& pig) {
  constexpr double kOpenTime = 4.5;
  isOpening_ = true;
  pig.PlayOpening();
  ::After(*this, kOpenTime, [this] {
    isOpening_ = false;
    Refresh();
  });
}

void PiggyBank::Refresh() {
  if (isOpening_) return;
  const bool hasCoupon = bool(PiggyCoupons::InEffect());
  for (const auto& pig : GetModel<IPiggyBankModel>()->ProductInfos)
    if (pig->type == kCoinPig && pig->productInfo)
      (pig->big == kBigPig ? BigPig : SmallPig)->Show(pig, Rate(*pig), hasCoupon);
  coupons_->Refresh();
}
