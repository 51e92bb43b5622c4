#pragma once
// The value of products, and the player's props that expire, such as boosts and coupons.

#include <cstdint>
#include <map>
#include <vector>

#include "protocol/message.h"

namespace PlatEvent {
struct ExpireProp;
struct ProductInfo;
}  // namespace PlatEvent

struct IProductModel {
  virtual void SetProductInfos(std::vector<msg::Sub<PlatEvent::ProductInfo>> products) = 0;  // the shop's products

  // --- Coins of products, compared with the shop's base product ---
  virtual double GetGoldCostRate(const PlatEvent::ProductInfo& product) = 0;
  virtual double GetBaseGoldRate(std::int64_t coins, double price) = 0;
  virtual std::int64_t GetGoldBaseNum(const PlatEvent::ProductInfo& product) = 0;

  // --- The player's props that expire. First key: propID, second key: subPropID ---
  using PropMap = std::map<int, std::map<int, msg::Sub<PlatEvent::ExpireProp>>>;
  virtual const PropMap& PropExpireInfos() const = 0;
  // adds props that the player has just got
  virtual void AddPropExpireInfos(const std::vector<msg::Sub<PlatEvent::ExpireProp>>& props) = 0;
  virtual void RemovePropExpireInfo(int propID, int subPropID) = 0;

 protected:
  ~IProductModel() = default;
};
