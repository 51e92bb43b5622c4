#include "api/rank.h"

#include "protocol/Rank.msg.h"

void NullRankModel::SetRankLst(const msg::Sub<PlatEvent::Rsp_GetRankList>& msg) {
  if (msg) ends_[*msg->rankType] = *msg->deadLine;
}
