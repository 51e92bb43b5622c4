// The page of the player's club: its data, pass, chat and members.

#include "api/account.h"
#include "api/club.h"
#include "api/connection.h"
#include "api/panels/game.h"
#include "api/server_clock.h"
#include "api/util.h"
#include "base/texts.h"
#include "features/clubs/club_chat.h"
#include "features/clubs/club_events.h"
#include "features/clubs/club_panels.h"
#include "features/clubs/club_rows.h"
#include "features/clubs/clubs.h"
#include "features/clubs/panel_ids.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/label_helper.h"
#include "ui/widgets/scroll_v_comp.h"
#include "ui/widgets/time_left_update.h"

namespace LayerID = Define::C_Layer::LayerID;

class UIClubMain : public PopBackView {
  Element<Button> BtnClose{*this, "BtnClose"}, BtnInvite{*this, "BtnInvite"}, BtnChange{*this, "BtnChange"},
      BtnMenu{*this, "BtnMenu"}, BtnPass{*this, "BtnPass"}, BtnPass1{*this, "BtnPass1"}, BtnClubLv{*this, "BtnClubLv"},
      btn_clubrank{*this, "btn_clubrank"};
  Element<Text> clubID{*this, "clubID"}, clubName{*this, "clubName"}, clubPeople{*this, "clubPeople"},
      clubLevel{*this, "clubLevel"}, clubSign{*this, "clubSign"}, leagueTime{*this, "leagueTime"},
      lClubPro{*this, "lClubPro"}, lSelfPro{*this, "lSelfPro"}, lPassLeftTime{*this, "lPassLeftTime"};
  Element<Image> clubIcon{*this, "clubIcon"}, clubCountry{*this, "clubCountry"}, clubImage{*this, "clubImage"},
      rankLevelType{*this, "rankLevelType"}, spClubPro{*this, "spClubPro"}, spSelfPro{*this, "spSelfPro"},
      spPassIcon{*this, "spPassIcon"};
  Element<Node> nClubRank{*this, "nClubRank"}, nMember{*this, "nMember"}, nChat{*this, "nChat"},
      nLevelTip{*this, "nLevelTip"}, LabelTabs{*this, "LabelHelper"}, ScrollMember{*this, "ScrollMember"};

