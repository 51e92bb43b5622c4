#pragma once
// A machine's configuration: reel strips, paylines, times, volumes. Machines derive from it, and fill it from their
// JSON.

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "api/game_app.h"
#include "slot/board/reel_sources.h"

class SlotGame;
struct BigWinStyle;

// Defined in slot/config/config_rows.h.
struct BaseFixReel;
struct BaseJpMultipleConfig;
struct BaseLineWinConfig;
struct BasePayTableMultiple;
struct BaseRandomReel;
struct BaseSoundConfig;
struct BaseSymbolMultipleConfig;
struct BaseSymbolReplaceConfig;
struct BaseTimeConfig;
struct BaseUpDownConfig;

// Times of a dialog, in seconds.
struct DialogPace {
  float inputDelay = 0;     // seconds until the dialog's button appears
  float pauseTime = 0;      // seconds from the press until the dialog begins to close
  float exitTime = 0.667F;  // seconds of the closing animation
  // Seconds from the press until the machine goes on, even if the dialog is still closing; none: after it has closed.
  std::optional<float> continueDelay;
};
enum class DialogMusic { Mutes, Fades, GoesOn };  // `Fades`: in 2 seconds
struct DialogTimes {
  DialogPace start, collect, jackpot = {.exitTime = 0.75F};
  DialogMusic jackpotMusic = DialogMusic::Mutes;  // what jackpot dialogs do to the music
};
// Pause between automatic spins.
struct AutoPause {
  float lines = 3.6F, none = 1;  // seconds after a spin with winning paylines, and after one without
};

class AbstractSlotLocalCfg : public Object, public IController {
 public:
  // The last machine's configuration. Sounds still use it after the player has left the machine.
  static inline std::shared_ptr<AbstractSlotLocalCfg> instance;
  template <class T>
  static std::shared_ptr<T> Make() {
    const auto made = std::make_shared<T>();
    instance = made;
    instance->OnInit();
    return made;
  }

  AbstractSlotLocalCfg();
  IArchitecture& GetArchitecture() const override { return GameApp::Interface(); }
  ~AbstractSlotLocalCfg() override;
  virtual std::vector<BaseLineWinConfig> GetLineWinConfig(int wheelID) const;
  virtual std::vector<BaseUpDownConfig> GetBaseUpDownConfig(int wheelID) const;
  // seconds for which a spin's paylines are shown before the next automatic spin
  float GetShowLineTime(const SlotGame& slot) const;
  virtual int GetSymbolMult(int symbolId) const;
  virtual std::vector<ReelReplaceWeight> GetSymbolReplaceList(int wheelID) const;
  // The machine's own style of big-win celebrations; none: the common style. Called for each celebration.
  virtual std::optional<BigWinStyle> BigWins() const;
  virtual std::string GetLocalThemeLine() const { return "50 LINES"; }
  // MachineSetup sets these three values. `jackpotDialogs`: layouts of the jackpots' dialogs.
  std::vector<std::string> jackpotDialogs;
  DialogTimes dialogTimes;
  AutoPause autoPause;
  std::vector<BaseFixReel> GetFixReelList(int wheelID) const;
  std::vector<BaseRandomReel> GetRandomReelList(int wheelID) const;
  const std::vector<std::string>& PayTableMultiple() const;
  const std::vector<BaseJpMultipleConfig>& JpMultipleConfig() const;

  // Returns the time with this name, in seconds. If there is none, returns 0 and logs a warning.
  float operator[](const std::string& key) const;
  void SetWaitTime(const std::string& key, int milliseconds);
  void SetSoundVolume(const std::string& key, int thousandths, bool isMusic);
  float GetSoundVolume(const std::string& key, bool isMusic) const;
  // despite its name, the seconds from the start of a spin until STOP can be pressed
  static float ReceiveServerToCanCrashStop() { return 0.2F; }

  // Adds the rows of all lists that `config` has. Each machine has its own type for `config`.
  template <class Config>
  void Take(const Config& config) {
    if constexpr (requires { config.FixReel; }) HandleFixReelCfg(config.FixReel);
    if constexpr (requires { config.RandomReel; }) HandleRandomReelCfg(config.RandomReel);
    HandleLocalTimeCfg(config.TimeConfig);
    HandleLocalSoundCfg(config.SoundConfig);
    if constexpr (requires { config.UpDownConfig; }) HandleSymbolUpDown(config.UpDownConfig);
    if constexpr (requires { config.SymbolReplaceConfig; }) HandleSymbolReplaceCfg(config.SymbolReplaceConfig);
    if constexpr (requires { config.JpMultipleConfig; }) HandleLocalJpMultipleCfg(config.JpMultipleConfig);
    if constexpr (requires { config.LineWinConfig; }) HandleLineWinConfig(config.LineWinConfig);
    if constexpr (requires { config.PayTableMultiple; }) HandlePayTableMultiple(config.PayTableMultiple);
  }

  // These functions add rows to the machine's lists. If two rows have the same key, the first one counts.
  void HandleFixReelCfg(std::span<const BaseFixReel> rows);
  void HandleRandomReelCfg(std::span<const BaseRandomReel> rows);
  void HandleLineWinConfig(std::span<const BaseLineWinConfig> rows);
  void HandleSymbolUpDown(std::span<const BaseUpDownConfig> rows);
  void HandleSymbolReplaceCfg(std::span<const BaseSymbolReplaceConfig> rows);
  void HandleLocalTimeCfg(std::span<const BaseTimeConfig> rows);
  void HandleLocalSoundCfg(std::span<const BaseSoundConfig> rows);
  void HandleLocalJpMultipleCfg(std::span<const BaseJpMultipleConfig> rows);
  void HandleLocalSymbolMultipleCfg(std::span<const BaseSymbolMultipleConfig> rows);
  void HandlePayTableMultiple(std::span<const BasePayTableMultiple> rows);

 protected:
  virtual void OnInit() {}

 private:
  struct Rows;  // the rows of all lists in the machine's configuration
  std::unique_ptr<Rows> rows_;
};
