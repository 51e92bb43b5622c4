#pragma once
// Actions behind the developers' buttons. Actions that need only one line of code aren't here, but beside their
// buttons.

namespace Probes {

void PauseGame();            // stops the game's time, and logs which kinds of timers keep running
void AnimateAll(bool runs);  // starts or stops animators, skeletons, particles and tweens
void CountObjects();         // logs the number of objects
void ConvertCoins();         // logs some amounts of coins in all formats
void ShowParticles(bool shown);

// Simulate the server's notices, or open the panels that they lead to.
void NotifyClubPoints();
void NotifyChallenge();
void NotifyStamp();
void ShowDreamPoints();
void ShowClubSeason();
void LeaveReplay();  // asks to leave the replay of a table-wide game, then shows its win

}  // namespace Probes
