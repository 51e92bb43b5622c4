#pragma once
// Coins or diamonds fly to a balance, which then counts up.
//
//   CollectObjParams flight{.btn = collect, .parent = node, .startTrans = chest, .coins = won};
//   Coins::ShowCoinFlyAnimation(flight, *node, [this] { CloseSelf(); });

#include <cstdint>
#include <functional>

#include "engine/task.h"
#include "engine/ui/controls.h"
#include "ui/coins/coins.h"

enum class UICollectCoinType { Coin, Diamond };

struct CollectObjParams {
  Ref<Button> btn;    // the pressed button, which is disabled at the start; if the panel stays open, enable it again
  Ref<Text> coinTxt;  // a label in the panel that counts up, instead of the player's balance
  // the panel with the reward; if `startTrans` is a button, the flight starts at the reward's picture
  Ref<Node> parent;
  Ref<Node> startTrans;  // the node from which the coins or diamonds start
  Vec3 endPos;           // end of the flight, in world coordinates; only used if `needShowCoin` is false
  Vec2 dirft;            // distance by which the whole flight is moved to the left and down
  Vec3 goldPos;
  UICollectCoinType type = UICollectCoinType::Coin;
  std::int64_t coins = 0;  // number of coins or diamonds that were won; the player's balance already contains them
  float time = 0.8f;       // seconds that each coin or diamond flies
  int num = 12;            // number of flying diamonds; coins always fly as one heap
  Vec3 startScale{1.5f, 1.5f, 1.5f}, endScale{1, 1, 1};
};

struct UICollectCoinData {
  CollectObjParams objParams;
  // If true, the coins fly to the player's balance. If false, the coins fly to `endPos`, and `coinTxt` counts up.
  bool needShowCoin = true;
  std::function<void()> closeBack;  // called once, even if the flight ends early
};

// Lets coins or diamonds fly to the player's balance. Returns once they have landed, or at once if there are none.
Task<> FlyToBalance(CollectObjParams flight, Node& page);

// Used by Coins::ShowCoinFlyAnimation. The flight takes about 2.4 seconds, and then removes itself.
void ShowCollectCoin(Node& parent, UICollectCoinData data);
