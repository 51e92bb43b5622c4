#include "player/plat/waiting_games.h"

#include "api/parts.h"
#include "api/plat_config.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/scenes.msg.h"

using enum E_FEATURE_GAME;

static msg::Sub<PlatEvent::HallPlayCfg> Machine(int playID) {
  const auto cfg = Model<IPlatConfig>()->PlatCfg();
  if (!cfg) return {};
  const auto found = std::ranges::find(cfg->hallPlayCfg, playID, [](const auto& play) { return *play->playID; });
  return found == cfg->hallPlayCfg.end() ? nullptr : *found;
}

E_FEATURE_GAME WaitingGames::In(int playID) {
  const auto machine = Machine(playID);
  const auto feature = machine ? E_FEATURE_GAME(*machine->attribute) : FeatureNone;
  return feature >= FeatureFreeGame && feature <= FeaturePickGame ? feature : FeatureNone;
}

void WaitingGames::Keep(int playID, const std::vector<int>& features) {
  if (const auto machine = Machine(playID)) machine->attribute = features.empty() ? int(FeatureNone) : features.back();
}
