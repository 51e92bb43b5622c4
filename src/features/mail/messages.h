#pragma once
// Requests to the server about the inbox, and the handlers of its replies.

#include <span>

struct PlatHandler;

void ReqGetMailGoodsCfg(int mailID, int giftPid);
void ReqGivingMailRewardInfo(std::vector<int> mailIds, std::vector<int> giftPids);
void ReqCollectSocialWin(int themeID, std::int64_t triggerTime, int sceneType);
void ReqGetUserAllSocialWin();

std::span<const PlatHandler> MailAnswers();
