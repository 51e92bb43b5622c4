#pragma once

#include "api/sound.h"
#include "api/treasure.h"
#include "engine/log.h"
#include "engine/ui.h"
#include "features/days/signed_system.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/unseen_rewards.h"

// Base class of the sign-in calendars. A calendar can't be closed during the animation of a sign-in.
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
  }

 private:
  // Shows the key for the treasure week, if the treasure week is running.
  Task<> ShowKey(Ref<Node> badge) {
    constexpr double kPause = 0.5;
    constexpr float kFlightTime = 0.6F, kScale = 2;
    if (!badge) co_return;
    co_await Seconds(kPause);
    GetSystem<ISoundSystem>()->PlaySound("treasure_key_fly");
    badge->SetParent(node);  // in front of everything else on the panel
    ScaleTo(*badge, kScale, kFlightTime);
    co_await MoveTo(*badge, node->WorldRect().Center(), kFlightTime)->Finished();
    if (badge) badge->Destroy();
    const auto shown = std::make_shared<Promised<bool>>(*this);
    GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Sign, [shown] { shown->Set(true); });
    co_await *shown;
  }

  Element<Button> CloseBtn{*this, "CloseBtn"};
  Element<Node> KeyPlace{*this, "KeyPlace"};
};
