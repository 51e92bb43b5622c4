#pragma once
// What the game asks the platform about the inbox, and what becomes of its answers.

#include <span>

struct PlatHandler;

void ReqGetMailGoodsCfg(int mailID, int giftPid);
void ReqGivingMailRewardInfo(std::vector<int> mailIds, std::vector<int> giftPids);
void ReqCollectSocialWin(int themeID, std::int64_t triggerTime, int sceneType);
void ReqGetUserAllSocialWin();

std::span<const PlatHandler> MailAnswers();
