#pragma once

#include "base/reflection/type_info.h"

struct TypeExpand {
  // Searches `rType` and its base classes for the class that derives directly from `rBaseType`. Null if there is none.
  static const TypeInfo* SearchBaseTo(const TypeInfo& rType, const TypeInfo& rBaseType) {
    for (const TypeInfo* type = &rType; type; type = type->Base())
      if (type->Base() == &rBaseType) return type;
    return nullptr;
  }
  template <class T>
  static const TypeInfo* SearchBaseTo(const TypeInfo& rType) {
    return SearchBaseTo(rType, TypeOf<T>());
  }
};

// Replaces the type of an object that is made from JSON, for example by a derived class.
struct ITypeRedirect {
  static inline std::function<const TypeInfo&(const TypeInfo&)> GetRedirectTypeHandler;
  static const TypeInfo& GetRedirectType(const TypeInfo& rSrcType) {
    return GetRedirectTypeHandler ? GetRedirectTypeHandler(rSrcType) : rSrcType;
  }
};
