#pragma once
// The capsule machine. After buying a pack of coins, the player can pay for capsules that multiply these coins.

#include "api/shop.h"
#include "engine/element.h"
#include "features/shop/receipts.h"
#include "protocol/message.h"

namespace PlatEvent {
struct RewardInfo;
struct UserGachaInfo;
}  // namespace PlatEvent

struct UIShopGashaponData : UIPanelData {
  // Receipts of the pack whose coins the capsules multiply, or null if the player has collected these coins already.
  ReceiptList pack;
  msg::Sub<PlatEvent::Rsp_NotifyPayResult> msg;  // the paid purchase of capsules; null: not bought yet
};
struct UIGashaponCheckData : UIPanelData {
  bool hasCoins = false;  // true: the pack's coins are in the balance already
  IShopSystem::Product productInfo;
};
struct UIGashaponEndData : UIPanelData {
  std::vector<std::int32_t> mults;  // multipliers of the drawn capsules, in tenths: 15 means 1.5x
  // Coins that the capsules add, if the player has collected the pack's coins before; else 0.
  std::int64_t more = 0;
};

// Sent when capsules have been paid for. The capsule machine (UIShopGashapon) finds the purchase in its panel data.
struct CapsulesPaidEvent {};

// Capsules contain multipliers. The player buys them to multiply the coins of the last pack bought.
namespace Capsules {

msg::Sub<PlatEvent::UserGachaInfo> Offer();  // the capsules on offer; an empty message if there are none
IShopSystem::Product Product();              // the capsules for the last pack bought, or null if there are none
bool Multiply(int pack);                     // true if the player can buy capsules that multiply this pack
void Buy(const IShopSystem::Product& product);
std::string MostCoins(const IShopSystem::Product& product);
// Returns the award to show after a draw: the goods of the capsules and of `pack`. `pack` is null if its award was
// shown before.
msg::Sub<PlatEvent::RewardInfo> Award(const PlatEvent::Rsp_NotifyPayResult& turn,
                                      const msg::Sub<PlatEvent::RewardInfo>& pack);
std::string Paid();                                 // returns "Paid: 5,000K are yours", with the coins of the pack
std::string Times(double tenths, char sign = 'X');  // returns "1.5X" for 15

}  // namespace Capsules

// A capsule, shown as a ball with its multiplier. The colour depends on the multiplier.
class CapsuleBall : public Component {
 public:
  void Show(int tenths, char sign);  // `sign`: x or X, written behind the multiplier

 private:
  Element<Image> ball{*this, "ball"};
  Element<Text> mult{*this, "mult"};
};
