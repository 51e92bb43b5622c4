#pragma once
// Which members are in a record's JSON text: the public ones, unless marked otherwise.

#include "base/reflection/type_info.h"

struct JsonIgnoreAttribute : Attribute {};
struct JsonEnableAttribute : Attribute {};
inline constexpr JsonIgnoreAttribute JsonIgnore;  // leaves out a public member
inline constexpr JsonEnableAttribute JsonEnable;  // includes a member that is not public

bool InJson(const MemberInfo& member);
