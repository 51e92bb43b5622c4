#pragma once
// Types that can be found by name, base class or attribute. The lists are written by hand, because a linker would drop
// types that register themselves.

#include "base/reflection/type_info.h"

using TypeList = std::vector<const TypeInfo*>;

struct TypeLibrary {
  std::string name;
  std::vector<TypeGetter> types;  // e.g. {&TypeOf<ABVersion>, &TypeOf<ABVersionEntry>}
};

// Adds a library. Has to be called at the program's start. Libraries are searched in the order in which they were
// added.
void AddTypeLibrary(TypeLibrary library);
const std::vector<TypeLibrary>& TypeLibraries();

// Find a type in all libraries. Return null if no library lists the type.
const TypeInfo* FindType(std::string_view fullName);
const TypeInfo* FindType(const std::type_info& type);
