#include "ui/coins/balance_watch.h"

#include "api/game_app.h"
#include "api/user.h"
#include "engine/time.h"
#include "ui/panels/turns.h"

void BalanceWatch::Look(bool isBusy) {
  constexpr double kPatience = 3;  // seconds
  const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
  const std::int64_t held = user->Gold() - user->ShownGold();
  if (held == 0 || isBusy || Turn::IsAwaited())
    since_ = 0;
  else if (since_ == 0)
    since_ = Time::RealNow();
  else if (Time::RealNow() - since_ > kPatience)
    user->LetGo(held);
}
