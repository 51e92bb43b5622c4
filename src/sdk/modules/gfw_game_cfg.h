#pragma once
// The game's configuration, which the gateway sends after the login. Everybody gets the section that he cares about, by
// the name of its field:
//
//   cfg.SubscribeCfg("ttList", [this](const msg::Property& section) {
//     Read(section.as<std::vector<msg::Sub<vexosdk::TableTypeCfg>>>());
//   });

#include "engine/notice.h"
#include "protocol/property.h"
#include "sdk/modules/base_module.h"

namespace vexosdk {
struct Ans_GetGameCfg;
struct Ans_GetGameV2Cfg;
}  // namespace vexosdk

struct GFW_GameCfgData : BaseModuleData {
  msg::Sub<vexosdk::Ans_GetGameCfg> gameCfg;
  msg::Sub<vexosdk::Ans_GetGameV2Cfg> gameV2Cfg;
  std::unordered_map<std::string, Notice<const msg::Property&>> cacheProps;  // who listens, by section
};

class GFW_GameCfg : public BaseTModule<GFW_GameCfgData> {
 public:
  using Callback = std::function<void(const msg::Property& section)>;
  enum class FirstCall { WhenItComes, NowIfKnown };
  // Calls whenever the section comes, for good.
  void SubscribeCfg(const std::string& moduleName, Callback action, FirstCall first = FirstCall::WhenItComes);
  // None before the first configuration, and for a name that no section has.
  std::optional<msg::Property> GetGameCfgByModuleName(std::string_view moduleName);

 private:
  void RegisterNetProcess() override;
  void OnGameCfg(std::string_view bytes);
  Task<> OnGameCfgV2(std::string bytes);
  void UpdateGameCfg(const msg::Message& cfg);
};
