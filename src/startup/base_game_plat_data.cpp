#include "startup/base_game_plat_data.h"

const std::string& BaseGamePlatShareData::Domain() {
  if (_domain.empty() && !domains.empty()) {
    if (domainNum >= domains.size()) domainNum = 0;
    _domain = domains[domainNum];
  }
  return _domain;
}
