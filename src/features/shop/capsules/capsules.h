#pragma once
// The capsule machine: after a purchase of coins it may offer to multiply them. What is in the balls says the server.

#include "api/shop.h"
#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserGachaInfo;
}

struct UIShopGashaponData : UIPanelData {
  std::function<void()> callback;  // when it has shown all
  bool reLogin = false;            // an offer that he left open: his balance holds the coins of his pack by now
  bool isBuy = false;              // it was bought while the panel was closed
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};
struct UIGashaponCheckData : UIPanelData {
  std::function<void()> callback;  // when he has said no
  IShopSystem::Product productInfo;
};
struct UIGashaponEndData : UIPanelData {
  std::function<void()> callback;   // when he has seen all
  std::vector<std::int32_t> mults;  // of the balls, in tenths
  bool hasPack = false;             // the coins of his pack are his already: only what is added to them comes
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};

namespace Capsules {

msg::Sub<PlatEvent::UserGachaInfo> Offer();  // an empty one when there is none
IShopSystem::Product Product();              // what it costs
void Buy(const IShopSystem::Product& product);
std::string CoinsTimes(std::int64_t tenths);  // what they make of his pack
std::string MostCoins(const IShopSystem::Product& product);
std::string Paid();                // that his pack is his, whatever he says to the capsules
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
