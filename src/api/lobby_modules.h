#pragma once
// The lobby's features: their IDs, and their downloadable modules. A new feature defines its ID itself.

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "base/reflection/members.h"

namespace Define::C_UILobby {

// IDs of the lobby's buttons and features. A downloadable module has the ID of its feature.
enum class LobbyBtnIDEnum {
  ThemeIconMax = -9999,
  ThemeIconMin = -1001,
  Theme = -100,
  Stamp_Season_5 = -65,
  Stamp_Season_4,
  Stamp_Season_3,
  Stamp_Season_2,
  Stamp_Season_1,
  LoginBind = -8,
  BonusGame,
  SliderBar,
  Razovo,
  SprintLevel,
  FirstGift2,
  NewSlots,
  Treasure,
  None,
  Sign,
  Email,
  Vip,
  Mission,
  Shop,
  Stamp,
  Journey,
  PiggyBank,
  Challenge_Merge,
  Club,
  Set,
  SpeedGift,
  MonthCard,
  FirstPayGift,
  NormalGift,
  LimitGift,
  Rank,
  WorldHunt,
  Quest,
  ThreeDExtraBet,
  NewQuestRookie,
  GrowthFund,
  Lounge,
  Pyramid,
  NewTask,
  VVipInvite,
  WishGem,
  VersionTip,
  BuildDream,
  Halloween
};

EnumNames<LobbyBtnIDEnum::ThemeIconMax, LobbyBtnIDEnum::ThemeIconMin, LobbyBtnIDEnum::Theme,
          LobbyBtnIDEnum::Stamp_Season_5, LobbyBtnIDEnum::Stamp_Season_4, LobbyBtnIDEnum::Stamp_Season_3,
          LobbyBtnIDEnum::Stamp_Season_2, LobbyBtnIDEnum::Stamp_Season_1, LobbyBtnIDEnum::LoginBind,
          LobbyBtnIDEnum::BonusGame, LobbyBtnIDEnum::SliderBar, LobbyBtnIDEnum::Razovo, LobbyBtnIDEnum::SprintLevel,
          LobbyBtnIDEnum::FirstGift2, LobbyBtnIDEnum::NewSlots, LobbyBtnIDEnum::Treasure, LobbyBtnIDEnum::None,
          LobbyBtnIDEnum::Sign, LobbyBtnIDEnum::Email, LobbyBtnIDEnum::Vip, LobbyBtnIDEnum::Mission,
          LobbyBtnIDEnum::Shop, LobbyBtnIDEnum::Stamp, LobbyBtnIDEnum::Journey, LobbyBtnIDEnum::PiggyBank,
          LobbyBtnIDEnum::Challenge_Merge, LobbyBtnIDEnum::Club, LobbyBtnIDEnum::Set, LobbyBtnIDEnum::SpeedGift,
          LobbyBtnIDEnum::MonthCard, LobbyBtnIDEnum::FirstPayGift, LobbyBtnIDEnum::NormalGift,
          LobbyBtnIDEnum::LimitGift, LobbyBtnIDEnum::Rank, LobbyBtnIDEnum::WorldHunt, LobbyBtnIDEnum::Quest,
          LobbyBtnIDEnum::ThreeDExtraBet, LobbyBtnIDEnum::NewQuestRookie, LobbyBtnIDEnum::GrowthFund,
          LobbyBtnIDEnum::Lounge, LobbyBtnIDEnum::Pyramid, LobbyBtnIDEnum::NewTask, LobbyBtnIDEnum::VVipInvite,
          LobbyBtnIDEnum::WishGem, LobbyBtnIDEnum::VersionTip, LobbyBtnIDEnum::BuildDream, LobbyBtnIDEnum::Halloween>
    NamesOf(LobbyBtnIDEnum);

enum class LobbyBtnTypeEnum { None, Right, Bottom, Left };

struct ModuleXZData {
  std::string_view name;
  int unLockLv = 1;
  LobbyBtnIDEnum type = LobbyBtnIDEnum::None;
  int subType = 0;
  bool bIgnore = false;  // true: switched off, so that the module is never downloaded, and its feature is closed
  bool bInLow = false;   // true: downloaded in advance by CheckXZModuleLow, which starts one module at a time
  std::span<const LobbyBtnIDEnum> depTypeLst = {};
};
std::span<const ModuleXZData> ListXZData();
void AddModule(const ModuleXZData& module);
// Returns the name that IXZSystem uses for the module: the module's type and subtype, such as "-5" or "9_1".
std::string GetTransModuleXZType(const ModuleXZData& module);

inline constexpr unsigned NormalGiftSplitLevel = 300;
inline constexpr int LocalSupportTheme[] = {1001, 1002, 1003, 1004, 1005, 1006, 1007, 1008, 1009, 1010, 1011, 1015,
                                            1016, 1017, 1018, 1019, 1020, 1021, 1023, 1024, 1025, 1028, 1043};
inline constexpr int LocalIgnoreJPTheme[] = {1023, 1013};
inline constexpr int LocalIgnoreCollectTip[] = {1070};
inline constexpr LobbyBtnIDEnum ListLeftFlip[] = {LobbyBtnIDEnum::Email, LobbyBtnIDEnum::Mission, LobbyBtnIDEnum::Shop,
                                                  LobbyBtnIDEnum::Stamp};

const std::vector<int>& GetLocalThemeList();  // machines that come with the app

}  // namespace Define::C_UILobby
