#include "gateway/switches.h"

#include <filesystem>
#include <map>
#include <set>

#include "api/lobby_modules.h"
#include "base/reflection/type_info.h"
#include "base/time_units.h"
#include "engine/folders.h"
#include "gateway/features/calendar.h"
#include "gateway/play/slot_machine.h"

using nlohmann::ordered_json;

namespace {

// Arranges the machines' tiles in two blocks, with the rows of features between them.
ordered_json Blocks(std::vector<std::string> tiles, bool hasLarge) {
  constexpr std::ptrdiff_t kFirst = 4;
  const auto block = [](std::vector<std::string> large, std::span<const std::string> small) {
    return ordered_json{{"area", 5},
                        {"mainLabel", "1_35_1_0_1"},
                        {"mainLst", large},
                        {"secLabel", "1_35"},
                        {"secLst", std::vector(small.begin(), small.end())}};
  };
  const std::span<const std::string> small = std::span(tiles).subspan(hasLarge ? 1 : 0);
  const auto first = std::size_t(std::min(kFirst, std::ssize(small)));
  return {block({tiles.begin(), tiles.begin() + hasLarge}, small.first(first)), block({}, small.subspan(first))};
}

// Adds a tile for each machine, and a last tile that announces more machines.
void AddTiles(ordered_json& switches, const std::string& machines) {
  std::vector<std::string> tiles;
  ordered_json small = ordered_json::array();
  for (const std::string& file : SlotMachine::FilesIn(machines)) {
    const auto machine = SlotMachine::Load(file);
    if (machine->isPrize) continue;
    const std::string play = std::to_string(machine->gameType);
    tiles.push_back(play + (machine->CommonGame() ? "_1" : "_0"));  // 1: the tile says that it has a table-wide game
    small.push_back({play, "0_0_0_0"});
  }
  tiles.push_back("-1_0_2");
  for (const std::string end : {"", "_TS"}) {
    switches["ThemeEntryInfo" + end] = {{"ThemeEntryCfg", Blocks(tiles, true)}};
    switches["HallPlayModuleCfg" + end] = {{"playLst", small}};
  }
}

// Name of the list with the numbers by which pop-ups are sorted. The game doesn't get this list.
constexpr const char* kPlaces = "places";

// What the JSON files of all features add to the lobby, sorted by "place" (see the example in switches.h).
struct Shown {
  // for each list of buttons in the lobby: "place" and ID of each button
  std::map<std::string, std::multimap<int, int>> buttons;
  // For each moment at which pop-ups open, such as a login (PopScene): "place" and "key" of each pop-up.
  std::map<int, std::multimap<int, int>> popUps;
  // for each moment: keys of the pop-ups that are gifts; only one gift is shown at a time
  std::map<int, std::vector<int>> gifts;
  std::map<int, int> times;  // for each gift: how often a day it is shown
  std::set<int> rows;        // types of the rows that features add to the lobby
  ordered_json settings = ordered_json::object();
};

// Returns a button's ID by its name in LobbyBtnIDEnum. New buttons aren't in this enum, and have their ID as name.
int ButtonId(const std::string& name) {
  if (std::ranges::all_of(name, [](unsigned char c) { return std::isdigit(c); })) return std::stoi(name);
  for (const EnumName& button : TypeOf<Define::C_UILobby::LobbyBtnIDEnum>().enumNames)
    if (button.name == name) return int(button.value);
  throw std::invalid_argument("the lobby has no button \"" + name + "\"");
}

Shown ReadFeatures(const std::string& folder) {
  constexpr std::string_view kKeys[] = {"lobbyButtons", "lobbyRows", "popUps", "settings"};
  Shown all;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
    if (entry.path().extension() != ".json") continue;
    const ordered_json feature = ordered_json::parse(*ReadFile(entry.path()));
    for (const auto& [key, value] : feature.items())
      if (std::ranges::count(kKeys, key) == 0)
        throw std::invalid_argument(entry.path().filename().string() + ": a feature has no \"" + key + "\"");
    const ordered_json lists = feature.value("lobbyButtons", ordered_json::object());
    for (const auto& [list, buttons] : lists.items())
      for (const auto& [name, place] : buttons.items()) all.buttons[list + "Lst"].emplace(place, ButtonId(name));
    for (const int row : feature.value("lobbyRows", std::vector<int>())) all.rows.insert(row);
    all.settings.update(feature.value("settings", ordered_json::object()));
    const ordered_json popUps = feature.value("popUps", ordered_json::array());
    for (const ordered_json& popUp : popUps)
      for (const int moment : popUp.at("moments")) {
        all.popUps[moment].emplace(popUp.at("place"), popUp.at("key"));
        const int times = popUp.value("gift", 0);
        if (times == 0) continue;
        all.gifts[moment].push_back(popUp.at("key"));
        all.times[popUp.at("key")] = times;
      }
  }
  return all;
}

}  // namespace

