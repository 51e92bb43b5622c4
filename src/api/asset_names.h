#pragma once
// Names of resource bundles and of sounds.

#include <string_view>

namespace Define {

namespace C_Common::ABDefine {
inline constexpr std::string_view ABAward = "common_sprites_async_abaward";
inline constexpr std::string_view ABHead = "common_sprites_async_abhead";
inline constexpr std::string_view ABHeadFrame = "common_sprites_async_abheadframe";
inline constexpr std::string_view ABHeadTheme = "common_sprites_async_abheadtheme";
inline constexpr std::string_view ABJson = "configs_json_abjson";
inline constexpr std::string_view ABCountry = "common_sprites_async_abcountry";
inline constexpr std::string_view ABLoading = "common_sprites_async_abloading";
inline constexpr std::string_view ABThemeIcon = "common_sprites_async_abthemeicon";
inline constexpr std::string_view ABNewSlotsPassIcon = "common_sprites_async_abnewslotspass";
inline constexpr std::string_view ABMainMixer = "common_mainmixer";
inline constexpr std::string_view ABShader = "common_shaders";
inline constexpr std::string_view ABGoods = "common_sprites_async_abgoods";
inline constexpr std::string_view ABGoods_ChallengeSkin = "common_sprites_async_abgoods_merge";
inline constexpr std::string_view ABGoodsNew = "common_sprites_async_abgoodsnew";
inline constexpr std::string_view ABGoodsNew_BLevel = "common_sprites_async_abgoodsnew_blevel";
inline constexpr std::string_view ABGoodsNew_Coupon = "common_sprites_async_abgoodsnew_coupon";
inline constexpr std::string_view ABGoodsNew_BuildDream = "common_sprites_async_abgoodsnew_builddream";
inline constexpr std::string_view ABGoodsNew_Gashapon = "common_sprites_async_abgoodsnew_gashapon";
inline constexpr std::string_view ABThemeIsalnd = "common_sprites_async_abthemeiconisland";
inline constexpr std::string_view ABThemeIslandMachine = "common_sprites_async_abthemeislandmachine";
inline constexpr std::string_view ABStars = "common_sprites_async_abstars";
inline constexpr std::string_view ABButtonRight = "common_sprites_async_abbuttonmoduleright";
inline constexpr std::string_view ABRankBadge = "common_sprites_async_ABBadge";
inline constexpr std::string_view ABRankBadgeEffect = "common_sprites_async_abbadgeeffect";
inline constexpr std::string_view ABBetPos = "common_sprites_async_abbetpos";
inline constexpr std::string_view ABRankPointIcon = "common_sprites_async_abrankpointicon";
inline constexpr std::string_view ABLobbyRankBadge = "common_sprites_async_ABLobbyBadge";
inline constexpr std::string_view ABLobbyBg = "common_sprites_async_ABLobbyBg";
inline constexpr std::string_view ABShopVip = "common_sprites_async_abshopvip";
inline constexpr std::string_view EmailCommunity = "modules_Email_Sprites_CommunityAsync";
inline constexpr std::string_view ABBLevelRank = "common_sprites_async_abblevelrank";
inline constexpr std::string_view ABVip = "common_sprites_async_abvip";
inline constexpr std::string_view ABBLevel = "common_sprites_async_abblevel";
inline constexpr std::string_view BLevelWater = "common_sprites_async_abwaterbox";
inline constexpr std::string_view BLevelWaterLv = "common_sprites_async_abwaterlevel";
inline constexpr std::string_view ABXZTip = "common_sprites_async_abxztip";
inline constexpr std::string_view ABButton = "common_sprites_async_abbutton";
inline constexpr std::string_view ABStampFinish = "common_sprites_async_abstamp_finish";
}  // namespace C_Common::ABDefine

namespace Challenge::ABDefine {
inline constexpr std::string_view ShopPropIcon = "modules_blevel_common_sprites_async_shopprop";
inline constexpr std::string_view TreasureObjKey = "modules_blevel_common_sprites_async_key";
inline constexpr std::string_view TreasureObjBig = "modules_blevel_common_sprites_async_treasurebig";
inline constexpr std::string_view TreasureObj = "modules_blevel_common_sprites_async_treasure";
inline constexpr std::string_view MissionIcon = "modules_blevel_common_sprites_async_missison";
inline constexpr std::string_view ItemContentType = "modules_blevel_2000_sprites_info_async";
inline constexpr std::string_view GridIcon = "modules_blevel_2000_sprites_lobby_async_grid";
inline constexpr std::string_view IconSpriteAlt = "modules_blevel_2000_sprites_lobby_icon_challengeicon_spriteatlas";
inline constexpr std::string_view NodePrefab = "modules_blevel_2000_prefabs_node";
inline constexpr std::string_view TitleIcon = "modules_blevel_2000_sprites_lobby_async_title";
}  // namespace Challenge::ABDefine

namespace C_UIClub::ABDefine {
inline constexpr std::string_view ABClubIcon = "modules_club_sprites_async_abclubicon";
inline constexpr std::string_view ABClubSection = "modules_club_sprites_async_abclubsection";
inline constexpr std::string_view ABClubLevelName = "modules_club_sprites_async_abclublvname";
}  // namespace C_UIClub::ABDefine

namespace Mission::ABDefine {
inline constexpr std::string_view PASS_IMG = "modules_mission_sprites_passasync";
}  // namespace Mission::ABDefine

namespace C_Audio {
inline constexpr std::string_view BundleName = "audios";
inline constexpr std::string_view LOBBY_BGM = "lobby_bgm";
inline constexpr std::string_view LOBBY_BGM_CHRIS = "lobby_bgm_chris";
inline constexpr std::string_view LOBBY_BGM_CHUNJIE = "lobby_bgm_chunjie";
inline constexpr std::string_view LOBBY_BGM_Halloween = "lobby_bgm_hallowen";
inline constexpr std::string_view GLOBAL_MAX_BET = "global_max_bet";
inline constexpr std::string_view COMMON_BELL = "common_bell";
inline constexpr std::string_view COMMON_CLICK = "common_click";
inline constexpr std::string_view COMMON_CLOSE = "common_close";
inline constexpr std::string_view COMMON_COLLECTION = "common_collection";
inline constexpr std::string_view COMMON_COLLECTION_DIAMOND = "common_collection_diamond";
inline constexpr std::string_view COMMON_SPINAUTO = "common_spinauto";
inline constexpr std::string_view HALL_INFORMATION = "hall_information";
inline constexpr std::string_view HALL_STORE = "hall_store";
inline constexpr std::string_view HALL_STORE_BUY = "hall_store_buy";
inline constexpr std::string_view HALL_TIPS = "hall_tips";
inline constexpr std::string_view HALL_VIP = "hall_vip";
inline constexpr std::string_view COMMON_WINBGM = "common_winbgm";
inline constexpr std::string_view COMMON_WINBGMEND = "common_winbgmend";
inline constexpr std::string_view WIN_BIGWIN = "win_bigwin";
inline constexpr std::string_view WIN_MEGAWIN = "win_megawin";
inline constexpr std::string_view WIN_SUPERWIN = "win_superwin";
inline constexpr std::string_view WIN_UNLIMITEDWIN = "win_unlimitedwin";
inline constexpr std::string_view DAILY_CHOOSE = "daily_choose";
inline constexpr std::string_view SPIN_CLICK = "spin_click";
inline constexpr std::string_view COMMON_CHOOSE = "common_choose";
inline constexpr std::string_view SOCIAL_RANKING_IN = "social_ranking_in";
inline constexpr std::string_view COMMON_GUIDE_ALL = "common_guide_all";
inline constexpr std::string_view COMMON_GUIDE_POP = "common_guide_pop";
inline constexpr std::string_view COMMON_GUIDE_SPIN = "common_guide_spin";
inline constexpr std::string_view COMMON_SPIN_STOP = "common_spin_stop";
inline constexpr std::string_view COMMON_QUEST_TRANSITION = "common_quest_transition";
inline constexpr std::string_view REEL_STOP = "reel_stop";
}  // namespace C_Audio

namespace C_Audio_UILobbyBonus {
inline constexpr std::string_view BundleName = "bounsaudios";
inline constexpr std::string_view REGULAR_BGM = "Regular_bgm";
inline constexpr std::string_view REGULAR_COLLECTION = "Regular_collection";
inline constexpr std::string_view REGULAR_EGGS = "Regular_eggs";
inline constexpr std::string_view REGULAR_SLOT_REWARD = "Regular_slot_reward";
inline constexpr std::string_view REGULAR_SLOT_SPEED = "Regular_slot_speed";
inline constexpr std::string_view REGULAR_SLOT_SPIN = "Regular_slot_spin";
inline constexpr std::string_view REGULAR_SLOT_STAR = "Regular_slot_star";
inline constexpr std::string_view REGULAR_SLOT_STOP = "Regular_slot_stop";
inline constexpr std::string_view WHEEL_AGAIN1 = "wheel_again1";
inline constexpr std::string_view WHEEL_AGAIN2 = "wheel_again2";
inline constexpr std::string_view WHEEL_APPEAR = "wheel_appear";
inline constexpr std::string_view WHEEL_SPIN = "wheel_spin";
inline constexpr std::string_view WHEEL_STOP1 = "wheel_stop1";
inline constexpr std::string_view WHEEL_STOP2 = "wheel_stop2";
inline constexpr std::string_view WHEEL_TURN = "wheel_turn";
}  // namespace C_Audio_UILobbyBonus

namespace C_Audio_UILoginBonus {
inline constexpr std::string_view BundleName = "loginbonusaduios";
inline constexpr std::string_view NOVICE_SIGN_FLY = "novice_sign_fly";
inline constexpr std::string_view NOVICE_SIGN_HIT = "novice_sign_hit";
inline constexpr std::string_view NOVICE_SIGN_REWARD = "novice_sign_reward";
inline constexpr std::string_view SIGN_ALARM = "sign_alarm";
inline constexpr std::string_view SIGN_COIN = "sign_coin";
inline constexpr std::string_view SIGN_FINSH = "sign_finsh";
inline constexpr std::string_view SIGN_HIT = "sign_hit";
inline constexpr std::string_view SIGN_FLY = "sign_fly";
inline constexpr std::string_view SIGN_TOTAL = "sign_total";
}  // namespace C_Audio_UILoginBonus

namespace C_UIAward::Audio {
inline constexpr std::string_view Awesome_Collect = "awesome_collection";
inline constexpr std::string_view Awesome_Add = "awesome_additional";
}  // namespace C_UIAward::Audio

namespace C_UIClevelWheel::Audio {
inline constexpr std::string_view CLEVEL_WHEEL_DREAM = "clevel_wheel_dream";
inline constexpr std::string_view CLEVEL_WHEEL_STOP = "clevel_wheel_stop";
}  // namespace C_UIClevelWheel::Audio

namespace C_UIClub::Audio {
inline constexpr std::string_view Club_Box = "club_box";
inline constexpr std::string_view Club_Coin = "club_coin";
inline constexpr std::string_view Club_Stamp = "club_stamp";
inline constexpr std::string_view Club_Stamp_Click = "club_stamp_click";
}  // namespace C_UIClub::Audio

namespace Mission::Audio {
inline constexpr std::string_view MissionFly = "MISSION_fly";
inline constexpr std::string_view MissionHIT = "MISSION_hit";
inline constexpr std::string_view MissionOverTurn = "MISSION_overturn";
inline constexpr std::string_view MissionFreeze = "MISSION_freeze";
inline constexpr std::string_view MissionDailyFly = "daily_fly";
inline constexpr std::string_view MissionDailyCollect = "daily_collection";
inline constexpr std::string_view MissionDailyComplete = "daily_complete";
inline constexpr std::string_view MissionLight = "daily_light";
inline constexpr std::string_view MissionDailyAppear = "daily_appear";
inline constexpr std::string_view MissionMutiFly = "multiple_fly";
inline constexpr std::string_view MissionMutiAdd = "multiple_add";
inline constexpr std::string_view MissionMuti = "daily_multiple";
}  // namespace Mission::Audio

namespace NewSlotsPass::C_Audio {
inline constexpr std::string_view PassShow = "newslotspass_show";
inline constexpr std::string_view PassUnLock = "newslotspass_unlock";
inline constexpr std::string_view PassPazzle = "newslotspass_puzzle";
inline constexpr std::string_view PassPazzleCol = "newslotspass_vortex";
inline constexpr std::string_view PassPazzleTrans = "newslotspass_puzzle_transition";
inline constexpr std::string_view PassPazzleComplete = "newslotspass_complete_transition";
}  // namespace NewSlotsPass::C_Audio

namespace NewSprintLevel::Audio {
inline constexpr std::string_view BingoFly = "level_bingo_fly";
inline constexpr std::string_view BingoGet = "level_bingo_get";
inline constexpr std::string_view BoxCollection = "level_box_collection";
inline constexpr std::string_view BoxFly = "level_box_fly";
inline constexpr std::string_view BoxOpen = "level_box_open";
inline constexpr std::string_view BoxShake = "level_box_shake";
inline constexpr std::string_view ReachFly = "level_reach_fly";
inline constexpr std::string_view ReachPop = "level_reach_pop";
inline constexpr std::string_view RazovoPop = "level_razovo_pop";
inline constexpr std::string_view RazovoAppears = "level_razovo_appears";
}  // namespace NewSprintLevel::Audio

namespace Rank_Common::Audio {
inline constexpr std::string_view RANK_DECLINE = "rank_decline";
inline constexpr std::string_view RANK_GUIDE_ALL = "rank_guide_all";
inline constexpr std::string_view RANK_GUIDE_POP = "rank_guide_pop";
inline constexpr std::string_view RANK_ICON = "rank_icon";
inline constexpr std::string_view RANK_LOCK = "rank_lock";
inline constexpr std::string_view RANK_NUMBER = "rank_number";
inline constexpr std::string_view RANK_PROMOTION = "rank_promotion";
inline constexpr std::string_view RANK_QUALIYING_POP = "rank_qualiying_pop";
inline constexpr std::string_view RANK_RESULTS_IN = "rank_results_in";
}  // namespace Rank_Common::Audio

namespace Challenge::MergeAudio {
inline constexpr std::string_view MergeEndBGM = "challenge_complete";
inline constexpr std::string_view MergeBGM = "MergeBgm";
inline constexpr std::string_view Merge = "challenge_merge";
inline constexpr std::string_view MergeClick = "challenge_click";
inline constexpr std::string_view MergeTargetCollect = "challenge_collect";
inline constexpr std::string_view MergeTargetFly = "challenge_fly";
inline constexpr std::string_view MergeTargetHit = "challenge_hit";
inline constexpr std::string_view MergePlay = "coin_click";
inline constexpr std::string_view MergeSpawnFoodFly = "food_fly";
inline constexpr std::string_view MergeSpawnFoodFlyEnd = "food_freeze";
inline constexpr std::string_view MergeBreakBubbel = "food_unlock";
inline constexpr std::string_view MergeLevelUp = "challenge_levelup";
inline constexpr std::string_view MergeLevelUpEnd = "levelup_complete";
inline constexpr std::string_view MergeLevelUpTips = "level_tips";
inline constexpr std::string_view MergeTargeMove = "food_move";
inline constexpr std::string_view BaoXiangOpen = "challenge_box";
inline constexpr std::string_view BaoXiangFly = "box_move";
inline constexpr std::string_view BaoXiangFlyEnd = "box_freeze";
inline constexpr std::string_view Key = "challenge_keys";
inline constexpr std::string_view KeyOpen = "box_unlock";
inline constexpr std::string_view TreasureAnim = "reward_box";
}  // namespace Challenge::MergeAudio

}  // namespace Define
