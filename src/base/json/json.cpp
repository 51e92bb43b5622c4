#include "base/json/json.h"

#include <nlohmann/json.hpp>

#include "base/json/foreign_json.h"
#include "engine/log.h"

void Tavo::Core::Json::ReadObject(std::string_view json, const TypeInfo& type, void* value) {
  const auto tree = ForeignJson(json);
  if (tree.is_discarded()) LogError("[Json] the text is no JSON");  // the text isn't logged: it may contain secrets
  if (tree.is_object()) ReadJsonTree(tree, type, value);
}
