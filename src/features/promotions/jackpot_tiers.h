#pragma once
// Jackpots for the day's purchases: the more he has bought, the larger.

#include "engine/element.h"

enum class CLevel;

namespace PlatEvent {
struct DJCfg;
struct DoubleJackPotCfg;
struct UserDJData;
}  // namespace PlatEvent

namespace JackpotTiers {

msg::Sub<PlatEvent::DJCfg> ConfigOf(CLevel kind);              // an empty one when there is none
msg::Sub<PlatEvent::UserDJData> StandingOf(CLevel kind);       // the same
std::string PriceOf(const PlatEvent::DoubleJackPotCfg& tier);  // "$5-$9.99"

}  // namespace JackpotTiers

// The table of them.
class JackpotTable : public Component {
 public:
  void Show(CLevel kind);

 private:
  static constexpr int kMost = 4;
  Elements<Node> row{*this, "row{}", kMost};
  Elements<Text> purchase{*this, "purchase{}", kMost}, win{*this, "win{}", kMost};
};
