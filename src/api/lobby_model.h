#pragma once
// What the lobby remembers: its scroll position, the visible machines, and the growth fund's state.

#include <map>
#include <vector>

struct ShopProduct;  // api/config_texts/shop.h

struct ILobbyModel {
  int BackToLobbyTimes = 0;  // how often the player has returned from a machine to the lobby
  int ScreenVisibleFirstId = 0, ScreenVisibleLastId = 0;  // IDs of the first and of the last machine that are visible
  float LobbyContentY = 0;                                // scroll position of the list of machines
  int MaxBetCount = 35;
  std::vector<int> HallPlayList;  // the machines that the lobby shows

  virtual const std::map<int, ShopProduct>& GetShopConfig() const = 0;
  virtual const std::map<int, ShopProduct>& GetISShopConfig() const = 0;

  // machines on the screen, which show the jackpot in turn
  virtual const std::vector<int>& VisibleOnScreenId() const = 0;
  virtual void VisibleOnScreenId(std::vector<int> playIDs) = 0;
  // Returns the machine that shows the jackpot next, as an index in VisibleOnScreenId.
  virtual int LastVisibleOnScreenId() const = 0;
  virtual void LastVisibleOnScreenId(int index) = 0;

  virtual bool IsShowGrowthFund() const = 0;
  virtual void IsShowGrowthFund(bool show) = 0;  // sends ShowGrowthFundChangeEvent if this changes
  virtual bool IsTrigGrowthFund() const = 0;     // true: a pop-up has already offered the growth fund
  virtual void IsTrigGrowthFund(bool isOffered) = 0;

 protected:
  ~ILobbyModel() = default;
};
