#pragma once
// Logging in and out.

struct ILoginSystem {
 protected:
  ~ILoginSystem() = default;
};
