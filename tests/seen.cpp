#include "seen.h"

#include <regex>

#include "engine/ui.h"

namespace {

// Removes clocks from a text, and the cursor of an input field.
std::string WithoutClocks(const std::string& words) {
  static const std::regex kClock(R"(\d+(:\d\d)+|\d+[dhms]( \d+[hms])*\b|\|$)");
  return std::regex_replace(words, kClock, "");
}

std::string Percent(float share) { return std::to_string(std::lround(share * 100)) + "% "; }

std::string Shown(const Component& part) {
  if (!part.Enabled()) return "";
  if (const auto* const text = dynamic_cast<const Text*>(&part))
    return text->Alpha() > 0 ? "\"" + WithoutClocks(text->GetText()) + "\" " : "";
  if (const auto* const image = dynamic_cast<const Image*>(&part); image && image->Alpha() > 0)
    return (image->sprite ? image->sprite->name : "plain") + " " +
           (image->type == Image::Type::Filled ? Percent(image->fillAmount) : "");
  const auto* const control = dynamic_cast<const Control*>(&part);
  if (!control) return "";
  std::string state = control->Usable() ? "usable " : "off ";
  if (const auto* const toggle = dynamic_cast<const Toggle*>(control)) state += toggle->IsOn() ? "chosen " : "";
  if (const auto* const slider = dynamic_cast<const Slider*>(control)) state += Percent(slider->NormalizedValue());
  return state;
}

}  // namespace

std::string ShownBy(const Node& node) {
  std::string shown;
  for (const Component* const part : node.Components()) shown += Shown(*part);
  return shown;
}

// Returns false for hidden nodes, and for elements that change by themselves, such as growing jackpots.
bool CanBeSeen(const Node& node) {
  constexpr std::string_view kOfAMoment[] = {"UILobbyJackpot", "UILobbyNotice", "UIDoubleShow", "nBroadcast",
                                             "BonusBox",       "ReelsParent",   "awardbottom"};
  const auto* const group = node.Get<CanvasGroup>();
  return node.ActiveSelf() && (!group || group->alpha > 0) && node.scale.x != 0 && node.scale.y != 0 &&
         std::ranges::count(kOfAMoment, node.name) == 0;
}

static void Add(const Node& page, const Node& node, Seen& seen) {
  if (!CanBeSeen(node)) return;
  if (const std::string shown = ShownBy(node); !shown.empty()) seen[PlaceOn(page, node)] = shown;
  for (const Node* const child : node.Children()) Add(page, *child, seen);
}

// Returns true if the only difference between two texts is a number that has grown a little.
static bool HasGrownALittle(const std::string& before, const std::string& after) {
  static const std::regex kNumber(R"(\d[\d,]*)");
  const auto number = [](const std::string& words) {
    std::smatch found;
    std::string digits = std::regex_search(words, found, kNumber) ? found.str() : "0";
    std::erase(digits, ',');
    return std::stod(digits);
  };
  constexpr double kMore = 3, kPart = 0.001;
  return std::regex_replace(before, kNumber, "") == std::regex_replace(after, kNumber, "") &&
         number(after) >= number(before) && number(after) <= number(before) * (1 + kPart) + kMore;
}

std::string PlaceOn(const Node& page, const Node& node) {
  if (&node == &page) return page.name;
  int twins = 0;
  for (const Node* const other : node.Parent()->Children()) {
    if (other == &node) break;
    twins += other->ActiveSelf() && other->name == node.name;
  }
  return PlaceOn(page, *node.Parent()) + "/" + node.name + (twins > 0 ? "#" + std::to_string(twins) : "");
}

Seen Look(const Node& page) {
  Seen seen;
  Add(page, page, seen);
  return seen;
}

bool IsSamePage(const Seen& one, const Seen& other) {
  const auto name = [](const Seen& seen) {
    return seen.empty() ? "" : seen.begin()->first.substr(0, seen.begin()->first.find('/'));
  };
  return name(one) == name(other);
}

std::string Difference(const Seen& before, const Seen& after) {
  std::string difference;
  for (const auto& [place, shown] : before) {
    const auto found = after.find(place);
    if (shown == kRestless || (found != after.end() && (found->second == kRestless || found->second == shown)))
      continue;
    const bool isRanking = place.find("Rank") != std::string::npos;
    if (found == after.end())
      difference += place + ": no longer " + shown + "\n";
    else if (!isRanking || !HasGrownALittle(shown, found->second))
      difference += place + ": " + shown + "-> " + found->second + "\n";
  }
  for (const auto& [place, shown] : after)
    if (shown != kRestless && !before.contains(place)) difference += place + ": now " + shown + "\n";
  return difference;
}
