#pragma once
// Effects over the whole screen.

struct IEffect3DSystem {
 protected:
  ~IEffect3DSystem() = default;
};
