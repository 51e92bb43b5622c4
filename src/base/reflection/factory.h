#pragma once
// Classes found in the type libraries and objects made of them.

#include <ranges>

#include "base/reflection/attributes.h"
#include "base/reflection/type_libraries.h"

struct ExternalFunc {
  // All listed types that implement the interface T, also abstract ones and interfaces. Each walk through the result
  // looks anew.
  template <class T>
  static auto GetAllClass() {
    return TypeLibraries() | std::views::transform(&TypeLibrary::types) | std::views::join |
           std::views::transform([](TypeGetter type) -> const TypeInfo& { return type(); }) |
           std::views::filter([](const TypeInfo& type) { return Implements(type, TypeOf<T>()); });
  }

  // The types of one library that carry an attribute of class T.
  template <class T>
  static std::vector<const TypeInfo*> GetAllAttribute(std::string_view library = "GameSDK") {
    std::vector<const TypeInfo*> found;
    for (const TypeLibrary& known : TypeLibraries())
      for (const TypeGetter type : known.types)
        if (known.name == library && ICustomAttributeProviderExpand::IsApplyAttr<T>(type(), true))
          found.push_back(&type());
    return found;
  }

  // PropName<&Row::key>() is "key".
  template <auto member>
  static constexpr std::string_view PropName() {
    return describe::NameOf<member>();
  }

 private:
  static bool Implements(const TypeInfo& type, const TypeInfo& interface);
};

struct Factory {
  template <class T>
  static std::shared_ptr<T> Create() {
    return std::make_shared<T>();
  }
  // Null, and a line in the log, when there is no such class or it can't be made like this.
  template <class T>
  static std::shared_ptr<T> Create(std::string_view typeName, std::span<const Boxed> args = {}) {
    return CreateByName(typeName, args, TypeOf<T>()).template Try<T>();
  }
  // By its simple name, among the classes whose direct base is T. Null when there is none.
  template <class T>
  static std::shared_ptr<T> _Create(std::string_view typeName) {
    return CreateDerived(typeName, TypeOf<T>()).template Try<T>();
  }

 private:
  static Boxed CreateByName(std::string_view typeName, std::span<const Boxed> args, const TypeInfo& wanted);
  static Boxed CreateDerived(std::string_view typeName, const TypeInfo& base);
};
