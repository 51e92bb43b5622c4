#pragma once
// A magnifying glass: shows everything below its node enlarged.

#include "engine/node.h"

class Magnifier : public Component {
 public:
  float times = 1;
};
