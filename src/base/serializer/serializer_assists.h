#pragma once
// Finds the members of a class that the binary format contains. Also makes source code that writes them.

#include "base/serializer/serializer_binary.h"

struct SerializerAssists {
  // The members that are written, in the order in which they are written.
  static std::vector<const MemberInfo*> FindSerializeMembers(const TypeInfo& rType);

  // returns the type as the generated source code names it: "int", "List<string>"
  static std::string GetTypeName(const TypeInfo& rType);
  // returns source code for the type's default value: "default(int)", "string.Empty"
  static std::string GetDeserializeUnwrap(const TypeInfo& rType);
  static std::string GetClassMemberDummyText(const MemberInfo& rMemberInfo);
  static std::string GetClassMemberTypeText(const MemberInfo& rMemberInfo);
  static const TypeInfo& GetMemberType(const MemberInfo& rMemberInfo) { return rMemberInfo.type(); }
  static bool IsBaseType(const TypeInfo& rType, bool bIncludeSB);
};
