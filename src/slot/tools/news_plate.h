#pragma once
// News that needn't stop the reels: a plate below the win, for some seconds.

#include <functional>
#include <string>

#include "api/lobby_modules.h"

struct News {
  Define::C_UILobby::LobbyBtnIDEnum feature{};  // it has the name and the picture that new players know
  std::string words;
  std::function<void()> open = {};  // a press leads there
  bool isOfAutoPlay = false;        // told once while that runs
};
void ShowNews(News news);
bool IsNewsPlaceTaken();  // also by points that a spin has brought

// Whether automatic play runs. What waits for a press then comes after it, and a plate says so once.
bool WaitsForAutoPlay(Define::C_UILobby::LobbyBtnIDEnum feature, const char* words = "Opens after your auto spins");
