#pragma once
// Words that aren't allowed in players' names.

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

// True if one of the words is the whole name, or a separate word in it.
bool IsForbiddenName(std::string_view name, const std::vector<std::string>& words);