void ShowNewMachines(ordered_json& switches, std::int64_t now) {
  // start days below `kDays` are relative to today: -5 means five days ago
  constexpr std::int64_t kDays = 10'000;
  const std::int64_t today = now / 1'000 / kDaySeconds;
  ordered_json& lock = switches.at("NewSlotsLock");
  std::set<std::string> isNew;
  for (ordered_json& machine : lock.at("NewSlotsTimes")) {
    const std::int64_t periodStart = Calendar::StartOfSeason(now, std::max(lock.at("TotalTime").get<int>(), 1)) / 1'000;
    const std::int64_t start = machine.value("StartTime", periodStart);
    machine["StartTime"] = start < kDays ? (today + start) * kDaySeconds : start;
    isNew.insert(std::to_string(machine.at("ThemeID").get<int>()));
  }
  if (isNew.empty()) return;
  for (const std::string end : {"", "_TS"}) {
    ordered_json& areas = switches.at("ThemeEntryInfo" + end).at("ThemeEntryCfg");
    std::vector<std::string> others, signs;
    std::vector<ordered_json*> blocks;  // the lobby's areas that show machines
    for (ordered_json& area : areas) {
      if (!area.contains("secLst")) continue;
      blocks.push_back(&area);
      for (const char* const list : {"mainLst", "secLst"})
        for (const std::string tile : area.at(list))
          (isNew.contains(tile.substr(0, tile.find('_'))) ? signs : others).push_back(tile);
    }
    // The new machines get large tiles in an area of their own, so the other machines have none (`false`).
    const ordered_json without = Blocks(others, false);
    for (std::size_t i = 0; i < blocks.size(); ++i) *blocks[i] = without.at(i);
    const ordered_json lead = {{"area", 1}, {"mainLabel", "1_35_1_0_1"}, {"mainLst", signs}};
    areas.insert(areas.begin(), lead);
  }
}

void TakeTurns(ordered_json& switches, std::int64_t now) {
  ordered_json& series = switches.at("ScenePopSort");
  // Pop-ups with the same number in the list `kPlaces` take turns: each day, another one comes first.
  if (!series.contains(kPlaces)) return;
  for (std::size_t moment = 0; moment < series.at(kPlaces).size(); ++moment) {
    const std::vector<int> places = series.at(kPlaces).at(moment);
    std::vector<int> popUps = series.at("scenePopUILst").at(moment);
    // The list begins with pop-ups that belong to no feature. They have no entry in `places`, and don't take turns.
    const std::ptrdiff_t before = std::ssize(popUps) - std::ssize(places);
    for (auto first = places.begin(); first != places.end();) {
      const auto end = std::ranges::upper_bound(first, places.end(), *first);
      const auto here = popUps.begin() + before + (first - places.begin());
      std::rotate(here, here + Calendar::DayOf(now) % (end - first), here + (end - first));
      first = end;
    }
    series.at("scenePopUILst").at(moment) = popUps;
  }
  series.erase(kPlaces);
}

void OfferOnly(ordered_json& switches, const std::vector<int>& gifts) {
  std::vector<std::string> limits;
  for (const int gift : gifts) limits.push_back(std::to_string(gift) + "_-1");
  switches["SceneGiftCfg"] = {{"sceneGiftLst", limits}};
}

ordered_json Switches(const std::string& gatewayFolder) {
  ordered_json switches = {{"ret", 0}};
  AddTiles(switches, gatewayFolder + "/machines");

  // The features' buttons and pop-ups are appended to the lists that the game comes with.
  const auto own = ordered_json::parse(*ReadFile(Folders::Content() + "/resources/configs_json_abjson/QHConfig.json"));
  const Shown shown = ReadFeatures(gatewayFolder + "/features");
  for (const std::string name : {"HallButtonModuleCfg", "HallButtonModuleCfg_TS"}) {
    ordered_json& lobby = switches[name] = own.at(name);
    lobby["bShowNotice"] = true;  // shows a banner when there is something to announce
    for (const auto& [list, buttons] : shown.buttons)
      for (const auto& [place, id] : buttons) lobby.at(list).push_back(id);
  }
  for (const std::string end : {"", "_TS"}) {
    ordered_json& areas = switches["ThemeEntryInfo" + end]["ThemeEntryCfg"];
    for (const int row : shown.rows) areas.insert(areas.begin() + 1, ordered_json::object({{"area", row}}));
  }
  switches.update(shown.settings);
  ordered_json& series = switches["ScenePopSort"] = own.at("ScenePopSort");
  ordered_json& places = series[kPlaces] = std::vector<std::vector<int>>(series.at("scenePopUILst").size());
  for (const auto& [moment, popUps] : shown.popUps)
    for (const auto& [place, key] : popUps) {
      series.at("scenePopUILst").at(std::size_t(moment) - 1).push_back(key);
      places.at(std::size_t(moment) - 1).push_back(place);
    }
  for (const auto& [moment, gifts] : shown.gifts) {
    const auto at = std::size_t(moment) - 1;
    series.at("sceneGiftLst").at(at) = gifts;
    series.at("ctrlTimesLst").at(at) = series.at("ctrlGiftNumLst").at(at) = 1;
  }
  std::vector<std::string> limits;
  for (const auto& [gift, times] : shown.times) limits.push_back(std::to_string(gift) + "_" + std::to_string(times));
  switches["SceneGiftCfg"] = {{"sceneGiftLst", limits}};
  return switches;
}
