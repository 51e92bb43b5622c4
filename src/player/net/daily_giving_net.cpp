#include "player/net/daily_giving_net.h"

#include "protocol/DailyGiving.msg.h"

namespace {
constexpr int kNewUserNotify = 106, kPushDialogBox = 107;
}

void DailyGivingNet::RegisterNetProcess() {
  SystemDicProcess = {
      {kNewUserNotify, [](std::string_view bytes) { NetMsgDeserialize<basehall::NewUserNotifyMsg>(bytes); }},
      {kPushDialogBox, [](std::string_view bytes) { NetMsgDeserialize<basehall::Ans_PushDialogBoxMsg>(bytes); }}};
}

void DailyGivingNet::ReqNewUserNotifyMsg(int coin, int fare) {
  SendMsg(kNewUserNotify, basehall::NewUserNotifyMsg{.coin = coin, .fare = fare});
}
