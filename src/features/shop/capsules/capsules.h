#pragma once
// The capsule machine. A player who has bought a pack of coins may pay again to multiply these coins. The multipliers
// are in balls, and the server chooses them.

#include "api/shop.h"
#include "engine/element.h"
#include "features/shop/receipts.h"
#include "protocol/message.h"

namespace PlatEvent {
struct UserGachaInfo;
}

struct UIShopGashaponData : UIPanelData {
  // Receipts of the pack for which capsules are offered; null: the pack's award was collected earlier.
  ReceiptList pack;
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;  // the paid purchase of capsules; null: not bought yet
};
struct UIGashaponCheckData : UIPanelData {
  bool hasCoins = false;  // true: the pack's coins are in the balance already
  IShopSystem::Product productInfo;
};
struct UIGashaponEndData : UIPanelData {
  std::vector<std::int32_t> mults;  // multipliers of the balls, in tenths
  std::int64_t more = 0;            // additional coins to show; 0: the pack's coins are shown, too
};

// Sent when capsules have been paid for. The open machine finds the purchase in its panel data.
struct CapsulesPaidEvent {};

namespace Capsules {

msg::Sub<PlatEvent::UserGachaInfo> Offer();  // the server's offer of capsules; without one, an empty message
IShopSystem::Product Product();              // the capsules for the last pack bought; null: none
bool Multiply(int pack);                     // true if capsules are offered for this pack
void Buy(const IShopSystem::Product& product);
std::string MostCoins(const IShopSystem::Product& product);
// Returns the award to show after a draw: the capsules' goods and the goods of `pack`. Null: the pack's award was shown
// before.
msg::Sub<PlatEvent::RewardInfo> Award(const PlatEvent::Rsp_NotifyPayResult& turn,
                                      const msg::Sub<PlatEvent::RewardInfo>& pack);
std::string Paid();                // "Paid: 5,000K are yours": tells that the player gets the pack's coins in any case
std::string Times(double tenths);  // "1.5X"

}  // namespace Capsules

// A ball with its multiplier. A higher multiplier has another colour.
class CapsuleBall : public Component {
 public:
  void Show(int tenths);

 private:
  Element<Image> ball{*this, "ball"};
  Element<Text> mult{*this, "mult"};
};
