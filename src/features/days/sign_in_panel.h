#pragma once

#include "api/treasure.h"
#include "engine/log.h"
#include "features/days/signed_panels.h"
#include "ui/popup/pop_back_view.h"

// A calendar that shows how a sign-in comes. Meanwhile it stays open; whatever happens on the way, it can be closed
// after that, and soon goes by itself.
class SignInPanel : public PopBackView {
 public:
  SignInPanel() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 protected:
  virtual Task<> PlaySignIn(SignIn signIn) = 0;

  void OnListenButton() override {
    CloseBtn->Click([this] { CloseSelf(); });
  }
  Task<> ShowSignIn(SignIn signIn) {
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
    constexpr double kLooksAtIt = 1;
    co_await Seconds(kLooksAtIt);
    if (!Leaving()) CloseSelf();  // there is nothing left to do
  }

 private:
  // One for the treasure week, if that runs.
  Task<> ShowKey(Ref<Node> badge) {
    constexpr float kFlies = 0.5F;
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
};
