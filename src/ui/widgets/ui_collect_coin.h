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
  Ref<Button> btn;       // disabled at the start; enable it again if the panel stays open
  Ref<Text> coinTxt;     // a label that counts up, if the flight shows no balance of its own
  Ref<Node> parent;      // the node in which the reward's picture is searched
  Ref<Node> startTrans;  // start of the flight
  Vec3 endPos;           // its end, in world coordinates; not used if a counter is visible
  Vec2 dirft;            // subtracted from both positions
  Vec3 goldPos;
  UICollectCoinType type = UICollectCoinType::Coin;
  std::int64_t coins = 0;  // amount of coins or diamonds; the balance contains them already
  float time = 0.8f;       // flight time of each coin or diamond, in seconds
  int num = 12;            // number of flying diamonds
  Vec3 startScale{1.5f, 1.5f, 1.5f}, endScale{1, 1, 1};
};

struct UICollectCoinData {
  CollectObjParams objParams;
  bool needShowCoin = true;         // true: flies to a visible counter or, if all are covered, to a balance of its own
  std::function<void()> closeBack;  // called once at the end, whatever ends the flight
};

// The flight behind Coins::ShowCoinFlyAnimation. It takes about 2.4 seconds, and then destroys itself.
void ShowCollectCoin(Node& parent, UICollectCoinData data);
