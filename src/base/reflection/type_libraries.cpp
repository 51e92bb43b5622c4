#include "base/reflection/type_libraries.h"

namespace {

std::vector<TypeLibrary> libraries;

const TypeInfo* FirstType(auto matches) {
  for (const TypeLibrary& library : libraries)
    for (const TypeGetter type : library.types)
      if (matches(type())) return &type();
  return nullptr;
}

}  // namespace

void AddTypeLibrary(TypeLibrary library) { libraries.push_back(std::move(library)); }

const std::vector<TypeLibrary>& TypeLibraries() { return libraries; }

const TypeInfo* FindType(std::string_view fullName) {
  return FirstType([&](const TypeInfo& type) { return type.FullName() == fullName; });
}

const TypeInfo* FindType(const std::type_info& id) {
  return FirstType([&](const TypeInfo& type) { return *type.id == id; });
}
