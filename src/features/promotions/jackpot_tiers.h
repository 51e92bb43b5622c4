#pragma once
// Jackpots for purchases. The more a player pays on one day, the larger the jackpot.

#include "engine/element.h"

enum class CLevel;

namespace PlatEvent {
struct DJCfg;
struct DoubleJackPotCfg;
struct UserDJData;
}  // namespace PlatEvent

namespace JackpotTiers {

msg::Sub<PlatEvent::DJCfg> ConfigOf(CLevel kind);              // null if there is none
msg::Sub<PlatEvent::UserDJData> PlayerDataOf(CLevel kind);     // null if there is none
std::string PriceOf(const PlatEvent::DoubleJackPotCfg& tier);  // such as "$5-$9.99"

}  // namespace JackpotTiers

// The table of jackpots: how much the player has to pay on one day, and the jackpot that this wins.
class JackpotTable : public Component {
 public:
  void Show(CLevel kind);

 private:
  static constexpr int kTiers = 4;
  Elements<Node> row{*this, "row{}", kTiers};
  Elements<Text> purchase{*this, "purchase{}", kTiers}, win{*this, "win{}", kTiers};
};
