#pragma once

#include <map>
#include <string>

#include "api/base_classes.h"
#include "api/machine_sound.h"

enum class UIBigWinType;

class SlotSound : public AbstractMonoController, public ISlotSound {
 public:
  static SlotSound& Instance();  // creates the object if there is none

  // The machine's own sounds, by these keys:
  //  - "rollup01", "rollup02": while a small or a nice win is counted
  //  - "rollup01_end", "rollup02_end": after the count
  //  - "jp_lock", "jp_unlock": a new bet locks or opens a jackpot
  //  - "jackpot": a jackpot's dialog opens
  //  - "jackpot0" and so on: the voice that calls this jackpot
  //  - "bell": a feature is won
  //  - "click": the player presses a dialog's button
  std::map<std::string, std::string> ThemeAudioList;
  std::string Own(const std::string& name) const;  // name of the machine's own sound; empty: none

  // --- Effects; nothing plays before the first machine ---
  void PlaySound(const std::string& soundName, bool single = false, bool loop = false);
  void StopSound(const std::string& soundName);
  void PlaySoundWithInterval(const std::string& soundName, float interval, bool loop = false);
  void PlayReelStop(const std::string& soundName = {});
  void PlayReelStopWithInterval(const std::string& soundName = {});
  void PlayCommonBell(bool endsMusic = true);
  void PlaySoundNoMusic(const std::string& soundName);
  void StopAllSound();

  // --- Music ---
  void PlayMusic(const std::string& soundName, bool loop = true);
  void StopMusic();
  void StopAllLoopMusic();
  void DealMusic_PlayNormalLoopMusic(const std::string& soundName);
  // doesn't restart the music if it is playing already
  void DealMusic_PlayBaseGameLoopMusic(const std::string& soundName);
  void DealMusic_StopNormalLoopMusic();  // fades out the base game's music after 5 seconds, unless other music begins
  void EndMusic();                       // fades out any music after 5 seconds, even the music of a feature
  void DealMusic_PlayFreeSpinLoopMusic(const std::string& soundName);
  void DealMusic_EnterBonusGame(const std::string& soundName);
  void DealMusic_ExitBonusGame(const std::string& soundName);
  void DalMusic_ExitPickGame(const std::string& soundName) { PlayMusic(soundName); }
  void DealMusic_MuteLoopMusic();
  void DealMusic_OutMuteLoopMusic() override;
  void DealMusic_OutLoopMusicFade() override { StopFades(); }
  void DealMusic_SetLoopMusic(float volume);
  // Fades the music until its volume is `part` (0 to 1) of the normal volume.
  void DealMusic_FadeLoopMusic(float duration, float part);
  void PlayFadeToMinVlomeMusic() { StopFades(), DealMusic_FadeLoopMusic(2, 0); }
  void PlayFadeToMaxVlomeMusic() { StopFades(), DealMusic_FadeLoopMusic(2, 1); }
  // Keeps the music quiet while a large win is celebrated, whatever else unmutes it meanwhile.
  void LowerForBigWin(bool isLow);

  // --- Wins ---
  void PlayRollupSound(UIBigWinType type, bool playBgm, bool needFadeMusic);
  void StopRollupSound(UIBigWinType type, bool needFadeMusic);

  void OnWake() override;
  void OnDestroy() override;

 private:
  void StopFades();
  Task<> Fade(float duration, float part);
  float NormalVolume() const;
  Task<> End();
  std::string RollupSound(int level, const char* ending) const;

  RoutineId fading_, ending_;
  bool isLowered_ = false;  // true while the music is quieter, because a small win is counted
  bool isUnderBigWin_ = false;
  bool mainGameMusicPlay_ = false;
};
