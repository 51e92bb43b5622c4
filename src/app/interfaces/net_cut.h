#pragma once
// The watch over the connection.

struct INetCutSystem {
 protected:
  ~INetCutSystem() = default;
};
