#pragma once
// The capsule machine: after a purchase of coins it may offer to multiply them. What is in the balls says the server.

#include "api/shop.h"
#include "engine/element.h"
#include "protocol/message.h"

struct UIShopGashaponData : UIPanelData {
  std::function<void()> callback;  // when it has shown all
  bool reLogin = false;            // an offer that he left open
  bool isBuy = false;              // it was bought while the panel was closed
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};
struct UIGashaponCheckData : UIPanelData {
  std::function<void()> callback;  // when he has said no
  IShopSystem::Product productInfo;
  std::int64_t coin = 0;  // that the machine multiplies
};
struct UIGashaponEndData : UIPanelData {
  std::function<void()> callback;   // when he has seen all
  std::vector<std::int32_t> mults;  // of the balls, in tenths
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};

namespace Capsules {

msg::Sub<PlatEvent::UserGachaInfo> Offer();  // an empty one when there is none
IShopSystem::Product Product();              // what it costs
void Buy(const IShopSystem::Product& product);
std::string MostCoins(const IShopSystem::Product& product, std::int64_t coins);
std::string Times(double tenths);  // "1.5X"

}  // namespace Capsules

// A ball, with what is in it. Better ones have other colours.
class CapsuleBall : public Component {
 public:
  void Show(int tenths);

 private:
  Element<Image> ball{*this, "ball"};
  Element<Text> mult{*this, "mult"};
};
