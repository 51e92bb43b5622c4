#pragma once
// Music and effects.

struct ISoundSystem {
 protected:
  ~ISoundSystem() = default;
};
