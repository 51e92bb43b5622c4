#pragma once

#include "api/sound.h"
#include "api/treasure.h"
#include "engine/log.h"
#include "engine/ui.h"
#include "features/days/signed_system.h"
#include "ui/panels/haste.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/untold.h"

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
  void GoOnFaster(float times = 4) { haste_.Begin(times); }
  Task<> ShowSignIn(SignIn signIn) {
    isShowing_ = true;
    CloseBtn->Show(false);
    const Ref<Node> badge =
        GetSystem<ITreasureSystem>()->CreateTreasureAddEntry(*KeyPlace, EnumTreasureKey::Sign, {55, -30, 0}, 1);
    const bool bringsKey = bool(badge);
    try {
      co_await PlaySignIn(std::move(signIn));
      Untold::Saw(SignedSystem::kUntold);
      co_await ShowKey(badge);
    } catch (...) {
      LogException(std::current_exception(), "the sign-in");
    }
    CloseBtn->Show(true);
    constexpr double kLooksAtIt = 0.7;
    if (!bringsKey) co_await Seconds(kLooksAtIt);  // a key has drawn his eyes away from it
    if (!Leaving()) CloseSelf();                   // there is nothing left to do
  }

 private:
  void OnFrame() override {
    if (isShowing_) haste_.FollowTaps();
  }

  // One for the treasure week, if that runs. He gets one each day, and needs no page for it.
  Task<> ShowKey(Ref<Node> badge) {
    constexpr float kFlies = 0.3F, kTwice = 2;
    constexpr double kLook = 0.8;
    if (!badge) co_return;
    GetSystem<ISoundSystem>()->PlaySound("treasure_key_fly");
    badge->SetParent(node);  // over all that it passes
    ScaleTo(*badge, kTwice, kFlies);
    co_await MoveTo(*badge, node->WorldRect().Center(), kFlies)->Finished();
    co_await Seconds(kLook);
    if (badge) badge->Destroy();
  }

  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<Node> KeyPlace{*this, "KeyPlace"};
  bool isShowing_ = false;
  Haste haste_;
};
