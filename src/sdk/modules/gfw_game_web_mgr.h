#pragma once
// The login at the game's web service, which follows every login on the platform.

#include <nlohmann/json_fwd.hpp>

#include "sdk/modules/base_module.h"
#include "sdk/modules/domain_notice.h"

class GFW_GameWEBMgr : public BaseModule {
 public:
  void LoginGameWeb();

  // Its end: whether it worked, and what the service tells of the player, if anything.
  DomainNotice<bool, const nlohmann::ordered_json*> gfw_loginGameWebHandle;

 private:
  void OnPlatEventLoginBack(std::int32_t code, const std::string& data) override;
  void LoginGameWebBack(bool success, const nlohmann::ordered_json& answer);
};
