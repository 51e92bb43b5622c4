#pragma once

#include "sdk/modules/base_module.h"

namespace vexosdk {
struct Ans_NormalReturn;
}

// Decodes simple replies, which consist of a code and a text.
class GFW_NormalMsg : public BaseModule {
 public:
  msg::Sub<vexosdk::Ans_NormalReturn> Decode(std::string_view bytes) const;  // null if the bytes are malformed
};
