#pragma once
// The capsule machine: after a purchase of coins it may offer to multiply them. What is in the balls says the server.

#include "api/shop.h"
#include "engine/element.h"
#include "features/shop/receipts.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserGachaInfo;
}

struct UIShopGashaponData : UIPanelData {
  ReceiptList pack;                              // that he is shown with it; none: its coins are in his balance by now
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;  // what he has bought; none: it is offered
};
struct UIGashaponCheckData : UIPanelData {
  bool hasCoins = false;  // those of his pack are in his balance by now
  IShopSystem::Product productInfo;
};
struct UIGashaponEndData : UIPanelData {
  std::vector<std::int32_t> mults;  // of the balls, in tenths
  std::int64_t more = 0;            // coins that he gets, when those of his pack are his already
};

struct CapsulesPaidEvent {};  // the data of the open machine has them

namespace Capsules {

msg::Sub<PlatEvent::UserGachaInfo> Offer();  // an empty one when there is none
IShopSystem::Product Product();              // what it costs
bool Multiply(int pack);                     // that one, and no other that he is shown now
void Buy(const IShopSystem::Product& product);
std::string MostCoins(const IShopSystem::Product& product);
// What he is shown after a turn, and with it his pack, unless he has seen that before.
msg::Sub<PlatEvent::RewardInfo> Award(const PlatEvent::Rsp_NotifyPayResult& turn,
                                      const msg::Sub<PlatEvent::RewardInfo>& pack);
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
