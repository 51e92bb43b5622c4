#pragma once
// The buttons in the column beside the reels. Each belongs to a feature, which registers its class:
//
//   Templates::Add<ToolMission>("ToolMission");

#include "api/base_classes.h"
#include "engine/animator.h"
#include "engine/element.h"
#include "engine/tween.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

// A tip beside a tool (a button next to the reels). The tip closes by itself.
class ThemeToolTips : public AbstractMonoController {
 public:
  Define::C_UILobby::LobbyBtnIDEnum type{};  // the feature whose tool has this tip
  float closeTime = 4;                       // seconds for which the tip is shown

  virtual void Show();  // shows the tip for closeTime; another call starts this time again
  void HideTip() { node->SetActive(false); }

 protected:
  void OnListenEvent() override;

 private:
  Ref<Tween> closing_;
  bool isAside_ = false;  // true while the display of a win replaces the tip
};

class ThemeToolItem : public AbstractMonoController {
 public:
  Define::C_UILobby::LobbyBtnIDEnum type{};  // the feature of this tool; set before OnStart
  // seconds for which the tool is drawn in front of the other tools, after its feature has gained something
  float AnimTime = 1.5F;

  bool IsLocked() const { return isLocked_; }
  // Called when the tool's feature has gained something. Calls `callback` after `delayTime`, unless the tool is
  // destroyed before.
  virtual void PlayFlyAnim(std::function<void()> callback, float delayTime);

  void OnWake() final {}
  void OnStart() final;  // calls InitUI, and then listens to events, even if InitUI has hidden the tool

 protected:
  virtual void InitUI() = 0;
  virtual void ChangeState(bool locked);
  void CheckXZModule();  // downloads the feature's module if it is missing

  template <class Tip>
  Tip* CreateToolTips(std::string_view name) {
    Node* const made = MakeTip(name);
    Tip* const tip = made ? made->GetOrAdd<Tip>() : nullptr;
    if (tip) tip->type = type;
    return tip;
  }
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

 private:
  void StartXZModule();
  Node* MakeTip(std::string_view name);
  bool isLocked_ = false;
  int failures_ = 0;  // number of failed downloads of the feature's module
};
