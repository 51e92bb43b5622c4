#include "ui/widgets/auto_grid_size.h"

#include "engine/twin.h"

void AutoGridSize::CalculateGridSize() {
  if (!grid) grid = node->GetOrAdd<GridLayout>();
  if (!parentRT) parentRT = node;
  const std::size_t children = node->Children().size();
  const float rate = children == 0 ? 1 : children <= rates.size() ? rates[children - 1] : 1 / float(children);
  const float side = (parentRT->Size().x - grid->margins.left - grid->margins.right) * rate;
  grid->cell = {side, side};
  if (const auto call = afterCalcCallback) call();
}

void AutoGridSize::CopyFrom(const Component& other) {
  const auto& from = static_cast<const AutoGridSize&>(other);
  grid = TwinOf(from.grid, from, *this), parentRT = TwinOf(from.parentRT, from, *this), rates = from.rates;
}
