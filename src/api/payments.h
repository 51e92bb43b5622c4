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
  // A feature's own way to show what a purchase has brought, in place of the usual reward panel.
  using Show = std::function<void(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result)>;
  virtual void ShowPurchasesOf(ItemSceneID scene, Show show) = 0;
  // A product that can be bought only once, or only during an event.
  // - `isHis`: the player has the product already
  // - `isOver`: the event is over
  struct OneTimeProduct {
    // ID of the thing that is sold only once, such as a pass. If 0, the product can be bought again until the event is
    // over.
    int thing = 0;
    bool isHis = false, isOver = false;
  };
  using OneTimeRule = std::function<OneTimeProduct(const PlatEvent::ProductInfo& product)>;
  virtual void RegisterOneTimeProducts(ItemSceneID scene, OneTimeRule ask) = 0;
  virtual bool GetIsBuy() const = 0;  // true: the player has bought something since the last call of SetIsBuy
  virtual void SetIsBuy() = 0;

 protected:
  ~IPayments() = default;
};
