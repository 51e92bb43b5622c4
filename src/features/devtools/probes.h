#pragma once
// What the developers' buttons do when that takes more than a line.

namespace Probes {

void PauseGame();            // and shows in the log which waits still end
void AnimateAll(bool runs);  // animators, particles, tweens and skeletons
void CountObjects();         // in the log
void ConvertCoins();         // amounts in all their forms, in the log
void ShowParticles(bool shown);

// Notices that the server might send.
void NotifyClubPoints();
void NotifyChallenge();
void NotifyStamp();
void ShowDreamPoints();
void ShowClubSeason();
void LeaveReplay();  // of a machine's table-wide game: its question, and the win at its end

}  // namespace Probes
