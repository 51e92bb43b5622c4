#pragma once
// What bubbles contain: treats for the frogs, and marks that win jackpots.

#include "api/base_classes.h"
#include "engine/node.h"

namespace Theme10051 {

class Treats : public AbstractMonoController {
 public:
  // The owner of a treat is a frog or, from kMarks on, a jackpot.
  static constexpr int kMarks = 10;

  void Lay(Vec3 place, int item, float cell);
  bool IsEmpty() const { return all_.empty(); }
  // Lets treats fly to the frogs, and marks to the jackpots. Returns the owners that have got something.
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
