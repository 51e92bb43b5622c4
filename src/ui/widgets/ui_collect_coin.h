#pragma once
// Coins or diamonds that fly into a balance, which then rolls to its new amount. Coins fly to the counter in sight.
//
//   CollectObjParams flight{.btn = collect, .parent = node, .startTrans = chest, .coins = won};
//   Coins::ShowCoinFlyAnimation(flight, *node, [this] { CloseSelf(); });

#include <cstdint>
#include <functional>

#include "engine/ui/controls.h"
#include "ui/coins/coins.h"

enum class UICollectCoinType { Coin, Diamond };

struct CollectObjParams {
  Ref<Button> btn;       // disabled when it begins; whoever keeps it enables it again
  Ref<Text> coinTxt;     // rolls when the flight shows no plate of its own
  Ref<Node> parent;      // where the flight is made, and in whose space it starts
  Ref<Node> startTrans;  // from here ...
  Vec3 endPos;           // ... to this place in the world, or to a counter
  Vec2 dirft;            // is taken from both
  Vec3 goldPos;
  UICollectCoinType type = UICollectCoinType::Coin;
  std::int64_t coins = 0;  // or diamonds: so many come, and are in the balance already
  float time = 0.8f;       // that one object flies, in seconds
  int num = 12;            // of diamonds
  Vec3 startScale{1.5f, 1.5f, 1.5f}, endScale{1, 1, 1};
};

struct UICollectCoinData {
  CollectObjParams objParams;
  bool needShowCoin = true;         // to a counter; when all are covered, with a plate of its own
  std::function<void()> closeBack;  // once, at its end, whatever ends it
};

// What stands behind ShowCoinFlyAnimation. It takes some 2.4 seconds and then goes by itself.
void ShowCollectCoin(Node& parent, UICollectCoinData data);
