#pragma once
// Finds all classes that are derived from a given class. For this, define a search class like SerializerBinaryTypes,
// which finds the classes derived from SerializerBinary:
//
//   struct SerializerBinaryTypes : TypeSearchDefault<SerializerBinary> {
//     template <class T> using Members = MemberTable<Inherits<TypeSearchDefault<SerializerBinary>>>;
//   };
//
// The classes are searched in the type libraries, only once. The search class itself must also be in a type library.
// Otherwise, it finds nothing.

#include "base/reflection/attributes.h"
#include "base/reflection/type_libraries.h"
#include "base/singleton.h"

using TypeNameList = std::vector<std::string>;

// Hides a class from the searches; TSIgnoreInherited also hides the classes derived from it.
struct TSIgnoreAttribute : Attribute {
  bool ReachesDerived() const override { return false; }
};
struct TSIgnoreInheritedAttribute : TSIgnoreAttribute {
  bool ReachesDerived() const override { return true; }
};
inline constexpr TSIgnoreAttribute TSIgnore;
inline constexpr TSIgnoreInheritedAttribute TSIgnoreInherited;

class TypeSearchCore : public TSingleton<TypeSearchCore> {
 public:
  // Returns the classes derived from `rType`. Empty if `rType` has no search class (see the top of this file).
  TypeList GetSubClasses(const TypeInfo& rType) const;

 private:
  friend TSingleton;
  TypeSearchCore();
  std::unordered_map<const TypeInfo*, TypeList> mSearchTypes;
};

struct TypeSearchBase {
  // Return the classes that the search class `rType` has found (see the example above). Throw if `rType` is no search
  // class.
  static const TypeList& GetTypes(const TypeInfo& rType);
  static const TypeNameList& GetTypeFullNames(const TypeInfo& rType);
  static const TypeNameList& GetTypeNames(const TypeInfo& rType);

  template <class T>
  using Members = MemberTable<>;
};

// An attribute that each search class has.
// - `type`: the class whose derived classes are listed
// - `isIgnored`: returns true for classes that are left out of the lists
struct TypeSearchMark : Attribute {
  TypeGetter type = nullptr;
  bool (*isIgnored)(const TypeInfo& type) = nullptr;
  const TypeList& (*types)() = nullptr;
  const TypeNameList& (*typeFullNames)() = nullptr;
  const TypeNameList& (*typeNames)() = nullptr;

  template <class Search, class TSearchType>
  static constexpr TypeSearchMark Of() {
    TypeSearchMark mark;
    mark.type = &TypeOf<TSearchType>;
    mark.isIgnored = &Search::IsIgnored;
    mark.types = &Search::Types;
    mark.typeFullNames = &Search::TypeFullNames;
    mark.typeNames = &Search::TypeNames;
    return mark;
  }
};

template <class TSearchType, class TIgnoreType>
class TypeSearchFull : public TypeSearchBase {
 public:
  static const TypeList& Types() {
    static const TypeList GTypes = TypeSearchCore::Instance().GetSubClasses(TypeOf<TSearchType>());
    return GTypes;
  }
  static const TypeNameList& TypeFullNames() {
    static const TypeNameList GTypeFullNames = Names(&TypeInfo::FullName);
    return GTypeFullNames;
  }
  static const TypeNameList& TypeNames() {
    static const TypeNameList GTypeNames = Names(&TypeInfo::Name);
    return GTypeNames;
  }

  static bool IsIgnored(const TypeInfo& type) {
    return ICustomAttributeProviderExpand::IsApplyAttr<TIgnoreType>(type, true);
  }

  static const TypeSearchMark kSearch;
  template <class T>
  using Members = MemberTable<Inherits<TypeSearchBase>, TypeMarks<kSearch>>;

 private:
  static TypeNameList Names(std::string (TypeInfo::*name)() const) {
    TypeNameList names;
    for (const TypeInfo* type : Types()) names.push_back((type->*name)());
    return names;
  }
};
template <class TSearchType, class TIgnoreType>
constexpr TypeSearchMark TypeSearchFull<TSearchType, TIgnoreType>::kSearch =
    TypeSearchMark::Of<TypeSearchFull, TSearchType>();

template <class TSearchType>
class TypeSearchDefault : public TypeSearchFull<TSearchType, TSIgnoreAttribute> {
 public:
  template <class T>
  using Members = MemberTable<Inherits<TypeSearchFull<TSearchType, TSIgnoreAttribute>>>;
};

// Marks a field that contains the name of a class. `type`: the search class that finds all allowed classes.
struct TypeSearchAttribute : Attribute {
  constexpr explicit TypeSearchAttribute(TypeGetter type) : TypeSearchType(type) {}
  const TypeNameList& TypeFullNames() const { return TypeSearchBase::GetTypeFullNames(TypeSearchType()); }
  TypeGetter TypeSearchType;
};
