// The texts of missions. Each kind of mission has a template, into which the numbers are filled.

#include "api/challenge.h"
#include "base/texts.h"
#include "features/missions/mission_system.h"
#include "protocol/PlatData/missions.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"

using namespace PlatEvent;
using msg::Sub;

namespace {

enum Event { kCountedWins = 6, kWinsToGo = 7, kFeatures = 9, kFeatureWins = 11, kChallengeItems = 16 };
struct Colors {
  std::string_view number, missing;
};
constexpr Colors ColorsOf(MissionText place) {
  switch (place) {
    case MissionText::Quest:
      return {"#ff9df4", "#ff9d9d"};
    case MissionText::NewTask:
      return {"#ffe27a", "#ff9d9d"};
    default:
      return {"#9df05a", "#ff9d9d"};
  }
}

// True if the mission's text contains a name, such as that of a machine, instead of a number.
bool NamesSomething(int eventID) { return (eventID >= 19 && eventID <= 22) || (eventID >= 27 && eventID <= 29); }

const MissionTypeConfig* TemplateOf(const MissionTypeOut* config, int eventID, MissionText place) {
  if (!config) return nullptr;
  const auto& rows = place == MissionText::Weekly ? config->WeeklyMission : config->DailyMission;
  const auto row = std::ranges::find(rows, eventID, &MissionTypeConfig::eventID);
  return row == rows.end() ? nullptr : &*row;
}

std::string Colored(std::string_view color, std::string_view text) {
  return FormatText("<color=\"{0}\">{1}</color>", color, text);
}
constexpr std::size_t kMaxDigits = 5;  // numbers with more digits are shortened, such as "200K"
std::string Short(const std::string& number) {
  return number.size() > kMaxDigits ? Coins::TransGoldByType(number, EGoldShowType::DefaultUP_2, 3) : number;
}
std::string ShortInTip(const std::string& number) {
  return number.size() > kMaxDigits ? Coins::TransGoldByType(number, EGoldShowType::Default, 4) : number;
}

}  // namespace

int MissionSystem::GetIconIdx(int eventID, MissionText place) {
  const MissionTypeConfig* const row = TemplateOf(GetModel<IMissionModel>()->misstionType(), eventID, place);
  return row ? row->iconIdx : 0;
}

std::string MissionSystem::GetConfidtionStr(const MissionInfo& mission, MissionText place) {
  return Describe(mission, place, Short);
}
std::string MissionSystem::TipOf(const MissionInfo& mission) {
  return Describe(mission, MissionText::Daily, ShortInTip);
}

std::string MissionSystem::Describe(const MissionInfo& mission, MissionText place,
                                    std::string (*shorten)(const std::string& number)) {
  const MissionTypeOut* const config = GetModel<IMissionModel>()->misstionType();
  const int event = mission.eventID;
  const MissionTypeConfig* const row = TemplateOf(config, event, place);
  if (!row) return {};
  std::string text = row->content;
  std::vector<std::string> places = row->replaceChar;
  if (event == kChallengeItems) {
    text = GetSystem<IBLevelSystem>()->GetTips(Define::Challenge::MissionTip);
    if (place != MissionText::Weekly) text = ReplaceAll(text, "\n", " ");
    places = {"Z"};
  }
  if (place == MissionText::Quest && (event == kFeatures || event == kFeatureWins) && !mission.missionDesc->empty())
    text = ReplaceAll(text, "feature game", *mission.missionDesc);

  // Daily missions and those of the welcome week highlight the number of spins, but not the coins beside it.
  const bool hasPlainCoins =
      (event == kCountedWins || event == kWinsToGo) && (place == MissionText::Daily || place == MissionText::NewTask);
  const Colors colors = ColorsOf(place);
  for (std::size_t i = 0; i < places.size(); ++i) {
    std::string value = i < mission.target.size() ? shorten(mission.target[i]) : "";
    if (i == 2) {
      const std::int64_t missing = CountIn(mission.target, 1) - CountIn(mission.progress, 1);
      value = Colored(colors.missing, shorten(std::to_string(std::max<std::int64_t>(missing, 0))));
    } else if (i == 1 && place == MissionText::Quest && NamesSomething(event)) {
      const auto named = std::ranges::find_if(config->SpeacialDes, [&](const MissionSpeacialDes& each) {
        return each.Event == event && each.MissionID == mission.missionID;
      });
      value = named == config->SpeacialDes.end() ? "" : named->Desc;
    } else if (i != 1 || !hasPlainCoins) {
      value = Colored(colors.number, value);
    }
    // Adds the plural's "s", as in "Spin 3 times".
    const bool isCounted = i == 0 && event != kCountedWins && CountIn(mission.target) > 1;
    if (isCounted && text.ends_with(" time")) text += 's';
    text = ReplaceAll(text, places[i], value);
  }
  return text;
}
