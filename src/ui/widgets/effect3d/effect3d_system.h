#pragma once

#include "api/effect3d.h"
#include "engine/tween.h"
#include "framework/architecture.h"
#include "framework/res_loader.h"

// Plays the 3D animations for large wins. A new animation ends the running one.
class Effect3DSystem : public AbstractSystem, public IEffect3DSystem {
 public:
  void PreloadEffect(EnumEffect3DType type) override;
  void UnLoadEffect() override;  // also ends a running show
  void SetVisible(bool visible) override;
  void Play3DEffect(const Effect3DData& data, Node* parent, std::function<void()> errCallback) override;
  void Play3DEffectByType(EnumEffect3DType type, int bet, std::int64_t totalScore,
                          std::function<void()> callBack) override;
  // For developers: plays these steps, to see how they look. The counted amount is always the same.
  void PlayAnim(const std::vector<Effect3DData>& entries, std::function<void()> callBack = {});
  void Print() const override { mResLoader->Dump(); }

 private:
  void OnInit() override;
  // makes a node from a template; null if the template is missing
  Ref<Node> Make(const std::string& name, Node* parent, const std::string& bundle = {});
  void ShowUIEffect(Node& parent);
  void ShowUIMask(Node& parent);
  void CloseUIMask();
  void ClearStage();
  void InitEffect3DBefore(std::function<void()> callBack);  // ends the previous show, and prepares the next one
  void Run(Tween& timeline);                                // runs a show, and removes all its parts at the end
  void End();

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  // `mMaskObject`: the dark background; `mUIEffectObject`: parent of the display that counts up the win
  Ref<Node> mMaskObject, mUIEffectObject;
  Ref<Tween> fade_, timeline_;
  std::function<void()> ended_;    // called when the running show has ended
  std::vector<Ref<Node>> hidden_;  // cameras that SetVisible has switched off
};
