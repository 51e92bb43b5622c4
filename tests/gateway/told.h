#pragma once
// What a machine's answer says, to be read by names: told["freeGame"]["own"]["wildPos"]. What it leaves out is null.

#include <nlohmann/json.hpp>
#include <span>

#include "protocol/message.h"

class Teller {
 public:
  explicit Teller(std::int32_t gameType);  // whose own messages it knows
  nlohmann::json operator()(const msg::Message& message) const;

 private:
  nlohmann::json Own(const msg::Message& part, const std::string& bytes) const;

  std::span<const msg::MessageType* const> own_;
};
