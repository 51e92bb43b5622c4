#include "base/reflection/reflection_assist.h"

#include <nlohmann/json.hpp>

#include "base/json/json_text.h"

namespace {

using Assist = ReflectionAssist;

bool Fits(const auto& member, int flags) {
  return (flags & (member.isPublic ? Assist::kPublic : Assist::kNonPublic)) &&
         (flags & (member.isStatic ? Assist::kStatic : Assist::kInstance));
}

bool SameTypes(std::span<const TypeGetter> parameters, Assist::Types types) {
  return std::ranges::equal(parameters, types, {}, [](TypeGetter type) { return &type(); });
}

std::vector<const TypeInfo*> TypesOf(Assist::Arguments arguments) {
  std::vector<const TypeInfo*> types;
  for (const Boxed& argument : arguments) types.push_back(&argument.Type());
  return types;
}

std::vector<void*> Pointers(Assist::Arguments arguments) {
  std::vector<void*> pointers;
  for (const Boxed& argument : arguments) pointers.push_back(argument.Get());
  return pointers;
}

[[noreturn]] void Missing(const TypeInfo& type, std::string_view name) {
  throw MissingMember(type.FullName() + " has no " + std::string(name));
}

// Returns the first match in the class or in its base classes. Makes `owner` point to the part of the object that has
// the match.
template <class Info>
const Info* FindNearest(const TypeInfo& type, std::span<const Info> TypeInfo::* rows, void*& owner,
                        const std::function<bool(const Info&)>& matches) {
  for (const Info& row : type.*rows)
    if (matches(row)) return &row;
  for (const BaseInfo& base : type.bases) {
    void* part = base.cast(owner);
    if (const Info* found = FindNearest(base.type(), rows, part, matches)) {
      owner = part;
      return found;
    }
  }
  return nullptr;
}

const MemberInfo& FindMember(const TypeInfo& type, std::string_view name, int flags, void*& owner) {
  const auto* member = FindNearest<MemberInfo>(
      type, &TypeInfo::members, owner, [&](const MemberInfo& row) { return row.name == name && Fits(row, flags); });
  if (!member) Missing(type, name);
  return *member;
}

Boxed CallMethod(const TypeInfo& type, void* object, std::string_view name, int flags, Assist::Arguments arguments) {
  const auto* method = FindNearest<MethodInfo>(type, &TypeInfo::methods, object, [&](const MethodInfo& row) {
    return row.name == name && Fits(row, flags) && SameTypes(row.parameters, TypesOf(arguments));
  });
  if (!method) Missing(type, name);
  return method->call(object, Pointers(arguments));
}

}  // namespace

Assist::ConstructorCall Assist::GetConstructorInfo(int rBindFlags, const TypeInfo& rType, Types rTypes) {
  if (!(rBindFlags & kInstance)) return {};
  if (rTypes.empty() && rType.create && (rBindFlags & kPublic))
    return [&rType](Arguments) { return Boxed::Own(rType, rType.create()); };
  for (const ConstructorInfo& constructor : rType.constructors)
    if ((rBindFlags & (constructor.isPublic ? kPublic : kNonPublic)) && SameTypes(constructor.parameters, rTypes))
      return [&rType, &constructor](Arguments arguments) {
        return Boxed::Own(rType, constructor.create(Pointers(arguments)));
      };
  return {};
}

Boxed Assist::CreateInstance(const TypeInfo& rType, int rBindFlags) {
  const ConstructorCall constructor = GetConstructorInfo(rBindFlags, rType, empty_types);
  if (!constructor) Missing(rType, "constructor without parameters");
  return constructor({});
}

Boxed Assist::Construct(const TypeInfo& rType, Types rTypes, Arguments rParams) {
  const ConstructorCall constructor = GetConstructorInfo(flags_all, rType, rTypes);
  if (!constructor || !std::ranges::equal(TypesOf(rParams), rTypes)) Missing(rType, "constructor for these arguments");
  return constructor(rParams);
}

Boxed Assist::GetAttrMember(const Boxed& rObject, std::string_view rMemberName, int rBindFlags) {
  if (!rObject) return {};
  void* owner = rObject.Get();
  const MemberInfo& member = FindMember(rObject.Type(), rMemberName, rBindFlags, owner);
  if (!member.CanRead() || !(rBindFlags & (member.IsProperty() ? kGetProperty : kGetField)))
    Missing(rObject.Type(), rMemberName);
  return member.IsProperty() ? member.get(owner) : rObject.Part(member.type(), member.field(owner));
}

void Assist::SetAttrMember(const Boxed& rObject, std::string_view rMemberName, int rBindFlags, const Boxed& rValue) {
  if (!rObject) return;
  void* owner = rObject.Get();
  const MemberInfo& member = FindMember(rObject.Type(), rMemberName, rBindFlags, owner);
  if (!member.CanWrite() || !(rBindFlags & (member.IsProperty() ? kSetProperty : kSetField)))
    Missing(rObject.Type(), rMemberName);
  const TypeInfo& type = member.type();
  if (&rValue.Type() != &type) throw WrongType(std::string(rMemberName) + " takes a " + type.Name());
  if (member.IsProperty())
    member.set(owner, rValue.Get());
  else
    type.move(member.field(owner), rValue.Get());
}

Boxed Assist::MethodMember(const Boxed& rObject, std::string_view rMemberName, int rBindFlags, Arguments rParams) {
  return rObject ? CallMethod(rObject.Type(), rObject.Get(), rMemberName, rBindFlags, rParams) : Boxed();
}

Boxed Assist::MethodMember(const TypeInfo& rType, std::string_view rMemberName, int rBindFlags, Arguments rParams) {
  return CallMethod(rType, nullptr, rMemberName, rBindFlags & ~kInstance, rParams);
}

Boxed Assist::TypeConvert(const TypeInfo& rType, std::string_view rValueStr) {
  Boxed value = Boxed::Own(rType, rType.create());
  ReadJsonTree(rValueStr, rType, value.Get());
  return value;
}

Boxed ReflectExpand::Construct(const TypeInfo& rType, std::span<const Boxed> param) {
  const auto constructor = Assist::GetConstructorInfo(Assist::flags_public, rType, TypesOf(param));
  if (!constructor) Missing(rType, "public constructor for these arguments");
  return constructor(param);
}
