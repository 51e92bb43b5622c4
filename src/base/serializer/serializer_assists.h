#pragma once
// Finds the members of a class that the binary format contains. Also makes source code that writes them.

#include "base/serializer/serializer_binary.h"

struct SerializerAssists {
  // The members that are written, in the order in which they are written.
  static std::vector<const MemberInfo*> FindSerializeMembers(const TypeInfo& rType);

  // returns the type's name, such as "int" or "List<string>"
  static std::string GetTypeName(const TypeInfo& rType);
  // returns the type's default value as text, such as "default(int)" or "string.Empty"
  static std::string GetDeserializeUnwrap(const TypeInfo& rType);
  static std::string GetClassMemberDummyText(const MemberInfo& rMemberInfo);
  static std::string GetClassMemberTypeText(const MemberInfo& rMemberInfo);
  static const TypeInfo& GetMemberType(const MemberInfo& rMemberInfo) { return rMemberInfo.type(); }
  static bool IsBaseType(const TypeInfo& rType, bool bIncludeSB);
};
