#include "features/shop/shop_model.h"

#include "api/lobby_changes.h"

// The first one after the start is no change.
void ShopModel::CurStoreCoinGear(int gear) {
  const int before = std::exchange(curStoreCoinGear_, gear);
  if (before != kNoGear && before != gear) SendEvent(ShowStoreCoinGearEvent{});
}

void ShopModel::IsShowCoupon(bool show) {
  if (std::exchange(isShowCoupon_, show) != show) SendEvent(ShowCouponChangeEvent{});
}
