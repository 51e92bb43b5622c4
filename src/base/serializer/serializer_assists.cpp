#include "base/serializer/serializer_assists.h"

#include "engine/log.h"

namespace {

// The name of a number, character or text type; empty for other types.
std::string_view BaseName(TypeKind kind) {
  switch (kind) {
    case TypeKind::Char:
      return "char";
    case TypeKind::Byte:
      return "byte";
    case TypeKind::SByte:
      return "sbyte";
    case TypeKind::Short:
      return "short";
    case TypeKind::UShort:
      return "ushort";
    case TypeKind::Int:
      return "int";
    case TypeKind::UInt:
      return "uint";
    case TypeKind::Long:
      return "long";
    case TypeKind::ULong:
      return "ulong";
    case TypeKind::Float:
      return "float";
    case TypeKind::Double:
      return "double";
    case TypeKind::Decimal:
      return "decimal";
    case TypeKind::Text:
      return "string";
    default:
      return "";
  }
}

}  // namespace

std::vector<const MemberInfo*> SerializerAssists::FindSerializeMembers(const TypeInfo& rType) {
  using Ask = ICustomAttributeProviderExpand;
  std::vector<const MemberInfo*> found;
  for (const bool isPublic : {true, false})
    for (const MemberInfo& member : rType.members) {
      if (member.isPublic != isPublic || member.isInherited) continue;
      if (isPublic ? Ask::IsApplyAttr<SBIgnoreAttribute>(member, false)
                   : member.isStatic || !Ask::IsApplyAttr<SBEnableAttribute>(member, false))
        continue;
      if (member.CanRead() && member.CanWrite())
        found.push_back(&member);
      else
        LogInfo(FormatText("{0}.{1} Skip Serialize!", rType.FullName(), member.name));
    }
  return found;
}

std::string SerializerAssists::GetTypeName(const TypeInfo& rType) {
  if (const auto name = BaseName(rType.kind); !name.empty()) return std::string(name);
  switch (rType.kind) {
    case TypeKind::Pointer:
      return GetTypeName(rType.element());
    case TypeKind::Array:
      return GetTypeName(rType.element()) + "[]";
    case TypeKind::List:
      return FormatText("List<{0}>", GetTypeName(rType.element()));
    case TypeKind::Map:
      return FormatText("{0}<{1}, {2}>", rType.isDict ? "Dict" : "Dictionary", GetTypeName(rType.key()),
                        GetTypeName(rType.element()));
    default:
      return rType.FullName();
  }
}

std::string SerializerAssists::GetDeserializeUnwrap(const TypeInfo& rType) {
  if (rType.kind == TypeKind::Text) return "string.Empty";
  return rType.kind == TypeKind::Enum ? "int.MaxValue" : "default(" + GetTypeName(rType) + ")";
}

std::string SerializerAssists::GetClassMemberDummyText(const MemberInfo& rMemberInfo) {
  return FormatText(rMemberInfo.type().kind == TypeKind::Enum ? "(int)this.{0}" : "this.{0}", rMemberInfo.name);
}

std::string SerializerAssists::GetClassMemberTypeText(const MemberInfo& rMemberInfo) {
  const TypeInfo& type = rMemberInfo.type();
  return type.kind == TypeKind::Enum ? "(" + type.FullName() + ")" : "";
}

bool SerializerAssists::IsBaseType(const TypeInfo& rType, bool bIncludeSB) {
  return !BaseName(rType.kind).empty() || (bIncludeSB && rType.DerivesFrom(TypeOf<SerializerBinary>()));
}
