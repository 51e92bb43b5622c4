#include "lobby/ui_lobby_game_content.h"

#include "app/define/report.h"
#include "app/events/connection.h"
#include "app/events/lobby.h"
#include "app/events/machines.h"
#include "app/interfaces/plat.h"
#include "app/interfaces/report.h"
#include "app/interfaces/sdk_system.h"
#include "app/interfaces/util.h"
#include "app/net/enter_table_command.h"
#include "engine/log.h"
#include "protocol/PlatData.msg.h"

// One machine. A tap enters it.
class UILobbyGameEntry : public AbstractMonoController {
 public:
  void InitGameEntry(int playID) {
    playID_ = playID;
    BtnEntry->SetCaption("");
    lThemeId->SetText(std::to_string(playID));
    GetSystem<IUtilSystem>()->ShowThemeIcon(playID, true, [this](const AssetRef<Sprite>& picture) {
      if (picture) bg->sprite = picture;
    });
  }

 private:
  Element<Image> bg{*this, "bg"};
  Element<Button> BtnEntry{*this, "BtnEntry"};
  Element<Text> lThemeId{*this, "lThemeId"};
  int playID_ = -1;

  void OnListenButton() override {
    BtnEntry->Click([this] {
      LogInfo("UILobbyButton Click :" + std::to_string(playID_));
      EnterGame();
    });
  }
  void OnListenEvent() override {
    Listen<EnterThemeEvent>([this](const EnterThemeEvent& event) {
      if (event.playID == playID_) EnterGame();
    });
  }
  void EnterGame() {
    const auto scene = GetModel<IPlatModel>()->GetSceneCfg(playID_, -1);
    if (!scene) return GetSystem<ISDKSystem>()->ShowToast("theme unlock");
    SendCommand<EnterTableCommand>(
        EnterTable{.playID = scene->sceneID, .area = Define::C_UILobby::LobbyEntryAreaEnum::Normal});
  }
};

void UILobbyGameContent::OnInit() {
  AbstractMonoController::OnInit();
  InitGameEntry();
}

void UILobbyGameContent::OnListenEvent() {
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { InitGameEntry(); });
}

void UILobbyGameContent::InitGameEntry() {
  const auto cfg = GetModel<IPlatModel>()->PlatCfg();
  if (!cfg || cfg->hallPlayCfg.empty()) return LogError("没有收到 大厅机台配置信息+++++++++++++++++++++++++");
  const std::vector<Node*> old(Machines->Children().begin(), Machines->Children().end());
  for (Node* const child : old) child->Destroy();
  const Ref<ResLoader> loader = ResLoader::Allocate(*this);
  for (const auto& play : cfg->hallPlayCfg) {
    auto* const entry = loader->Instantiate<UILobbyGameEntry>("UILobbyGameEntry", Machines.Get()).Get();
    if (!entry) return;
    entry->node->name = "GameEntry_" + std::to_string(*play->playID);
    entry->InitGameEntry(play->playID);
  }
}
