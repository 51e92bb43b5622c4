#pragma once
// Finds the attributes that mark types and members.

#include "base/reflection/type_info.h"

// A type or a member, with its attributes.
class AttributeProvider {
 public:
  AttributeProvider(const TypeInfo& type) : type_(&type), marks_(type.marks), id_(&type) {}
  AttributeProvider(const MemberInfo& member) : marks_(member.marks), id_(&member) {}

  std::span<const MarkInfo> Marks() const { return marks_; }
  const void* Id() const { return id_; }
  // Returns the attributes of this type or member. `inherit`: adds those of base classes that can be inherited.
  std::vector<const Attribute*> Attributes(bool inherit) const;

 private:
  const TypeInfo* type_ = nullptr;
  std::span<const MarkInfo> marks_;
  const void* id_;
};

// Finds attributes of the class T or of a class derived from T.
struct ICustomAttributeProviderExpand {
  template <class T>
  static std::vector<const T*> GetCustomAttributes(const AttributeProvider& provider, bool inherit) {
    std::vector<const T*> found;
    for (const Attribute* mark : provider.Attributes(inherit))
      if (const auto* wanted = dynamic_cast<const T*>(mark)) found.push_back(wanted);
    return found;
  }
  template <class T>
  static const T* GetCustomAttribute(const AttributeProvider& provider, bool inherit) {
    const auto found = GetCustomAttributes<T>(provider, inherit);
    return found.empty() ? nullptr : found.front();
  }
  template <class T>
  static bool IsApplyAttr(const AttributeProvider& provider, bool inherit) {
    return GetCustomAttribute<T>(provider, inherit) != nullptr;
  }
};

// Makes copies of one attribute of a type or a member.
class AttributeFactory {
 public:
  explicit AttributeFactory(const MarkInfo& data) : data_(data) {}
  std::unique_ptr<Attribute> Create() const { return data_.create(); }

  // Returns a factory for each attribute of `target` whose class is exactly `attribute`.
  static std::vector<AttributeFactory> GetAttributesFactory(const AttributeProvider& target,
                                                            const std::type_info& attribute);
  // Returns the target's attribute. Always pass the same `attribute` for a target, since only one is cached.
  static std::shared_ptr<Attribute> GetAttribute(const AttributeProvider& target, const std::type_info& attribute);

 private:
  MarkInfo data_;
  static std::unordered_map<const void*, std::shared_ptr<Attribute>> cacheAttribute;
};

// Lists the types that a class makes available to a scripting tool.
struct LuaBinderTPBAttribute : Attribute {
  explicit LuaBinderTPBAttribute(std::vector<TypeGetter> tList) : LuaBinderType(std::move(tList)) {}
  bool ReachesDerived() const override { return false; }
  std::vector<TypeGetter> LuaBinderType;
};
