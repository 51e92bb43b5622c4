#include "themes/theme10038/beavers.h"

#include "engine/random.h"
#include "engine/tween.h"
#include "themes/theme10019/houses.h"
#include "themes/theme10038/ui_theme.h"
#include "ui/delay_manager.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace Theme10038 {

void Beavers::PutOn(const std::vector<std::int32_t>& numbers) {
  constexpr int kVoices = 9;
  bool isAny = false;
  for (int i = 0; i < std::min(kReels, int(numbers.size())); ++i) {
    for (int k = 0; k < kMaxHats; ++k) hats[i * kMaxHats + k]->SetActive(k < numbers[std::size_t(i)]);
    if (numbers[std::size_t(i)] < 1) continue;
    PunchScale(*beavers[i], {0.2F, 0.35F, 0}, 0.6F, 3);
    isAny = true;
  }
  if (isAny) Play("HnP_Oinks-00" + std::to_string(Random::Int(0, kVoices)));
}

void Beavers::Show(bool isShown) {
  if (std::exchange(isShown_, isShown) != isShown) isShown ? FadeIn(*group) : FadeOut(*group);
}

void Beavers::TakeOff() {
  for (const Element<Node>& hat : hats) hat->SetActive(false);
}

void Beavers::Celebrate() {
  constexpr float kJumpTime = 0.867F;
  Play("We got it");
  Play("HnP_Oinks-000");
  for (int i = 0; i < kReels; ++i)
    if (HasHat(i)) PunchScale(*beavers[i], {0.3F, 0.5F, 0}, kJumpTime, 4);
}

Task<> Beavers::Throw(HouseBoard& onto, const Grid& falls) {
  constexpr float kSwingTime = 0.5F, kFlightTime = 0.3F, kRestTime = 3.2F, kWornScale = 0.45F;
  struct Hat {
    Cell to;
    Vec3 from;
  };
  std::vector<Hat> thrown;
  for (int x = 0; x < std::min(kReels, int(falls.size())); ++x) {
    if (!HasHat(x)) continue;
    PunchScale(*beavers[x], {0.2F, -0.3F, 0}, kSwingTime, 2);
    for (int y = 0; y < int(falls[std::size_t(x)].size()); ++y) {
      if (falls[std::size_t(x)][std::size_t(y)] == 0) continue;
      thrown.push_back({{x, y}, hats[x * kMaxHats]->Position()});
    }
  }
  if (thrown.empty()) co_return;
  Play("hat_fly");
  co_await WaitTimeAsync(kSwingTime);
  TakeOff();
  std::vector<Ref<Node>> lying;
  for (const Hat& hat : thrown) {
    lying.push_back(onto.Put("theme10038/flies", hat.to, 0.8F));
    lying.back()->SetPosition(hat.from);
    lying.back()->scale = {kWornScale, kWornScale, 1};
    ScaleTo(*lying.back(), 1, kFlightTime);
    MoveTo(*lying.back(), onto.PlaceOf(hat.to), kFlightTime)->SetEase(Ease::InQuad);
  }
  co_await WaitTimeAsync(kFlightTime + kRestTime);
  for (const Ref<Node>& hat : lying)
    if (hat) hat->DestroyLater();
}

}  // namespace Theme10038
