// Every page can be closed.

#include "api/panel_id.h"
#include "game_fixture.h"
#include "gateway/player.h"
#include "ui/panels/layer_manager.h"

namespace {

using Pages = std::vector<std::pair<const char*, const char*>>;  // each page, with the button that closes it

struct Crosses : GameFixture {
  void CloseEach(const Pages& pages) {
    for (const auto& [page, cross] : pages) {
      SCOPED_TRACE(page);
      const std::string name = page;
      LayerManager::OpenPanel(Define::C_Layer::PanelId(name));
      try {
        game.Until(name + "/" + cross, 5);
        game.Wait(0.7);
        game.Tap(name + "/" + cross);
        game.Gone(name, 5);
      } catch (const DriveFailure& failure) {
        ADD_FAILURE() << failure.what();
        if (const Ref<UIPanel> open = LayerManager::FindPanel(name)) open->CloseSelf();
      }
      game.Wait(0.3);
    }
  }
};

TEST_F(Crosses, EachClosesItsPage) {
  Player::newcomer.level = 30;
  LogIn(
      "vip 4 8000\nage 10\ngift special\ngift boost\ngift regular\ngift reveal\ngift rescue\njourney\n"
      "welcome day 1\nactivity 16\ncases 4 1\n");
  game.Until("Mission", 60);
  game.Wait(3);
  CloseEach({{"UIBrokeGift", "BtnClose"},
             {"UIEmail", "closeBtn"},
             {"UIEmailDelete", "closeBtn"},
             {"UIFirstGift", "CloseBtn"},
             {"UIFirstGift2", "CloseBtn"},
             {"UIFirstPayGift", "btn_close"},
             {"UILimitGift", "BtnClose"},
             {"UILobbyBonus", "btn_close"},
             {"UILobbyChoiceLocation", "closeBtn"},
             {"UILobbyUserInfo", "closeBtn"},
             {"UIMissionFramework", "CloseBtn"},
             {"UIMissionLegendPop", "btn_close"},
             {"UIMissionNotice", "BtnClose"},
             {"UINewTask", "BtnClose"},
             {"UINormalGift", "BtnClose"},
             {"UIPassBuyLevel", "closeBtn"},
             {"UIPassBuyLevelOne", "closeBtn"},
             {"UIPassBuyPlus", "closeBtn"},
             {"UIPassLevelUp", "closeBtn"},
             {"UIQuestCollectMain", "BtnClose"},
             {"UIQuestInfoDialog", "Btn"},
             {"UIQuestMap", "CloseBtn"},
             {"UIQuestNewDialog", "cha"},
             {"UIQuestPassBuy", "cha"},
             {"UIQuestPassInfo", "CloseBtn"},
             {"UIQuestRank", "btn_close"},
             {"UIQuestShop", "CloseBtn"},
             {"UIQuestWheel", "btn_close"},
             {"UIQuestWildSelect", "BtnClose"},
             {"UIRateStar", "BtnClose"},
             {"UIRateUS", "BtnClose"},
             {"UIRookieRoad", "CloseBtn"},
             {"UISet", "BtnClose"},
             {"UISpeedGift", "btn_close"},
             {"UIUserInfoChoose", "BtnClose"},
             {"UIUserInfoRename", "closeBtn"},
             {"UIVersionTip", "BtnClose"}});
}

TEST_F(Crosses, EachClosesItsPageInGamesWithOtherPlayers) {
  Player::newcomer.level = 30;
  Player::newcomer.pbStatus |= 1 << 15;  // the player has seen the league's guide
  LogIn("club 1\ndream guide 3\ndream past 3\n");
  game.Until("Mission", 60);
  game.Wait(3);
  CloseEach({{"UIClubRankMain", "btn_close"},
             {"UIClubRankLevelInfo", "btn_close"},
             {"UIClubRankHistory", "btn_close"},
             {"UIClubRule", "Back"},
             {"UIClubLevel", "BtnClose"},
             {"UIClubPassLevel", "BtnClose"},
             {"UIClubStamp", "BtnClose"},
             {"UIClubInviteFriends", "BtnClose"},
             {"UIClubMain", "BtnClose"},
             {"UIStampPrizes", "CloseBtn"},
             {"UIStampHistory", "CloseBtn"},
             {"UIStampShop", "CloseBtn"},
             {"UIStampSlots", "CloseBtn"},
             {"UIStampCollectDialog", "CloseBtn"},
             {"UIStampAlbum", "BtnBack"},
             {"UIBuildDreamMap", "BtnClose"},
             {"UIBuildDreamExhibition", "BtnClose"},
             {"UIBuildDreamRank", "btn_close"},
             {"UIBuildDreamPop", "btn_close"},
             {"UIThreeDRank", "btn_close"},
             {"UIThreeDRankInfo", "btn_close"},
             {"UIThreeDExtraBetPop", "cha"},
             {"UIThreeDExtraBetSlot", "btn_close"},
             {"UIRank", "btn_close"},
             {"UIRankInfoPop", "btn_close"},
             {"UIWishGem", "btn_close"},
             {"UIThemeGroupRankInfo", "btn_close"},
             {"UIVVipInvite", "BtnClose"},
             {"UIFBInvitePop", "btn_close"}});
}

}  // namespace
