#include "app/login/login_system.h"

#include <nlohmann/json.hpp>

#include "api/active.h"
#include "api/challenge.h"
#include "api/club.h"
#include "api/connection.h"
#include "api/constants.h"
#include "api/lobby.h"
#include "api/mail.h"
#include "api/mission.h"
#include "api/plat.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/seasonal.h"
#include "api/signed.h"
#include "api/stamp.h"
#include "api/switches.h"
#include "api/user.h"
#include "api/util.h"
#include "base/numbers.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "protocol/PlatData.msg.h"
#include "protocol/Rank.msg.h"
#include "sdk/modules/gfw_login.h"
#include "sdk/modules/gfw_user.h"
#include "sdk/net/net_work.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"
#include "ui/popup/pop_scene_manager.h"
#include "ui/release_manager.h"

using namespace Define::C_Common;

namespace {

constexpr auto kLoginType = "LoginType", kFirstPayPops = "UIFirstPayGiftLobbyPop";

}  // namespace

void LoginSystem::OnInit() {
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { ReLoginRequest(); });
  Listen<RspCollectRankRewardEvent>([this](const RspCollectRankRewardEvent& event) {
    LogInfo("RspCollectRankRewardEvent " + msg::ToText(*event.msg));
    if (event.msg->rankType != int(RankType::BLevelRank)) return;
    const auto end = msg::Parse<PlatEvent::ChallengeRankEnd>(*event.msg->otherMsg);
    const auto user = GetModel<IPlatModel>()->UserInfo();
    if (end && user && user->userRankDataInfo) user->userRankDataInfo->challengeRankDan = *end->curDan;
  });
  Listen<UserRankDataInfoChangeEvent>([this](const UserRankDataInfoChangeEvent& event) {
    LogInfo("RspCollectRankRewardEvent " + msg::ToText(*event.msg));
    if (!event.msg->userRankDataInfo) return;
    for (const int type : event.msg->userRankDataInfo->rankRewardType)
      if (type == int(RankType::BLevelRank)) GetNet<IPlatNet>()->ReqCollectRankReward(RankType(type));
  });
}

// --- In and out ---

void LoginSystem::Remember(bool isGuest, const std::string& loginType) {
  mLoginType = loginType;
  mIsGuest = isGuest;
  mIsClose = false;
}

static LoginFunc PublishTo(LoginSystem& system) {
  return [self = Ref<LoginSystem>(&system)](bool ret, const UserInfo& userInfo, bool isGaming, const std::string& msg,
                                            int code) {
    self->SendEvent(LoginResultEvent{
        .ret = ret, .userInfo = std::make_shared<UserInfo>(userInfo), .isGaming = isGaming, .msg = msg, .code = code});
  };
}

void LoginSystem::Login(bool isGuest, const std::string& loginType) {
  Remember(isGuest, loginType);
  BaseModule::Module<GFW_Login>().Login(PublishTo(*this), {.loginType = loginType});
}

void LoginSystem::ReLogin(bool isGuest, const std::string& loginType) {
  Remember(isGuest, loginType);
  BaseModule::Module<GFW_Login>().ReLogin(PublishTo(*this));
}

void LoginSystem::AutoLogin() {
  if (mLoginType) Login(mIsGuest, std::string(*mLoginType));
}

void LoginSystem::CloseLogin(bool loginAgain) {
  mIsClose = true;
  GetModel<IPlatModel>()->AutoLogin() = loginAgain;
  if (!loginAgain) GetSystem<ISDKSystem>()->ClearPlatCache();
  GameSDK::Net().Close();
  GameSDK::GamePlat().SetHasLogin(false);
  GetNet<IPlatNet>()->ClearUnSendMsg();
  if (!loginAgain) {
    Preferences::SetText(kLoginType, "");
    Preferences::Save();
  }
  PopSceneManager::Instance().ForceExitAllPop();
  GetSystem<ISceneSystem>()->LoadSceneAsync("LoginScene");
}

void LoginSystem::LoginOut() { CloseLogin(false); }
void LoginSystem::BackReLogin() { CloseLogin(true); }

// --- What follows a login ---

void LoginSystem::InitNetData() {
  GetSystem<IQuestSystem>()->LoadRookieIslandFinished();
  const Ref<IBLevelSystem> challenge = GetSystem<IBLevelSystem>();
  challenge->Reset();
  challenge->InitChallengeData();
}

void LoginSystem::InitConfig() {
  const auto load = [](std::string_view name, auto take) {
    ReleaseManager::Instance().LoadJson(name, {}, [&](const AssetRef<TextAsset>& text) { take(text->text); });
  };
  load("MissionConfig", [this](const std::string& text) { GetModel<IMissionModel>()->TakeConfig(text); });
  load("StampNameConfig", [this](const std::string& text) { GetModel<IStampModel>()->TakeConfig(text); });
  load("ChallengeConfig", [this](const std::string& text) { GetModel<IBLevelModel>()->TakeConfig(text); });
}

