#pragma once
// Settings that the server drives.

struct IQHModel {
 protected:
  ~IQHModel() = default;
};
