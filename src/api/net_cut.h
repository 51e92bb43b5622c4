#pragma once
// Watches the connection to the server, and shows a loading sign while it is broken.

struct INetCutSystem {
  virtual void ShowLoading() = 0;  // shows a loading sign while the game reconnects
  virtual void HideLoading() = 0;
  virtual bool HasDiskSpace()
      const = 0;  // false: the disk is full, so that the game's built-in server can't save its data

 protected:
  ~INetCutSystem() = default;
};
