#pragma once
// Marks for the members of a record. Without a mark, public members are in the record's JSON text, and other members
// aren't.

#include "base/reflection/type_info.h"

struct JsonIgnoreAttribute : Attribute {};
struct JsonEnableAttribute : Attribute {};
inline constexpr JsonIgnoreAttribute JsonIgnore;  // leaves out a public member
inline constexpr JsonEnableAttribute JsonEnable;  // includes a member that is not public

bool InJson(const MemberInfo& member);
