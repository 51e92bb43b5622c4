#pragma once
// Requests to the server about the passes of new machines, and the handlers of its replies.

#include <span>

struct PlatHandler;

// --- Passes of new machines ---
void ReqNewSlots(int themeID, std::int64_t openMill, std::int64_t taskMill);
void ReqNewSlotsPassReward(int themeID, int order, int lv, int passType);
void ReqUnlockNewThemePass(int themeID);
void ReqColNMCardReward(int themeID);
void ReqNewSlotsReset(int themeID);
void ReqCacheNewThemeID(int themeID);

std::span<const PlatHandler> MachinePassAnswers();
