#pragma once
// Clubs.

struct IClubSystem {
  virtual void OpenClub() = 0;

 protected:
  ~IClubSystem() = default;
};

struct IClubModel {
  virtual void ForbidShow(bool forbid) = 0;

 protected:
  ~IClubModel() = default;
};

struct IClubNet {
  virtual void ReqGetClubInfo() = 0;

 protected:
  ~IClubNet() = default;
};
