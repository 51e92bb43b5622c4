#pragma once
// Features inside machines.

struct ITreasureSystem {
 protected:
  ~ITreasureSystem() = default;
};

struct IWorldHuntSystem {
  virtual void OpenHuntTheme(int playID) = 0;

 protected:
  ~IWorldHuntSystem() = default;
};

struct IThreeDExtraBetSystem {
 protected:
  ~IThreeDExtraBetSystem() = default;
};

struct IThemeToolSystem {
 protected:
  ~IThemeToolSystem() = default;
};

struct IWishGemSystem {
 protected:
  ~IWishGemSystem() = default;
};

struct ITreasureModel {
 protected:
  ~ITreasureModel() = default;
};

struct IWorldHuntModel {
  virtual bool HasAward() const = 0;  // one of the hunt waits in its machine
  virtual void InWorldHunt(bool isIn) = 0;

 protected:
  ~IWorldHuntModel() = default;
};

struct IThreeDExtraBetModel {
 protected:
  ~IThreeDExtraBetModel() = default;
};

struct IWishGemModel {
  virtual int& GetAwardBoxLv() = 0;  // the level of the win box that is being opened

 protected:
  ~IWishGemModel() = default;
};
