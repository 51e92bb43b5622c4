#pragma once
// The server's data on the passes of new machines. In each table, the key is the machine's number in the lobby.

#include <map>

#include "framework/architecture.h"
#include "protocol/message.h"

namespace PlatEvent {
struct NewThemePassCfg;
struct NewThemePassInfo;
struct NewThemePubCfg;
struct PlatCommonCfg;
struct UserCommonInfo;
struct UserNewThemeInfo;
}  // namespace PlatEvent

class NewSlotsPassModel : public AbstractModel {
 public:
  template <class T>
  using Table = std::map<int, msg::Sub<T>>;

  static NewSlotsPassModel& Instance();

  Table<PlatEvent::NewThemePassCfg>& PassCfgs() { return passCfgs_; }
  Table<PlatEvent::NewThemePassInfo>& PassInfos() { return passInfos_; }
  Table<PlatEvent::UserNewThemeInfo>& NewSlotsInfos() { return newSlotsInfos_; }
  Table<PlatEvent::NewThemePubCfg>& PubCfgs() { return pubCfgs_; }
  const Table<PlatEvent::NewThemePassInfo>& LastOpenPassInfos() const { return lastPassInfos_; }
  // copies the passes as they are now, so that their next changes can be shown
  void SaveLastOpenPassInfo();

  void Take(const PlatEvent::PlatCommonCfg& cfg, const PlatEvent::UserCommonInfo& user);  // stores the login's data

 private:
  void OnInit() override {}

  Table<PlatEvent::NewThemePassCfg> passCfgs_;
  // `lastPassInfos_`: the progress that the player has already seen. Newer progress is animated.
  Table<PlatEvent::NewThemePassInfo> passInfos_, lastPassInfos_;
  Table<PlatEvent::UserNewThemeInfo> newSlotsInfos_;
  Table<PlatEvent::NewThemePubCfg> pubCfgs_;
};
