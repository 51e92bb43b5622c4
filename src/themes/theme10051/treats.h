#pragma once
// What comes out of the bubbles, and flies to the frogs and to the jackpots.

#include "api/bases.h"
#include "engine/node.h"

namespace Theme10051 {

class Treats : public AbstractMonoController {
 public:
  static constexpr int kMarks = 10;  // a jackpot's mark is `kMarks` and its number; a frog's treat the frog's

  void Lay(Vec3 place, int item, float cell);
  bool IsEmpty() const { return all_.empty(); }
  // All at once; ends when they have arrived, and tells whose they were, each once.
  Task<std::vector<int>> Fly(std::function<Node*(int whose)> to);
  static Node* Make(Node& on, int whose, float size);

 private:
  struct Treat {
    int whose;
    Ref<Node> node;
  };
  std::vector<Treat> all_;
};

}  // namespace Theme10051
