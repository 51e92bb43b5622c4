#pragma once

#include "api/account.h"
#include "framework/architecture.h"

class AccountModel : public AbstractModel, public IAccountModel {
 public:
  std::int64_t UserID() const override;
  std::string NickName() const override;
  std::string PicUrl() const override;
  void PicUrl(const std::string& url) override;
  std::string PicUrl2() const override;
  std::int64_t CreateTime() const override;

 private:
  void OnInit() override {}
};
