#include "base/json/json.h"

#include <nlohmann/json.hpp>

#include "base/json/foreign_json.h"
#include "engine/log.h"

void Tavo::Core::Json::ReadObject(std::string_view json, const TypeInfo& type, void* value) {
  const auto tree = ForeignJson(json);
  // The text itself isn't logged, because it may contain secrets.
  if (tree.is_discarded()) LogError("[Json] the text is no JSON");
  if (tree.is_object()) ReadJsonTree(tree, type, value);
}
