// Small panels of the club: its menu and rules, the menu of a member, and questions before important changes.

#include "api/account.h"
#include "api/plat_net.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "api/util.h"
#include "base/time_units.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/clubs.h"
#include "features/clubs/panel_ids.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/fit_picture.h"

namespace LayerID = Define::C_Layer::LayerID;
using PlatEvent::ClubMemberInfo;

class UIClubMenu : public SystemView {
  Element<Button> BtnMask{*this, "BtnMask"}, Exit{*this, "Exit"}, Invite{*this, "Invite"}, Rule{*this, "Rule"};

  void OnListenButton() override {
    BtnMask->Click([this] { CloseSelf(); });
    Exit->Click([this] {
      CloseSelf();
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickClubExit);
      LayerManager::OpenPanel(
          LayerID::UIClubTip,
          UIClubTipData{.title = "Are you sure?",
                        .content = "Are you sure to\nquit the club?\nYou will lose your club points.",
                        .sureBack =
                            [] {
                              if (Clubs::Model().SelfClubInfo()) Clubs::Net().ReqExitClubInfo();
                            },
                        .sureTip = "SURE"});
    });
    Invite->Click([this] {
      CloseSelf();
      Clubs::System().ShowInviteFriends();
    });
    Rule->Click([this] {
      CloseSelf();
      LayerManager::OpenPanel(LayerID::UIClubRule);
    });
  }
};
template const PanelClass& PanelOf<UIClubMenu>();

class UIClubTip : public SystemView {
  Element<Text> lTitle{*this, "lTitle"}, lContent{*this, "lContent"}, lOkTip{*this, "lOkTip"},
      lCancelTip{*this, "lCancelTip"};
  Element<Button> BtnSure{*this, "BtnSure"}, BtnCancel{*this, "BtnCancel"};

  void OnListenButton() override {
    BtnSure->Click([this] { Answer(Data<UIClubTipData>()->sureBack); });
    BtnCancel->Click([this] { Answer(Data<UIClubTipData>()->cancelBack); });
  }
  void Answer(const std::function<void()> call) {
    CloseSelf();
    if (call) call();
  }
  void OnOpen() override {
    const auto data = Data<UIClubTipData>();
    lTitle->SetText(data->title);
    lContent->SetText(data->content);
    lOkTip->SetText(data->sureTip);
    lCancelTip->SetText(data->cancelTip);
    const bool isOne = data->type == UIClubTipData::kOneButton;
    BtnCancel->Show(!isOne);
    if (isOne)
      BtnSure->node->anchorMin.x = BtnSure->node->anchorMax.x = BtnSure->node->pivot.x = 0.5F,
      BtnSure->node->anchoredPosition.x = 0;
  }
};
template const PanelClass& PanelOf<UIClubTip>();

// Asks for confirmation before a member becomes an admin, or loses that role.
class UIClubPromoteTip : public SystemView {
  Element<Text> lTitle{*this, "lTitle"}, lName{*this, "lName"}, lPointNum{*this, "lPointNum"}, lLevel{*this, "lLevel"};
  Element<Node> nUserHead{*this, "nUserHead"};
  Element<Image> vipImage{*this, "vipImage"};
  Element<Button> BtnSure{*this, "BtnSure"}, BtnCancel{*this, "BtnCancel"};

  void OnListenButton() override {
    BtnCancel->Click([this] { CloseSelf(); });
    BtnSure->Click([this] {
      const auto sure = Data<UIClubPromoteTipData>()->sureBack;
      CloseSelf();
      if (sure) sure();
    });
  }
  void OnOpen() override {
    const auto data = Data<UIClubPromoteTipData>();
    const ClubMemberInfo& member = *data->info;
    lTitle->SetText(data->type == ClubOperMemType::BindAdmin ? "Are you sure promote" : "Are you sure demote");
    lName->SetText(*member.nickName);
    lPointNum->SetText(std::to_string(member.point));
    lLevel->SetText(std::to_string(member.level));
    const Ref<IUtilSystem> util = GetSystem<IUtilSystem>();
    util->CreateUserHead(*nUserHead, member.picUrl, member.picUrl2, member.frame,
                         member.userID == GetModel<IAccountModel>()->UserID());
    util->ShowUserVipImg(member.vipLv, vipImage.Get(), 1, KeepSize(*vipImage));
  }
};
template const PanelClass& PanelOf<UIClubPromoteTip>();

