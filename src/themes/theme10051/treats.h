#pragma once
// What bubbles contain: treats for the frogs, and marks that win jackpots.

#include "api/base_classes.h"
#include "engine/node.h"

namespace Theme10051 {

class Treats : public AbstractMonoController {
 public:
  // A treat flies to its owner. Owners 0 to 3 are frogs, and owners from kMarks on are jackpots.
  static constexpr int kMarks = 10;

  void Lay(Vec3 place, int item, float cell);
  bool IsEmpty() const { return all_.empty(); }
  // Lets each treat fly to its frog or jackpot. Returns these frogs and jackpots, without duplicates.
  Task<std::vector<int>> Fly(std::function<Node*(int owner)> to);
  static Node* Make(Node& on, int owner, float size);

 private:
  struct Treat {
    int owner;
    Ref<Node> node;
  };
  std::vector<Treat> all_;
};

}  // namespace Theme10051
