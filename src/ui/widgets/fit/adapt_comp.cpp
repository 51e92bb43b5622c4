#include "ui/widgets/fit/adapt_comp.h"

#include "engine/twin.h"

namespace {

struct List {
  AdaptLists::Nodes AdaptLists::* nodes;
  FitType fitType;
};
constexpr List kLists[] = {
    {&AdaptLists::nodeAdaptLeft, FitType::Left},     {&AdaptLists::nodeAdaptRight, FitType::Right},
    {&AdaptLists::nodeAdaptTop, FitType::Top},       {&AdaptLists::nodeAdaptBottom, FitType::Bottom},
    {&AdaptLists::nodeAdaptWidth, FitType::Width},   {&AdaptLists::nodeAdaptAutoScale, FitType::AutoScale},
    {&AdaptLists::nodeAdaptHeight, FitType::Height},
};

}  // namespace

void AdaptLists::InitAdapt() {
  if (!_bOpenAdapt) return;
  for (const List& list : kLists)
    for (const Ref<Node>& listed : this->*list.nodes) {
      if (!listed) continue;
      const AdaptScale* const scale = ScaleOf(*listed);
      Registry().Register(listed.Get(), list.fitType, scale ? scale->offScale : Vec2{1, 1},
                          scale ? scale->offSetVec : Vec3());
    }
}

void AdaptLists::CopyFrom(const Component& other) {
  const auto& from = static_cast<const AdaptLists&>(other);
  _bOpenAdapt = from._bOpenAdapt;
  for (const List& list : kLists)
    for (const Ref<Node>& listed : from.*list.nodes) (this->*list.nodes).push_back(TwinOf(listed, from, *this));
}

void AdaptScale::CopyFrom(const Component& other) {
  const auto& from = static_cast<const AdaptScale&>(other);
  offScale = from.offScale, offSetVec = from.offSetVec;
}
