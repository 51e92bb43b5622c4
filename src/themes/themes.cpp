#include "themes/themes.h"

namespace Theme10000 {
void Add();
}
namespace Theme10001 {
void Add();
}

// One row each.
static constexpr void (*kThemes[])() = {
    Theme10000::Add,
    Theme10001::Add,
};

void AddThemes() {
  for (const auto add : kThemes) add();
}
