#pragma once
// What all machines share.

#include <cstdint>
#include <functional>
#include <string>

#include "app/define/lobby_modules.h"
#include "engine/object.h"
#include "protocol/message.h"

class Node;
class Text;
class Tween;
struct CollectObjParams;
struct TableInfo;

// A button that presses itself after a while.
struct IButtonAutoClick {
 protected:
  ~IButtonAutoClick() = default;
};

struct IBetSystem {
  virtual void Reset() = 0;  // when a machine begins

 protected:
  ~IBetSystem() = default;
};

struct IJackPotSystem {
  virtual void Reset() = 0;  // when a machine begins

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

// How a coin amount is written; _1 and _2: with that many decimals.
enum class EGoldShowType {
  Default,
  Default_1,
  Default_2,
  NotScale,  // as it is, without the factor that makes coins look more
  NotScale_1,
  NotScale_2,
  NotSep,  // without thousands separators
  NotSep_1,
  NotSep_2,
  DefaultUP,  // rounded up
  DefaultUP_1,
  DefaultUP_2,
  NotScaleFloor,
  NotScaleFloor_1,
  NotScaleFloor_2,
  DefaultAnim,  // while it rolls
  DefaultAnim_1,
  DefaultAnim_2
};
// The channel of the machine that is open.
struct ISlotGameNet {
  static inline Ref<ISlotGameNet> instance;  // none outside a machine
  virtual void ReqRefreshCBData() = 0;       // the state of the table-wide game

 protected:
  ~ISlotGameNet() = default;
};

struct ISlotGameSystem {
  virtual void BackToLobby(int type, std::function<void()> arrived = {}) = 0;  // out of the machine
  virtual void Reset() = 0;                                                    // when a machine begins
  virtual std::string TransGoldByType(const std::string& gold, EGoldShowType type, int overPower = 0) = 0;
  virtual void TransGoldToM(Text& text, std::int64_t gold, EGoldShowType type) = 0;
  virtual E_FEATURE_GAME LocalCurStatus() const = 0;

  // Rolls the text from one amount to the other; one that still rolls there comes to its end first. `indentLevel` -1:
  // the amount chooses its unit (K, M ...) by itself. The callback runs once, also when the text is destroyed.
  virtual Tween* ShowCoinAnimation(Text& txt, std::int64_t start, std::int64_t end, std::function<void()> callback = {},
                                   EGoldShowType type = EGoldShowType::Default, int overPower = 3, int indentLevel = -1,
                                   float time = 1, bool bNeedSep = true) = 0;
  // Flies coins or diamonds to a balance, which rolls to its new amount. The callback runs once, whatever happens.
  virtual void ShowCoinFlyAnimation(const CollectObjParams& objParams, Node& parent,
                                    std::function<void()> callback = {}, bool needSendChange = true,
                                    bool needShowCoin = true) = 0;

 protected:
  ~ISlotGameSystem() = default;
};

struct IFreeGameSystem {
  virtual void Reset() = 0;  // when a machine begins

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
  virtual void Reset() = 0;  // when a machine begins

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
  virtual int& SceneID() = 0;  // the machine that was entered last
  virtual int& MinPosBet() = 0;
  virtual Define::C_UILobby::LobbyEntryAreaEnum& ThemeArea() = 0;  // where in the lobby he came from
  virtual int& Lounge() = 0;                                       // 1: entered as a machine of the lounge
  virtual void Reset() = 0;                                        // when a machine begins
  virtual std::int64_t LastBet() const = 0;
  virtual void UpdateMachineInfo(const msg::Sub<PlatEvent::MachineInfo>& info) = 0;  // bets and points after a level-up

 protected:
  ~ISlotGameModel() = default;
};

struct IFreeGameModel {
  virtual void Reset() = 0;  // when a machine begins

 protected:
  ~IFreeGameModel() = default;
};

struct ITableModel {
  virtual bool IsInTable() const = 0;
  virtual void InitTableInfo(std::shared_ptr<TableInfo> info,
                             msg::Sub<vexosdk::TableTypeCfg> cfg) = 0;  // the table that was entered
  virtual int GetCurThemeId() const = 0;  // the server's number of the running machine; 0 outside one

 protected:
  ~ITableModel() = default;
};

struct IAutoSpinModel {
 protected:
  ~IAutoSpinModel() = default;
};
