#include "api/account.h"
#include "api/connection.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/plat_net.h"
#include "api/profile.h"
#include "api/profile_model.h"
#include "api/util.h"
#include "base/utf.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "features/lobby/panel_ids.h"
#include "features/lobby/profile/new_looks.h"
#include "features/lobby/profile/profile_events.h"
#include "features/lobby/user_head.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/players.msg.h"
#include "startup/base_game_plat.h"
#include "startup/sdk/game_sdk.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"
#include "ui/words.h"

using PlatEvent::UserBaseInfo, PlatEvent::UserStatsInfo;
namespace LayerID = Define::C_Layer::LayerID;

namespace {
constexpr int kDigits = 15;
}

// The player's own profile, with buttons to change it, or another player's profile.
class UILobbyUserInfo : public SystemView {
  Element<Button> closeBtn{*this, "closeBtn"}, RenameButton{*this, "RenameButton"}, BtnCountry{*this, "BtnCountry"},
      btn_copy{*this, "btn_copy"};
  Element<Node> nUserHead{*this, "nUserHead"}, Vip{*this, "Vip"}, nRank{*this, "nRank"}, spRename{*this, "spRename"},
      spEdit{*this, "spEdit"}, copyTip{*this, "copyTip"};
  Element<Image> spVip{*this, "spVip"}, spCountry{*this, "spCountry"};
  Element<Text> NameText{*this, "NameText"}, IdText{*this, "IdText"}, LevelText{*this, "LevelText"},
      CountryText{*this, "CountryText"}, MneyText{*this, "MneyText"};
  Element<Text> TotalSpinsValue{*this, "TotalSpinsValue"}, TotalWinsValue{*this, "TotalWinsValue"},
      BiggestWinValue{*this, "BiggestWinValue"}, JackpotHitsValue{*this, "JackpotHitsValue"},
      BiggestJackpotValue{*this, "BiggestJackpotValue"};
  Elements<Image> favoriteTheme{*this, "favoriteTheme{}", 3, 1};

  UserHead* head_ = nullptr;
  std::int64_t _userId = 0;

  bool IsSelf() { return Data<UILobbyUserInfoData>()->type == UILobbyUserInfoType::Self; }

  // --- Opening ---

  void OnInit() override {
    head_ = dynamic_cast<UserHead*>(GetSystem<IUtilSystem>()->CreateUserHead(*nUserHead));
    const bool isRankLocked = GetSystem<ILobbySystem>()->GetIsLock(Define::C_UILobby::LobbyBtnIDEnum::Rank);
    nRank->SetActive(!isRankLocked);
    Vip->SetLocalPosition({211, isRankLocked ? 60.F : 101.F, 0});
    copyTip->SetActive(false);
    for (Element<Image>& machine : favoriteTheme) machine->Show(false);
    IsSelf() ? ShowSelf() : ShowOther();
  }
  void CloseButton() override { CloseSelf(); }

  void ShowSelf() {
    OpenClubByBadge();
    if (const auto known = GetModel<IProfileModel>()->RspGetUserStatsInfo(); known && known->userStatsInfo)
      InitInformation(*known->userStatsInfo);
    GetNet<IPlatNet>()->RsqGetUserStatsInfo(_userId);
    if (!head_) return;
    head_->ShowCameraImg(true);
    AddRedPoint(*head_->node, [] { return NewLooks::Waiting(); }, {48, 48}, RedPointTips::PointType::NoNum);
    head_->node->GetOrAdd<Button>()->Click([this] {
      if (IsOwn()) LayerManager::OpenPanel(LayerID::UIUserInfoChoose);
    });
  }
  // Makes the VIP badge open the VIP club. A red dot on the badge marks unclaimed gifts.
  void OpenClubByBadge() {
    constexpr float kBadgeScale = 0.8F;
    Vip->GetOrAdd<Button>()->Click([this] { GetSystem<ILobbySystem>()->OpenVipInfo(); });
    AddRedPoint(*Vip, LobbyButton::Id::Vip, {36, 30}, kBadgeScale);
  }
  void ShowOther() {
    if (const auto& player = Data<UILobbyUserInfoData>()->extraMsg) InitInformation(*player);
    for (Node* const change : {RenameButton->node, spRename.Get(), spEdit.Get(), BtnCountry->node})
      change->SetActive(false);
  }

  // --- Buttons ---

