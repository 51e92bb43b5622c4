#pragma once
// Lets the player buy a product, and lets features decide how their purchases are shown.

#include <functional>
#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct ProductInfo;
struct Rsp_NotifyPayResult;
}  // namespace PlatEvent

enum class ItemSceneID;

struct IPayments {
  using Product = msg::Sub<PlatEvent::ProductInfo>;
  virtual void BuyShopItem(const Product& product, const std::string& name, int zfSceneID) = 0;
  // Lets a feature show the purchases of its products itself. By default, a purchase opens the usual panel for rewards,
  // and then shows the key for the treasure week that each purchase brings. `result` always has a reward.
  using Show = std::function<void(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result)>;
  virtual void ShowPurchasesOf(ItemSceneID scene, Show show) = 0;
  // For products that are sold only once, such as a pass, or only during an event. If the player already has the
  // product, or the event is over, no payment opens. A message says why, and new data is requested for the page that
  // still offered it.
  struct OneTimeProduct {
    // ID of what the player gets, such as a pass. If several products sell the same pass at different prices, all have
    // the same ID. 0: can be bought again.
    int thing = 0;
    bool isHis = false, isOver = false;
  };
  using AskOnce = std::function<OneTimeProduct(const PlatEvent::ProductInfo& product)>;
  virtual void RegisterOneTimeProducts(ItemSceneID scene, AskOnce ask) = 0;
  virtual bool GetIsBuy() const = 0;  // true: the player has bought something since the last call of SetIsBuy
  virtual void SetIsBuy() = 0;

 protected:
  ~IPayments() = default;
};
