#pragma once
// The game's configuration, which the gateway sends after the login. It has several sections. Other code subscribes to
// a section by the name of its field:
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
  // for each section of the configuration, by its name: the functions that are called when it arrives
  std::unordered_map<std::string, Notice<const msg::Property&>> cacheProps;
};

class GFW_GameCfg : public BaseTModule<GFW_GameCfgData> {
 public:
  using Callback = std::function<void(const msg::Property& section)>;
  enum class FirstCall { WhenItComes, NowIfKnown };
  // Calls `action` each time that the section arrives. NowIfKnown: also at once, if the section has arrived already.
  void SubscribeCfg(const std::string& moduleName, Callback action, FirstCall first = FirstCall::WhenItComes);
  // Returns the section as the server has sent it last. None if the section hasn't arrived yet, or doesn't exist.
  std::optional<msg::Property> GetGameCfgByModuleName(std::string_view moduleName);

 private:
  void RegisterNetProcess() override;
  void OnGameCfg(std::string_view bytes);
  Task<> OnGameCfgV2(std::string bytes);
  void UpdateGameCfg(const msg::Message& cfg);
};
