#include "startup/first_scene.h"

#include "engine/element.h"
#include "engine/resources.h"
#include "engine/scenes.h"
#include "startup/base_vexo_game_plat.h"
#include "startup/game_env.h"
#include "startup/game_launcher.h"
#include "startup/slot_report.h"
#include "startup/start_progress.h"
#include "startup/ui_login_effect.h"

namespace {

class StartScreen : public Component {
  Element<Text> status{*this, "status"};
  Element<Button> BtnAgain{*this, "BtnAgain"};

  void OnWake() override {
    BtnAgain->Click([] {
      if (const auto again = StartProgress::Now().again) again();
    });
    Show(StartProgress::Now());
    StartProgress::changed.Add(*this, [this](const StartProgress& now) { Show(now); });
  }
  void Show(const StartProgress& now) {
    constexpr Color kRunning{1, 1, 1}, kFailed{1, 0.6f, 0.5f};
    status->SetText(now.text);
    status->color = now.failed ? kFailed : kRunning;
    BtnAgain->Show(now.again != nullptr);
    node->SetActive(!now.over);
  }
};

// Closes the phone's own start screen, and prevents the phone from locking its screen. Then deletes itself.
class UIHotter : public Component {
  void OnWake() override {
    constexpr int kAutoDismissDialog = 1123, kAutoLockScreen = 81;
    BaseVexoGamePlat& plat = BaseVexoGamePlat::GetInstance();
    plat.DoAction(kAutoDismissDialog);
    plat.DoAction(kAutoLockScreen, "1");
    node->DestroyLater();
  }
};

// Makes a node with the component T. `fill` sets the component's fields before OnWake is called.
template <class T, class Fill>
void Put(const char* name, Fill fill) {
  Node* node = Node::Create(name);
  node->SetActive(false);
  fill(*node->Add<T>());
  node->SetActive(true);
}

// Adds the login screen's background. The background has its own camera, so that it is always drawn behind the
// interface.
void PutBackdrop(const AssetRef<TextAsset>& launcherText) {
  const auto screen = Resources::Load<Template>("UILoginEffect");
  Node* root = screen ? screen->Instantiate(nullptr) : Node::Create("UILoginEffect");
  auto* canvas = root->GetOrAdd<Canvas>();
  root->GetOrAdd<CanvasScaler>();
  root->GetOrAdd<AdaptCanvas>();
  canvas->mode = Canvas::Mode::Camera;
  canvas->camera = Node::Create("UICamera", root)->Add<Camera>();
  root->GetOrAdd<UILoginEffect>();
  if (Node* const picture = root->Find("UILoginExImg")) picture->Add<UILoginExImg>()->proCfg = launcherText;
}

void Build() {
  const auto launcherText = Resources::Load<TextAsset>("Config/Launcher");
  PutBackdrop(launcherText);
  const auto gameText = Resources::Load<TextAsset>("Config/Game");

  Node* canvas = AddCanvas("Canvas");
  if (const auto screen = Resources::Load<Template>("StartScreen"))
    screen->Instantiate(canvas)->GetOrAdd<StartScreen>();

  Node::Create("UIHotter")->Add<UIHotter>();
  Put<AotReport>("AotReport", [](AotReport&) {});
  Put<SlotReport>("SlotReport", [&](SlotReport& report) { report.gameCfg = gameText; });
  Put<GameEnv>("GameEnv", [&](GameEnv& env) { env.proCfg = launcherText; });
  Put<GameLauncher>("GameLauncher", [&](GameLauncher& launcher) {
    launcher.proCfg = launcherText;
    launcher.gameCfg = gameText;
    launcher.nCanvas = canvas;
  });
}

}  // namespace

void AddFirstScene() { Scenes::Add("FirstScene", Build); }
