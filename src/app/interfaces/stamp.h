#pragma once
// Stamp albums.

struct IStampSystem {
 protected:
  ~IStampSystem() = default;
};

struct IStampModel {
 protected:
  ~IStampModel() = default;
};
