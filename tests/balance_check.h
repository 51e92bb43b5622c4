#pragma once
// What the counters say and what screens are still to show are together what the player has.

#include <gtest/gtest.h>

#include "api/game_app.h"
#include "api/user.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "framework/ui_root.h"
#include "ui/coins/balance_watch.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_counter.h"

class BalanceCheck {
 public:
  void Look() {
    constexpr double kRolls = 4, kPatience = 2;  // seconds
    const Ref<IUserModel> user = GameApp::Interface().GetModel<IUserModel>();
    const std::int64_t shown = user->ShownGold(), held = user->Gold() - shown;
    const bool isNew = std::exchange(shown_, shown) != shown;
    if (Lasts(wrongSince_, !isNew && !Wrong().empty(), kRolls))
      ADD_FAILURE() << "a counter says " << Wrong() << ", he has " << user->Gold() << " and is to see " << held;
    if (Lasts(heldSince_, held > 0 && !BalanceWatch::MayBeShown(), kPatience))
      ADD_FAILURE() << "nobody shows him " << held << " coins";
  }

 private:
  std::string Wrong() const {
    const std::string expected = Coins::TransGoldValue(shown_, 12);
    for (const GoldCounter* const counter : UIRoot::Instance().node->GetAllBelow<GoldCounter>())
      if (const std::string& text = counter->node->Get<Text>()->GetText(); text != expected) return text;
    return "";
  }
  // Once for each time.
  static bool Lasts(double& since, bool isSo, double patience) {
    if (!isSo)
      since = 0;
    else if (since == 0)
      since = Time::RealNow();
    return since > 0 && Time::RealNow() - since > patience && (since = INFINITY, true);
  }

  std::int64_t shown_ = 0;
  double wrongSince_ = 0, heldSince_ = 0;
};
