#include "features/mail/mail_net.h"

#include "api/mail.h"
#include "features/mail/mail_events.h"
#include "features/mail/mail_model.h"
#include "protocol/Mail.msg.h"
#include "protocol/command_ids.h"
#include "rules/mail_status.h"

using namespace basehall;

// --- Requests ---

void MailNet::ReqGetMailIDMsg() { SendMsg(CmdIDGetMailIdMsg, Req_GetMailID()); }
void MailNet::ReqMailsListMsg(const std::vector<int>& ids) {
  SendMsg(CmdIDMailsListMsg, Req_MailsListMsg{.mailIDs = ids});
}
void MailNet::ReqSimpleMailListMsg() { SendMsg(CmdIDSimpleMailListMsg, Req_SimpleMailList()); }
void MailNet::ReqMailReadMsg(const std::vector<int>& ids) { SendMsg(CmdIDMailReadMsg, Req_MailRead{.mailIDs = ids}); }
void MailNet::ReqGetMailGivingMsg(const std::vector<int>& ids) {
  GetModel<MailModel>()->Collecting = ids;
  SendMsg(CmdIDGetMailGivingMsg, Req_GetMailGiving{.mailIDs = ids});
}
void MailNet::ReqDelMailMsg(const std::vector<int>& ids) { SendMsg(CmdIDDelMailsMsg, Req_DelMail{.mailIDs = ids}); }

// --- Replies ---

void MailNet::RegisterNetProcess() {
  SystemDicProcess = {
      {CmdIDMailsListMsg, Handler(&MailNet::OnMailsList)},
      {CmdIDDelMailsMsg, Handler(&MailNet::OnMailDel)},
      {CmdIDSimpleMailListMsg, Handler(&MailNet::OnSimpleMailList)},
      {CmdIDMailAddMsg, Handler(&MailNet::OnMailAdd)},
      {CmdIDGetMailGivingMsg, Handler(&MailNet::OnGetMailGiving)},
      {CmdIDMailReadMsg, Handler(&MailNet::OnMailRead)},
      {CmdIDGetMailIdMsg, [this](std::string_view) { ReqSimpleMailListMsg(); }},
  };
}

// Replaces all cached mails with those of the reply.
void MailNet::OnMailsList(std::string_view bytes) {
  const auto answer = NetMsgDeserialize<Rsp_MailsListMsg>(bytes);
  const Ref<MailModel> model = GetModel<MailModel>();
  model->Reset();
  for (const auto& mail : answer->mail) model->Mails.Add(mail->mailID, mail);
  GetSystem<IMailSystem>()->GetAllMails();
  SendEvent(RspAddMailEvent{answer});
  Rsp_GetMailGiving collectedMails;  // the server has marked these as collected, but its reply was lost
  for (const int id : model->Collecting)
    if (const auto* mail = model->Mails.Find(id); mail && ((*mail)->status & MailStatus::kIsReceived) != 0)
      collectedMails.mailIDs.push_back(id);
  if (collectedMails.mailIDs.empty()) return;
  model->Collecting.clear();
  SendEvent(RspGetMailGivingEvent{std::move(collectedMails)});
}

void MailNet::OnMailDel(std::string_view bytes) {
  const auto answer = NetMsgDeserialize<Rsp_MailDel>(bytes);
  for (const int id : answer->mailIDs) GetModel<MailModel>()->Mails.Remove(id);
  SendEvent(RspDelMailEvent{answer->mailIDs});
}

void MailNet::OnSimpleMailList(std::string_view bytes) {
  const auto answer = NetMsgDeserialize<Rsp_SimpleMailList>(bytes);
  if (answer->keepDay > 0) GetModel<MailModel>()->KeepDay = answer->keepDay;
}

void MailNet::OnMailAdd(std::string_view bytes) {
  const auto notice = NetMsgDeserialize<Notify_MailAdd>(bytes);
  std::vector<int> ids;
  for (const auto& mail : notice->simpleMails) ids.push_back(mail->mailID);
  ReqMailsListMsg(ids);
}

// Marks collected mails. Some may have expired and been removed meanwhile.
void MailNet::OnGetMailGiving(std::string_view bytes) {
  const auto answer = NetMsgDeserialize<Rsp_GetMailGiving>(bytes);
  GetModel<MailModel>()->Collecting.clear();
  for (const int id : answer->mailIDs)
    if (const auto* mail = GetModel<MailModel>()->Mails.Find(id))
      (*mail)->status = *(*mail)->status | MailStatus::kIsRead | MailStatus::kIsReceived;
  SendEvent(RspGetMailGivingEvent{answer});
}

void MailNet::OnMailRead(std::string_view bytes) {
  const auto answer = NetMsgDeserialize<Rsp_MailRead>(bytes);
  for (const int id : answer->mailIDs)
    if (const auto* mail = GetModel<MailModel>()->Mails.Find(id))
      (*mail)->status = *(*mail)->status | MailStatus::kIsRead;
  SendEvent(RspMailReadEvent{answer});
}
