#include "features/lobby/ui_lobby_buy.h"

#include "api/active.h"
#include "api/activities.h"
#include "api/lobby_button.h"
#include "api/lobby_changes.h"
#include "api/lobby_events.h"
#include "api/lobby_modules.h"
#include "api/panels/sales.h"
#include "api/plat_system.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/lobby/profile/profile_events.h"
#include "player/red_point/red_point_tips.h"
#include "ui/panels/layer_manager.h"

// The top bar may be scaled unevenly. `corner_` undoes this for the red dot, so that the dot stays round.
void UILobbyBuy::OnInit() {
  AbstractMonoController::OnInit();
  corner_ = Node::Create("Corner", BtnBuy->node);
  const Vec3 squeezed = node->Parent() ? node->Parent()->scale : Vec3{1, 1, 1};
  corner_->scale = {1 / squeezed.x, 1 / squeezed.y, 1};
  constexpr float kDotScale = 0.8F;
  AddRedPoint(*corner_, LobbyButton::Id::Shop, {}, kDotScale);
  SetBg(isLobby_);  // OnInit runs when the bar becomes visible. If SetBg was called before, this applies its choice.
}

void UILobbyBuy::OnListenButton() {
  BtnBuy->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyShop); });
}

void UILobbyBuy::OnListenEvent() {
  Listen<RspGetAdvertEvent>([this](const RspGetAdvertEvent&) { UpdateUI(); });
  Listen<ShowStoreCoinGearEvent>([this](const ShowStoreCoinGearEvent&) { UpdateUI(); });
  Listen<ShowCouponChangeEvent>([this](const ShowCouponChangeEvent&) { UpdateUI(); });
  Listen<ChooseThemeRealEvent>([this](const ChooseThemeRealEvent&) { UpdateUI(); });
  Listen<CLevelActiveEnterRefresh>([this](const CLevelActiveEnterRefresh&) {
    CheckActivities();
    UpdateUI();
  });
}

void UILobbyBuy::SetBg(bool isLobby) {
  isLobby_ = isLobby;
  BtnBuy->node->SetSize(isLobby ? Vec2{236, 79} : Vec2{210, 79});
  if (corner_) corner_->anchoredPosition = {isLobby ? 110.F : 95.F, 25};
  UpdateUI();
}

void UILobbyBuy::UpdateUI() {
  const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
  const bool hasWheel = activities->IsActiveOpen(CLevel::Clevel_wheel);
  const double mult = activities->GetDoubleSellMult(0, 0);
  const bool hasSale = hasWheel || mult > 0, hasCoupon = GetModel<IShopModel>()->IsShowCoupon();
  lMult->SetText(TextOf(mult) + "X");
  nActivity->SetActive(hasSale);
  nWheel->SetActive(hasWheel && mult <= 0);
  nDouble->SetActive(mult > 0);
  nChris->SetActive(GetSystem<IPlatSystem>()->GetHallSpecialActive() != 0);
  nCoupon->SetActive(hasCoupon);
  // Scales of the button's text (`word`) and of the coupon (`gift`). Both must fit beside the mark of a running sale.
  const bool isDouble = mult > 0, hasBoth = hasSale && hasCoupon;
  float word = hasBoth ? 0.9F : 1;
  if (!isLobby_ && (hasSale || hasCoupon)) word = hasBoth ? 0.72F : 0.8F;
  if (isDouble) word = isLobby_ ? 0.93F : 0.8F;
  const float gift = hasSale ? 0.6F : 1, besideSale = (isDouble ? 28.F : 20.F) - BtnBuy->node->Size().x / 2;
  const float alone = isLobby_ ? -75.F : -68.F;
  nCoupon->anchoredPosition = {hasSale ? besideSale : alone, 0};
  nCoupon->scale = {gift, gift, 1};
  const float beside = hasSale ? (hasCoupon ? -18.F : -43.F) : hasCoupon ? 15.F : 0;
  lTip->node->anchoredPosition = isDouble ? Vec2{0, 16} : Vec2{beside, 0};
  lTip->node->scale = {word, word, 1};
}

// If the list of activities seems outdated, requests it again, once.
void UILobbyBuy::CheckActivities() {
  const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
  const bool hasSale = activities->IsActiveOpen(CLevel::DoubelSell) || activities->IsActiveOpen(CLevel::ThreeSell) ||
                       activities->IsActiveOpen(CLevel::MultSell);
  const bool isOutdated = activities->CLevelEndTime(CLevel::Star_Jounery) < GetSystem<IServerClock>()->GetServerTime();
  if (!hasSale || !isOutdated || std::exchange(hasReq_, true)) return;
  ::After(*this, 1, [this] { GetSystem<IActiveSystem>()->RefreshActive(); });
}
