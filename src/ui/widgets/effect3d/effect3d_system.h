#pragma once

#include "api/effect3d.h"
#include "engine/tween.h"
#include "framework/architecture.h"
#include "framework/res_loader.h"

// A show is a timeline of effects over a dark backdrop, with counts of the win between them. One runs at a time: a new
// one ends the one before.
class Effect3DSystem : public AbstractSystem, public IEffect3DSystem {
 public:
  void PreloadEffect(EnumEffect3DType type) override;
  void UnLoadEffect() override;  // and ends what is shown
  void SetVisible(bool visible) override;
  void Play3DEffect(const Effect3DData& data, Node* parent, std::function<void()> errCallback) override;
  void Play3DEffectByType(EnumEffect3DType type, int bet, std::int64_t totalScore,
                          std::function<void()> callBack) override;
  // A show of these entries, to see how they look: whatever was won, it counts the same amount.
  void PlayAnim(const std::vector<Effect3DData>& entries, std::function<void()> callBack = {});
  void Print() const override { mResLoader->Dump(); }

 private:
  void OnInit() override;
  Ref<Node> Make(const std::string& name, Node* parent, const std::string& bundle = {});  // none when it is missing
  void ShowUIEffect(Node& parent);
  void ShowUIMask(Node& parent);
  void CloseUIMask();
  void ClearStage();
  void InitEffect3DBefore(std::function<void()> callBack);  // ends the show before, and sets the stage
  void Run(Tween& timeline);                                // and clears the stage
  void End();

  Ref<ResLoader> mResLoader = ResLoader::Allocate(*this);
  Ref<Node> mMaskObject, mUIEffectObject;  // the backdrop; where the count stands
  Ref<Tween> fade_, timeline_;
  std::function<void()> ended_;    // of the running show
  std::vector<Ref<Node>> hidden_;  // cameras
};
