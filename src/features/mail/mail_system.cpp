#include "features/mail/mail_system.h"

#include "api/active.h"
#include "api/activities.h"
#include "api/connection.h"
#include "api/game_app.h"
#include "api/goods_ids.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/notify.h"
#include "api/panels/game.h"
#include "api/remote_config.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/tables_model.h"
#include "features/mail/mail_events.h"
#include "features/mail/mail_model.h"
#include "features/mail/mail_net.h"
#include "features/mail/messages.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/mail_status.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/unseen_rewards.h"

using basehall::Mail;
using namespace PlatEvent;

namespace {

// Types of a mail's goods.
using Define::C_Common::GoodsInfoType;
constexpr int kCoins = int(GoodsInfoType::Gold), kDiamonds = int(GoodsInfoType::Diamond),
              kStamps = int(GoodsInfoType::Stamp);

constexpr auto kInbox = "UIEmail";
constexpr auto kUnseenTitle = "FROM YOUR INBOX";  // title of rewards that are shown only at the next login
constexpr auto kOpened = "OpenedMailPackages";    // key: what packages have given, until their mails are collected

bool IsBingo(const Mail& mail) { return mail.typeID == kBingoMail; }

}  // namespace

std::int64_t ExpireTimeOf(const Mail& mail) {
  return mail.expireTime != 0 ? *mail.expireTime : std::int64_t(*mail.time) + MailStatus::kKeptFor;
}

// --- Contents of mails ---

std::vector<int> StampPackagesIn(const Mail& mail) {
  std::vector<int> ids;
  for (const auto& package : mail.packages)
    if (package->type == kStamps) ids.push_back(package->subType);
  return ids;
}

void MailGoods::Add(const Mail& mail) {
  for (const auto& package : mail.packages) {
    if (package->type == kCoins) coins += *package->num;
    if (package->type == kDiamonds) diamonds += *package->num;
  }
}

msg::Sub<RewardInfo> MailGoods::Reward(msg::Sub<RewardInfo> others) const {
  RewardInfo& all = others.ensure();
  all.coin += coins;
  all.gold += std::int32_t(diamonds);
  return others;
}

// --- The inbox ---

void MailSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] { GetModel<MailModel>()->Collecting.clear(); });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::SocialWins, *this, [this] {
    opening_.clear();
    packageRewards_.clear();
    ReqGetUserAllSocialWin();
  });
  Lifecycle::Every(1, *this, [this] { SweepTwiceADay(); });
  const auto askForMails = [this] {
    GetNet<MailNet>()->ReqGetMailIDMsg();
    GetNet<MailNet>()->ReqMailsListMsg({});
  };
  Lifecycle::At(LifecycleEvent::Platform, PlatformOrder::Mail, *this, askForMails);
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::Mail, *this, askForMails);
  // Collects the mails once their gift packs have been opened.
  Listen<Rsp_GivingMailRewardInfoEvent>([this](const Rsp_GivingMailRewardInfoEvent& event) {
    TakePackages(event.msg->reward);
    if (!opening_.empty()) GetNet<MailNet>()->ReqGetMailGivingMsg(std::exchange(opening_, {}));
  });
  Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
    if (event.Msg->cmd == GIVING_MAIL_REWARD_INFO) opening_.clear();
  });
  Listen<NetDisConnectEvent>([this](const NetDisConnectEvent&) { opening_.clear(); });  // the request is lost
  // Shows the reward of each reply once, whatever pages the player has closed or opened since the request.
  Listen<RspGetMailGivingEvent>([this](const RspGetMailGivingEvent& event) {
    const std::vector<int>& ids = event.RspGetMailGiving->mailIDs;
    if (ids.empty()) return;  // refused
    GetSystem<IStorageSystem>()->DeleteDataById(kOpened);
    if (ids == std::vector{shownByMail}) return;
    if (UnseenRewards::IsPageClosed(kInbox))
      UnseenRewards::Show("", TakeReward(ids), *this).Detach();
    else
      ShowAward(ids);
  });
}

void MailSystem::Collect(const std::vector<int>& ids) {
  std::vector<int> mails, packages;
  for (const int id : ids)
    if (const auto* const mail = GetModel<MailModel>()->Mails.Find(id))
      for (const int package : StampPackagesIn(**mail)) mails.push_back(id), packages.push_back(package);
  if (packages.empty()) return GetNet<MailNet>()->ReqGetMailGivingMsg(ids);
  for (const int id : ids)
    if (std::ranges::count(opening_, id) == 0) opening_.push_back(id);
  ReqGivingMailRewardInfo(mails, packages);
}

void MailSystem::TakePackages(const msg::Sub<RewardInfo>& reward) {
  // The server lists the same rewards again if it has refused to collect the mails, or if its last reply was lost.
  if (!reward || std::ranges::any_of(packageRewards_, [&reward](const auto& each) {
        return msg::Serialize(*each) == msg::Serialize(*reward);
      }))
    return;
  if (!UnseenRewards::IsKept(kUnseenTitle, reward)) {
    const std::string contents = msg::ToText(*reward);
    // A login may have shown them already.
    if (GetSystem<IStorageSystem>()->GetDataByIdOr<std::string>(kOpened) == contents ||
        !UnseenRewards::Keep(kUnseenTitle, reward))
      return;
    GetSystem<IStorageSystem>()->SetDataById(kOpened, contents);
  }
  packageRewards_.push_back(reward);
}

