#include "api/connection.h"
#include "features/mail/mail_events.h"
#include "features/mail/mail_model.h"
#include "features/mail/mail_panels.h"
#include "features/mail/mail_row.h"
#include "features/mail/mail_system.h"
#include "features/mail/panel_ids.h"
#include "features/mail/tabs.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/mail_status.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/row_moves.h"

namespace LayerID = Define::C_Layer::LayerID;

// The inbox.
class UIEmail : public PopBackView {
  Element<Button> closeBtn{*this, "closeBtn"}, deleteAllRead{*this, "deleteAllRead"}, collectAll{*this, "collectAll"},
      tipButton{*this, "tipButton"}, tipCloseMask{*this, "tipCloseMask"};
  Element<Node> deleteAllReadGrey{*this, "deleteAllReadGrey"}, collectAllGrey{*this, "collectAllGrey"},
      tipDialog{*this, "tipDialog"}, Content{*this, "showEmail/Rows"}, Empty{*this, "nSysDown/Empty"};
  Element<Text> tipText{*this, "tipText"};

  struct Tab {
    Element<Button> select;
    Element<Node> active, list, below;
    int (MailSystem::*waiting)() const;
    Tab(UIEmail& view, const char* select, const char* active, const char* list, const char* below,
        int (MailSystem::*waiting)() const)
        : select(view, select), active(view, active), list(view, list), below(view, below), waiting(waiting) {}
    int BadgeCount() const { return (MailSystem::Instance().*waiting)(); }
  };
  Tab system_{*this, "nSystem", "nSystemActive", "showEmail", "nSysDown", &MailSystem::UnreadMails};
  Tab social_{*this, "nSocial", "nSocialActive", "showSocial", "nSocialDown", &MailSystem::UnclaimedWins};
  Tab community_{
      *this, "nCommunity", "nCommunityActive", "ContentCommunity", "nCommunityDown", &MailSystem::UnclaimedPages};

  std::map<int, Ref<NormalEmail>> rows_;
  ButtonRequest collectAllRequest_{*this, basehall::CmdIDGetMailGivingMsg, {&collectAll}};

 public:
  UIEmail() { BNeedShowSound = true; }

 private:
  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    deleteAllRead->Click([] { LayerManager::OpenPanel(LayerID::UIEmailDelete); });
    collectAll->Click([this] {
      if (collectAllRequest_.Begin()) GetSystem<IMailSystem>()->CollectAll();
    });
    const auto toggle = [this] {
      const bool shown = !tipDialog->ActiveSelf();
      tipDialog->SetActive(shown);
      tipCloseMask->Show(shown);
    };
    for (const auto& button : {&tipButton, &tipCloseMask}) (*button)->Click(toggle);
    for (Tab* const tab : {&system_, &social_, &community_}) tab->select->Click([this, tab] { Select(*tab); });
  }
  void CloseButton() override { CloseSelf(); }

  void OnListenEvent() override {
    Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
      if (event.Msg->cmd == PlatEvent::GIVING_MAIL_REWARD_INFO) collectAllRequest_.End();
    });
    Listen<RspAddMailEvent>([this](const RspAddMailEvent&) { MoveRows(); });
    Listen<RspDelMailEvent>([this](const RspDelMailEvent&) { MoveRows(); });
    Listen<RspMailReadEvent>([this](const RspMailReadEvent& event) {
      if (Leaving()) return;  // opens no mail while the inbox closes
      MoveRows();
      const auto& ids = event.RspMailRead->mailIDs;
      if (const auto* const mail = ids.empty() ? nullptr : GetModel<MailModel>()->Mails.Find(ids.front()))
        OpenMail(*mail);
    });
    Listen<RspGetMailGivingEvent>([this](const RspGetMailGivingEvent&) {
      collectAllRequest_.End();
      MoveRows();
    });
  }

  void OnInit() override {
    const auto close = [this] { CloseSelf(); };
    node->GetOrAdd<SocialWins>()->closeInbox = close;
    node->Get<SocialWins>()->Build();
    node->GetOrAdd<CommunityPages>()->Build();
    GetSystem<IMailSystem>()->GetAllMails();
    // Removes expired mails now. Otherwise, their countdowns would remove them while the rows are built.
    GetSystem<IMailSystem>()->CheckAllMailRemove();
    ShowRows();
    for (Tab* const tab : {&system_, &social_, &community_})
      for (Node* const look : {tab->select->node, tab->active.Get()})
        AddRedPoint(*look, [tab] { return tab->BadgeCount(); }, {84, 28});
    Select(system_);
  }

  void Select(Tab& selected) {
    for (Tab* const tab : {&system_, &social_, &community_}) {
      const bool isSelected = tab == &selected;
      tab->select->Show(!isSelected);
      for (const auto& part : {&tab->active, &tab->list, &tab->below}) (*part)->SetActive(isSelected);
    }
    node->Get<SocialWins>()->HideTips();
    if (&selected == &social_) MailSystem::Instance().MarkWinsSeen();
  }

  // --- Mails ---

  // Returns a mail's group. The inbox lists unread mails first, then mails with an unclaimed gift, then all others.
  static int GroupOf(const basehall::Mail& mail) {
    if (!MailStatus::IsRead(mail.status)) return 0;
    return (mail.status & MailStatus::kIsReceived) == 0 ? 1 : 2;
  }

  void MoveRows() {
    Glide(*Content, [this] { ShowRows(); });
  }
  void ShowRows() {
    const Ref<MailModel> model = GetModel<MailModel>();
    std::erase_if(rows_, [&](const auto& row) {
      if (model->Mails.Contains(row.first)) return false;
      row.second->node->Destroy();
      return true;
    });
    std::vector<msg::Sub<basehall::Mail>> mails;
    for (const auto& [id, mail] : model->Mails) mails.push_back(mail);
    std::ranges::stable_sort(mails, [](const auto& a, const auto& b) {
      return std::pair(GroupOf(*a), -*a->time) < std::pair(GroupOf(*b), -*b->time);
    });
    Empty->SetActive(mails.empty());
    for (std::size_t i = 0; i < mails.size(); ++i) {
      const Ref<NormalEmail> row = RowOf(mails[i]->mailID);
      if (!row) continue;
      row->node->SetSiblingIndex(int(i));
      row->Show(mails[i]);
    }
    const bool canCollect = model->MailUnCollectNum() > 0, canDelete = model->MailUnDeleteNum() > 0;
    collectAll->Show(canCollect);
    collectAllGrey->SetActive(!canCollect);
    deleteAllRead->Show(canDelete);
    deleteAllReadGrey->SetActive(!canDelete);
    tipText->SetText("Number of mail: " + std::to_string(model->MailNum()) + "/300");
  }

  Ref<NormalEmail> RowOf(int id) {
    Ref<NormalEmail>& row = rows_[id];
    if (row || !mResLoader) return row;  // the loader is null while the inbox closes
    row = mResLoader->Instantiate<NormalEmail>("normalEmail", Content.Get());
    if (row) row->closeInbox = [this] { CloseSelf(); };
    return row;
  }
};
template const PanelClass& PanelOf<UIEmail>();
