#pragma once
// Treats and jackpot marks. They come out of the bubbles, and fly to the frogs and to the jackpots.

#include "api/base_classes.h"
#include "engine/node.h"

namespace Theme10051 {

class Treats : public AbstractMonoController {
 public:
  static constexpr int kMarks = 10;  // an owner below kMarks is a frog, and the others are jackpots

  void Lay(Vec3 place, int item, float cell);
  bool IsEmpty() const { return all_.empty(); }
  // Lets all treats fly at once. When they have arrived, returns their owners, without duplicates.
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
