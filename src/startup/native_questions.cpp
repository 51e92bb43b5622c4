#include "startup/native_questions.h"

#include <nlohmann/json.hpp>

#include "base/debuger.h"
#include "base/json/foreign_json.h"
#include "base/util.h"
#include "startup/plat_action_id.h"

using nlohmann::ordered_json;

void NativeQuestions::TellGame(const Ask& ask, std::int32_t gameId, const std::string& gameVersion) {
  ask(platActionID::action_SetGameId, ordered_json{{"gameId", TextOf(gameId)}}.dump());
  ask(platActionID::action_SetGameVersion, ordered_json{{"gameVersion", gameVersion}}.dump());
}

std::vector<std::string> NativeQuestions::Domains(const Ask& ask) {
  std::vector<std::string> domains;
  const std::string answer = ask(platActionID::action_GetDomain, {});
  if (answer.empty()) return domains;
  Debuger::LogDebug("[SDK]:[Platform] -> domain : " + answer);
  const ordered_json list = ForeignJson(answer);
  if (!list.is_array()) {
    Debuger::LogError("[SDK]:[Platform] -> the domains are no list");
    return domains;
  }
  for (const ordered_json& entry : list)
    if (std::string domain = SDK::Util::JsonData(entry, "domain", ""); !domain.empty())
      domains.push_back(std::move(domain));
  return domains;
}

std::string NativeQuestions::Region(const Ask& ask) {
  constexpr std::int32_t kGetRegion = 1140;
  const std::string answer = ask(kGetRegion, {});
  if (answer.empty()) return {};
  const ordered_json region = ForeignJson(answer);
  if (region.is_discarded())
    Debuger::LogDebug("[SDK]:[BaseVexoGamePlat] ->获取当前地区错误");
  else
    Debuger::LogDebug("[SDK]:[BaseVexoGamePlat] ->当前地区  " + answer);
  return SDK::Util::JsonData(region, "zone", "");
}
