#pragma once
// The watch over the connection.

struct INetCutSystem {
  virtual void ShowLoading() = 0;  // while the game reconnects
  virtual void HideLoading() = 0;
  virtual bool HasRoom() const = 0;  // what the game keeps can be written; without that no gateway inside plays on

 protected:
  ~INetCutSystem() = default;
};
