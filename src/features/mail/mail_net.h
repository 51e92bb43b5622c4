#pragma once

#include "player/net/abstract_net.h"

class MailNet : public AbstractNet {
 public:
  void ReqGetMailIDMsg();
  void ReqMailsListMsg(const std::vector<int>& ids);  // requests mails by their IDs; without IDs, all mails
  void ReqSimpleMailListMsg();
  void ReqMailReadMsg(const std::vector<int>& ids);
  void ReqGetMailGivingMsg(const std::vector<int>& ids);  // collects the rewards of these mails
  void ReqDelMailMsg(const std::vector<int>& ids);

 private:
  void OnInit() override {}
  void RegisterNetProcess() override;

  void OnMailsList(std::string_view bytes);
  void OnMailDel(std::string_view bytes);
  void OnSimpleMailList(std::string_view bytes);
  void OnMailAdd(std::string_view bytes);
  void OnGetMailGiving(std::string_view bytes);
  void OnMailRead(std::string_view bytes);
};
