#pragma once

#include "api/treasure.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "features/days/signed_panels.h"
#include "ui/popup/pop_back_view.h"

// The game's time runs faster from its beginning on, as long as it is there.
class Haste {
 public:
  Haste() = default;
  Haste(const Haste&) = delete;
  ~Haste() {
    if (hasBegun_) Time::SetScale(1);
  }
  void Begin(float times) {
    hasBegun_ = true;
    Time::SetScale(std::max(Time::Scale(), times));
  }

 private:
  bool hasBegun_ = false;
};

// A calendar that shows how a sign-in comes. Meanwhile it stays open, and a tap beside all buttons hurries it; whatever
// happens on the way, it can be closed after that, and soon goes by itself.
class SignInPanel : public PopBackView {
 public:
  SignInPanel() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 protected:
  virtual Task<> PlaySignIn(SignIn signIn) = 0;

  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
  }
  // Once he has the coins, he needn't wait for the rest.
  void GoOnFaster() { haste_.Begin(2); }
  Task<> ShowSignIn(SignIn signIn) {
    isShowing_ = true;
    CloseBtn->Show(false);
    const Ref<Node> badge =
        GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(*KeyPlace, EnumTreasureKey::Sign, {55, -30, 0}, 1);
    try {
      co_await PlaySignIn(std::move(signIn));
      co_await ShowKey(badge);
    } catch (...) {
      LogException(std::current_exception(), "the sign-in");
    }
    CloseBtn->Show(true);
    constexpr double kLooksAtIt = 0.7;
    co_await Seconds(kLooksAtIt);
    if (!Leaving()) CloseSelf();  // there is nothing left to do
  }

 private:
  void OnFrame() override {
    constexpr float kFast = 5;
    if (!isShowing_ || !Input::PointerPressed()) return;
    const Node* const pressed = Input::At(Input::PointerPosition());
    if (!pressed || !pressed->GetAbove<Button>()) haste_.Begin(kFast);
  }

  // One for the treasure week, if that runs.
  Task<> ShowKey(Ref<Node> badge) {
    constexpr float kFlies = 0.3F;
    if (badge) {
      ScaleTo(*badge, 2, kFlies);
      co_await MoveTo(*badge, node->WorldRect().Center(), kFlies)->Finished();
      if (badge) badge->Destroy();
    }
    const auto shown = std::make_shared<Promised<bool>>(*this);
    GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Sign, [shown] { shown->Set(true); });
    co_await *shown;
  }

  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<Node> KeyPlace{*this, "KeyPlace"};
  bool isShowing_ = false;
  Haste haste_;
};
