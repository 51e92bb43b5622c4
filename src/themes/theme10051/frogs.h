#pragma once
// The four frogs on the reels' rim. Each shows what it has got, and grows with it.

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
  void Lay();
  void Show(const Fed& fed);                           // at once, all of them awake
  void Sing(FrogChoir::Frogs singers, bool isAtOnce);  // the others sit in the shade
  Node* MouthOf(int frog) { return frogs[frog].Get(); }
  void Eat(int frog);
  Task<> Grow(std::vector<int> fedNow, Fed fed);  // those who have eaten
  void Call(int frog);                            // its feature comes
  Task<> Sink(bool isAtOnce);                     // all of them, while the wheel turns
  void Rise();

 private:
  Elements<Node> frogs{*this, "Frog{}", FrogChoir::kFrogs};

  void Write(int frog);
  void Wake(int frog, bool isAwake, bool isAtOnce);
  Task<> RaiseJackpots(Fed fed);
  std::vector<Character> bodies_;
  Fed shown_;
};

}  // namespace Theme10051
