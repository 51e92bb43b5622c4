#pragma once
// Types that can be found by name, base class or attribute. They are listed by hand, library by library: their order
// matters, and a linker would drop types that register themselves.

#include "base/reflection/type_info.h"

using TypeList = std::vector<const TypeInfo*>;

struct TypeLibrary {
  std::string name;
  std::vector<TypeGetter> types;  // e.g. {&TypeOf<ABVersion>, &TypeOf<ABVersionEntry>}
};

// Adds a library, at start. Libraries are searched in the order in which they were added.
void AddTypeLibrary(TypeLibrary library);
const std::vector<TypeLibrary>& TypeLibraries();

// Null when no library lists it.
const TypeInfo* FindType(std::string_view fullName);
const TypeInfo* FindType(const std::type_info& type);
