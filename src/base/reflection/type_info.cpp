#include "base/reflection/type_info.h"

#include "base/reflection/number_kinds.h"
#include "base/type_name.h"

void MemberInfo::Read(const void* object, const ReadValue& read) const {
  void* owner = const_cast<void*>(object);
  read(field ? field(owner) : get(owner).Get());
}

void MemberInfo::Write(void* object, const WriteValue& write) const {
  if (field) return write(field(object));
  const Boxed value = get ? get(object) : Boxed::Own(type(), type().create());
  write(value.Get());
  set(object, value.Get());
}

std::string TypeInfo::Name() const { return ShortTypeName(*id); }

std::string TypeInfo::FullName() const { return FullTypeName(*id); }

const TypeInfo* TypeInfo::Base() const {
  for (const BaseInfo& base : bases)
    if (!base.isInterface) return &base.type();
  return nullptr;
}

void* TypeInfo::Cast(void* object, const TypeInfo& to) const {
  if (this == &to) return object;
  for (const BaseInfo& base : bases)
    if (void* found = base.type().Cast(base.cast(object), to)) return found;
  return nullptr;
}

bool TypeInfo::DerivesFrom(const TypeInfo& base) const {
  return this == &base || std::ranges::any_of(bases, [&](const BaseInfo& row) { return row.type().DerivesFrom(base); });
}

void TypeInfo::EachMember(void* object, const std::function<void(const MemberInfo&, void*)>& visit) const {
  for (const BaseInfo& base : bases) base.type().EachMember(base.cast(object), visit);
  for (const MemberInfo& member : members) visit(member, object);
}

const TypeInfo& Boxed::Type() const {
  if (!type_) throw WrongType("there is no value");
  return *type_;
}

std::int64_t LoadEnum(const TypeInfo& type, const void* from) {
  std::int64_t value = 0;
  VisitNumber(type.underlying, [&]<class N>(std::type_identity<N>) { value = std::int64_t(LoadNumber<N>(from)); });
  return value;
}

void StoreEnum(const TypeInfo& type, void* to, std::int64_t value) {
  VisitNumber(type.underlying, [&]<class N>(std::type_identity<N>) { StoreNumber(to, N(value)); });
}

std::optional<std::int64_t> EnumValueOf(const TypeInfo& type, std::string_view name) {
  const auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c + 32) : c; };
  for (const EnumName& known : type.enumNames)
    if (std::ranges::equal(known.name, name, {}, lower, lower)) return known.value;
  return {};
}
