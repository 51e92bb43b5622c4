#pragma once
// Switches with which the server turns features of the game on and off. Each has a key.

#include <nlohmann/json_fwd.hpp>

#include "sdk/modules/base_module.h"
#include "sdk/modules/domain_notice.h"

struct GFW_QHKeyData : BaseModuleData {
  std::shared_ptr<nlohmann::ordered_json> CacheQHKey;  // the last successful reply; null if there hasn't been one
};

class GFW_QHKey : public BaseTModule<GFW_QHKeyData> {
 public:
  void ReqQHKey();  // requests all switches; also called after each login on the platform

  // The switch's value as text; an object is returned as JSON. Empty if the server hasn't sent this switch.
  std::string GetQHByKey(const std::string& key);

  // Published at the end of each request. The arguments are whether it succeeded, and the reply; null after a failure.
  DomainNotice<bool, const nlohmann::ordered_json*> gfw_QHKeyHandle;

 private:
  void OnPlatEventLoginBack(std::int32_t code, const std::string& data) override;
  void ReqQHKeyBack(std::shared_ptr<nlohmann::ordered_json> answer);

  double startTime = 0;  // start of the latest request, in seconds on the real clock
};
