#include "features/shop/shop_model.h"

#include "api/lobby_changes.h"

// Sends an event when the gear changes. The first value after the start isn't a change.
void ShopModel::CurStoreCoinGear(int gear) {
  const int before = std::exchange(curStoreCoinGear_, gear);
  if (before != kNoGear && before != gear) SendEvent(ShowStoreCoinGearEvent{});
}

void ShopModel::IsShowCoupon(bool show) {
  if (std::exchange(isShowCoupon_, show) != show) SendEvent(ShowCouponChangeEvent{});
}
