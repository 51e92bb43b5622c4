#pragma once
// The types that can be found by their name, their base or their attributes. They are listed by hand, library by
// library, because their order counts and because a linker drops what registers itself.

#include "base/reflection/type_info.h"

using TypeList = std::vector<const TypeInfo*>;

struct TypeLibrary {
  std::string name;
  std::vector<TypeGetter> types;  // e.g. {&TypeOf<ABVersion>, &TypeOf<ABVersionEntry>}
};

// At start, in the order in which they are to be searched.
void AddTypeLibrary(TypeLibrary library);
const std::vector<TypeLibrary>& TypeLibraries();

// Null when no library lists it.
const TypeInfo* FindType(std::string_view fullName);
const TypeInfo* FindType(const std::type_info& type);
