// The page for players without a club: recommended clubs, invitations, and a search.

#include "api/connection.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "base/numbers.h"
#include "base/texts.h"
#include "engine/ui/markup.h"
#include "features/clubs/club_events.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/club_rows.h"
#include "features/clubs/clubs.h"
#include "features/clubs/panel_ids.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/clubs.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/label_helper.h"
#include "ui/widgets/scroll_v_comp.h"
#include "ui/widgets/tab_look.h"

namespace LayerID = Define::C_Layer::LayerID;

static std::string NeedsText(int level, int vip) { return FormatText("Req  : LV {0}  VIP {1}", level, vip); }

void UIClubItemRecommend::Refresh(const PlatEvent::ClubInfo& club) {
  const ClubSystem& clubs = Clubs::System();
  const auto level = clubs.GetClubLevelCfg(club.level);
  clubName->SetText(*club.name);
  peopleNum->SetText(clubs.RoomText(club.memNum, club.level));
  levelNum->SetText(NeedsText(club.limitLevel, club.limitVip));
  ClubSystem::ShowClubIconImg(club.icon, *clubIcon);
  ClubSystem::ShowClubSectionImg(club.leagueLv, *clubImage);
  joinButton->SetInteractable(level && club.memNum < level->maxNum);
  clubID_ = *club.clubID;
}
void UIClubItemRecommend::OnListenButton() {
  joinButton->Click([this] {
    if (join_.Begin()) Clubs::Net().ReqJoinClubInfo(clubID_);
  });
}

void UIClubItemInvation::Refresh(const PlatEvent::ClubInvitedInfo& invitation) {
  clubName->SetText(*invitation.name);
  peopleNum->SetText(Clubs::System().RoomText(invitation.memNum, invitation.level));
  levelNum->SetText(NeedsText(invitation.limitLv, invitation.limitVip));
  joinText->SetText(Tagged("Player <color=#5FEEFF>" + AsTyped(*invitation.nickName) + "</color> invites you to join."));
  clubSign->SetText(*invitation.sign);
  answer_.End();  // ends the request for the row's last invitation, as the row may show another one now
  ClubSystem::ShowClubIconImg(invitation.icon, *clubIcon);
  ClubSystem::ShowClubSectionImg(invitation.lealv, *clubImage);
  clubID_ = *invitation.clubId;
}
void UIClubItemInvation::OnListenButton() {
  for (const auto& button : {&agreeButton, &disAgreeButton})
    (*button)->Click([this, agrees = button == &agreeButton] {
      if (answer_.Begin()) Clubs::Net().ReqOperClubInvite(agrees, clubID_);
    });
}

