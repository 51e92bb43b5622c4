#include "base/reflection/attributes.h"

std::vector<const Attribute*> AttributeProvider::Attributes(bool inherit) const {
  std::vector<const Attribute*> found;
  for (const MarkInfo& mark : marks_) found.push_back(mark.mark);
  for (const TypeInfo* base = type_; inherit && base && (base = base->Base());)
    for (const MarkInfo& mark : base->marks)
      if (mark.mark->ReachesDerived()) found.push_back(mark.mark);
  return found;
}

std::unordered_map<const void*, std::shared_ptr<Attribute>> AttributeFactory::cacheAttribute;

std::vector<AttributeFactory> AttributeFactory::GetAttributesFactory(const AttributeProvider& target,
                                                                     const std::type_info& attribute) {
  std::vector<AttributeFactory> factories;
  for (const MarkInfo& mark : target.Marks())
    if (typeid(*mark.mark) == attribute) factories.emplace_back(mark);
  return factories;
}

std::shared_ptr<Attribute> AttributeFactory::GetAttribute(const AttributeProvider& target,
                                                          const std::type_info& attribute) {
  if (const auto cached = cacheAttribute.find(target.Id()); cached != cacheAttribute.end()) return cached->second;
  const auto factories = GetAttributesFactory(target, attribute);
  if (factories.empty()) return nullptr;
  return cacheAttribute[target.Id()] = factories.front().Create();
}
