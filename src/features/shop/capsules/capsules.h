#pragma once
// The capsule machine: after a purchase of coins it may offer to multiply them. What is in the balls says the server.

#include "api/shop.h"
#include "engine/element.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserGachaInfo;
}

struct UIShopGashaponData : UIPanelData {
  bool reLogin = false;  // an offer that he left open: his balance holds the coins of his pack by now
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;  // what he has bought; none: it is offered
};
struct UIGashaponCheckData : UIPanelData {
  bool reLogin = false;
  IShopSystem::Product productInfo;
};
struct UIGashaponEndData : UIPanelData {
  std::vector<std::int32_t> mults;  // of the balls, in tenths
  bool hasPack = false;             // the coins of his pack are his already: only what is added to them comes
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};

// He has bought what the open machine offers.
struct CapsulesPaidEvent {
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;
};

namespace Capsules {

msg::Sub<PlatEvent::UserGachaInfo> Offer();  // an empty one when there is none
IShopSystem::Product Product();              // what it costs
bool Multiply(int pack);                     // that one, and no other that he is shown now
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
