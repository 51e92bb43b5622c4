#pragma once
// What bubbles contain. Treats are food for the frogs, and fly to them. Marks are collected below the jackpots, and win
// them.

#include "api/base_classes.h"
#include "engine/node.h"

namespace Theme10051 {

class Treats : public AbstractMonoController {
 public:
  // Treats fly to a frog, and marks to a jackpot. `owner` is the number of this frog (0 to 3), or kMarks + the
  // jackpot's number.
  static constexpr int kMarks = 10;

  void Lay(Vec3 place, int item, float cell);
  bool IsEmpty() const { return all_.empty(); }
  // Lets all treats fly to their frogs, and all marks to their jackpots, at once. When they have arrived, returns the
  // numbers of these frogs and jackpots (see kMarks), without duplicates.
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
