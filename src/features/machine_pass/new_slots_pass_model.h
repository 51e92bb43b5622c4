#pragma once
// The server's data on the passes of new machines. In each table, the key is the machine's number in the lobby.

#include "api/mission.h"

namespace PlatEvent {
struct PlatCommonCfg;
struct UserCommonInfo;
}  // namespace PlatEvent

class NewSlotsPassModel : public AbstractModel, public INewSlotsPassModel {
 public:
  template <class T>
  using Table = std::map<int, msg::Sub<T>>;

  static NewSlotsPassModel& Instance();

  Table<PlatEvent::NewThemePassCfg>& PassCfgs() override { return passCfgs_; }
  Table<PlatEvent::NewThemePassInfo>& PassInfos() override { return passInfos_; }
  Table<PlatEvent::UserNewThemeInfo>& NewSlotsInfos() override { return newSlotsInfos_; }
  Table<PlatEvent::NewThemePubCfg>& PubCfgs() override { return pubCfgs_; }
  const Table<PlatEvent::NewThemePassInfo>& LastOpenPassInfos() const { return lastPassInfos_; }
  void SaveLastOpenPassInfo() override;

  void Take(const PlatEvent::PlatCommonCfg& cfg, const PlatEvent::UserCommonInfo& user);  // stores the login's data

 private:
  void OnInit() override {}

  Table<PlatEvent::NewThemePassCfg> passCfgs_;
  // `lastPassInfos_`: the progress that the player has already seen. Newer progress is animated.
  Table<PlatEvent::NewThemePassInfo> passInfos_, lastPassInfos_;
  Table<PlatEvent::UserNewThemeInfo> newSlotsInfos_;
  Table<PlatEvent::NewThemePubCfg> pubCfgs_;
};
