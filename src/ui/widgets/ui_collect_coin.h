#pragma once
// Coins or diamonds that fly into a balance, which then counts up to its new amount. Coins fly to the visible counter.
//
//   CollectObjParams flight{.btn = collect, .parent = node, .startTrans = chest, .coins = won};
//   Coins::ShowCoinFlyAnimation(flight, *node, [this] { CloseSelf(); });

#include <cstdint>
#include <functional>

#include "engine/ui/controls.h"
#include "ui/coins/coins.h"

enum class UICollectCoinType { Coin, Diamond };

struct CollectObjParams {
  Ref<Button> btn;       // disabled at the start; if it stays, enable it again
  Ref<Text> coinTxt;     // counts up if the flight has no balance of its own
  Ref<Node> parent;      // where the reward's picture is searched
  Ref<Node> startTrans;  // from here ...
  Vec3 endPos;           // ... to this place in the world, or to a counter
  Vec2 dirft;            // subtracted from both positions
  Vec3 goldPos;
  UICollectCoinType type = UICollectCoinType::Coin;
  std::int64_t coins = 0;  // or diamonds; they are in the balance already
  float time = 0.8f;       // flight time of each coin or diamond, in seconds
  int num = 12;            // number of flying diamonds
  Vec3 startScale{1.5f, 1.5f, 1.5f}, endScale{1, 1, 1};
};

struct UICollectCoinData {
  CollectObjParams objParams;
  bool needShowCoin = true;         // true: to a counter, or to a balance of its own if all counters are covered
  std::function<void()> closeBack;  // called once at the end, whatever ends the flight
};

// The flight behind Coins::ShowCoinFlyAnimation. It takes about 2.4 seconds, and then destroys itself.
void ShowCollectCoin(Node& parent, UICollectCoinData data);
