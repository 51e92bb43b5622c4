#pragma once
// Daily sign-in.

struct ISignedSystem {
 protected:
  ~ISignedSystem() = default;
};
