#pragma once
// What pops up when.

struct IPopUISystem {
 protected:
  ~IPopUISystem() = default;
};
