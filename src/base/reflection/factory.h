#pragma once
// Finds classes in the type libraries (type_libraries.h), and makes objects of them.

#include "base/reflection/attributes.h"
#include "base/reflection/type_libraries.h"

struct ExternalFunc {
  // All types in the libraries that implement the interface T. Also returns abstract classes and interfaces.
  template <class T>
  static TypeList GetAllClass() {
    return Implementing(TypeOf<T>());
  }

  // All types in this library that are marked with an attribute of class T.
  template <class T>
  static TypeList GetAllAttribute(std::string_view library = "GameSDK") {
    TypeList found;
    for (const TypeLibrary& known : TypeLibraries())
      for (const TypeGetter type : known.types)
        if (known.name == library && ICustomAttributeProviderExpand::IsApplyAttr<T>(type(), true))
          found.push_back(&type());
    return found;
  }

  // Returns a member's name: PropName<&Row::key>() is "key".
  template <auto member>
  static constexpr std::string_view PropName() {
    return describe::NameOf<member>();
  }

 private:
  static TypeList Implementing(const TypeInfo& interface);
};

struct Factory {
  template <class T>
  static std::shared_ptr<T> Create() {
    return std::make_shared<T>();
  }
  // Makes an object by its class's full name. Logs an error and returns null if the class is unknown, isn't derived
  // from T, or has no constructor for `args`.
  template <class T>
  static std::shared_ptr<T> Create(std::string_view typeName, std::span<const Boxed> args = {}) {
    return CreateByName(typeName, args, TypeOf<T>()).template Try<T>();
  }
  // Makes an object by its class's short name. Returns null if no class with this name is derived directly from T.
  template <class T>
  static std::shared_ptr<T> _Create(std::string_view typeName) {
    return CreateDerived(typeName, TypeOf<T>()).template Try<T>();
  }

 private:
  static Boxed CreateByName(std::string_view typeName, std::span<const Boxed> args, const TypeInfo& wanted);
  static Boxed CreateDerived(std::string_view typeName, const TypeInfo& base);
};
