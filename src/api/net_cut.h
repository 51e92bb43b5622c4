#pragma once
// Connection monitoring.

struct INetCutSystem {
  virtual void ShowLoading() = 0;  // shows a loading sign while the game reconnects
  virtual void HideLoading() = 0;
  virtual bool HasDiskSpace()
      const = 0;  // false: no space on the disk, so that the built-in gateway can't save its data

 protected:
  ~INetCutSystem() = default;
};
