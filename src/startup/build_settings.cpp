#include "startup/build_settings.h"

#include <nlohmann/json.hpp>

#include "engine/resources.h"

std::string BuildSetting(const char* key) {
  const auto text = Resources::Load<TextAsset>("Config/Build");
  const auto settings = nlohmann::json::parse(text ? text->text : "{}", nullptr, false);
  return settings.is_object() ? settings.value(key, "") : "";
}
