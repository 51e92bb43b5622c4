#pragma once
// The sounds and the music of machines. Volumes come from the machine's configuration; the base game's music plays
// while the player spins, and gives way to wins and features.

#include <functional>
#include <map>
#include <optional>
#include <queue>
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
  void PlayCommonBell();  // the music ends
  void PlaySoundNoMusic(const std::string& soundName);
  void StopAllSound();

  // --- Music ---
  void PlayMusic(const std::string& soundName, bool loop = true);
  void StopMusic();
  void StopAllLoopMusic();
  void DealMusic_PlayNormalLoopMusic(const std::string& soundName);
  void DealMusic_PlayBaseGameLoopMusic(const std::string& soundName);  // goes on when it plays already
  void DealMusic_StopNormalLoopMusic();                                // fades out after 5 seconds
  void EndMusic();  // so does whatever plays: a feature may have left its own
  void DealMusic_PlayFreeSpinLoopMusic(const std::string& soundName);
  void DealMusic_EnterBonusGame(const std::string& soundName);
  void DealMusic_ExitBonusGame(const std::string& soundName);
  void DalMusic_ExitPickGame(const std::string& soundName) { PlayMusic(soundName); }
  void DealMusic_MuteLoopMusic();
  void DealMusic_OutMuteLoopMusic() override;
  void DealMusic_OutLoopMusicFade() override { StopFades(); }
  void DealMusic_SetLoopMusic(float volume);
  // Volumes are parts of the track's own. Waits for the fades before it, unless their delay isn't over; dropped while
  // fades are not wanted.
  void DealMusic_FadeLoopMusic(float duration, float beginVolume, float endVolume, float delay = 0,
                               std::function<void()> callBack = {});
  void PlayFadeToMinVlomeMusic() { FadeAtOnce(1, 0); }
  void PlayFadeToMaxVlomeMusic() { FadeAtOnce(0, 1); }

  // --- Wins ---
  void PlayRollupSound(UIBigWinType type, bool playBgm, bool needFadeMusic);
  void StopRollupSound(UIBigWinType type, bool needFadeMusic);

  void OnWake() override;
  void OnDestroy() override;

 private:
  struct Fade {
    float duration, begin, end, delay;
    std::function<void()> callBack;
  };
  void StopFades();
  void FadeAtOnce(float beginVolume, float endVolume);  // in place of all others
  void NextFade();
  Task<> Run(Fade fade, float volume, int run);
  std::string RollupSound(int level, const char* ending) const;

  std::queue<Fade> fades_;
  std::optional<Fade> waiting_;  // for its delay
  bool isFading_ = false, takesFades_ = false;
  int run_ = 0;  // a fade that belongs to an earlier run ends
  bool mainGameMusicPlay_ = false;
};
