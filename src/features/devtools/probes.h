#pragma once
// Actions of the developers' buttons that need more than a line.

namespace Probes {

void PauseGame();            // also logs which waits still end
void AnimateAll(bool runs);  // starts or stops animators, skeletons and tweens
void CountObjects();         // logs the number of objects
void ConvertCoins();         // logs amounts in all formats
void ShowParticles(bool shown);

// Simulate the server's notices, or open the panels that they lead to.
void NotifyClubPoints();
void NotifyChallenge();
void NotifyStamp();
void ShowDreamPoints();
void ShowClubSeason();
void LeaveReplay();  // asks to leave the replay of a table-wide game, then shows its win

}  // namespace Probes
