#include "app/scene/lobby_scene.h"

#include "api/base_classes.h"
#include "api/panels/game.h"
#include "api/remote_config.h"
#include "api/scene.h"
#include "api/stamp.h"
#include "engine/scenes.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

namespace {

class LobbyScene : public AbstractMonoController {
  void OnStart() override {
    GetSystem<IScreenSystem>()->SetScreenOrientation(true);
    GetSystem<IStampSystem>()->ReSetStampLocalData();
    LayerManager::OpenPanel(LayerID::UILobby);
    if (GetModel<IQHModel>()->GetShowTestCfg()) LayerManager::OpenPanel(LayerID::UITestPanel);
  }
};

}  // namespace

void AddLobbyScene() {
  Scenes::Add("LobbyScene", [] { Node::Create("LobbyScene")->Add<LobbyScene>(); });
}
