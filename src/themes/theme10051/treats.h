#pragma once
// What bubbles contain: treats, which are food for the frogs, and marks that count towards jackpots. Treats fly to
// their frogs, and marks to their jackpots.

#include "api/base_classes.h"
#include "engine/node.h"

namespace Theme10051 {

class Treats : public AbstractMonoController {
 public:
  // The owner is where a treat or a mark flies: a frog (0 to 3), or kMarks + the jackpot's number.
  static constexpr int kMarks = 10;

  void Lay(Vec3 place, int item, float cell);
  bool IsEmpty() const { return all_.empty(); }
  // Lets all treats and marks fly to their owners at once. When they have arrived, returns the owners, without
  // duplicates: frogs, or kMarks + a jackpot.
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
