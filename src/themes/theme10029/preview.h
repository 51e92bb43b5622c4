#pragma once
// A small demonstration of a free game, in a loop of two steps.

#include "api/base_classes.h"
#include "engine/ui.h"
#include "themes/theme10029/removal.h"

namespace Theme10029 {

struct PreviewStep {
  Grid board;  // the symbols before `removal` takes some away
  Removal removal;
};
// Returns the steps that demonstrate this kind of free games (a `FreeKind`).
const std::vector<PreviewStep>& PreviewOf(int kind);

class Preview : public AbstractMonoController {
 public:
  // `kind`: the free games to demonstrate, a `FreeKind`. `added`: the sign that appears when a free spin is won.
  void Begin(int kind, Node& added);
  void Run() { StartRoutine(Loop()); }
  void Stop() { isOver_ = true; }  // stops after the current step

 private:
  int kind_ = 0;
  std::vector<std::vector<Ref<Image>>> cells_;  // pictures of the symbols, column by column, each from the top
  std::optional<RemovalShow> show_;
  Ref<Node> added_;
  bool isOver_ = false;

  float Side() const;
  Task<> Loop();
  Task<> Show(const PreviewStep& step, const Grid& next);
  void Fall(const Removal& removal, const Grid& next);
  static void Draw(Image& cell, int symbol);
};

}  // namespace Theme10029
