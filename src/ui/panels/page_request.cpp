#include "ui/panels/page_request.h"

#include "api/connection.h"
#include "api/game_app.h"
#include "engine/tween.h"
#include "engine/ui/scroll_view.h"
#include "framework/res_loader.h"

PageRequest::PageRequest(Object& page, const Element<Node>& place, std::function<void()> ask)
    : page_(page), place_(place), ask_(std::move(ask)) {
  GameApp::Interface().RegisterEvent<RspGetPlatInfoEvent>(page, [this] {
    if (isDue_) ask_();
  });
}

void PageRequest::Ask() {
  constexpr double kSignDelay = 0.5;
  if (!std::exchange(isDue_, true)) late_ = After(page_, kSignDelay, [this] { ShowSign(); }, Clocked::Real);
  ask_();
}

bool PageRequest::Came() {
  Cancel(late_);
  if (sign_) sign_->Destroy();
  return std::exchange(isDue_, false);
}

void PageRequest::ShowSign() {
  constexpr float kTurn = 1.2F;
  const auto* const list = place_->GetAbove<ScrollView>();
  sign_ = ResLoader::Allocate(page_)->Instantiate("PleaseWait", list ? list->node : place_.Get());
  if (!sign_) return;
  // keeps the sign in the middle of the list, instead of placing it like a row
  sign_->GetOrAdd<LayoutElement>()->ignored = true;
  RotateTo(*sign_->Find("Ring"), {0, 0, -360}, kTurn)->SetEase(Ease::Linear)->SetLoops(-1)->SetRealTime();
}
