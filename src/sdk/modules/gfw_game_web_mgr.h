#pragma once
// Logs in to the game's web service after each login on the platform.

#include <nlohmann/json_fwd.hpp>

#include "sdk/modules/base_module.h"
#include "sdk/modules/domain_notice.h"

class GFW_GameWEBMgr : public BaseModule {
 public:
  void LoginGameWeb();

  // Published after the login to the web service. The arguments are whether it succeeded, and the reply's data about
  // the player; null: no data.
  DomainNotice<bool, const nlohmann::ordered_json*> gfw_loginGameWebHandle;

 private:
  void OnPlatEventLoginBack(std::int32_t code, const std::string& data) override;
  void LoginGameWebBack(bool success, const nlohmann::ordered_json& answer);
};
