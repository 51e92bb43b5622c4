#pragma once
// Red dots.

struct IRedPointSystem {
 protected:
  ~IRedPointSystem() = default;
};

struct IRedPointModel {
 protected:
  ~IRedPointModel() = default;
};