// Returns the coins and diamonds in these mails, with what opened packages have given.
msg::Sub<RewardInfo> MailSystem::TakeReward(const std::vector<int>& ids) {
  MailGoods goods;
  for (const int id : ids)
    if (const auto* const mail = GetModel<MailModel>()->Mails.Find(id)) goods.Add(**mail);
  msg::Sub<RewardInfo> packages;
  for (const auto& each : std::exchange(packageRewards_, {})) {
    UnseenRewards::MarkSeen(kUnseenTitle, each);  // the caller saves them together with the mails' coins instead
    packages = GetSystem<INotifySystem>()->MergeReward(packages, each);
  }
  return goods.Reward(packages);
}

void MailSystem::ShowAward(const std::vector<int>& ids, std::function<void()> closed) {
  const auto reward = TakeReward(ids);
  UnseenRewards::Keep(kUnseenTitle, reward);
  GetSystem<INotifySystem>()->GetAwardByReward(reward, [reward, closed] {
    UnseenRewards::MarkSeen(kUnseenTitle, reward);
    if (closed) closed();
  });
}

std::vector<int> MailSystem::IdsOf(bool (*wanted)(const Mail& mail)) {
  std::vector<int> ids;
  for (const auto& [id, mail] : GetModel<MailModel>()->Mails)
    if (wanted(*mail)) ids.push_back(id);
  return ids;
}

void MailSystem::CollectAll() {
  const auto ids = IdsOf([](const Mail& mail) { return !IsBingo(mail) && MailStatus::CanCollect(mail.status); });
  if (!ids.empty()) Collect(ids);
}

void MailSystem::DeleteAllRead() {
  const auto ids = IdsOf([](const Mail& mail) { return !IsBingo(mail) && MailStatus::CanDelete(mail.status); });
  if (!ids.empty()) GetNet<MailNet>()->ReqDelMailMsg(ids);
}

// Removes expired mails at noon and at midnight. An open inbox removes them as they expire.
void MailSystem::SweepTwiceADay() {
  const std::int64_t halfDay =
      GetSystem<ISignedSystem>()->GetCurServerTime().time_since_epoch() / std::chrono::hours(12);
  if (std::exchange(lastHalfDay_, halfDay).value_or(halfDay) != halfDay) CheckAllMailRemove();
}

void MailSystem::CheckAllMailRemove() {
  auto& mails = GetModel<MailModel>()->Mails;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  std::vector<int> ids;
  for (const auto& [id, mail] : mails)
    if (ExpireTimeOf(*mail) <= now) ids.push_back(id);
  if (ids.empty()) return;
  for (const int id : ids) mails.Remove(id);
  SendEvent(RspDelMailEvent{ids});
}

const SlotMap<int, msg::Sub<Mail>>& MailSystem::GetAllMails() {
  auto& mails = GetModel<MailModel>()->Mails;
  // removes all bingo cards, which the inbox shows like mails; valid ones are added again below
  for (const int id : IdsOf(IsBingo)) mails.Remove(id);
  const auto rush = GetSystem<ICLevelSystem>()->GetNewLevelRushInfo();
  if (!rush) return mails;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  for (const auto& card : rush->bingoMailList)
    if (card->expireTime > now)
      mails.Add(-*card->bingoIndex, Mail{.content = "FEATURE BET: " + Coins::TransGoldValue(*card->featureBet, 6),
                                         .typeID = kBingoMail,
                                         .mailID = -*card->bingoIndex,
                                         .time = std::int32_t(*card->creatTime),
                                         .expireTime = std::int32_t(*card->expireTime)});
  return mails;
}

// --- Red points ---

MailSystem& MailSystem::Instance() { return static_cast<MailSystem&>(*GameApp::Interface().GetSystem<IMailSystem>()); }

int MailSystem::UnreadMails() const { return GetModel<MailModel>()->MailUnReadNum(); }

// Counts the wins of table-wide games that the player can collect. If there are none, counts running games that the
// player hasn't seen.
int MailSystem::UnclaimedWins() const {
  const auto& seen = GetModel<MailModel>()->TriggerTimeList;
  int finished = 0, running = 0;
  for (const auto& win : GetModel<ITablesModel>()->TriggerWinsList())
    if (GetSystem<ILobbySystem>()->CheckIsSocialFinish(win->triggerTime))
      ++finished;
    else
      running += std::ranges::count(seen, *win->triggerTime) == 0;
  return finished > 0 ? finished : running;
}

void MailSystem::MarkWinsSeen() {
  auto& seen = GetModel<MailModel>()->TriggerTimeList;
  seen.clear();
  for (const auto& win : GetModel<ITablesModel>()->TriggerWinsList()) seen.push_back(*win->triggerTime);
}

int MailSystem::UnclaimedPages() const {
  const QHModelData::EmailCommunity community = GetModel<IQHModel>()->GetEmailCommunity();
  if (!community.bShow) return 0;
  return int(std::ranges::count_if(community.CommunityLst, [this](const QHModelData::CommunityLst& entry) {
    return entry.bShow && entry.type >= 1 && entry.type <= 3 &&
           !GetSystem<IFBInviteSystem>()->GetInviteStatus(entry.type);
  }));
}
