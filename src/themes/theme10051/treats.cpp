#include "themes/theme10051/treats.h"

#include "engine/resources.h"
#include "engine/tween.h"
#include "engine/ui.h"
#include "rules/theme10051/frog_choir.h"
#include "ui/widgets/anim_api.h"

using namespace FrogChoir;

namespace Theme10051 {

Node* Treats::Make(Node& on, int owner, float size) {
  constexpr const char* kPlates[] = {"dial_blue", "dial_gold", "dial_red", "dial_grey"};
  constexpr const char* kTiers[] = {"MINI", "MINOR", "MAXI", "MAJOR", "GRAND", "MEGA"};
  const bool isMark = owner >= kMarks;
  const std::string plate = isMark ? std::string("theme10051/coin_") + kTiers[owner - kMarks] : kPlates[owner];
  Image* const treat = AddImage(&on, "Treat", {size, size}, Resources::Load<Sprite>(plate));
  treat->rayTarget = false;
  if (isMark) return treat->node;
  const float fly = size * 0.66F;
  AddImage(treat->node, "Fly", {fly, fly}, Resources::Load<Sprite>("theme10051/flies"))->rayTarget = false;
  return treat->node;
}

// Shows what a bubble contained: up to three treats for frogs, or a mark that counts towards a jackpot.
void Treats::Lay(Vec3 place, int item, float cell) {
  std::vector<int> owners;
  if (item >= kFirstMark && item < kFirstMark + int(FrogChoir::kMarks.size())) owners = {kMarks + item - kFirstMark};
  for (int frog = White; frog >= Blue; --frog)
    if (FedBy(item) & BitOf(frog)) owners.push_back(frog);
  constexpr Vec2 kPlaces[][3] = {{{}}, {{-0.5F, 0}, {0.5F, 0}}, {{-0.5F, -0.45F}, {0, 0.45F}, {0.5F, -0.45F}}};
  if (owners.empty()) return;
  const float size = cell * (owners.size() > 1 ? 0.5F : 0.74F);
  for (std::size_t i = 0; i < owners.size(); ++i) {
    Node* const treat = Make(*node, owners[i], size);
    treat->SetPosition(place);
    treat->anchoredPosition = treat->anchoredPosition + kPlaces[owners.size() - 1][i] * size;
    treat->scale = {0.2F, 0.2F, 1};
    ScaleTo(*treat, 1, 0.3F)->SetEase(Ease::OutBack);
    all_.push_back({owners[i], treat});
  }
}

Task<std::vector<int>> Treats::Fly(std::function<Node*(int)> to) {
  constexpr float kFlightTime = 0.8F, kSmallScale = 0.5F;
  std::vector<int> owners;
  const auto left = std::make_shared<int>(1);
  const auto arrived = std::make_shared<Promised<bool>>(*this);
  const auto land = [left, arrived] {
    if (--*left == 0) arrived->Set(true);
  };
  for (const auto& [owner, treat] : std::exchange(all_, {})) {
    const Node* const end = to(owner);
    if (!treat || !end) continue;
    if (std::ranges::count(owners, owner) == 0) owners.push_back(owner);
    ++*left;
    // A treat for a frog is thrown. A treat for a jackpot flies in an arc, as a throw would leave the screen.
    const auto fly = owner >= kMarks ? AnimAPI::FlyAnimArc : AnimAPI::FlyAnimDiamondThrow;
    fly(*treat, {.start = treat->Position(), .end = end->Position(), .time = kFlightTime},
        {.end = {kSmallScale, kSmallScale, 1}, .time = kFlightTime}, [treat = Ref(treat), land] {
          if (treat) treat->DestroyLater();
          land();
        });
  }
  land();
  co_await *arrived;
  co_return owners;
}

}  // namespace Theme10051
