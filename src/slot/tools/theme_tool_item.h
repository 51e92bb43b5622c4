#pragma once
// What the column beside the reels is made of: a tool is the button of one feature, with what it shows of it. The
// feature registers its class under the template's name, and the column finds it by that:
//
//   Templates::Add<ToolMission>("ToolMission");
//
// On its template, the first child is its picture, and one named "Lock" shows while the player can't use it yet.

#include "api/bases.h"
#include "engine/animator.h"
#include "engine/element.h"
#include "engine/tween.h"

namespace Define::C_UILobby {
enum class LobbyBtnIDEnum;
}

// A bubble beside a tool, for a while.
class ThemeToolTips : public AbstractMonoController {
 public:
  Define::C_UILobby::LobbyBtnIDEnum type{};  // of its tool
  float closeTime = 4;                       // seconds that it stays

  virtual void Show();  // again: its time begins anew
  void HideTip() { node->SetActive(false); }

 private:
  Ref<Tween> closing_;
};

class ThemeToolItem : public AbstractMonoController {
 public:
  Define::C_UILobby::LobbyBtnIDEnum type{};  // set before it runs
  float AnimTime = 1.5F;                     // how long it stays in front when its feature has gained something

  bool IsLocked() const { return isLocked_; }
  // Its feature has gained something. The callback comes after that time, unless the tool ends before.
  virtual void PlayFlyAnim(std::function<void()> callback, float delayTime);

  void OnWake() final {}
  void OnStart() final;  // a tool may hide itself here, and still hears of its feature

 protected:
  virtual void InitUI() = 0;
  virtual void ChangeState(bool locked);

  template <class Tip>
  Tip* CreateToolTips(std::string_view name) {
    Node* const made = MakeTip(name);
    Tip* const tip = made ? made->GetOrAdd<Tip>() : nullptr;
    if (tip) tip->type = type;
    return tip;
  }
  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);

 private:
  void CheckXZModule();
  void StartXZModule();
  Node* MakeTip(std::string_view name);
  bool isLocked_ = false;
  int failures_ = 0;  // of its module's download
};
