#pragma once
// Reads and writes numbers whose type is only known at run time.

#include <cstring>
#include <type_traits>

#include "base/reflection/type_info.h"

// Calls `visit` with the C++ type for this kind of number. Returns false if the kind is no number, or has no C++ type.
template <class F>
bool VisitNumber(TypeKind kind, F&& visit) {
  switch (kind) {
    case TypeKind::Bool:
      return visit(std::type_identity<bool>()), true;
    case TypeKind::Char:
      return visit(std::type_identity<char16_t>()), true;
    case TypeKind::SByte:
      return visit(std::type_identity<std::int8_t>()), true;
    case TypeKind::Byte:
      return visit(std::type_identity<std::uint8_t>()), true;
    case TypeKind::Short:
      return visit(std::type_identity<std::int16_t>()), true;
    case TypeKind::UShort:
      return visit(std::type_identity<std::uint16_t>()), true;
    case TypeKind::Int:
      return visit(std::type_identity<std::int32_t>()), true;
    case TypeKind::UInt:
      return visit(std::type_identity<std::uint32_t>()), true;
    case TypeKind::Long:
      return visit(std::type_identity<std::int64_t>()), true;
    case TypeKind::ULong:
      return visit(std::type_identity<std::uint64_t>()), true;
    case TypeKind::Float:
      return visit(std::type_identity<float>()), true;
    case TypeKind::Double:
      return visit(std::type_identity<double>()), true;
    default:
      return false;
  }
}

template <class N>
N LoadNumber(const void* from) {
  N value;
  std::memcpy(&value, from, sizeof value);
  return value;
}
template <class N>
void StoreNumber(void* to, N value) {
  std::memcpy(to, &value, sizeof value);
}

// Read and write the value of an enumeration with any underlying integer type.
std::int64_t LoadEnum(const TypeInfo& type, const void* from);
void StoreEnum(const TypeInfo& type, void* to, std::int64_t value);
// The value of the enumeration that has this name, in upper or lower case. None if there is no such name.
std::optional<std::int64_t> EnumValueOf(const TypeInfo& type, std::string_view name);
