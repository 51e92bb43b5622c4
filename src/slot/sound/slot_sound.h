#pragma once
// The sounds and the music of machines. Volumes come from the machine's configuration; the base game's music plays
// while the player spins, and gives way to wins and features.

#include <map>
#include <string>

#include "api/bases.h"
#include "api/machine_sound.h"

enum class UIBigWinType;

class SlotSound : public AbstractMonoController, public ISlotSound {
 public:
  static SlotSound& Instance();  // made anew after the scene that carried it has gone

  // The machine's own: "rollup01", "rollup01_end", "rollup02", "rollup02_end"; "jp_lock" and "jp_unlock"; "jackpot"
  // with a jackpot's dialog, and "jackpot0" and so on, which call it; "bell" and "click" in place of the house's.
  std::map<std::string, std::string> ThemeAudioList;
  std::string Own(const std::string& name) const;  // empty: it has none

  // --- Effects; nothing plays before the first machine ---
  void PlaySound(const std::string& soundName, bool single = false, bool loop = false);
  void StopSound(const std::string& soundName);
  void PlaySoundWithInterval(const std::string& soundName, float interval, bool loop = false);
  void PlayReelStop(const std::string& soundName = {});
  void PlayReelStopWithInterval(const std::string& soundName = {});
  void PlayCommonBell(bool endsMusic = true);  // the music ends
  void PlaySoundNoMusic(const std::string& soundName);
  void StopAllSound();

  // --- Music ---
  void PlayMusic(const std::string& soundName, bool loop = true);
  void StopMusic();
  void StopAllLoopMusic();
  void DealMusic_PlayNormalLoopMusic(const std::string& soundName);
  void DealMusic_PlayBaseGameLoopMusic(const std::string& soundName);  // goes on when it plays already
  void DealMusic_StopNormalLoopMusic();                                // fades out 5 seconds after the last change
  void EndMusic();  // so does whatever plays: a feature may have left its own
  void DealMusic_PlayFreeSpinLoopMusic(const std::string& soundName);
  void DealMusic_EnterBonusGame(const std::string& soundName);
  void DealMusic_ExitBonusGame(const std::string& soundName);
  void DalMusic_ExitPickGame(const std::string& soundName) { PlayMusic(soundName); }
  void DealMusic_MuteLoopMusic();
  void DealMusic_OutMuteLoopMusic() override;
  void DealMusic_OutLoopMusicFade() override { StopFades(); }
  void DealMusic_SetLoopMusic(float volume);
  // To a part of the track's own volume, from what is heard now. What is silent isn't lowered, and what a small win's
  // count has lowered comes back with its end.
  void DealMusic_FadeLoopMusic(float duration, float part);
  void PlayFadeToMinVlomeMusic() { StopFades(), DealMusic_FadeLoopMusic(2, 0); }
  void PlayFadeToMaxVlomeMusic() { StopFades(), DealMusic_FadeLoopMusic(2, 1); }

  // --- Wins ---
  void PlayRollupSound(UIBigWinType type, bool playBgm, bool needFadeMusic);
  void StopRollupSound(UIBigWinType type, bool needFadeMusic);

  void OnWake() override;
  void OnDestroy() override;

 private:
  void StopFades();
  Task<> Fade(float duration, float volume);
  Task<> End();
  std::string RollupSound(int level, const char* ending) const;

  RoutineId fading_, ending_;
  bool isLowered_ = false;  // by a small win's count
  bool mainGameMusicPlay_ = false;
};
