#pragma once
// Converts a machine's reply to JSON, to read it by field names: told["freeGame"]["own"]["wildPos"]. Missing fields are
// null.

#include <nlohmann/json.hpp>
#include <span>

#include "protocol/message.h"

class Teller {
 public:
  explicit Teller(std::int32_t gameType);  // `gameType`: the machine whose own messages are written out, too
  nlohmann::json operator()(const msg::Message& message) const;

 private:
  nlohmann::json Own(const msg::Message& part, const std::string& bytes) const;

  std::span<const msg::MessageType* const> own_;
};
