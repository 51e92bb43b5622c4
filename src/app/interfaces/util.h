#pragma once
// Helpers that views share.

struct IUtilSystem {
 protected:
  ~IUtilSystem() = default;
};

struct IUtil {
 protected:
  ~IUtil() = default;
};
