#pragma once
// A magnifying glass: shows an enlarged picture of everything that is drawn below its node.

#include "engine/node.h"

class Magnifier : public Component {
 public:
  float times = 1;
};
