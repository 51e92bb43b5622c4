#pragma once
// What the lobby remembers.

#include <map>
#include <vector>

struct ShopProduct;  // api/config_texts/shop.h

struct ILobbyModel {
  int BackToLobbyTimes = 0;                               // how often he came back from a machine
  int ScreenVisibleFirstId = 0, ScreenVisibleLastId = 0;  // the machines that were seen last
  float LobbyContentY = 0;                                // where the list of machines stood
  int MaxBetCount = 35;
  std::vector<int> HallPlayList;  // the machines that have a tile

  virtual const std::map<int, ShopProduct>& GetShopConfig() const = 0;
  virtual const std::map<int, ShopProduct>& GetISShopConfig() const = 0;

  virtual const std::vector<int>& VisibleOnScreenId() const = 0;  // they take turns in showing the jackpot
  virtual void VisibleOnScreenId(std::vector<int> playIDs) = 0;
  virtual int LastVisibleOnScreenId() const = 0;  // whose turn is next
  virtual void LastVisibleOnScreenId(int index) = 0;

  virtual bool IsShowGrowthFund() const = 0;
  virtual void IsShowGrowthFund(bool show) = 0;  // ShowGrowthFundChangeEvent
  virtual bool& IsTrigGrowthFund() = 0;          // the growth fund was offered by a pop-up

 protected:
  ~ILobbyModel() = default;
};
