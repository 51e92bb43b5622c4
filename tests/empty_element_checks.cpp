#include "empty_element_checks.h"

#include <gtest/gtest.h>

#include "engine/input.h"
#include "engine/time.h"
#include "engine/ui.h"
#include "engine/ui/canvas.h"
#include "ui/panels/open_panels.h"
#include "ui/widgets/button_feedback.h"

// Elements that aren't checked, because they are filled only sometimes.
constexpr std::string_view kMayBeEmpty[] = {"UIAwardItem/lDesc",
                                            "UIBottomNormalNode/ButtonSpin",
                                            "UIAwardTopDefault/mult",
                                            "UIBonusWheel/award_",
                                            "UIBottomNormalNode/TextTotalBet",
                                            "UIBottomNormalNode/TextTotalWin",
                                            "UIBuildDreamExhibitionDetail/Title",
                                            "UIBuildDreamMain/Text",
                                            "UIChallengeTreasure/Multi",
                                            "UIChallengeTreasureAw_Merge/Words",
                                            "UIChallengeTreasureColKey_Merge/coinText",
                                            "UIClubPassLevel/x",
                                            "UIClubRankEnd/place",
                                            "UICouponDialog/lAdd",
                                            "UIDailyMission/Value",
                                            "UIDoubleShow/timeGroupA",
                                            "UIDoubleShow/timeGroupB",
                                            "UIEmail/collectAllGrey",
                                            "UIEmail/collectAllSocialGrey",
                                            "UIEmail/deleteAllReadGrey",
                                            "UIFBInviteAward/Words",
                                            "UIHalloweenMarble/lBar",
                                            "UILineAnim/TextFreeTimes",
                                            "UILineAnim/TextGold",
                                            "UILineAnim/Words",
                                            "UILobbyJackpot/jpText",
                                            "UILoungeFull/lLeftTime",
                                            "UIMonthCard/Info",
                                            "UINewVipInfo/Mult",
                                            "UIPyramidMain/How_lPoint",
                                            "UIQuestWheel/needCollectTv",
                                            "UISawPuzzle/rewardText",
                                            "UISigned_New/Info",
                                            "UISigned_Normal/lTips",
                                            "UIStampTip/Reached",
                                            "UIThemeAutoSpinStop/lLeftTime",
                                            "UIThemePyramid/BtnEntry",
                                            "UIThemePyramid/StarValue",
                                            "UIThemePyramid/lMul",
                                            "UIThemeRank/BtnOpen",
                                            "UIThemeRank/lLeftTime",
                                            "UIThemeRank/lScore",
                                            "UIThemeTool/TimeTxt",
                                            "UIThemeTool/lTime",
                                            "UIThemeUser/BtnChat",
                                            "UIVersionTip/lTip",
                                            "UIWaterPipeMain/lNews",
                                            "UIWeeklyMission/Goal",
                                            "UIWeeklyMission/ProgressTxt",
                                            "UIWeeklyMission/Value",
                                            "UIWorldHuntLuckyTip/Text"};

// Returns the node's name and that of its panel, without digits: "UIAwardItem/lDesc".
static std::string NameOf(const Node& node) {
  const Node* part = &node;
  while (part->Parent() && !part->name.starts_with("UI")) part = part->Parent();
  std::string name = part == &node ? node.name : part->name + "/" + node.name;
  std::erase_if(name, [](char c) { return c >= '0' && c <= '9'; });
  return name;
}

static bool IsSeen(const Graphic& graphic) {
  constexpr float kMinAlpha = 0.1F;
  return graphic.node->Active() && graphic.Enabled() && graphic.color.a > kMinAlpha &&
         GroupsOver(*graphic.node).alpha > kMinAlpha;
}

static bool IsBare(const Text& text) { return text.GetText().empty() && !text.node->GetAbove<InputField>(); }
static bool IsBare(const Image& image) {
  constexpr std::string_view kPlain[] = {"Line", "Plus", "Minus", "Flash", "GuideSystem", "ReelsParent", "FreeLine"};
  constexpr float kWhite = 0.95F;
  const auto isItsName = [&](std::string_view name) { return image.node->name.starts_with(name); };
  return !image.sprite && std::ranges::none_of(kPlain, isItsName) && image.color.r > kWhite && image.color.g > kWhite &&
         image.color.b > kWhite;
}
// Returns true for a button that does nothing when it is pressed.
static bool IsDead(const Button& button) {
  if (!button.node->Active() || !button.Usable() || !button.onClick.Empty()) return false;
  if (button.node->Get<UIButtonLongPress>() || button.node->name == "GuideSystem") return false;
  const Node* const hit = Input::At(Input::WorldToScreen(button.node->WorldRect().Center()));
  return hit && (hit == button.node || hit->IsBelow(button.node));
}

// Returns true for a clock that hasn't changed for three seconds. A clock is a text such as "1:30:00" or "05:12".
bool EmptyElementChecks::StandsStill(const Text& text) {
  constexpr double kMaxStandstill = 3;
  auto& [words, since] = clocks_[&text];
  if (words != text.GetText()) words = text.GetText(), since = Time::RealNow();
  const bool isClock =
      words.size() > 4 && words[words.size() - 3] == ':' && words.find_first_not_of("0123456789:") == words.npos;
  return isClock && Time::RealNow() - since > kMaxStandstill;
}

void EmptyElementChecks::Look() {
  constexpr int kLasts = 4;
  std::map<std::string, int> now;
  std::map<const Text*, Clock> clocks;
  const auto add = [&](const Component& part, std::string_view what) {
    const std::string name = NameOf(*part.node);
    // Skips the elements of a single machine. Whether these are empty depends on the reels.
    if (name.find("_/") != name.npos || std::ranges::count(kMayBeEmpty, name) > 0) return;
    now[name + " " + std::string(what)] = 1;
  };
  for (const UIPanel* const panel : UIKit::Table()) {
    if (!panel->node->Active() || panel->Leaving()) continue;
    for (const Text* const text : panel->node->GetAllBelow<Text>()) {
      if (!IsSeen(*text)) continue;
      if (IsBare(*text)) add(*text, "has no words");
      if (StandsStill(*text)) add(*text, "stands still");
      clocks[text] = clocks_[text];
    }
    for (const Image* const image : panel->node->GetAllBelow<Image>())
      if (IsSeen(*image) && IsBare(*image)) add(*image, "has no picture");
    for (const Button* const button : panel->node->GetAllBelow<Button>())
      if (IsDead(*button)) add(*button, "does nothing");
  }
  clocks_ = std::move(clocks);
  for (auto& [what, looks] : now)
    if ((looks += looks_[what]) == kLasts) ADD_FAILURE() << what;
  looks_ = std::move(now);
}
