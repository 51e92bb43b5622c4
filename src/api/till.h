#pragma once
// Where he pays.

#include <functional>
#include <string>

#include "protocol/message.h"

namespace PlatEvent {
struct ProductInfo;
struct Rsp_NotifyPayResult;
}  // namespace PlatEvent

enum class ItemSceneID;

struct ITill {
  using Product = msg::Sub<PlatEvent::ProductInfo>;
  virtual void BuyShopItem(const Product& product, const std::string& name, int zfSceneID) = 0;
  // A feature shows its own purchases, in place of an award and a key for the treasure hunt. Each has a reward.
  using Show = std::function<void(const msg::Sub<PlatEvent::Rsp_NotifyPayResult>& result)>;
  virtual void ShowPurchasesOf(ItemSceneID scene, Show show) = 0;
  // What a feature sells only once, such as a pass, or only until its event ends. When he has it, or has paid for it,
  // or it is over, no payment opens: he reads why, and the server is asked how all stands, for the page that still
  // offered it.
  struct Once {
    int thing = 0;  // the same for all products that hold it, at whatever price; 0: he can buy this one again
    bool isHis = false, isOver = false;
  };
  using AskOnce = std::function<Once(const PlatEvent::ProductInfo& product)>;
  virtual void SellsOnce(ItemSceneID scene, AskOnce ask) = 0;
  virtual bool GetIsBuy() const = 0;  // something was bought since SetIsBuy took note of it
  virtual void SetIsBuy() = 0;

 protected:
  ~ITill() = default;
};
