#include "ui/coins/gold_counter.h"

#include "engine/input.h"

// True if `upper` is drawn over `lower`.
static bool LiesOver(const Node& upper, const Node& lower) {
  const Node* side = &upper;
  while (side->Parent() && !lower.IsBelow(side->Parent())) side = side->Parent();
  const Node* other = &lower;
  while (other->Parent() && other->Parent() != side->Parent()) other = other->Parent();
  return side->SiblingIndex() > other->SiblingIndex();
}

Vec3 GoldCounter::Place() const {
  const Vec2 middle = node->ToWorld(node->LocalRect().Center());
  return {middle.x, middle.y, 0};
}

Ref<GoldCounter> GoldCounter::InSight(const Node& from) {
  const Node* root = &from;
  while (root->Parent()) root = root->Parent();
  const auto all = root->GetAllBelow<GoldCounter>();
  const auto isSeen = [](const GoldCounter* counter) {
    const Node* const over = Input::At(Input::WorldToScreen(Vec2(counter->Place())));
    return !over || over == counter->node || over->IsBelow(counter->node) || counter->node->IsBelow(over) ||
           !LiesOver(*over, *counter->node);
  };
  // searched from the end, where the uppermost counter is
  const auto found = std::ranges::find_if(all.rbegin(), all.rend(), isSeen);
  return found == all.rend() ? nullptr : *found;
}
