#pragma once
// Which members a record gives to its JSON text: the public ones, unless they are marked otherwise.

#include "base/reflection/type_info.h"

struct JsonIgnoreAttribute : Attribute {};
struct JsonEnableAttribute : Attribute {};
inline constexpr JsonIgnoreAttribute JsonIgnore;  // leaves a public member out
inline constexpr JsonEnableAttribute JsonEnable;  // takes in one that is not public

bool InJson(const MemberInfo& member);
