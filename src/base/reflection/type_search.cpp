#include "base/reflection/type_search.h"

#include "base/reflection/type_expand.h"
#include "base/reflection/type_libraries.h"

namespace {

// Returns the mark of a search class (see type_search.h), or null for other classes.
const TypeSearchMark* SearchOf(const TypeInfo& type) {
  const TypeInfo* search = TypeExpand::SearchBaseTo<TypeSearchBase>(type);
  return search ? ICustomAttributeProviderExpand::GetCustomAttribute<TypeSearchMark>(*search, false) : nullptr;
}

const TypeSearchMark& RequiredSearch(const TypeInfo& type) {
  if (const TypeSearchMark* search = SearchOf(type)) return *search;
  throw WrongType(type.FullName() + " is no search");
}

void EachListedType(const std::function<void(const TypeInfo&)>& visit) {
  for (const TypeLibrary& library : TypeLibraries())
    for (const TypeGetter type : library.types) visit(type());
}

}  // namespace

TypeSearchCore::TypeSearchCore() {
  std::vector<const TypeSearchMark*> searches;
  EachListedType([&](const TypeInfo& type) {
    if (const TypeSearchMark* search = SearchOf(type)) searches.push_back(search);
  });
  EachListedType([&](const TypeInfo& type) {
    for (const TypeSearchMark* search : searches)
      if (type.DerivesFrom(search->type()) && !search->isIgnored(type)) mSearchTypes[&search->type()].push_back(&type);
  });
}

TypeList TypeSearchCore::GetSubClasses(const TypeInfo& rType) const {
  const auto found = mSearchTypes.find(&rType);
  return found == mSearchTypes.end() ? TypeList() : found->second;
}

const TypeList& TypeSearchBase::GetTypes(const TypeInfo& rType) { return RequiredSearch(rType).types(); }
const TypeNameList& TypeSearchBase::GetTypeFullNames(const TypeInfo& rType) {
  return RequiredSearch(rType).typeFullNames();
}
const TypeNameList& TypeSearchBase::GetTypeNames(const TypeInfo& rType) { return RequiredSearch(rType).typeNames(); }
