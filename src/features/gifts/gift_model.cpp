#include "features/gifts/gift_model.h"

#include "api/game_app.h"
#include "api/lobby_changes.h"
#include "api/server_clock.h"
#include "protocol/PlatData/gifts.msg.h"

std::int64_t GiftModel::GetEndTime() const {
  std::int64_t end = 0;
  if (MonthCardInfo && MonthCardInfo->userMonthCardInfo)
    for (const auto& card : MonthCardInfo->userMonthCardInfo->cardInfo) end = std::max(end, *card->endTime);
  return end;
}

bool GiftModel::HasMonthCard() const {
  return GameApp::Interface().GetSystem<IServerClock>()->GetServerMillTime() < GetEndTime();
}

void GiftModel::IsShowLimitGift(bool show) {
  if (std::exchange(isShowLimitGift_, show) != show) SendEvent(ShowLimitGiftChangeEvent{});
}
