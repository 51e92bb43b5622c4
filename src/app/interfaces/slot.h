#pragma once
// What all machines share.

#include <cstdint>
#include <string>

#include "engine/object.h"

class Text;

struct IBetSystem {
 protected:
  ~IBetSystem() = default;
};

struct IJackPotSystem {
 protected:
  ~IJackPotSystem() = default;
};

// The feature that the machine is in.
enum class E_FEATURE_GAME { FeatureNone, FeatureMainGame, FeatureFreeGame, FeatureBonusGame, FeaturePickGame };

// The sounds of the running machine.
struct ISlotSound {
  static inline Ref<ISlotSound> instance;           // none outside a machine
  std::string curMainBgm, curFreeBgm, curBonusBgm;  // the music of its features; empty: none yet
  virtual void DealMusic_OutLoopMusicFade() = 0;    // ends the fades of the music
  virtual void DealMusic_OutMuteLoopMusic() = 0;    // and its volume is as set again

 protected:
  ~ISlotSound() = default;
};

// How a coin amount is written.
enum class EGoldShowType { Default, Default_1, Default_2, NotScale };

struct ISlotGameSystem {
  virtual std::string TransGoldByType(const std::string& gold, EGoldShowType type, int overPower = 0) = 0;
  virtual void TransGoldToM(Text& text, std::int64_t gold, EGoldShowType type) = 0;
  virtual E_FEATURE_GAME LocalCurStatus() const = 0;

 protected:
  ~ISlotGameSystem() = default;
};

struct IFreeGameSystem {
 protected:
  ~IFreeGameSystem() = default;
};

struct IReSpinGameSystem {
 protected:
  ~IReSpinGameSystem() = default;
};

struct IAutoSpinSystem {
 protected:
  ~IAutoSpinSystem() = default;
};

struct ISpinFinishSystem {
 protected:
  ~ISpinFinishSystem() = default;
};

struct IReSpinGmaeModel {
 protected:
  ~IReSpinGmaeModel() = default;
};

struct IJackPotModel {
 protected:
  ~IJackPotModel() = default;
};

struct ISlotGameModel {
  virtual std::int64_t LastBet() const = 0;

 protected:
  ~ISlotGameModel() = default;
};

struct IFreeGameModel {
 protected:
  ~IFreeGameModel() = default;
};

struct ITableModel {
  virtual int GetCurThemeId() const = 0;  // the server's number of the running machine; 0 outside one


 protected:
  ~ITableModel() = default;
};

struct IAutoSpinModel {
 protected:
  ~IAutoSpinModel() = default;
};
