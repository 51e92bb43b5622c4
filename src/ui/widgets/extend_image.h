#pragma once

#include "engine/ui/sliced_fill.h"

namespace ExtendUI {

class ExtendImage : public SlicedFillImage {};

}  // namespace ExtendUI
