#pragma once
// The watch over the connection.

struct INetCutSystem {
  virtual void ShowLoading() = 0;  // while the game reconnects
  virtual void HideLoading() = 0;

 protected:
  ~INetCutSystem() = default;
};