class UIClubInit : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnCreate{*this, "BtnCreate"}, BtnSearch{*this, "BtnSearch"};
  Element<InputField> InputID{*this, "InputID"};
  Element<Node> LabelTabs{*this, "LabelHelper"}, nRecommend{*this, "nRecommend"}, nInvation{*this, "nInvation"},
      nSearchResult{*this, "nSearchResult"}, ScrollRecommend{*this, "ScrollRecommend"},
      ScrollInvation{*this, "ScrollInvation"}, nNoInvation{*this, "nNoInvation"}, nNothing{*this, "nNothing"};
  ButtonRequest search_{*this, PlatEvent::SEARCH_CLUB_INFO, {&BtnSearch}};
  Ref<Node> nSearchItem_;

 public:
  UIClubInit() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnCreate->Click([this] {
      GetSystem<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::ClickClubCreateShow);
      LayerManager::OpenPanel(LayerID::UIClubCreate, UIClubCreateData{.showType = ClubOperType::Create});
    });
    BtnSearch->Click([this] { Search(); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenEvent() override {
    Listen<RspOperClubInfoEvent>([this](const RspOperClubInfoEvent& event) {
      if (event.oper == ClubOperType::Join || event.oper == ClubOperType::Create) GoToClub();
    });
    Listen<RspOperClubInviteEvent>(
        [this](const RspOperClubInviteEvent& event) { event.agree ? GoToClub() : ShowInvitations(); });
    Listen<RspSearchClubInfoEvent>([this](const RspSearchClubInfoEvent& event) { ShowFound(event.clubInfo); });
    Listen<RspSyncClubInviteInfoEvent>([this](const RspSyncClubInviteInfoEvent&) { ShowInvitations(); });
    Listen<RspGetClubInfoEvent>(
        [this](const RspGetClubInfoEvent&) { Clubs::Model().SelfClubInfo() ? GoToClub() : ShowClubs(); });
    // After a reconnect, requests the club: the player may have joined one although the reply was lost.
    Listen<RspGetPlatInfoEvent>([](const RspGetPlatInfoEvent&) { Clubs::Net().ReqGetClubInfo(); });
  }

  void OnInit() override {
    for (const auto& [list, row] :
         {std::pair(&ScrollRecommend, "UIClubItemRecommend"), {&ScrollInvation, "UIClubItemInvation"}})
      (*list)->GetOrAdd<ScrollVComp>()->pbCell = LoadSync<Template>(row);
    ShowClubs();
    ShowInvitations();
    LabelTabs->GetOrAdd<LabelHelper>()->InjectData(
        LabelObj{.labelClickActions = {[this] { Select(*nRecommend); }, [this] { Select(*nInvation); }},
                 .captions = {"CLUBS", "INVITATIONS"}});
    AddRedPoint(*LabelTabs->Get<LabelHelper>()->staticLabel[1]->node,
                [] { return int(Clubs::Model().ClubInvitedList.size()); }, {150, 26});
  }
  void OnOpen() override { LabelTabs->Get<LabelHelper>()->PickLabel(0); }

  void Select(const Node& shown) {
    for (const auto& part : {&nRecommend, &nInvation, &nSearchResult}) (*part)->SetActive(part->Get() == &shown);
  }
  void ShowClubs() {
    const auto& info = Clubs::Model().ClubInfo;
    ScrollRecommend->Get<ScrollVComp>()->Init(
        [info](Node& row, int index) {
          row.GetOrAdd<UIClubItemRecommend>()->Refresh(*info->recomList[std::size_t(index)]);
        },
        info ? int(info->recomList.size()) : 0);
  }
  void ShowInvitations() {
    const auto invitations = Clubs::Model().ClubInvitedList;
    nNoInvation->SetActive(invitations.empty());
    ScrollInvation->Get<ScrollVComp>()->Init(
        [invitations](Node& row, int index) {
          row.GetOrAdd<UIClubItemInvation>()->Refresh(*invitations[std::size_t(index)]);
        },
        int(invitations.size()));
  }

  // --- Search ---

  void Search() {
    const std::string text = InputID->GetText();
    if (text.empty()) return GetSystem<ISDKSystem>()->ShowToast("Please Input ClubID Or ClubName.");
    if (!search_.Begin()) return;
    nNothing->SetActive(false);
    if (nSearchItem_) nSearchItem_->Destroy();
    Clubs::Net().ReqSearchClubInfo(text);
  }
  void ShowFound(const msg::Sub<PlatEvent::ClubInfo>& club) {
    search_.End();
    // Shows the first tab, which lists clubs, because the result is a club.
    auto* const tabs = LabelTabs->Get<LabelHelper>();
    tabs->HideAllLabel();
    ShowTabAs(*tabs->staticLabel[0]->node, true);
    Select(*nSearchResult);
    nNothing->SetActive(!club);
    if (nSearchItem_) nSearchItem_->Destroy();
    if (!club) return;
    nSearchItem_ = mResLoader->Instantiate("UIClubItemRecommend", nSearchResult.Get());
    nSearchItem_->anchorMin.y = nSearchItem_->anchorMax.y = nSearchItem_->pivot.y = 1;
    nSearchItem_->anchoredPosition = {};
    nSearchItem_->GetOrAdd<UIClubItemRecommend>()->Refresh(*club);
  }

  // Opens the club's page. Closes this page and the form for a new club, which may also be open.
  void GoToClub() {
    LayerManager::CloseAllPanel({"UIClubCreate", "UIClubChoiceBadge", "UIClubChoiceLocation", "UIClubChoiceLv"});
    CloseSelf();
    LayerManager::OpenPanel(LayerID::UIClubMain);
  }
};
template const PanelClass& PanelOf<UIClubInit>();

// --- A member invites others ---

class UIClubInviteFriends : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnSearch{*this, "BtnSearch"}, BtnInvite{*this, "BtnInvite"};
  Element<InputField> InputPlayerID{*this, "InputPlayerID"};
  Element<Node> nSearchResult{*this, "nSearchResult"}, nHasClub{*this, "nHasClub"}, nNoClub{*this, "nNoClub"};
  Element<Text> lName{*this, "lName"}, lClubName{*this, "lClubName"}, lLevel{*this, "lLevel"},
      lState1{*this, "lState1"}, lState2{*this, "lState2"};
  ButtonRequest search_{*this, PlatEvent::SEARCH_PLAYER, {&BtnSearch}},
      invite_{*this, PlatEvent::INVITE_CLUB_PLAYER, {&BtnInvite}};
  std::int64_t found_ = 0;

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnSearch->Click([this] {
      const std::string text = InputPlayerID->GetText();
      if (text.empty()) return GetSystem<ISDKSystem>()->ShowToast("Please Input PlayerID.");
      if (search_.Begin()) Clubs::Net().ReqSearchPlayer(ParseNumber<std::int64_t>(text).value_or(0));
    });
    BtnInvite->Click([this] {
      const auto& club = Clubs::Model().SelfClubInfo();
      if (club && invite_.Begin()) Clubs::Net().ReqInviteClubPlayer(found_, club->clubID);
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnListenEvent() override {
    Listen<RspSearchPlayerEvent>([this](const RspSearchPlayerEvent& event) {
      search_.End();
      nSearchResult->SetActive(event.player.has());
      if (event.player)
        Show(*event.player);
      else
        GetSystem<ISDKSystem>()->ShowToast("Player ID not found.");
    });
    Listen<RspInviteClubPlayerEvent>([this](const RspInviteClubPlayerEvent&) {
      invite_.End();
      GetSystem<ISDKSystem>()->ShowToast("Invitation has been sent");
    });
    // The player in the search result may just have joined a club. Loads this player again.
    Listen<RspSyncClubMemEvent>([this](const RspSyncClubMemEvent& event) {
      if (nSearchResult->ActiveSelf() && event.msg->userID == found_) Clubs::Net().ReqSearchPlayer(found_);
    });
  }
  void OnInit() override { nSearchResult->SetActive(false); }

  void Show(const PlatEvent::ClubMemberInfo& player) {
    found_ = *player.userID;
    lName->SetText(*player.nickName);
    lClubName->SetText(*player.clubName);
    lLevel->SetText(std::to_string(player.level));
    nHasClub->SetActive(player.clubID > 0);
    nNoClub->SetActive(player.clubID <= 0);
    lState1->Show(player.online == 1);
    lState2->Show(player.online != 1);
    const auto& own = Clubs::Model().SelfClubInfo();
    BtnInvite->Show(!own || player.clubID != own->clubID);
  }
};
template const PanelClass& PanelOf<UIClubInviteFriends>();
