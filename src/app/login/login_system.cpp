#include "app/login/login_system.h"

#include <nlohmann/json.hpp>

#include "api/account.h"
#include "api/client_state.h"
#include "api/connection.h"
#include "api/constants.h"
#include "api/level_model.h"
#include "api/lifecycle.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/profile.h"
#include "api/profile_model.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/remote_config.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "api/user.h"
#include "api/util.h"
#include "base/numbers.h"
#include "engine/preferences.h"
#include "engine/random.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/Rank.msg.h"
#include "sdk/modules/gfw_login.h"
#include "sdk/modules/gfw_user.h"
#include "sdk/net/net_work.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"

using namespace Define::C_Common;

namespace {

constexpr auto kLoginType = "LoginType", kFirstPayPops = "UIFirstPayGiftLobbyPop";

}  // namespace

void LoginSystem::OnInit() {
  AddMoments();
  Listen<LoginResultEvent>([this](const LoginResultEvent& answer) {
    if (!answer.ret) return;
    const std::int64_t last = std::exchange(player_, answer.userInfo->userId);
    if (last != 0 && last != player_) Lifecycle::Announce(LifecycleEvent::PlayerChanged);
  });
  Listen<RspGetPlatInfoEvent>([](const RspGetPlatInfoEvent&) { Lifecycle::Announce(LifecycleEvent::Platform); });
  Listen<RspCollectRankRewardEvent>([this](const RspCollectRankRewardEvent& event) {
    LogInfo("RspCollectRankRewardEvent " + msg::ToText(*event.msg));
    if (event.msg->rankType != int(RankType::BLevelRank)) return;
    const auto end = msg::Parse<PlatEvent::ChallengeRankEnd>(*event.msg->otherMsg);
    const auto rankDataInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserRankDataInfo>();
    if (end && end->curDan > 0 && rankDataInfo) rankDataInfo->challengeRankDan = *end->curDan;
  });
  Listen<UserRankDataInfoChangeEvent>([this](const UserRankDataInfoChangeEvent& event) {
    LogInfo("RspCollectRankRewardEvent " + msg::ToText(*event.msg));
    if (!event.msg->userRankDataInfo) return;
    for (const int type : event.msg->userRankDataInfo->rankRewardType)
      if (type == int(RankType::BLevelRank)) GetNet<IPlatNet>()->ReqCollectRankReward(RankType(type));
  });
}

// --- Login and logout ---

void LoginSystem::Remember(bool isGuest, const std::string& loginType) {
  mLoginType = loginType;
  mIsGuest = isGuest;
  mIsClose = false;
}

static LoginFunc PublishTo(LoginSystem& system) {
  return [self = Ref<LoginSystem>(&system)](bool ret, const UserInfo& userInfo, bool isGaming, const std::string& msg,
                                            int code) {
    // Shows the player's whole balance, including coins that the last session has hidden.
    if (ret) self->GetModel<IUserModel>()->RevealAllCoins();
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
  GetModel<IClientState>()->AutoLogin(loginAgain);
  if (!loginAgain) GetSystem<ISDKSystem>()->ClearPlatCache();
  GameSDK::Net().Close();
  GameSDK::Net().Clear();  // drops messages that haven't been handled, as they would open panels over the login
  GameSDK::GamePlat().SetHasLogin(false);
  GetNet<IPlatNet>()->ClearUnSendMsg();
  if (!loginAgain) {
    GetModel<IRankModel>()->ClearRankEnd();  // the reward of this player's ranking must not be shown to the next player
    Preferences::SetText(kLoginType, "");
    Preferences::Save();
  }
  GetSystem<ISceneSystem>()->LoadSceneAsync("LoginScene");
  Lifecycle::Announce(LifecycleEvent::Logout);
}

void LoginSystem::LoginOut() { CloseLogin(false); }
void LoginSystem::BackReLogin() { CloseLogin(true); }

// --- Steps after a login. Each is an event that other parts listen to ---

void LoginSystem::InitNetData() { Lifecycle::Announce(LifecycleEvent::NewData); }
void LoginSystem::InitConfig() { Lifecycle::Announce(LifecycleEvent::ConfigTexts); }
void LoginSystem::RequestOnlyLogin() { Lifecycle::Announce(LifecycleEvent::Login); }
void LoginSystem::NetworkRequest() { Lifecycle::Announce(LifecycleEvent::Lobby); }

void LoginSystem::AddMoments() {
  Lifecycle::At(LifecycleEvent::PlayerChanged, *this, [this] { mIsSetHead = false; });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::HeadByChance, *this, [this] { RandomHeadInfo(); });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::OldAvatars, *this,
                [this] { GetSystem<IUtilSystem>()->CleanupOldAvatars(); });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this,
                [] { Lifecycle::Announce(LifecycleEvent::Platform); });
  Lifecycle::At(LifecycleEvent::Platform, PlatformOrder::Version, *this, [this] { TellVersion(); });
  Lifecycle::At(LifecycleEvent::Lobby, LobbyOrder::FirstGift, *this, [this] { GetNet<IPlatNet>()->ReqFristGift(); });
}

void LoginSystem::TellVersion() {
  constexpr int kPlatform = 0;
  const int version = PlatVersion();
  LogInfo("platVer:" + std::to_string(version));
  if (version > 0) GetNet<IPlatNet>()->ReqSendClientVer(version, kPlatform);
}

int LoginSystem::PlatVersion() { return NumberOr<int>(GetSystem<ISDKSystem>()->GetPlatVersion()); }

// Gives a new player a random picture and frame. Does nothing if this was done before.
void LoginSystem::RandomHeadInfo() {
  constexpr int kFrames = 3;
  const Ref<IProfileModel> profile = GetModel<IProfileModel>();
  if (mIsSetHead || GetModel<IClientState>()->GetClientStatus(ClientStatusType::SET_HEAD) ||
      GetModel<ILevelModel>()->PerformLevel() != 1)
    return;
  const Ref<IAccountModel> user = GetModel<IAccountModel>();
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
  if (frame != profile->HeadFrame()) {
    GetArchitecture().SendCommand<ChooseFrameRealCommand>(frame);
    net->ReqChoosePropUses(PropUsesType::Frame, std::to_string(frame));
    profile->HeadFrame(frame);
  }
  mIsSetHead = true;
  net->ReqOperClientStatus(ClientStatusType::SET_HEAD);
}

void LoginSystem::CheckLoginPopFirstPay() {
  if (!GetSystem<ISignedSystem>()->IsFirstLoginToday(false)) return;
  GetSystem<IStorageSystem>()->SetData(kFirstPayPops, 0);
}

bool LoginSystem::CheckForceXZ() {
  const auto cfg = GetModel<IQHModel>()->GetForceXZCfg();
  if (!cfg || !cfg->bDKShow) return false;
  const auto tooOld = [](int version, int last) { return last > 0 && version > 0 && version <= last; };
  return tooOld(PlatVersion(), cfg->platVer) ||
         tooOld(NumberOr<int>(GetSystem<ISDKSystem>()->GetVersion()), cfg->gameVer);
}
