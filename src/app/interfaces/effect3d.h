#pragma once
// Effects over the whole screen.

struct IEffect3DSystem {
  virtual void UnLoadEffect() = 0;
  virtual void SetVisible(bool visible) = 0;

 protected:
  ~IEffect3DSystem() = default;
};
