#include "features/mail/messages.h"

#include "api/mail.h"
#include "api/service_locator.h"
#include "api/tables_model.h"
#include "features/mail/mail_events.h"
#include "player/plat/plat_handlers.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/independent.msg.h"
#include "protocol/PlatData/invites.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using namespace PlatMessages;
using msg::Sub;

// --- Requests ---

void ReqGetMailGoodsCfg(int mailID, int giftPid) {
  Ask(GET_MAIL_GOODS_CFG, Req_GetMailGoodsCfg{.mailID = mailID, .giftPid = giftPid});
}
void ReqGivingMailRewardInfo(std::vector<int> mailIds, std::vector<int> giftPids) {
  Ask(GIVING_MAIL_REWARD_INFO, Req_GivingMailRewardInfo{.mailIDs = std::move(mailIds), .giftPid = std::move(giftPids)});
}
void ReqCollectSocialWin(int themeID, std::int64_t triggerTime, int sceneType) {
  Ask(COLLECT_SOCIAL_WIN, Req_CollectSocialWin{.themeID = themeID, .triggerTime = triggerTime, .sceneType = sceneType});
}
void ReqGetUserAllSocialWin() { Ask(GET_USER_ALL_SOCIAL_WIN, Req_GetUserAllSocialWin{}); }

// --- Replies ---

namespace {

void TakeAllSocialWins(const Sub<Rsp_GetUserAllSocialWin>& msg) {
  auto wins = msg->wins;
  std::ranges::stable_sort(wins, std::greater(), [](const auto& win) { return *win->triggerTime; });
  Model<ITablesModel>()->TriggerWinsList(std::move(wins));
  Tell<RspGetUserAllSocialWinEvent>();
}

void TakeSocialWin(const Sub<Rsp_NotifySocialWin>& msg) {
  auto known = Model<ITablesModel>()->TriggerWinsList();
  known.push_back(Need(msg->win));
  Model<ITablesModel>()->TriggerWinsList(std::move(known));
  Tell<RspNotifySocialWinEvent>();
}

void DropSocialWins(const Sub<Rsp_CollectSocialWin>& msg) {
  auto known = Model<ITablesModel>()->TriggerWinsList();
  for (const auto& win : msg->wins) {
    const auto last = std::find_if(known.rbegin(), known.rend(), [&](const auto& each) {
      return each->themeID == win->themeID && each->triggerTime == win->triggerTime;
    });
    if (last != known.rend()) known.erase(std::next(last).base());
  }
  Model<ITablesModel>()->TriggerWinsList(std::move(known));
  RewardInfo all;
  for (const auto& win : msg->wins) all.coin += *win->win;
  UnseenRewards::ShowIfPageClosed("UIEmail", std::move(all));
  Tell(RspCollectSocialWinEvent{msg});
}

// Takes the reward for the player's first visit to a community page, or to the support page.
void TakeVisitAward(const Sub<Rsp_LiftTimeAward>& msg) {
  constexpr int kService = 4;
  Player().userIndepInfo->liftTimeSt = *msg->liftTimeSt;
  UnseenRewards::ShowIfPageClosed(msg->type == kService ? "UIVVipInvite" : "UIEmail", RewardInfo{.coin = *msg->coin});
}

constexpr PlatHandler kAnswers[] = {
    {GET_USER_ALL_SOCIAL_WIN, Handle<TakeAllSocialWins>},
    {COLLECT_SOCIAL_WIN, Handle<DropSocialWins>},
    {NOTIFY_SOCIAL_WIN, Handle<TakeSocialWin>},
    {GET_MAIL_GOODS_CFG, Relay<&RspGetMailGoodsCfgEvent::msg>},
    {GIVING_MAIL_REWARD_INFO, Relay<&Rsp_GivingMailRewardInfoEvent::msg>},
    {LIFT_TIME_AWARD, Relay<&RspLiftTimeAwardEvent::msg, TakeVisitAward>},
};

}  // namespace

std::span<const PlatHandler> MailAnswers() { return kAnswers; }
