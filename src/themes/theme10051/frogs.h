#pragma once
// The four frogs above the reels, which eat treats from the bubbles.

#include "engine/element.h"
#include "themes/theme10051/fed.h"
#include "themes/theme10051/jackpots.h"
#include "themes/theme10051/small_wheel.h"

class Character;

namespace Theme10051 {

class Frogs : public AbstractMonoController {
 public:
  Ref<Jackpots> jackpots;
  Ref<SmallWheel> wheel;

  Frogs();
  ~Frogs() override;
  void Init();
  void Show(const Fed& fed);  // shows all frogs awake and idle
  // Wakes the frogs whose features are active in the free games. Frogs that are new among them dance and glow, unless
  // `isAtOnce` is true.
  void Sing(FrogChoir::Frogs singers, bool isAtOnce);
  Node* MouthOf(int frog) { return frogs[frog].Get(); }
  void Eat(int frog);
  // Updates the sizes of frogs, and the values that they show. `fedNow`: the frogs that have just eaten.
  Task<> Grow(std::vector<int> fedNow, Fed fed);
  void AnnounceFeature(int frog);
  Task<> Sink(bool isAtOnce);  // hides all frogs while the wheel turns
  void Rise();

 private:
  Elements<Node> frogs{*this, "Frog{}", FrogChoir::kFrogs};

  void ShowValue(int frog);
  void Wake(int frog, bool isAwake, bool isAtOnce);
  Task<> RaiseJackpots(Fed fed);
  std::vector<Character> bodies_;
  FrogChoir::Frogs singers_ = 0;
  Fed shown_;
};

}  // namespace Theme10051
