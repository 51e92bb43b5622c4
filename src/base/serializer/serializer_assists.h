#pragma once
// Which members of a class are written, and the pieces of the code that writes them.

#include "base/serializer/serializer_binary.h"

struct SerializerAssists {
  // In the order in which they are written.
  static std::vector<const MemberInfo*> FindSerializeMembers(const TypeInfo& rType);

  static std::string GetTypeName(const TypeInfo& rType);           // int, List<string>
  static std::string GetDeserializeUnwrap(const TypeInfo& rType);  // default(int), string.Empty
  static std::string GetClassMemberDummyText(const MemberInfo& rMemberInfo);
  static std::string GetClassMemberTypeText(const MemberInfo& rMemberInfo);
  static const TypeInfo& GetMemberType(const MemberInfo& rMemberInfo) { return rMemberInfo.type(); }
  static bool IsBaseType(const TypeInfo& rType, bool bIncludeSB);
};
