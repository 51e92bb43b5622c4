#include "features/shop/shop_model.h"

#include "api/lobby_changes.h"

// Sets the number of coin packs that the store shows. Announces each change, but not the first value.
void ShopModel::CurStoreCoinGear(int gear) {
  const int before = std::exchange(curStoreCoinGear_, gear);
  if (before != kNoGear && before != gear) SendEvent(ShowStoreCoinGearEvent{});
}

void ShopModel::IsShowCoupon(bool show) {
  if (std::exchange(isShowCoupon_, show) != show) SendEvent(ShowCouponChangeEvent{});
}
