#include "base/reflection/factory.h"

#include "base/debuger.h"
#include "base/reflection/reflection_assist.h"

namespace {

bool HasInterface(const TypeInfo& type, const TypeInfo& interface) {
  return std::ranges::any_of(type.bases, [&](const BaseInfo& base) {
    return (base.isInterface && &base.type() == &interface) || HasInterface(base.type(), interface);
  });
}

}  // namespace

TypeList ExternalFunc::Implementing(const TypeInfo& interface) {
  TypeList found;
  for (const TypeLibrary& library : TypeLibraries())
    for (const TypeGetter type : library.types)
      if (HasInterface(type(), interface)) found.push_back(&type());
  return found;
}

Boxed Factory::CreateByName(std::string_view typeName, std::span<const Boxed> args, const TypeInfo& wanted) {
  const std::string name(typeName);
  const TypeInfo* type = FindType(typeName);
  if (!type) {
    Debuger::LogError("[SDK]:[Factory] -> load type error " + name + " ==> there is no such type");
    return {};
  }
  try {
    Boxed made = ReflectExpand::Construct(*type, args);
    if (!type->DerivesFrom(wanted)) throw WrongType(name + " is no " + wanted.Name());
    return made;
  } catch (const std::exception& error) {
    Debuger::LogError("[SDK]:[Factory] -> type error " + std::string(error.what()));
    return {};
  }
}

Boxed Factory::CreateDerived(std::string_view typeName, const TypeInfo& base) {
  for (const TypeLibrary& library : TypeLibraries()) {
    const auto found = std::ranges::find_if(
        library.types, [&](TypeGetter type) { return type().Base() == &base && type().Name() == typeName; });
    if (found == library.types.end()) continue;
    try {
      return ReflectExpand::Construct((*found)());
    } catch (const std::exception&) {
      // Tries the next library, which may have another class with this name.
    }
  }
  return {};
}
