#pragma once
// The settings that the web service sends with each start: which machines the lobby has tiles for, and what of each
// feature shows there and pops up. They follow from the folders of machines and from the features' own files:
//
//   features/days/days.json: {
//     "lobbyButtons": {"right": {"Sign": 10}},                      // a button, and its place among all;
//                                     // a new feature's by its number: {"48": 10}
//     "lobbyRows": [8],                                             // rows above the machines: LobbyEntryAreaEnum
//     "popUps": [{"key": 0, "place": 10, "moments": [1, 4]}],       // a pop-up, its place, and when it may come; those
//                                     // of one place take turns, day by day
//                                     // "gift": 1: it is one, so often a day, and no two of them follow one another
//     "settings": {"EmailCommunity": {"bShow": true}}               // any others
//   }

#include <nlohmann/json.hpp>

nlohmann::ordered_json Switches(const std::string& gatewayFolder);
void TakeTurns(nlohmann::ordered_json& switches, std::int64_t now);  // Unix milliseconds
// Of all pop-ups that are gifts only these come, by their keys, and as often as they are due.
void OfferOnly(nlohmann::ordered_json& switches, const std::vector<int>& gifts);
// New machines, "NewSlotsLock", get their tiles. One may have begun so many days from today on: "StartTime": -5.
// Without that it is new again and again, each time for all its days, "TotalTime".
void ShowNewMachines(nlohmann::ordered_json& switches, std::int64_t now);  // Unix milliseconds
