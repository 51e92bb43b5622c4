#include "ui/panels/please_wait.h"

#include "api/answers.h"
#include "api/panels/game.h"
#include "ui/panels/layer_manager.h"

void PleaseWait::Begin() {
  End();
  sign_ = LayerManager::OpenPanel(Define::C_Layer::LayerID::UILoading);
  late_ = After(owner_, kLatestAnswer, [this] {
    End();
    if (lost) lost();
  });
}

void PleaseWait::End() {
  Cancel(late_);
  if (sign_) sign_->Hide();
  sign_ = nullptr;
}
