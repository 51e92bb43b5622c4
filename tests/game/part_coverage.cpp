#include "part_coverage.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "machine_panels.h"
#include "slot/board/slot_game.h"

// Returns "Row{}" for "Row3", and for copies of it.
static std::string KindOf(const std::string& name) {
  std::string kind;
  for (const char sign : name.substr(0, name.find("(Clone)")))
    if (!std::isdigit(static_cast<unsigned char>(sign)))
      kind += sign;
    else if (!kind.ends_with('}'))
      kind += "{}";
  return kind;
}

void PartCoverage::Read(const Node& node, Where where, bool isSeen) {
  constexpr float kMinAlpha = 0.1F, kMinScale = 0.05F;
  if (node.Get<SlotGame>()) where = Where::Reels;
  const auto* const group = node.Get<CanvasGroup>();
  isSeen = isSeen && node.ActiveSelf() && (!group || group->alpha > kMinAlpha) &&
           std::abs(node.scale.x * node.scale.y) > kMinScale * kMinScale;
  const auto* const graphic = node.Get<Graphic>();
  const auto* const text = dynamic_cast<const Text*>(graphic);
  if (graphic && graphic->Enabled()) {
    const std::string kind = KindOf(node.name);
    const bool isClear = isSeen && graphic->Alpha() > kMinAlpha && (!text || !text->GetText().empty());
    if (where == Where::MainScreen) all_.insert(kind);
    if (isClear && where != Where::Reels) seen_.insert(kind);
  }
  for (const Node* const child : node.Children()) Read(*child, where, isSeen);
}

void PartCoverage::Look() {
  constexpr int kInterval = 10;
  if (++frames_ % kInterval != 0) return;
  for (const Node* const layer : UIKit::Root().node->Children())
    for (const Node* const panel : layer->Children())
      if (IsOfMachine(*panel, ending_))
        Read(*panel, panel->name.starts_with("UITheme") ? Where::MainScreen : Where::Elsewhere, true);
      else if (panel->name.ends_with("(Clone)"))
        Read(*panel, Where::Elsewhere, true);
}

// Returns true for buttons, locks and tips, which may stay hidden at some bets.
static bool IsSometimesHidden(const std::string& kind) {
  constexpr std::string_view kParts[] = {"ock", "utton", "Btn", "btn", "Tip", "tip", "Hint", "ingPai", "Notice"};
  return std::ranges::any_of(kParts, [&](std::string_view part) { return kind.find(part) != kind.npos; });
}

std::string PartCoverage::Unseen() const {
  // Parts that these turns don't show, because they need large wins or other players, or are never visible.
  constexpr std::string_view kNotInTheseTurns[] = {
      "Face",         "Shade",      "SuperWords",   "Told",         "Tile{}",     "presonClick",   "Back",
      "spCamera",     "opening",    "OpeningGreen", "OpeningName",  "OpeningRed", "OpeningPurple", "bigPrize",
      "OthersPlay",   "preview",    "PreviewHost",  "Credit{}",     "BankGrey",   "Raise",         "LastCell",
      "collectFull",  "FruitStart", "FreeMore",     "TextFreeMore", "Parrot",     "BigHost",       "MatchKey{}",
      "MatchShade{}", "Words",      "Tier"};
  std::string unseen;
  for (const std::string& kind : all_)
    if (!seen_.contains(kind) && !IsSometimesHidden(kind) && std::ranges::count(kNotInTheseTurns, kind) == 0)
      unseen += "the player has never seen " + kind + "\n";
  return unseen;
}
