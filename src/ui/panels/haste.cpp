#include "ui/panels/haste.h"

#include <algorithm>
#include <vector>

#include "engine/input.h"
#include "engine/time.h"
#include "engine/ui.h"

namespace {

std::vector<float>& Wanted() {
  static std::vector<float>& wanted = *new std::vector<float>;  // also used by what ends after the program
  return wanted;
}

// Whoever has stopped the time lets it go on.
void SetPace() {
  if (Time::Scale() > 0) Time::SetScale(Wanted().empty() ? 1 : std::ranges::max(Wanted()));
}

}  // namespace

void Haste::Begin(float times) {
  if (times <= times_) return;
  End();
  Wanted().push_back(times_ = times);
  SetPace();
}

void Haste::End() {
  if (times_ == 1) return;
  Wanted().erase(std::ranges::find(Wanted(), std::exchange(times_, 1)));
  SetPace();
}

void Haste::FollowTaps() {
  constexpr float kFast = 20;
  if (!Input::PointerPressed()) return;
  const Node* const pressed = Input::At(Input::PointerPosition());
  if (!pressed || !pressed->GetAbove<Button>()) Begin(kFast);
}
