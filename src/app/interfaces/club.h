#pragma once
// Clubs.

struct IClubSystem {
 protected:
  ~IClubSystem() = default;
};

struct IClubModel {
 protected:
  ~IClubModel() = default;
};

struct IClubNet {
 protected:
  ~IClubNet() = default;
};
