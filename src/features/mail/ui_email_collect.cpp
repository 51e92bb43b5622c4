#include "api/connection.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/mail.h"
#include "features/mail/mail_events.h"
#include "features/mail/mail_net.h"
#include "features/mail/mail_panels.h"
#include "features/mail/mail_system.h"
#include "features/mail/messages.h"
#include "features/mail/panel_ids.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/mail.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "rules/mail_status.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/timestamp_converter.h"

using namespace PlatEvent;
using Define::C_Common::GoodsCfgType::DIAMOND;
using Define::C_Common::GoodsCfgType::GOLD;

void OpenMail(const msg::Sub<basehall::Mail>& mail) {
  UIEmailCollectData data;
  data.Mail = mail;
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIEmailCollect, std::move(data));
}

// Shows a mail: its text and its goods.
class UIEmailCollect : public SystemView {
  Element<Button> closeBtn{*this, "closeBtn"}, collect{*this, "collect"}, del{*this, "delete"};
  Element<Text> textUp{*this, "textUp"}, textDown{*this, "textDown"}, date{*this, "date"};
  Element<Node> nContent{*this, "nContent"};
  Prototype<Node> GoodItem{*this, "GoodItem"};

  msg::Sub<basehall::Mail> mail_;
  MailGoods goods_;
  std::vector<int> packages_;  // IDs of packages of stamps
  bool isPlaying_ = false;
  ButtonRequest request_{*this,
                         basehall::CmdIDGetMailGivingMsg,
                         {&collect, &del}};  // blocks both buttons until the reply, which closes the panel

 public:
  UIEmailCollect() { needShowSound = NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    collect->Click([this] { Collect(); });
    del->Click([this] {
      if (request_.Begin()) GetNet<MailNet>()->ReqDelMailMsg({mail_->mailID});
    });
  }
  void CloseButton() override {
    MailSystem::Instance().shownByMail = 0;  // already now, as the mail may be opened again while this panel closes
    CloseSelf();
  }

  // True if an event is about this mail. Other mails may be collected or expire while this one is open.
  bool IsForThisMail(const std::vector<int>& ids) const { return std::ranges::find(ids, *mail_->mailID) != ids.end(); }
  void OnListenEvent() override {
    Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
      if (event.Msg->cmd == basehall::CmdIDDelMailsMsg || event.Msg->cmd == PlatEvent::GIVING_MAIL_REWARD_INFO)
        request_.End();
    });
    // Shows the goods of the mail's stamp package.
    Listen<RspGetMailGoodsCfgEvent>([this](const RspGetMailGoodsCfgEvent& event) { ShowPackage(event.msg->propCfgs); });
    Listen<RspGetMailGivingEvent>([this](const RspGetMailGivingEvent& event) {
      const std::vector<int>& ids = event.RspGetMailGiving->mailIDs;
      if (ids.empty()) request_.End();  // refused
      if (!IsForThisMail(ids) || std::exchange(isPlaying_, true)) return;
      // after COLLECT ALL, this mail's reward is shown together with the others
      ids == std::vector{MailSystem::Instance().shownByMail} ? ShowAward() : CloseSelf();
    });
    Listen<RspDelMailEvent>([this](const RspDelMailEvent& event) {
      if (event.MailIDs.empty()) request_.End();  // refused
      if (IsForThisMail(event.MailIDs) && !isPlaying_) CloseSelf();
    });
  }

  void OnInit() override {
    mail_ = Data<UIEmailCollectData>()->Mail;
    goods_.Add(*mail_);
    textUp->SetText(*mail_->title);
    textDown->SetText(*mail_->content);
    date->SetText(TimestampConverter::ConvertTimestamp(mail_->time));
    collect->Show(MailStatus::CanCollect(mail_->status));
    del->Show(!MailStatus::CanCollect(mail_->status));
    packages_ = StampPackagesIn(*mail_);
    if (!packages_.empty()) return ReqGetMailGoodsCfg(mail_->mailID, packages_.back());
    if (goods_.coins > 0) CreateGood(GoodsCfg{.type = GOLD, .num = goods_.coins});
    if (goods_.diamonds > 0) CreateGood(GoodsCfg{.type = DIAMOND, .num = goods_.diamonds});
  }
  void OnClose() override { MailSystem::Instance().shownByMail = 0; }

  // Shows the goods of a mail's package, plus the coins and diamonds in the mail itself.
  void ShowPackage(const std::vector<msg::Sub<GoodsCfg>>& package) {
    for (Node* const shown : std::vector(nContent->Children().begin(), nContent->Children().end())) shown->Destroy();
    for (const auto& goods : package) {
      const auto shown = msg::Clone(*goods);
      if (shown->type == GOLD) shown->num += goods_.coins;
      if (shown->type == DIAMOND) shown->num += goods_.diamonds;
      CreateGood(*shown);
    }
  }

  void CreateGood(const GoodsCfg& goods) {
    Node* const item = GoodItem.Make(nContent.Get());
    item->Find("nFinish")->SetActive(!MailStatus::CanCollect(mail_->status));
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(
        goods, {.image = item->Find("icon")->Get<Image>(), .lCount = item->Find("count")->Get<Text>()});
  }

  void Collect() {
    if (!request_.Begin()) return;
    MailSystem::Instance().shownByMail = mail_->mailID;
    MailSystem::Instance().Collect({mail_->mailID});
  }

  void ShowAward() {
    constexpr double kPause = 0.5;
    MailSystem::Instance().ShowAward({mail_->mailID}, [self = Ref(this)] {
      if (self) self->After(kPause, [self] { self->CloseSelf(); });
    });
  }
};
template const PanelClass& PanelOf<UIEmailCollect>();

// Asks for confirmation before all read mails are deleted.
class UIEmailDelete : public SystemView {
  Element<Button> closeBtn{*this, "closeBtn"}, del{*this, "delete"};

 public:
  UIEmailDelete() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  void OnListenButton() override {
    closeBtn->Click([this] { ClickCloseButton(); });
    del->Click([this] {
      GetSystem<IMailSystem>()->DeleteAllRead();
      ClickCloseButton();
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIEmailDelete>();
