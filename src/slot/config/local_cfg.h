#pragma once
// A machine's own configuration: strips, lines, times, volumes. Machines derive from it and fill it from their JSON.

#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

#include "api/bases.h"
#include "slot/board/reel_sources.h"

class SlotGame;
struct BigWinStyle;

// api/machine_rows.h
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

// How a dialog comes and goes, in seconds.
struct DialogPace {
  float deaf = 0;               // until its button comes
  float rests = 0;              // after the press
  float leaves = 0.667F;        // its way out, from then on
  std::optional<float> goesOn;  // the machine goes on so long after the press, below what still leaves; none: behind it
};
struct DialogTimes {
  DialogPace start, collect, jackpot = {.leaves = 0.75F};
  bool jackpotFades = false;  // the music, for two seconds; else it is silent at once
};
// From the end of a spin to the next one of automatic play.
struct AutoPause {
  float lines = 3.6F, none = 1;  // seconds, with winning lines and without
};

class AbstractSlotLocalCfg : public AbstractController {
 public:
  // The one made last; it goes on serving sounds after its machine was left.
  static inline std::shared_ptr<AbstractSlotLocalCfg> instance;
  template <class T>
  static std::shared_ptr<T> Make() {
    const auto made = std::make_shared<T>();
    instance = made;
    instance->OnInit();
    return made;
  }

  AbstractSlotLocalCfg();
  ~AbstractSlotLocalCfg() override;
  virtual std::vector<BaseLineWinConfig> GetLineWinConfig(int wheelID) const;
  virtual std::vector<BaseUpDownConfig> GetBaseUpDownConfig(int wheelID) const;
  float GetShowLineTime(const SlotGame& slot) const;  // until the next spin of automatic play
  virtual int GetSymbolMult(int symbolId) const;
  virtual std::vector<ReelReplaceWeight> GetSymbolReplaceList(int wheelID) const;
  virtual std::optional<BigWinStyle> BigWins() const;  // none: as all machines show them
  virtual std::string GetLocalThemeLine() const { return "50 LINES"; }
  std::vector<std::string> jackpotDialogs;  // PlainSetup has them
  DialogTimes dialogTimes;                  // and these
  AutoPause autoPause;
  std::vector<BaseFixReel> GetFixReelList(int wheelID) const;
  std::vector<BaseRandomReel> GetRandomReelList(int wheelID) const;
  const std::vector<std::string>& PayTableMultiple() const;
  const std::vector<BaseJpMultipleConfig>& JpMultipleConfig() const;

  float operator[](const std::string& key) const;  // the time of that name in seconds; 0, with a warning, without one
  void SetWaitTime(const std::string& key, int milliseconds);
  void SetSoundVolume(const std::string& key, int thousandths, bool isMusic);
  float GetSoundVolume(const std::string& key, bool isMusic) const;
  static float ReceiveServerToCanCrashStop() { return 0.2F; }  // seconds until a spin can be stopped by hand

  // The lists that a machine's configuration has.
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

  // Lists are appended to, and reels sorted by their place. Of rows with the same key, the first stays.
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
  struct Rows;  // as they were handled
  std::unique_ptr<Rows> rows_;
};