// The club's rules. After the last page comes the first one.
class UIClubRule : public SystemView {
  Element<Node> root_{*this, "GameObject"};
  Element<Button> Left{*this, "GameObject/Left"}, Back{*this, "GameObject/Back"}, Right{*this, "GameObject/Right"};
  std::vector<Node*> pages_;
  int page_ = 0;

  void OnListenButton() override {
    Left->Click([this] { Turn(page_ - 1); });
    Right->Click([this] { Turn(page_ + 1); });
    Back->Click([this] { CloseSelf(); });
  }
  void OnInit() override {
    for (Node* const child : root_->Children())
      if (child->name.find("Rule") != std::string::npos) pages_.push_back(child);
    Turn(0);
  }
  void Turn(int page) {
    const int count = int(pages_.size());
    if (count == 0) return;
    page_ = (page + count) % count;
    for (int i = 0; i < count; ++i) pages_[std::size_t(i)]->SetActive(i == page_);
  }
};
template const PanelClass& PanelOf<UIClubRule>();

// The menu with which leaders and admins manage a member.
class UIClubMemberMenu : public SystemView {
  Element<Button> BtnMask{*this, "BtnMask"}, BtnView{*this, "BtnView"}, BtnAppointAdmin{*this, "BtnAppointAdmin"},
      BtnRemoveAdmin{*this, "BtnRemoveAdmin"}, BtnRemove{*this, "BtnRemove"}, BtnView_1{*this, "BtnView_1"},
      BtnRemove_1{*this, "BtnRemove_1"};
  Element<Node> Root{*this, "Root"}, nLeader{*this, "nLeader"}, nAdmin{*this, "nAdmin"};

  static const ClubMemberInfo& Member() { return *Clubs::Model().ClubSelectMemberInfo; }

  void OnListenButton() override {
    BtnMask->Click([this] { CloseSelf(); });
    for (const auto& view : {&BtnView, &BtnView_1})
      (*view)->Click([this] {
        CloseSelf();
        Clubs::System().ShowMember(Member().userID);
      });
    for (const auto& remove : {&BtnRemove, &BtnRemove_1}) (*remove)->Click([this] { Remove(); });
    BtnAppointAdmin->Click([this] { AskToConfirm(ClubOperMemType::BindAdmin); });
    BtnRemoveAdmin->Click([this] { AskToConfirm(ClubOperMemType::UnBindAdmin); });
  }
  void OnOpen() override {
    constexpr float kMenuX = 110, kMargin = 20;
    const float y = node->FromWorld({0, Data<UIClubMemberMenuData>()->position.y}).y;
    const float room = std::max(0.F, (node->Size().y - Root->Size().y) / 2 - kMargin);
    Root->SetLocalPosition({kMenuX, std::clamp(y, -room, room), 0});
    const bool isLeader = Clubs::Model().SelfRoleID() == ClubRoleIDType::Leader;
    nLeader->SetActive(isLeader);
    nAdmin->SetActive(!isLeader);
    const bool isAdmin = Member().roleID == ClubRoleIDType::Admin;
    BtnAppointAdmin->Show(!isAdmin);
    BtnRemoveAdmin->Show(isAdmin);
    if (CanRemove()) return;
    for (const auto& remove : {&BtnRemove, &BtnRemove_1})
      GetSystem<IUtilSystem>()->UpdateChildrenState(*(*remove)->node, false, {0, 0, 0, 0}, true);
  }

  // False in a season's last three days, when a removed member would lose the season's rewards.
  bool CanRemove() const {
    constexpr std::int64_t kProtectedTime = 3 * kDaySeconds;
    const auto& club = Clubs::Model().SelfClubInfo();
    return club && club->endTime - GetSystem<IServerClock>()->GetServerTime() >= kProtectedTime;
  }
  void Remove() {
    if (!CanRemove()) return GetSystem<ISDKSystem>()->ShowToast("Not in the removal time");
    CloseSelf();
    Clubs::System().RemoveMember(Member().userID);
  }
  void AskToConfirm(int type) {
    const auto member = Clubs::Model().ClubSelectMemberInfo;
    CloseSelf();
    LayerManager::OpenPanel(
        LayerID::UIClubPromoteTip,
        UIClubPromoteTipData{.type = type, .info = member, .sureBack = [type, id = *member->userID] {
                               Clubs::Net().ReqOperClubMem(type, id);
                             }});
  }
};
template const PanelClass& PanelOf<UIClubMemberMenu>();
