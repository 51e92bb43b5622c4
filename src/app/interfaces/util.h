#pragma once
// Helpers that views share.

class Node;

struct IUtilSystem {
  // From that object down, motions go by real time while a table-wide game has stopped the game's time.
  virtual void ChangeToUnscaled(Node& object) = 0;

 protected:
  ~IUtilSystem() = default;
};

struct IUtil {
 protected:
  ~IUtil() = default;
};
