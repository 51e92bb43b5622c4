#pragma once

#include "api/mail.h"
#include "player/net/abstract_net.h"

class MailNet : public AbstractNet, public IMailNet {
 public:
  void ReqGetMailIDMsg() override;
  void ReqMailsListMsg(const std::vector<int>& ids) override;
  void ReqSimpleMailListMsg() override;
  void ReqMailReadMsg(const std::vector<int>& ids) override;
  void ReqGetMailGivingMsg(const std::vector<int>& ids) override;
  void ReqDelMailMsg(const std::vector<int>& ids) override;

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
