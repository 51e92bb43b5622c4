#pragma once
// The capsule machine: after a purchase of coins, it may offer to multiply them, for another price. The server decides
// what is in the balls.

#include "api/shop.h"
#include "engine/element.h"
#include "features/shop/receipts.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserGachaInfo;
}

struct UIShopGashaponData : UIPanelData {
  ReceiptList pack;  // receipts of the pack shown with the machine; null: the pack's coins are in the balance already
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;  // the purchase of capsules; null: they are only offered
};
struct UIGashaponCheckData : UIPanelData {
  bool hasCoins = false;  // the pack's coins are in the balance already
  IShopSystem::Product productInfo;
};
struct UIGashaponEndData : UIPanelData {
  std::vector<std::int32_t> mults;  // multipliers of the balls, in tenths
  std::int64_t more = 0;            // additional coins, if the pack's own coins are in the balance already
};

struct CapsulesPaidEvent {};  // capsules have been bought; the open machine's data has them

namespace Capsules {

msg::Sub<PlatEvent::UserGachaInfo> Offer();  // empty if there is no offer
IShopSystem::Product Product();              // capsules for the last pack; null: none
bool Multiply(int pack);                     // true if capsules are offered for this pack
void Buy(const IShopSystem::Product& product);
std::string MostCoins(const IShopSystem::Product& product);
// The award after a turn of the machine, together with that of the `pack`. Null: the pack's award has been shown
// before.
msg::Sub<PlatEvent::RewardInfo> Award(const PlatEvent::Rsp_NotifyPayResult& turn,
                                      const msg::Sub<PlatEvent::RewardInfo>& pack);
std::string Paid();                // text: the pack is paid for, even if the player buys no capsules
std::string Times(double tenths);  // "1.5X"

}  // namespace Capsules

// A ball with its multiplier, on which its colour depends.
class CapsuleBall : public Component {
 public:
  void Show(int tenths);

 private:
  Element<Image> ball{*this, "ball"};
  Element<Text> mult{*this, "mult"};
};
