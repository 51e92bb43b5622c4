#include "framework/views/alert_box_mini.h"

#include <algorithm>

#include "base/debuger.h"
#include "base/main_thread.h"
#include "base/resources_manager.h"
#include "base/utf.h"
#include "engine/time.h"
#include "engine/tween.h"
#include "framework/managers/game_object_manager.h"

static std::vector<Ref<AlertBoxMini>>& Shown() {  // the boxes on the screen, the oldest first
  static std::vector<Ref<AlertBoxMini>> shown;
  return shown;
}

void AlertBoxMini::Show(std::string_view message) {
  Common::SafeCall([&] { GetInstanceInactive().Show_(message); });
}

AlertBoxMini& AlertBoxMini::GetInstanceInactive() {
  static Ref<Node> panel;
  if (!panel) panel = GameObjectManager::Instance().Find("GameSDK");
  const AssetRef<Template> made = ResourcesManager::Instance().Load("Prefabs/AlertBoxMini");
  if (!made) throw std::runtime_error("no template for alert boxes");
  Node* const box = made->Instantiate(panel.Get());
  box->SetLocalPosition({});
  box->scale = {1, 1, 1};
  auto* const added = box->Add<AlertBoxMini>();
  Shown().emplace_back(added);
  return *added;
}

void AlertBoxMini::OnWake() {
  Debuger::Log("初始化");
  Content = GameObjectManager::GetChildObjectQuick(node, "Canvas/Content");
  Node* const image = GameObjectManager::GetChildObjectQuick(Content.Get(), "Image");
  bg = image ? image->Get<Image>() : nullptr;
  const Node* const label = GameObjectManager::GetChildObjectQuick(image, "msg");
  labelText = label ? label->Get<Text>() : nullptr;
}

void AlertBoxMini::OnDisable() {
  std::erase_if(Shown(), [this](const Ref<AlertBoxMini>& box) { return !box || box.Get() == this; });
}

void AlertBoxMini::Show_(std::string_view message) {
  node->SetActive(true);
  labelText->SetText(message);
  if (bg) bg->node->SetSize({std::max(float(Utf16Length(message)) * 22 + 20, 150.0F), 40});
  MoveOldBoxs(*this);
  StartRoutine(StartAnimShow());
}

void AlertBoxMini::MoveOldBoxs(const AlertBoxMini& except) {
  for (const Ref<AlertBoxMini>& box : Shown())
    if (box && box.Get() != &except) MoveTo(*box->Content, box->Content->Position() + Vec3{0, 55, 0}, 0.5F);
}

Task<> AlertBoxMini::StartAnimShow() {
  Content->scale = Content->scale * 0.5F;
  ScaleTo(*Content, 1, 0.5F);
  co_await Seconds(2);
  co_await FadeTo(*bg, 0.35F, 0.5F)->Finished();
  node->DestroyLater();
}
