#pragma once
// Shows the progress while the game checks for new resources.

#include "base/singleton.h"
#include "engine/element.h"
#include "engine/templates.h"
#include "resources/ab_fsm.h"

namespace Tavo::Framework::Loading {

struct ILoadingView {
  virtual ~ILoadingView() = default;
  virtual void ShowLoading(const std::string& rTextTips) = 0;
  virtual void ShowLoading(float rIntervalTime, const std::string& rTextTips) = 0;
  virtual void SetLoadingProgress(float fProgressValue) = 0;
  virtual void HideLoading() = 0;
  virtual void SetTips(const std::string& rTextTips) = 0;
  virtual void RefreshVersion() = 0;
};

// Updates the loading view, if the game has set one.
class GameLoading : public TSingleton<GameLoading> {
 public:
  std::shared_ptr<ILoadingView> LoadingView;

  void StartLoading(const std::string& tips) {
    Tell([&](ILoadingView& view) { view.ShowLoading(tips); });
  }
  void StartLoading(float interval, const std::string& tips) {
    Tell([&](ILoadingView& view) { view.ShowLoading(interval, tips); });
  }
  void SetTips(const std::string& tips) {
    Tell([&](ILoadingView& view) { view.SetTips(tips); });
  }
  void RefreshVersion() {
    Tell([](ILoadingView& view) { view.RefreshVersion(); });
  }
  void SetLoadingProgress(float part) {
    Tell([=](ILoadingView& view) { view.SetLoadingProgress(part); });
  }
  void Hide() {
    Tell([](ILoadingView& view) { view.HideLoading(); });
  }

 private:
  friend TSingleton;
  GameLoading();
  void ABUpdate_Action(ABFSM::ABUpdateState state, const ABFSM::Values& agrs);
  template <class Call>
  void Tell(Call call) {
    if (const auto view = LoadingView) call(*view);
  }
};

// A question with two buttons. It is hidden until ShowTips() asks something.
class LoadingTipsView : public Component {
 public:
  static inline Ref<LoadingTipsView> Instance;  // the object that was created first; further ones aren't used
  using Call = std::function<void()>;
  void ShowTips(const std::string& content, Call okCb, Call endCb);
  void OnClickOk() { Answer(mOkCb); }
  void OnClickCancel() { Answer(mEndCb); }

  void OnWake() override {
    if (!Instance) Instance = this;
  }
  void OnStart() override {
    if (!asked_) node->SetActive(false);
  }

 private:
  void Answer(const Call& call);
  Element<Text> lbl_content{*this, "lbl_content"};
  Call mOkCb, mEndCb;
  bool asked_ = false;
};

}  // namespace Tavo::Framework::Loading
using Tavo::Framework::Loading::GameLoading;
using Tavo::Framework::Loading::ILoadingView;
using Tavo::Framework::Loading::LoadingTipsView;
