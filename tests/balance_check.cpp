#include "balance_check.h"

#include <gtest/gtest.h>

#include "api/game_app.h"
#include "api/user.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "player/models/user_model.h"
#include "ui/coins/balance_reconciler.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_counter.h"

static std::vector<std::string> Said() {
  std::vector<std::string> said;
  for (Scene* const scene : Scene::All())
    for (Node* const root : scene->Roots())
      for (const GoldCounter* const counter : root->GetAllBelow<GoldCounter>())
        said.push_back(counter->node->Get<Text>()->GetText());
  return said;
}
// Returns true once, when `isSo` has been true for `patience` seconds. `since`: when that began; 0 while `isSo` is
// false
static bool Lasts(double& since, bool isSo, double patience) {
  if (!isSo) return since = 0, false;
  if (since == 0) since = Time::RealNow();
  return Time::RealNow() - since > patience && (since = INFINITY, true);
}

// Restarts the waiting time of Look while an open screen may still show the missing coins. Call this in each frame.
void BalanceCheck::Follow() {
  if (heldSince_ != 0 && BalanceReconciler::MayBeShown()) heldSince_ = 0;
}

void BalanceCheck::Look() {
  constexpr double kMaxCountingTime = 4, kMaxWait = 5;  // seconds
  const std::vector<std::string> said = Said();
  if (said.empty()) {  // the game hasn't started yet, or a screen hides all counters
    wrongSince_ = heldSince_ = 0;
    return;
  }
  const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
  const auto& coins = dynamic_cast<const UserModel&>(*user);
  const std::int64_t surplus = coins.Surplus() - std::exchange(surplus_, coins.Surplus());
  const std::int64_t forgotten =
      BalanceReconciler::Forgotten() - std::exchange(forgotten_, BalanceReconciler::Forgotten());
  if (isExact && surplus != 0) ADD_FAILURE() << "a screen has shown " << surplus << " coins more than there were";
  if (isExact && forgotten != 0) ADD_FAILURE() << "no screen has shown the player " << forgotten << " coins";
  const std::int64_t shown = user->VisibleGold(), held = user->Gold() - shown - coins.Reserved();
  const std::string expected = Coins::TransGoldValue(shown, 12);
  const bool isRight = std::ranges::count(said, expected) == std::ssize(said);
  if (Lasts(wrongSince_, !isRight && std::exchange(shown_, shown) == shown, kMaxCountingTime))
    ADD_FAILURE() << "a counter says " << said.front() << " or " << said.back() << ", not " << expected;
  if (Lasts(heldSince_, held > 0 && !BalanceReconciler::MayBeShown(), kMaxWait))
    ADD_FAILURE() << "no screen shows the player " << held << " coins";
}
