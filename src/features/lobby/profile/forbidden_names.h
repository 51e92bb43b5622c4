#pragma once
// Words that no player may call himself.

#include <string>
#include <string_view>
#include <vector>

#include "base/reflection/members.h"

struct ForbiddenInfo {
  std::string value;
  template <class T>
  using Members = MemberTable<&T::value>;
};
struct ForbiddenConfig {
  std::vector<::ForbiddenInfo> ForbiddenInfo;
  template <class T>
  using Members = MemberTable<&T::ForbiddenInfo>;
};

// Each counts as the whole name and as a word of its own in it.
bool IsForbiddenName(std::string_view name, const std::vector<std::string>& words);
