#include "features/machine_pass/new_slots_pass_model.h"

#include "api/game_app.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/machine_pass.msg.h"

using namespace PlatEvent;

NewSlotsPassModel& NewSlotsPassModel::Instance() { return *GameApp::Interface().GetModel<NewSlotsPassModel>(); }

void NewSlotsPassModel::Take(const PlatCommonCfg& cfg, const UserCommonInfo& user) {
  const auto store = [](auto& table, const auto& rows) {
    for (const auto& row : rows) table[row->themeID] = row;
  };
  store(passCfgs_, cfg.ntPassCfg);
  store(pubCfgs_, cfg.ntPubCfg);
  store(passInfos_, user.userNTPassInfo);
  store(newSlotsInfos_, user.userNTInfo);
  SaveLastOpenPassInfo();
}

void NewSlotsPassModel::SaveLastOpenPassInfo() {
  for (const auto& [machine, pass] : passInfos_) lastPassInfos_[machine] = msg::Clone(*pass);
}
