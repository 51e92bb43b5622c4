#pragma once

#include <span>

#include "protocol/message.h"

struct PlatHandler;

namespace PlatEvent {
struct StampInfo;
}

void ReqStampExchange(int type, std::vector<msg::Sub<PlatEvent::StampInfo>> exStamp);
void ReqStampMagicExchange(msg::Sub<PlatEvent::StampInfo> stampInfo, int highLow);
void ReqShinySpin(int type);
void ReqShinySpinCollect();
void ReqHistoryStamp();
void ReqGetSectHistory();
void ReqResetCurSeasonStamp(int clickType);
void ReqGetUserHisSeasonStamp(int season);
void ReqGetStampReCoin();

std::span<const PlatHandler> StampsAnswers();
