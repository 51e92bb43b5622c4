#include "player/net/enter_table_command.h"

#include "api/constants.h"
#include "api/lobby.h"
#include "api/lobby_areas.h"
#include "api/profile_model.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/scene.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "api/tables_model.h"
#include "player/net/table_net.h"
#include "protocol/PlatData/players.msg.h"

using namespace Define;

void EnterTableCommand::OnExecute() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const auto before = std::tuple(slot->Area, slot->SceneID, slot->Lounge);
  const bool isFeature = std::ranges::count(C_Common::FeaturePlayIDLst, table.playID) > 0;
  if (!isFeature)
    std::tie(slot->Area, slot->SceneID, slot->Lounge) = std::tuple(table.area, table.playID, table.lounge);
  if (!TableNet::Instance().ReqEnterTableEx(table.playID, table.loadScene, table.minPosBet, table.area))
    std::tie(slot->Area, slot->SceneID, slot->Lounge) = before;
  else if (!isFeature)
    GetSystem<IStorageSystem>()->SetDataById(S_UIThemeUser::EnterTableCommand, table);
}

void NotiffyRankJSEndCommond::OnExecute() {
  const auto stats = GetModel<IProfileModel>()->UserStatsInfo();
  if (stats && stats->userBaseInfo) stats->userBaseInfo->rankDan = curDan;
  GetModel<IRankModel>()->ClearRankEnd();
  SendEvent<RankJSEndFlush>();
}

void EnterLastTableCommand::OnExecute() {
  using enum C_UILobby::LobbyEntryAreaEnum;
  constexpr EnterTable kFirstMachine{.playID = 101, .area = New_Theme},
      kMachineIfLocked{.playID = 119, .area = High_Hot};
  const Ref<IQuestModel> quest = GetModel<IQuestModel>();
  if (quest->IsInQuest() || quest->IsInQuestRookie() || GetSystem<ISceneSystem>()->IsInGame()) return;
  const auto isLocked = [this](const EnterTable& table) {
    return GetSystem<ILobbySystem>()->GetThemeIsLock(GetModel<ITablesModel>()->GetPlayID(table.playID));
  };
  const auto last =
      GetSystem<IStorageSystem>()->GetDataByIdOr<std::optional<EnterTable>>(S_UIThemeUser::EnterTableCommand);
  EnterTable table = !last ? kFirstMachine : isLocked(*last) ? kMachineIfLocked : *last;
  table.loadScene = true;
  SendCommand<EnterTableCommand>(table);
}
