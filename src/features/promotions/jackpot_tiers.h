#pragma once
// Jackpots for the day's purchases. They grow with the amount paid.

#include "engine/element.h"

enum class CLevel;

namespace PlatEvent {
struct DJCfg;
struct DoubleJackPotCfg;
struct UserDJData;
}  // namespace PlatEvent

namespace JackpotTiers {

msg::Sub<PlatEvent::DJCfg> ConfigOf(CLevel kind);              // empty if there is none
msg::Sub<PlatEvent::UserDJData> StandingOf(CLevel kind);       // empty if there is none
std::string PriceOf(const PlatEvent::DoubleJackPotCfg& tier);  // "$5-$9.99"

}  // namespace JackpotTiers

// Shows the jackpots in a table.
class JackpotTable : public Component {
 public:
  void Show(CLevel kind);

 private:
  static constexpr int kMost = 4;
  Elements<Node> row{*this, "row{}", kMost};
  Elements<Text> purchase{*this, "purchase{}", kMost}, win{*this, "win{}", kMost};
};
