#include "app/scene/lobby_scene.h"

#include "app/bases.h"
#include "app/define/panels.h"
#include "app/interfaces/scene.h"
#include "app/interfaces/stamp.h"
#include "app/interfaces/switches.h"
#include "app/panels/layer_manager.h"
#include "engine/scenes.h"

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
