#pragma once
// Settings that the game reads from the web service at each start: the lobby's machines, and the buttons, rows and
// pop-ups of features. They are made from the machines' folders and the features' JSON files:
//
//   features/days/days.json: {
//     "lobbyButtons": {"right": {"Sign": 10}},                      // a button, and its place in that list;
//                                     // new features have a number instead of a name: {"48": 10}
//     "lobbyRows": [8],                                             // rows above the machines: LobbyEntryAreaEnum
//     "popUps": [{"key": 0, "place": 10, "moments": [1, 4]}],       // its place in line, and when it may come. Those
//                                     // of the same place take turns, day by day.
//                                     // "gift": 1: a gift, shown once a day, and never right after another gift
//     "settings": {"EmailCommunity": {"bShow": true}}               // any other settings
//   }

#include <nlohmann/json.hpp>

nlohmann::ordered_json Switches(const std::string& gatewayFolder);
// Lets pop-ups with the same "place" (see above) take turns, day by day. `now`: in Unix milliseconds.
void TakeTurns(nlohmann::ordered_json& switches, std::int64_t now);
// Shows only these gifts among the pop-ups, by their keys, and without a daily limit.
void OfferOnly(nlohmann::ordered_json& switches, const std::vector<int>& gifts);
// Adds the tiles of new machines ("NewSlotsLock"). "StartTime": -5 means that a machine is new since five days ago.
// Without a start, it becomes new again whenever "TotalTime" days have passed.
void ShowNewMachines(nlohmann::ordered_json& switches, std::int64_t now);  // `now`: in Unix milliseconds
