#pragma once
// Connection monitoring.

struct INetCutSystem {
  virtual void ShowLoading() = 0;  // while the game reconnects
  virtual void HideLoading() = 0;
  virtual bool HasDiskSpace()
      const = 0;  // the disk has space for saved data, which the built-in gateway needs to go on

 protected:
  ~INetCutSystem() = default;
};
