#include "features/lobby/profile/choice_tips.h"

#include "api/goods_ids.h"
#include "protocol/PlatData/props.msg.h"

using PlatEvent::ExpireProp;

namespace {

constexpr auto kWelcome = "Welcome to Velmora!", kLimited = ", limited time: ";

bool Lasts(const ExpireProp* prop, std::int64_t now) {
  return prop && prop->expireTime != -1 && prop->expireTime > now;
}
std::string Or(const std::string& text, const char* otherwise) { return text.empty() ? otherwise : text; }

// The text for an item that expires: `before` and the time left. If the player doesn't own the item, or it has expired,
// `text` is shown instead.
ChoiceTip Countdown(const ExpireProp* prop, std::string before, std::string text) {
  if (!prop) return {.text = std::move(text)};
  return {.text = std::move(text), .before = std::move(before), .until = *prop->expireTime};
}

}  // namespace

ChoiceTip PictureTip(const LocalItemsCfg& item, const ExpireProp* prop, std::int64_t now) {
  constexpr int kFirstSpecial = 41000, kHalloween = 41017;
  if (item.goodsID < kFirstSpecial || Lasts(prop, now)) return {.text = "choose one of these photos"};
  if (item.goodsID == kHalloween) return {.text = "Unlocked during the 2025 limited-time Halloween event"};
  return {.text = Or(item.desc, "Unlock in the current Path of Legends")};
}

ChoiceTip FrameTip(const LocalItemsCfg& item, const ExpireProp* prop, std::int64_t now) {
  const int id = item.goodsID;
  if (id >= 40004 && id <= 40007) return Countdown(prop, item.desc + ": ", item.desc + ": 7 Days");
  if (id >= 40009 && id <= 40012) {
    const int rank = id == 40009 ? 3 : id == 40010 ? 2 : 1;
    const std::string reward = "Quest Rank NO." + std::to_string(rank) + kLimited;
    return Countdown(prop, reward, reward + "14 Days");
  }
  return Countdown(Lasts(prop, now) ? prop : nullptr, item.desc + kLimited, Or(item.desc, kWelcome));
}

ChoiceTip ThemeTip(const LocalItemsCfg& item, const ExpireProp* prop, std::int64_t now) {
  const bool isTrial = item.goodsID == Define::C_Common::GoodsID::HalloweenTheme;
  return Countdown(Lasts(prop, now) ? prop : nullptr, isTrial ? "Limited-time trial: " : item.desc + kLimited,
                   Or(item.desc, kWelcome));
}
