#include "base/type_name.h"

#include <cxxabi.h>

#include <typeindex>

#include "base/texts.h"

std::string FullTypeName(const std::type_info& type) {
  static const std::unordered_map<std::type_index, std::string> kPlain = {
      {typeid(std::string), "String"},  {typeid(bool), "Boolean"},         {typeid(std::int32_t), "Int32"},
      {typeid(std::int64_t), "Int64"},  {typeid(float), "Single"},         {typeid(double), "Double"},
      {typeid(char16_t), "Char"},       {typeid(std::int8_t), "SByte"},    {typeid(std::uint8_t), "Byte"},
      {typeid(std::int16_t), "Int16"},  {typeid(std::uint16_t), "UInt16"}, {typeid(std::uint32_t), "UInt32"},
      {typeid(std::uint64_t), "UInt64"}};
  if (const auto found = kPlain.find(type); found != kPlain.end()) return found->second;
  const std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, nullptr),
                                                    std::free);
  return ReplaceAll(name ? name.get() : type.name(), "::", ".");
}

std::string ShortTypeName(const std::type_info& type) {
  const std::string full = FullTypeName(type);
  // Searches for the last dot before the "<", because template arguments contain dots, too.
  const std::size_t end = full.find('<');
  return full.substr(full.rfind('.', end) + 1);
}