  bool IsOwn() { return _userId == GetModel<IAccountModel>()->UserID(); }

  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    const auto change = [this](Button& button, int panel) {
      button.Click([this, panel] {
        if (IsOwn()) LayerManager::OpenPanel(panel);
      });
    };
    change(*RenameButton, LayerID::UIUserInfoRename);
    change(*spRename->GetOrAdd<Button>(), LayerID::UIUserInfoRename);
    change(*BtnCountry, LayerID::UILobbyChoiceLocation);
    change(*spEdit->GetOrAdd<Button>(), LayerID::UILobbyChoiceLocation);
    btn_copy->Click([this] {
      constexpr double kTip = 2;
      copyTip->SetActive(true);
      After(kTip, [this] { copyTip->SetActive(false); });
      GameSDK::GamePlat().DoAction(platActionID::actionCopyToClipboard,
                                   std::to_string(GetModel<IAccountModel>()->UserID()));
    });
  }

  void OnListenEvent() override {
    Listen<RspGetUserStatsInfoEvent>([this](const RspGetUserStatsInfoEvent& answer) {
      // Ignores statistics of a player whom this page doesn't show, such as a late reply to an earlier request.
      if (!answer.UserStatsInfo || (!IsSelf() && IdOf(*answer.UserStatsInfo) != _userId)) return;
      InitInformation(*answer.UserStatsInfo);
    });
    Listen<ChangeNameEvent>([this](const ChangeNameEvent& event) { SetName(event.Name); });
    Listen<Rsp_ChangeUserIpInfoEvent>(
        [this](const Rsp_ChangeUserIpInfoEvent&) { ShowCountry(GetModel<IProfileModel>()->Country()); });
  }

  // --- Content ---

  static std::int64_t IdOf(const UserStatsInfo& info) { return info.userBaseInfo ? *info.userBaseInfo->userID : 0; }

  void InitInformation(const UserStatsInfo& info) {
    if (!info.userBaseInfo) return;
    const UserBaseInfo& player = *info.userBaseInfo;
    _userId = player.userID;
    MneyText->SetText(Coins::TransGoldValue(player.coin, kDigits));
    IdText->SetText("ID: " + std::to_string(_userId < 0 ? *player.rbUserID : _userId));
    LevelText->SetText(Words::Level(player.lv));
    ShowVip(player.vipLv);
    ShowCountry(player.ipInfo);
    if (Templates::Known("UserRank")) GetSystem<IUtilSystem>()->CreateUserRank(*nRank, player.rankDan);
    if (!IsSelf() && head_) head_->ChangeUserHead(player.picUrl, player.picUrl2, player.frame, false);
    SetName(IsSelf() ? GetModel<IAccountModel>()->NickName() : *player.nickName);
    ShowStatistics(info);
    ShowFavoriteTheme(info);
  }

  void ShowStatistics(const UserStatsInfo& info) {
    using enum EGoldShowType;
    const auto show = [](Text& text, const std::string& number, EGoldShowType type) {
      text.SetText(Coins::TransGoldByType(number, type, kDigits));
    };
    show(*TotalSpinsValue, std::to_string(*info.totalSpin), NotScale);
    show(*TotalWinsValue, info.totalWins->empty() ? "0" : *info.totalWins, Default);
    show(*BiggestWinValue, std::to_string(*info.biggestWin), Default);
    show(*JackpotHitsValue, std::to_string(*info.jpHit), NotScale);
    show(*BiggestJackpotValue, std::to_string(*info.biggestJp), Default);
  }

  void ShowVip(int level) {
    constexpr float kBadge = 0.9F;
    const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
    if (!Templates::Known("UserVip")) return util->ShowUserVipImg(level, spVip.Get(), 1, KeepSize(*spVip));
    spVip->SetEnabled(false);
    spVip->node->scale = {1, 1, 1};
    IsSelf() ? util->CreateUserVip(*spVip->node, kBadge) : util->CreateUserVip(*spVip->node, level, kBadge);
  }

  void ShowCountry(const std::string& country) {
    const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
    util->ShowUserCountryLocation(country, CountryText.Get());
    util->ShowUserCountryImg(country, spCountry.Get(), KeepSize(*spCountry));
  }

  void SetName(const std::string& name) {
    constexpr int kMaxLength = 6;
    constexpr float kGap = 8.5F, kLeftEdge = -53;
    NameText->SetText(Utf16Length(name) > kMaxLength ? Utf16Cut(name, kMaxLength) + "..." : name);
    if (!spRename->ActiveSelf()) return;
    IUtil::SetTextRealWidth(*NameText);
    IUtil::SetSpacingRelativePositionX(*NameText->node, *spRename, kGap, IUtil::Align::Left, kLeftEdge);
  }

  void ShowFavoriteTheme(const UserStatsInfo& info) {
    constexpr int kFirstMachine = 1000;
    for (Element<Image>& machine : favoriteTheme) machine->Show(false);
    for (int i = 0; i < std::min(favoriteTheme.Count(), int(info.userMultiInfos.size())); ++i) {
      const int playID = info.userMultiInfos[i]->playID;
      if (playID < kFirstMachine) continue;
      LogInfo("ShowFavoriteTheme " + std::to_string(playID));
      GetSystem<IUtilSystem>()->ShowThemeIcon(
          playID, false,
          [image = Ref(favoriteTheme[i].Get())](const AssetRef<Sprite>& icon) {
            if (!image || !icon) return;
            image->SetSprite(icon);
            image->Show(true);
          },
          false);
    }
  }
};
template const PanelClass& PanelOf<UILobbyUserInfo>();
