#include "features/gifts/month_cards.h"

#include "api/game_app.h"
#include "api/gifts.h"
#include "features/gifts/gift_model.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/goods.msg.h"

using namespace PlatEvent;

static msg::Sub<Rsp_GetUserMonthCardInfo> LastReply() { return GiftModel::Instance().MonthCardInfo; }

msg::Sub<MonthCardInfo> MonthCards::Of(int kind) {
  const auto told = LastReply();
  if (told && told->userMonthCardInfo)
    for (const auto& card : told->userMonthCardInfo->cardInfo)
      if (card->mcType == kind) return card;
  return {};
}

msg::Sub<MonthCardRewardCfg> MonthCards::DailyOf(int kind) {
  if (const auto told = LastReply())
    for (const auto& reward : told->monthCardRewardCfg)
      if (reward->mcType == kind) return reward;
  return {};
}

bool MonthCards::HasAward() {
  for (int kind = 0; kind < kKinds; ++kind)
    if (const auto card = Of(kind); card && card->endTime >= 1 && card->collectToday == 0) return true;
  return false;
}

std::vector<msg::Sub<GoodsCfg>> MonthCards::Privileges() {
  constexpr int kAutoSpins = -2, kSpeed = -3;
  return {GoodsCfg{.type = kAutoSpins, .num = 1}, GoodsCfg{.type = kSpeed, .num = 1}};
}
