#include "framework/ui_root.h"

#include "engine/ui/column.h"
#include "framework/res_kit.h"
#include "framework/res_loader.h"
#include "framework/ui_kit.h"

namespace {

constexpr float kDesignWidth = 720, kDesignHeight = 1560;

Ref<UIRoot> root;
Ref<UIRootTop> topRoot;

struct Level {
  const char* name;
  Ref<Node> UIRootBase::* node;
};
// The levels in the order in which they are drawn.
constexpr Level kLevels[] = {{"Bg", &UIRootBase::Bg},
                             {"Common", &UIRootBase::Common},
                             {"EffectUIDown", &UIRootBase::EffectUIDown},
                             {"PopUI", &UIRootBase::PopUI},
                             {"EffectUIUp", &UIRootBase::EffectUIUp},
                             {"SystemUI", &UIRootBase::SystemUI},
                             {"SocialUI", &UIRootBase::SocialUI},
                             {"SocialEffectUI", &UIRootBase::SocialEffectUI},
                             {"ToastUI", &UIRootBase::ToastUI},
                             {"CanvasPanel", &UIRootBase::CanvasPanel}};

Node* FindOrMake(Node& under, const char* name) {
  Node* const found = under.FindDeep(name);
  return found ? found : Node::Create(name, &under);
}

// Finds the root in the open scenes, or makes a new one, if possible from a template in the bundles.
template <class T>
T& FindOrMakeRoot(const char* name) {
  for (Scene* scene : Scene::All())
    for (Node* node : scene->Roots())
      if (T* found = node->GetBelow<T>(Inactive::Include)) return *found;
  Node* node = nullptr;
  if (AssetBundleSettings::GetAssetData({name, {}, AssetKind::Template}))
    node = ResLoader::Allocate()->Instantiate(name).Get();
  if (!node) node = Node::Create(name);
  node->name = name;
  return *node->GetOrAdd<T>();
}

void DrawOver(Camera& base, Camera& overlay) {
  if (std::ranges::find(base.stack, Ref<Camera>(&overlay)) == base.stack.end()) base.stack.push_back(&overlay);
}

}  // namespace

void UIRootBase::OnWake() {
  Canvas = node->GetOrAdd<::Canvas>();
  CanvasScaler = node->GetOrAdd<::CanvasScaler>();
  GraphicRaycaster = node->GetOrAdd<::GraphicRaycaster>();
  UICamera = FindOrMake(*node, "UICamera")->GetOrAdd<::Camera>();
  for (const Level& level : kLevels) {
    Node* found = node->FindDeep(level.name);
    if (!found) {
      found = Node::Create(level.name, node);
      found->Fill();
      found->Add<Column>();
    }
    this->*level.node = found;
  }
  ScreenSpaceCameraRenderMode();
}

Camera* UIRootBase::MainCamera() const { return _mainCamera ? _mainCamera.Get() : UICamera.Get(); }

void UIRootBase::ScreenSpaceOverlayRenderMode() {
  Canvas->mode = ::Canvas::Mode::Overlay;
  UICamera->node->SetActive(false);
}

void UIRootBase::ScreenSpaceCameraRenderMode() {
  Canvas->mode = ::Canvas::Mode::Camera;
  Canvas->camera = UICamera;
  UICamera->node->SetActive(true);
}

void UIRootBase::SetLevelOfPanel(UILevel level, UIPanel& panel) {
  const auto place = [&]() -> Node* {
    if (panel.node->Get<::Canvas>()) return CanvasPanel.Get();
    switch (level) {
      case UILevel::Bg:
      case UILevel::Common:
      case UILevel::PopUI:
      case UILevel::EffectUIUp:
      case UILevel::System:
      case UILevel::SocialUI:
      case UILevel::SocialEffectUI:
      case UILevel::Toast:
        return GetTransform(level);
      default:
        return nullptr;
    }
  };
  if (Node* const parent = place()) panel.node->SetParent(parent, Keep::Local);
  if (panel.Info()) panel.Info()->Level = level;
}

Node* UIRootBase::GetTransform(UILevel level) const {
  switch (level) {
    case UILevel::Bg:
      return Bg.Get();
    case UILevel::Common:
      return Common.Get();
    case UILevel::EffectUIDown:
      return EffectUIDown.Get();
    case UILevel::PopUI:
      return PopUI.Get();
    case UILevel::EffectUIUp:
    case UILevel::Effect:
      return EffectUIUp.Get();
    case UILevel::System:
      return SystemUI.Get();
    case UILevel::SocialUI:
      return SocialUI.Get();
    case UILevel::SocialEffectUI:
      return SocialEffectUI.Get();
    case UILevel::Toast:
      return ToastUI.Get();
    default:
      return CanvasPanel.Get();
  }
}

Rect UIRootBase::GetVisibleSize() const {
  const Rect rect = node->LocalRect();
  if (GetMatchOrWidthOrHeight() != 0 || rect.width <= rect.height) return rect;
  return {rect.y, rect.x, rect.height, rect.width};
}

bool UIRootBase::IsMoreHeight(float width, float height, bool fixedWidth) const {
  const Rect visible = GetVisibleSize();
  const bool turned = (GetMatchOrWidthOrHeight() == 0 || fixedWidth) && visible.width > visible.height;
  const float screen = turned ? visible.height / visible.width : visible.width / visible.height;
  return width / height - screen > 0.01f;
}

float UIRootBase::GetMoreHeight() {
  if (!_moreHeight) {
    const Rect visible = GetVisibleSize();
    const float shape = visible.width / visible.height;
    _moreHeight = shape < kDesignWidth / kDesignHeight ? kDesignWidth / shape - kDesignHeight : 0;
  }
  return *_moreHeight;
}

void UIRootBase::UpdateMainCamera(::Camera* camera) {
  if (_mainCamera) std::erase(_mainCamera->stack, UICamera);
  if (camera) DrawOver(*camera, *UICamera);
  _mainCamera = camera;
}

UIRoot& UIRoot::Instance() {
  if (!root) {
    root = &FindOrMakeRoot<UIRoot>("UIRoot");
    root->node->KeepAcrossScenes();
  }
  return *root;
}

void UIRoot::SetResolution(int width, int height, float matchWidthOrHeight) {
  CanvasScaler->SetReference({float(width), float(height)}, matchWidthOrHeight);
}

void UIRoot::AddCamera(::Camera* camera) {
  camera->role = ::Camera::Role::Overlay;
  DrawOver(*MainCamera(), *camera);
}

void UIRoot::UpdateMainCamera(::Camera* camera) {
  UIRootBase::UpdateMainCamera(camera);
  UICamera->role = camera ? ::Camera::Role::Overlay : ::Camera::Role::Base;
  UICamera->clear = camera ? ::Camera::Clear::Nothing : ::Camera::Clear::Sky;
}

void UIRoot::OnLateFrame() {
  // If the camera behind the interface was destroyed, the interface's own camera draws the background.
  if (UICamera->role == ::Camera::Role::Overlay && !_mainCamera) UpdateMainCamera(nullptr);
}

UIRootTop& UIRootTop::Instance() {
  if (!topRoot) {
    topRoot = &FindOrMakeRoot<UIRootTop>("UIRootTop");
    UIRoot::Instance().AddCamera(topRoot->UICamera.Get());
  }
  return *topRoot;
}

void UIRootTop::Remove() {
  if (const Ref<UIRootTop> removed = std::exchange(topRoot, nullptr)) removed->node->Destroy();
}
