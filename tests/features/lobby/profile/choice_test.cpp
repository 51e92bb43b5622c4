#include "api/account.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/login.h"
#include "api/profile_model.h"
#include "api/server_clock.h"
#include "api/storage.h"
#include "changes.h"
#include "engine/ui.h"
#include "features/lobby/panel_ids.h"
#include "features/lobby/profile/choice_tips.h"
#include "lobby_fixture.h"
#include "player/goods/goods_model.h"
#include "protocol/PlatData/props.msg.h"

using PlatEvent::ExpireProp;

namespace {

struct Choice : InLobby {
  template <class T>
  static Ref<T> Model() {
    return GameApp::Interface().GetModel<T>();
  }
  void Open() {
    LayerManager::OpenPanel(LayerID::UIUserInfoChoose);
    game.Until("UIUserInfoChoose/ContentPhoto");
    game.Wait(1);
  }
  std::string PictureOf(const char* image) { return game.Find(image).Get<Image>()->sprite->name; }
  // Checks that only this tab is highlighted, and that only its list is shown.
  void ExpectTab(const std::string& selected) {
    for (const std::string tab : {"Photo", "Frame", "Theme"}) {
      const bool isSelected = tab == selected;
      EXPECT_EQ(game.Sees("n" + tab), !isSelected) << tab;
      EXPECT_EQ(game.Sees("n" + tab + "Active"), isSelected) << tab;
      EXPECT_EQ(game.Sees("Content" + tab), isSelected) << tab;
    }
  }
  // The names of the list's items that show `mark`, in the list's order.
  std::string Marked(const char* list, const char* mark) {
    std::string marked;
    for (const Node* const item : game.Find(list).Children())
      if (item->FindDeep(mark)->Active()) marked += item->name + " ";
    return marked;
  }
  bool CanApply(const char* button) { return game.Find(button).Get<Button>()->Interactable(); }
};

TEST_F(Choice, APictureAndAFrameAreKeptForTheNextLogin) {
  const std::string picture = Model<IAccountModel>()->PicUrl() == "15" ? "16" : "15";
  const int frame = Model<IProfileModel>()->HeadFrame() == 1 ? 2 : 1;
  Open();
  ExpectTab("Photo");
  const std::string before = Model<IAccountModel>()->PicUrl();
  Changes choice(game, "UIUserInfoChoose"), lobby(game, "UILobby");
  game.Tap("UIUserInfoChoose/" + picture);
  const std::string ofPicture = "spHead: head_" + before + " -> head_" + picture + "\n";
  EXPECT_EQ(choice.ReadNew(), ofPicture +
                                  "ChooseLight: there\n"
                                  "arrow: there\n"
                                  "lTipPhoto: there, choose one of these photos\n");
  EXPECT_EQ(Marked("ContentPhoto", "ChooseLight"), picture + " ");
  game.Tap("BtnChangePhoto");
  game.Gone("UIUserInfoChoose");
  Open();
  choice.ReadNew();
  game.Tap("nFrame/Btn");
  ExpectTab("Frame");
  EXPECT_EQ(choice.ReadNew(),
            "nPhotoActive: gone\n"
            "nFrame: gone\n"
            "nPhoto: there, Photos\n"
            "nFrameActive: there, Frames CHANGE\n");
  game.Tap("ContentFrame/" + std::to_string(frame));
  EXPECT_EQ(choice.ReadNew(),
            "spFrame: frame_0 -> frame_1\n"
            "ChooseLight: there\n"
            "arrow: there\n"
            "lTipFrame: there, Welcome to Velmora!\n");
  game.Tap("nTheme/Btn");
  EXPECT_FALSE(game.Sees("nHead")) << "a theme changes the lobby, not the player's picture";
  game.Tap("nFrame/Btn");
  game.Tap("BtnChangeFrame");
  game.Gone("UIUserInfoChoose");
  EXPECT_EQ(lobby.ReadNew(), "spFrame: frame_0 -> frame_1\n" + ofPicture);
  for (int login = 0; login < 2; ++login) {
    EXPECT_EQ(Model<IAccountModel>()->PicUrl(), picture);
    EXPECT_EQ(Model<IProfileModel>()->HeadFrame(), frame);
    EXPECT_EQ(PictureOf("UILobbyTop/spHead"), "head_" + picture);
    EXPECT_EQ(PictureOf("UILobbyTop/spFrame"), "frame_" + std::to_string(frame));
    if (login > 0) break;
    GameApp::Interface().GetSystem<ILoginSystem>()->LoginOut();
    game.Tap("BtnLater");
    game.Until("BtnSet");
    game.Wait(3);
  }
}

TEST_F(Choice, LockedFramesComeLastAndCanOnlyBeTriedOn) {
  const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerTime();
  GoodsModel::Instance().ExpirePropList().push_back(
      ExpireProp{.propID = 40011, .subPropID = 0, .expireTime = std::int32_t(now + 8), .totalNum = 1});
  Open();
  game.Tap("nFrame/Btn");
  std::string order;
  for (const Node* item : game.Find("ContentFrame").Children()) order += item->name + " ";
  EXPECT_EQ(order, "0 1 2 3 40011 40004 40005 40009 40010 ");

  EXPECT_EQ(Marked("ContentFrame", "Lock"), "40004 40005 40009 40010 ");
  game.Tap("ContentFrame/40009");
  EXPECT_FALSE(CanApply("BtnChangeFrame"));
  game.Tap("ContentFrame/40011");
  EXPECT_TRUE(CanApply("BtnChangeFrame"));
  EXPECT_TRUE(game.Text("lTipFrame").starts_with("Quest Rank NO.1, limited time: 00:00:0")) << game.Text("lTipFrame");
  game.Wait(12);
  EXPECT_FALSE(CanApply("BtnChangeFrame")) << "the frame has expired";
  game.Expect("lTipFrame", "Quest Rank NO.1, limited time: 14 Days");
  game.Tap("BtnLater");
}

TEST_F(Choice, ANewThemeHasARedPointUntilSeenAndChangesTheLobby) {
  constexpr int kFestive = 43'001;
  const std::int64_t now = GameApp::Interface().GetSystem<IServerClock>()->GetServerTime();
  GoodsModel::Instance().ExpirePropList().push_back(
      ExpireProp{.propID = kFestive, .subPropID = 0, .expireTime = std::int32_t(now + 500), .totalNum = 1});
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById("NewTheme", 1);
  game.Wait(1.5);
  EXPECT_TRUE(game.Sees("AvtBtn/RedTips"));
  LayerManager::OpenPanel(LayerID::UIUserInfoChoose);
  game.Until("nPhotoActive");
  game.Wait(1);
  game.Tap("nTheme/Btn");
  ExpectTab("Theme");
  game.Tap("ContentTheme/43001");
  game.Tap("BtnChangeTheme");
  game.Gone("UIUserInfoChoose");
  game.Wait(1.5);
  EXPECT_FALSE(game.Sees("AvtBtn/RedTips"));
  EXPECT_TRUE(game.Sees("UIHalloweenBgEffect/Wall"));
  EXPECT_FALSE(game.Sees("UILobbyBgEffect/Wall"));
  EXPECT_TRUE(game.Sees("UIHalloweenLobbyBottom/Bar"));
}

TEST(ChoiceTips, SayHowToGetItOrHowLongItLasts) {
  constexpr std::int64_t kNow = 1000;
  const ExpireProp runs{.expireTime = 1500}, over{.expireTime = 500}, forever{.expireTime = -1};
  const struct {
    ChoiceTipRule rule;
    int id;
    const char* desc;
    const ExpireProp* prop;
    ChoiceTip want;
  } cases[] = {
      {PictureTip, 12, "", nullptr, {"choose one of these photos"}},
      {PictureTip, 41001, "", nullptr, {"Unlock in the current Path of Legends"}},
      {PictureTip, 41001, "Old path", &forever, {"Old path"}},
      {PictureTip, 41001, "Old path", &runs, {"choose one of these photos"}},
      {PictureTip, 41017, "Old path", &over, {"Unlocked during the 2025 limited-time Halloween event"}},
      {FrameTip, 1, "", nullptr, {"Welcome to Velmora!"}},
      {FrameTip, 40001, "League", &over, {"League"}},
      {FrameTip, 40001, "League", &runs, {"League", "League, limited time: ", 1500}},
      {FrameTip, 40005, "League", nullptr, {"League: 7 Days"}},
      {FrameTip, 40005, "League", &runs, {"League: 7 Days", "League: ", 1500}},
      {FrameTip, 40009, "", nullptr, {"Quest Rank NO.3, limited time: 14 Days"}},
      {FrameTip, 40012, "", nullptr, {"Quest Rank NO.1, limited time: 14 Days"}},
      {ThemeTip, 43001, "", &runs, {"Welcome to Velmora!", "Limited-time trial: ", 1500}},
      {ThemeTip, 43002, "Winter", &runs, {"Winter", "Winter, limited time: ", 1500}},
      {ThemeTip, 43002, "Winter", &forever, {"Winter"}},
  };
  for (const auto& c : cases) {
    const ChoiceTip tip = c.rule(LocalItemsCfg{.goodsID = c.id, .desc = c.desc}, c.prop, kNow);
    EXPECT_EQ(tip.text + "|" + tip.before + "|" + std::to_string(tip.until),
              c.want.text + "|" + c.want.before + "|" + std::to_string(c.want.until))
        << c.id;
  }
}

}  // namespace
