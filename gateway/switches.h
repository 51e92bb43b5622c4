#pragma once
// Settings that the game reads from the web service at each start: the lobby's machines, and the buttons, rows and
// pop-ups of features. They are made from the machines' folders and the features' JSON files:
//
//   features/days/days.json: {
//     "lobbyButtons": {"right": {"Sign": 10}},                 // a button at the right edge; 10: its place there
//     "lobbyRows": [8],                                        // rows above the machines: LobbyEntryAreaEnum
//     "popUps": [{"key": 0, "place": 10, "moments": [1, 4]}],  // the pop-up with the number 0
//     "settings": {"EmailCommunity": {"bShow": true}}          // any other settings
//   }
//
// Buttons and pop-ups with a lower place come first. A new feature's button has its ID instead of a name: {"48": 10}.
//
// "moments" says when the pop-up may open: 1 is a login, for example (PopScene). Pop-ups with the same place swap their
// order each day. A pop-up with "gift": 1 is a gift, which is shown once a day, and never right after another gift.

#include <nlohmann/json.hpp>

nlohmann::ordered_json Switches(const std::string& gatewayFolder);
// Changes the order of pop-ups that have the same "place", so that each day another one comes first. `now`: in Unix
// milliseconds
void TakeTurns(nlohmann::ordered_json& switches, std::int64_t now);
// Replaces the list of gifts that pop up, and removes their daily limit. `gifts`: the "key" of each pop-up.
void OfferOnly(nlohmann::ordered_json& switches, const std::vector<int>& gifts);
// Moves the tiles of new machines to the front of the lobby. "NewSlotsLock" in the settings lists these machines.
// `now`: in Unix milliseconds
void ShowNewMachines(nlohmann::ordered_json& switches, std::int64_t now);
