#pragma once
// Stand for parts that are not there yet, with answers that let the others run.

#include "app/interfaces/mail.h"
#include "framework/architecture.h"

class NullMailSystem : public AbstractSystem, public IMailSystem {
  void OnInit() override {}
  void CheckCommunityEmail() override {}
  void CheckAllMailRemove() override {}
};

class NullMailModel : public AbstractModel, public IMailModel {
  void OnInit() override {}
};

class NullMailNet : public AbstractNetEx, public IMailNet {
  void OnInit() override {}
  void ReqGetMailIDMsg() override {}
  void ReqMailsListMsg(const std::vector<int>&) override {}
};
