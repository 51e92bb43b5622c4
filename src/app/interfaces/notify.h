#pragma once
// Notices of rewards.

struct INotifySystem {
 protected:
  ~INotifySystem() = default;
};
