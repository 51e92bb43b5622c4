#pragma once
// A magnifying glass as large as its node: all that lies below it is seen larger there.

#include "engine/node.h"

class Magnifier : public Component {
 public:
  float times = 1;
};
