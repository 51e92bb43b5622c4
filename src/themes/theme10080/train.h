#pragma once
// A train that drives across the screen. Each car unloads in the middle. For a jackpot, the train stops.

#include "api/base_classes.h"
#include "engine/element.h"
#include "engine/ui.h"
#include "slot/machine/flights.h"
#include "slot/systems/turn.h"

namespace Theme10080 {

struct Load {
  std::int64_t coins = 0;
  WonJackpot jackpot;  // null: the car has only coins
};

class Train : public AbstractMonoController {
 public:
  // The coins of each car fly to `to`, and `unload` is called when they arrive.
  // - kind: the server's number for the kind of train
  Task<> Bring(int kind, std::vector<Load> loads, Ref<Node> to, std::function<void(std::int64_t coins)> unload);
  void LayRails(float y) { track->anchoredPosition.y = y; }
  std::function<Task<>(msg::Sub<Slot2::TJpWin> jackpot)> onJackpot;

 private:
  Element<Node> track{*this, "Track"};

  Task<> DriveTo(Ref<Node> train, float to) const;
  Ref<Node> AddCar(Node& train, const char* sprite, float behind) const;
};

}  // namespace Theme10080
