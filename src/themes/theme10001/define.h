#pragma once
// The piggy machine: five reels, twenty lines. Coins fill a meter that moves a piggy along a map; its buildings bring
// free games on larger boards, its boxes a wheel and the boosters for the next building.

#include "api/machine_rows.h"
#include "api/slot.h"
#include "protocol/Theme1001.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/machine/boards.h"

namespace Theme10001 {

constexpr int SPIN_COL = 5, JP_NUM = 4, kMapSteps = 18, kBoosters = 5;

// --- Symbols ---
constexpr int kJackpotKey = 10;  // on the first reel it opens the jackpots
constexpr int kFirstCoin = 2001, kLastCoin = 2017, kDrawnCoins = 12;
constexpr bool IsCoin(int symbol) { return symbol >= kFirstCoin && symbol <= kLastCoin; }
constexpr bool IsPiggy(int symbol) { return symbol == 2021 || symbol == 2022; }
constexpr bool IsJackpotSymbol(int symbol) { return symbol >= kJackpotKey && symbol <= 14; }

// --- Boards ---
namespace WheelIDType {
constexpr int NORMAL = 1001, NORMAL_MAX = 1003;  // one of the wheels from the first to below the last
constexpr int FREE = 1011, SUPER_FREE35 = 1021, SUPER_FREE45 = 1022, SUPER_FREE55 = 1023, SUPER_FREE65 = 1024;
}  // namespace WheelIDType

// Those of the map are named after their rows and reels, and after what is open of them.
enum class SpinBoardType {
  None = -1,
  Normal,
  FreeSpin_normal,
  FreeSpin_map_35,
  FreeSpin_map_45_35,
  FreeSpin_map_45_45,
  FreeSpin_map_65_35,
  FreeSpin_map_65_45,
  FreeSpin_map_65_55,
  FreeSpin_map_65_65
};
constexpr BoardSetup kBoards[] = {
    {},
    {.strips = WheelIDType::FREE, .lines = WheelIDType::SUPER_FREE35},
    {.strips = WheelIDType::SUPER_FREE35, .lines = WheelIDType::SUPER_FREE35},
    {.rows = 4, .closedRows = 1, .strips = WheelIDType::SUPER_FREE35, .lines = WheelIDType::SUPER_FREE35},
    {.rows = 4, .strips = WheelIDType::SUPER_FREE45, .lines = WheelIDType::SUPER_FREE45},
    {.rows = 6, .closedRows = 3, .strips = WheelIDType::SUPER_FREE35, .lines = WheelIDType::SUPER_FREE35},
    {.rows = 6, .closedRows = 2, .strips = WheelIDType::SUPER_FREE45, .lines = WheelIDType::SUPER_FREE45},
    {.rows = 6, .closedRows = 1, .strips = WheelIDType::SUPER_FREE55, .lines = WheelIDType::SUPER_FREE55},
    {.rows = 6, .strips = WheelIDType::SUPER_FREE65, .lines = WheelIDType::SUPER_FREE65}};
constexpr const BoardSetup& BoardOf(SpinBoardType type) { return kBoards[std::size_t(type)]; }

// --- Configuration ---
struct MapNodeInfo {
  bool superNode = false;
  int coin = 0;                 // a building's piggies are worth so many average bets
  std::vector<int> extraProps;  // the booster in a box comes first, counted from 1
  int step = 0;
  int Booster() const { return extraProps.empty() ? 0 : extraProps.front(); }
  template <class T>
  using Members = MemberTable<&T::superNode, &T::coin, &T::extraProps, &T::step>;
};

struct FirstGame : BaseThemeConfig {
  std::vector<BaseFixReel> FixReel;
  std::vector<BaseRandomReel> RandomReel;
  std::vector<Theme10001::MapNodeInfo> MapNodeInfo;
  std::vector<BaseJpMultipleConfig> JpMultipleConfig;
  std::vector<BaseLineWinConfig> LineWinConfig;
  std::vector<BasePayTableMultiple> PayTableMultiple;
  template <class T>
  using Members = MemberTable<Inherits<BaseThemeConfig>, &T::FixReel, &T::RandomReel, &T::MapNodeInfo,
                              &T::JpMultipleConfig, &T::LineWinConfig, &T::PayTableMultiple>;
};

class ThemeLocalCfg : public AbstractSlotLocalCfg {
 public:
  std::vector<Theme10001::MapNodeInfo> MapNodeInfo;  // in the order of the file, no step twice
  const Theme10001::MapNodeInfo* NodeAt(int step) const;

  void Take(const FirstGame& config);
  void LoadResAsync(ResLoader& loader) const;
  float GetShowLineTime(const SlotGame& slot) const override;
  std::string GetLocalThemeLine() const override { return "20LINES"; }

 protected:
  void OnInit() override;
};

// The credits on the way to the map's next step are there, or have changed.
struct CollectProgressEvent {};

struct IThemeModel {
  std::shared_ptr<ThemeLocalCfg> LocalThemeCfg;

  // What the last answer said. They are never absent.
  msg::Sub<Slot2::TPiggyFreeGame> FreeGame = Slot2::TPiggyFreeGame{};
  msg::Sub<Slot2::TPiggyMapInfo> MapInfo = Slot2::TPiggyMapInfo{};
  msg::Sub<Slot2::TPiggyBonusGame> BonusGame = Slot2::TPiggyBonusGame{};
  std::int64_t PiggySymbolCoin() const { return FreeGame->perPiggyWin; }
  // Those that the boxes brought for the next building, in the order of the boxes.
  std::array<bool, kBoosters> Boosters() const {
    return {MapInfo->extraSpins > 0, MapInfo->piggyWinMulti > 0, MapInfo->isOneRow, MapInfo->isTwoRow,
            MapInfo->piggyMapBooster > 0};
  }
  virtual int CurProcess() const = 0;  // credits collected; -1 before the first answer
  virtual void CurProcess(int credits) = 0;

  // --- Of the last spin; lists are by reel ---
  int CoinCounts = 0;
  bool JpSymbolLandSound = false;  // it wins a jackpot
  bool HasJpKey = false;
  std::vector<bool> CoinAnticipationList = std::vector<bool>(SPIN_COL);
  std::vector<bool> CoinSoundList = std::vector<bool>(SPIN_COL), PiggySoundList = std::vector<bool>(SPIN_COL);

  virtual void SetLocalThemeCfg(const std::string& json) = 0;

 protected:
  ~IThemeModel() = default;
};

struct IThemeSystem {
  // The bottom bar follows a result, and the end of its show. Wins that are big enough for a display are added by the
  // view.
  virtual void HandleServerSpinResult(E_FEATURE_GAME eState, bool isReEnter, TURN_SPIN_STATUS eTurnState) = 0;
  virtual void HandleSpinEnd(E_FEATURE_GAME eState, bool isReEnter) = 0;
  virtual std::int64_t GetSymbolGold(int symbolID) const = 0;  // of a coin, at the current bet
  virtual void StopControl(E_FEATURE_GAME eState) = 0;         // marks the reels of a result for the view
  virtual int Stage() const = 0;                               // the map's last step that was reached
  virtual bool MapNodeFinish(const MapNodeInfo& node) const = 0;

 protected:
  ~IThemeSystem() = default;
};

struct IThemeNet {
 protected:
  ~IThemeNet() = default;
};

}  // namespace Theme10001