 public:
  UIClubMain() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnInvite->Click([] { Clubs::System().ShowInviteFriends(); });
    BtnChange->Click(
        [] { LayerManager::OpenPanel(LayerID::UIClubCreate, UIClubCreateData{.showType = ClubOperType::Change}); });
    BtnMenu->Click([] { LayerManager::OpenPanel(LayerID::UIClubMenu); });
    for (const auto& pass : {&BtnPass, &BtnPass1})
      (*pass)->Click([] { LayerManager::OpenPanel(LayerID::UIClubPassLevel); });
    BtnClubLv->Click([this] {
      Clubs::System().IsMaxClubLevel() ? ShowLevelTip() : void(LayerManager::OpenPanel(LayerID::UIClubLevel));
    });
    btn_clubrank->Click([] { LayerManager::OpenPanel(LayerID::UIClubRankMain); });
  }
  // Collects the season's reward before closing. With an unclaimed reward, this page would open at each return to the
  // lobby.
  void CloseButton() override {
    CollectAward();
    CloseSelf();
  }

  void OnListenEvent() override {
    Listen<RspGetClubInfoEvent>([this](const RspGetClubInfoEvent&) {
      ShowAll();
      CollectAward();
    });
    // After a reconnect, loads the club again. Members may have written messages, or helped with the player's request.
    Listen<RspGetPlatInfoEvent>([](const RspGetPlatInfoEvent&) { Clubs::Net().ReqGetClubInfo(); });
    Listen<RspCollectClubPassAwardEvent>([this](const RspCollectClubPassAwardEvent&) { award_.End(); });
    Listen<RspSyncClubMemEvent>([this](const RspSyncClubMemEvent&) { ShowAll(); });
    Listen<RspOperClubInfoEvent>([this](const RspOperClubInfoEvent&) { ShowAll(); });
    Listen<RspNotifyClubAddPointEvent>([this](const RspNotifyClubAddPointEvent&) { ShowAll(); });
  }

  void OnInit() override {
    constexpr double kPause = 1;
    nLevelTip->SetActive(false);
    ScrollMember->GetOrAdd<ScrollVComp>()->pbCell = LoadSync<Template>("UIClubItemMember");
    node->GetOrAdd<ClubChat>()->Build();
    ShowAll();
    const auto select = [this](bool chat) {
      nChat->SetActive(chat);
      nMember->SetActive(!chat);
    };
    LabelTabs->GetOrAdd<LabelHelper>()->InjectData(
        LabelObj{.labelClickActions = {[select] { select(true); }, [select] { select(false); }},
                 .captions = {"CHAT", "MEMBERS"}});
    LabelTabs->Get<LabelHelper>()->PickLabel(0);
    After(kPause, [this] { CollectAward(); });
  }

  void OnClose() override { node->Get<ClubChat>()->ShowRemaining(); }

  // Shows the club. If the player has no club any more, closes this page and all panels that it has opened.
  void ShowAll() {
    const auto& club = Clubs::Model().SelfClubInfo();
    if (!club) {
      CollectAward();  // the season's reward of the player's last club
      LayerManager::CloseAllPanel({"UIClubMenu",           "UIClubTip",
                                   "UIClubPromoteTip",     "UIClubRule",
                                   "UIClubMemberMenu",     "UIClubCreate",
                                   "UIClubInviteFriends",  "UIClubChatEmoji",
                                   "UIClubLevel",          "UIClubPassLevel",
                                   "UIClubRankMain",       "UIClubRankLevelInfo",
                                   "UIClubRankHistory",    "UIClubRankHistoryMember",
                                   "UIClubRulePop",        "UIClubStamp",
                                   "UIClubStampTip",       "UIClubChoiceBadge",
                                   "UIClubChoiceLocation", "UIClubChoiceLv"});
      return CloseSelf();
    }
    ShowHead(*club);
    ShowPass(*club);
    ShowMembers(*club);
  }

  void ShowHead(const PlatEvent::ClubInfo& club) {
    clubID->SetText("ID : " + std::to_string(club.clubID));
    clubName->SetText(*club.name);
    clubPeople->SetText(Clubs::System().RoomText(std::ssize(club.memList), club.level));
    clubLevel->SetText(std::to_string(club.level));
    clubSign->SetText(*club.sign);
    ClubSystem::ShowClubIconImg(club.icon, *clubIcon);
    GetSystem<IUtilSystem>()->ShowUserCountryImg(club.country, clubCountry.Get(), KeepSize(*clubCountry));
    const int role = Clubs::Model().SelfRoleID();
    BtnChange->Show(role == ClubRoleIDType::Leader || (role == ClubRoleIDType::Admin && club.auth == 1));
    ClubSystem::ShowClubSectionImg(club.leagueLv, *clubImage);
    ClubSystem::ShowClubLvNameImg(club.leagueLv, *rankLevelType);
    leagueTime->SetText("S" + std::to_string(club.leagueSeason));
    const auto cfg = Clubs::Cfg();
    nClubRank->SetActive(cfg && cfg->leagueCfg && cfg->leagueCfg->isOn == 1);
  }

  void ShowPass(const PlatEvent::ClubInfo& club) {
    constexpr int kFirstChest = 57;
    const ClubSystem& clubs = Clubs::System();
    const auto fill = [](Image& bar, Text& label, std::int64_t points, std::int64_t aim) {
      bar.SetFill(aim > 0 ? std::min(1.F, float(double(points) / double(aim))) : 1);
      label.SetText(FormatText("{0}/{1}", points, aim));
    };
    const auto section = clubs.GetPassSectionCfg();
    fill(*spClubPro, *lClubPro, club.curPoint, section ? *section->keyPoint : *club.curPoint);
    fill(*spSelfPro, *lSelfPro, clubs.GetSelfPassPoint(), clubs.GetSelfTotalPassPoint());
    spPassIcon->SetSprite(LoadSync<Sprite>("club_tan_img_" + std::to_string(kFirstChest + clubs.GetSelfPassLevel())));
    // An expired season needs no countdown: the new one has been requested already.
    if (club.endTime <= GetSystem<IServerClock>()->GetServerTime()) return;
    lPassLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        club.endTime, [this](const std::string& left, std::chrono::seconds) { lPassLeftTime->SetText(left); },
        [] { Clubs::Net().ReqGetClubInfo(); }, true);
  }

  void ShowMembers(const PlatEvent::ClubInfo& club) {
    auto members = club.memList;
    std::ranges::stable_sort(members, std::greater(),
                             [](const auto& member) { return std::pair(*member->point, *member->level); });
    auto* const list = ScrollMember->Get<ScrollVComp>();
    list->Init(
        [members, highest = Clubs::Model().ClubHighestPoint()](Node& row, int index) {
          row.GetOrAdd<UIClubItemMember>()->Refresh(members[std::size_t(index)], highest);
        },
        int(members.size()));
  }

  void ShowLevelTip() {
    constexpr float kReadTime = 2;
    ShowFor(*nLevelTip, kReadTime);
  }

  // Collects the last season's reward.
  void CollectAward() {
    const auto& info = Clubs::Model().ClubInfo;
    if (info && info->awardLv != 0 && award_.Begin()) Clubs::Net().ReqCollectClubPassAward();
  }

  ButtonRequest award_{*this, PlatEvent::COLLECT_CLUB_PASS_AWARD};  // prevents a second request before the reply
};
template const PanelClass& PanelOf<UIClubMain>();
