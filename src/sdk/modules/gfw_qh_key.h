#pragma once
// Switches: settings that the server turns on and off, by their keys.

#include <nlohmann/json_fwd.hpp>

#include "sdk/modules/base_module.h"
#include "sdk/modules/domain_notice.h"

struct GFW_QHKeyData : BaseModuleData {
  std::shared_ptr<nlohmann::ordered_json> CacheQHKey;  // the last good answer; none before
};

class GFW_QHKey : public BaseTModule<GFW_QHKeyData> {
 public:
  void ReqQHKey();  // asks for them; so does every login on the platform

  // As text, an object as its JSON; empty when the server has not told it.
  std::string GetQHByKey(const std::string& key);

  // The end of each request: whether it brought them, and the answer, which is none when it did not.
  DomainNotice<bool, const nlohmann::ordered_json*> gfw_QHKeyHandle;

 private:
  void OnPlatEventLoginBack(std::int32_t code, const std::string& data) override;
  void ReqQHKeyBack(std::shared_ptr<nlohmann::ordered_json> answer);

  double startTime = 0;  // of the latest request
};