void LoginSystem::RequestOnlyLogin() {
  RandomHeadInfo();
  GetModel<IClubModel>()->ForbidShow(true);
  GetNet<IClubNet>()->ReqGetClubInfo();
  const Ref<IPlatNet> net = GetNet<IPlatNet>();
  net->ReqGetUserAllSocialWin();
  GetSystem<IUtilSystem>()->CleanupOldAvatars();
  net->ReqGetUserMonthCardInfo();
  for (const RankType type : {RankType::Rank, RankType::BLevelRank, RankType::BuildDream}) net->ReqGetRankList(type, 0);
  GetSystem<IBuildDreamSystem>()->ReqGetDreamTownData();
  GetSystem<INewSlotsPassSystem>()->InitNewSlotsData();
  if (const Ref<IFBInviteSystem> invitations = GetSystem<IFBInviteSystem>(); invitations->GetFBInvite()) {
    net->ReqLimitLinkAward(invitations->InviteUrl());
    invitations->SetFBInvite(0, "");
  }
  ReLoginRequest();
}

int LoginSystem::PlatVersion() { return NumberOr<int>(GetSystem<ISDKSystem>()->GetPlatVersion()); }

void LoginSystem::ReLoginRequest() {
  constexpr int kLogin = 2, kPlatform = 0;
  const Ref<IPlatNet> net = GetNet<IPlatNet>();
  net->ReqGetRGPackInfo(kLogin);
  net->ReqGetStoreInfo();
  net->ReqGetTreasureUserInfo();
  const int version = PlatVersion();
  LogInfo("platVer:" + std::to_string(version));
  if (version > 0) net->ReqSendClientVer(version, kPlatform);
}

void LoginSystem::NetworkRequest() {
  const Ref<IPlatNet> net = GetNet<IPlatNet>();
  net->ReqNewIslandPass();
  net->ReqIslandPass();
  net->ReqMissionInfo();
  const Ref<IMailNet> mail = GetNet<IMailNet>();
  mail->ReqGetMailIDMsg();
  mail->ReqMailsListMsg({});
  net->ReqFristGift();
  net->ReqGetRankList(RankType::QuestRank, 1);
  GetSystem<ISignedSystem>()->CheckLoginTimeAndRefershData();
  net->ReqCheckClientHall();
}

// A new player gets a picture and a frame by chance, once.
void LoginSystem::RandomHeadInfo() {
  constexpr int kFrames = 3;
  const Ref<IPlatModel> plat = GetModel<IPlatModel>();
  if (mIsSetHead || plat->GetClientStatus(ClientStatusType::SET_HEAD) || plat->PerformLevel() != 1) return;
  const Ref<IUserModel> user = GetModel<IUserModel>();
  const Ref<IPlatNet> net = GetNet<IPlatNet>();
  const int heads = GetModel<IPersonalInformationModel>()->ChooseHeadCount();
  const int head = Random::Int(CommonHeadID_MIN, CommonHeadID_MIN + heads), frame = Random::Int(0, kFrames);
  if (head != NumberOr<int>(user->PicUrl()) && !user->PicUrl2().starts_with("http")) {
    const std::string picture = std::to_string(head);
    user->PicUrl(picture);
    GetArchitecture().SendCommand<ChooseHeadRealCommand>(head);
    BaseModule::Module<GFW_User>().ReqModifyHeadIndex(picture, [](bool success, const GFW_User::Json& data) {
      LogInfo(std::string("ReqModifyHeadIndex return ") + (success ? "True " : "False ") + data.dump());
    });
    net->ReqChangeUserPicUrl(picture);
  }
  if (frame != plat->HeadFrame()) {
    GetArchitecture().SendCommand<ChooseFrameRealCommand>(frame);
    net->ReqChoosePropUses(PropUsesType::Frame, std::to_string(frame));
    plat->HeadFrame(frame);
  }
  mIsSetHead = true;
  net->ReqOperClientStatus(ClientStatusType::SET_HEAD);
}

void LoginSystem::CheckLoginPopFirstPay() {
  if (!GetSystem<ISignedSystem>()->IsFirstLoginToday(false)) return;
  Preferences::SetInt(kFirstPayPops, 0);
  Preferences::Save();
}

bool LoginSystem::CheckForceXZ() {
  const auto cfg = GetModel<IQHModel>()->GetForceXZCfg();
  if (!cfg || !cfg->bDKShow) return false;
  const auto tooOld = [](int version, int last) { return last > 0 && version > 0 && version <= last; };
  return tooOld(PlatVersion(), cfg->platVer) ||
         tooOld(NumberOr<int>(GetSystem<ISDKSystem>()->GetVersion()), cfg->gameVer);
}
