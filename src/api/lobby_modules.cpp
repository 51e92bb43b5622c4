#include "api/lobby_modules.h"

#include "api/constants.h"

namespace Define::C_UILobby {
namespace {

using enum LobbyBtnIDEnum;
constexpr LobbyBtnIDEnum kStamp[] = {Stamp};

std::vector<ModuleXZData> modules = {
    {.name = "modules_growthfund", .unLockLv = 11, .type = GrowthFund},
    {.name = "modules_quest", .unLockLv = 12, .type = Quest},
    {.name = "modules_blevel_2000", .unLockLv = 1, .type = Challenge_Merge},
    {.name = "modules_blevel_2001", .unLockLv = 1, .type = Challenge_Merge, .subType = 1},
    {.name = "modules_stamp", .unLockLv = 18, .type = Stamp},
    {.name = "modules_stampseason_async_section1_season5", .unLockLv = 8, .type = Stamp_Season_5, .bIgnore = true},
    {.name = "modules_stampseason_async_section1_season4", .unLockLv = 8, .type = Stamp_Season_4, .bIgnore = true},
    {.name = "modules_stampseason_async_section1_season3", .unLockLv = 8, .type = Stamp_Season_3, .bIgnore = true},
    {.name = "modules_stampseason_async_section1_season2", .unLockLv = 8, .type = Stamp_Season_2, .bIgnore = true},
    {.name = "modules_stampseason_async_section1_season1", .unLockLv = 8, .type = Stamp_Season_1, .bIgnore = true},
    {.name = "modules_worldhunt", .unLockLv = 20, .type = WorldHunt},
    {.name = "modules_threedxtrabet", .unLockLv = 20, .type = ThreeDExtraBet},
    {.name = "modules_club", .unLockLv = 35, .type = Club, .depTypeLst = kStamp},
    {.name = "modules_rank", .unLockLv = 40, .type = Rank},
    {.name = "modules_monthcard", .unLockLv = 1, .type = MonthCard, .bIgnore = true},
    {.name = "modules_firstgift2", .unLockLv = 1, .type = FirstGift2, .bIgnore = true},
    {.name = "modules_sprintlevel", .unLockLv = 1, .type = SprintLevel, .bIgnore = true},
    {.name = "modules_lounge", .unLockLv = 50, .type = Lounge},
    {.name = "modules_razovo", .unLockLv = 50, .type = Razovo, .bInLow = true},
    {.name = "modules_pyramidtreasure", .unLockLv = 1, .type = Pyramid},
    {.name = "modules_newtask", .unLockLv = 1, .type = NewTask},
    {.name = "modules_wishgem", .unLockLv = 1, .type = WishGem, .bInLow = true},
    {.name = "modules_newslotspass_theme_theme1045", .unLockLv = 1, .type = NewSlots},
    {.name = "modules_newslotspass_theme_theme1058", .unLockLv = 1, .type = NewSlots, .subType = 1},
    {.name = "modules_vvipinvite", .unLockLv = 1, .type = VVipInvite},
    {.name = "modules_builddream", .unLockLv = 1, .type = BuildDream},
    {.name = "modules_halloween", .unLockLv = 1, .type = Halloween},
};

}  // namespace

std::span<const ModuleXZData> ListXZData() { return modules; }
void AddModule(const ModuleXZData& module) { modules.push_back(module); }

std::string GetTransModuleXZType(const ModuleXZData& module) {
  std::string type = std::to_string(int(module.type));
  return module.subType < 1 ? type : type + "_" + std::to_string(module.subType);
}

const std::vector<int>& GetLocalThemeList() {
  static const std::vector<int> packaged = [] {
    std::vector<int> themes{1010, 1001};
    if (C_Common::TestPackage) themes.push_back(C_Common::TestNewThemeID);
    return themes;
  }();
  return packaged;
}

}  // namespace Define::C_UILobby
