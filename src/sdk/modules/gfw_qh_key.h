#pragma once
// Switches: settings that the server turns on and off, by their keys.

#include <nlohmann/json_fwd.hpp>

#include "sdk/modules/base_module.h"
#include "sdk/modules/domain_notice.h"

struct GFW_QHKeyData : BaseModuleData {
  std::shared_ptr<nlohmann::ordered_json> CacheQHKey;  // the last successful reply; none before
};

class GFW_QHKey : public BaseTModule<GFW_QHKeyData> {
 public:
  void ReqQHKey();  // requests all switches; also called after each login on the platform

  // The switch's value as text, an object as JSON; empty: the server hasn't sent it.
  std::string GetQHByKey(const std::string& key);

  // Published after each request: success, and the reply, which is none after a failure.
  DomainNotice<bool, const nlohmann::ordered_json*> gfw_QHKeyHandle;

 private:
  void OnPlatEventLoginBack(std::int32_t code, const std::string& data) override;
  void ReqQHKeyBack(std::shared_ptr<nlohmann::ordered_json> answer);

  double startTime = 0;  // time of the latest request
};
