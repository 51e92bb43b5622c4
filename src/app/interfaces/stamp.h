#pragma once
// Stamp albums.

struct IStampSystem {
  virtual bool CheckIsNewStamp() const = 0;  // one waits to be shown

 protected:
  ~IStampSystem() = default;
};

struct IStampModel {
 protected:
  ~IStampModel() = default;
};
