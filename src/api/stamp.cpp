#include "api/stamp.h"

#include <algorithm>

#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatData/stamps.msg.h"

using PlatEvent::StampPackage;

msg::Sub<StampPackage> IStampSystem::Joined(const std::vector<msg::Sub<StampPackage>>& packages) {
  msg::Sub<StampPackage> all;
  for (const auto& package : packages) {
    if (!package) continue;
    if (!all) {
      all = msg::Clone(*package);
      all->stampList.clear();
    }
    for (const auto& stamp : package->stampList) {
      const auto same = std::ranges::find_if(all->stampList, [&](const auto& other) {
        return other->stampID == stamp->stampID && other->season == stamp->season;
      });
      if (same == all->stampList.end())
        all->stampList.push_back(msg::Clone(*stamp));
      else
        (*same)->num += *stamp->num;
    }
  }
  return all;
}
