#include "api/gifts.h"
#include "api/level.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/pop_scene.h"
#include "api/pop_ui.h"
#include "api/sign_in.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "app/popup/first_gift_rules.h"
#include "app/sdk/sdk_system.h"
#include "base/time_units.h"
#include "engine/time.h"
#include "features/days/panel_ids.h"
#include "features/gifts/panel_ids.h"
#include "features/ranks/panel_ids.h"
#include "features/vip/panel_ids.h"
#include "panel_fixture.h"
#include "player/config/qh_model.h"
#include "player/plat/plat_model.h"
#include "player/plat/plat_net.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/gifts.msg.h"
#include "protocol/PlatData/shop.msg.h"
#include "protocol/PlatData/vip.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/pop_scene_manager.h"
#include "ui/popup/pop_ups.h"

class UISigned_New : public PopBackView {};
class UILobbyShop : public PopBackView {};
class UINormalGift : public PopBackView {};
class UILimitGift : public PopBackView {
 public:
  void Press() {
    NavigateTo([] { LayerManager::OpenPanel(LayerID::UIRank); });
  }
};
class UIFirstGift2 : public PopBackView {
 public:
  static inline std::string opened;
  void OnOpen() override {
    const auto data = Data<UIFirstGift2Data>();
    opened = std::to_string(data->id) + " " + std::to_string(data->zfSceneID);
  }
};
class UINewVipTip : public PopBackView {};
class UIRank : public SystemView {};
template const PanelClass& PanelOf<UIFirstGift2>();
template const PanelClass& PanelOf<UINewVipTip>();
template const PanelClass& PanelOf<UISigned_New>();
template const PanelClass& PanelOf<UILobbyShop>();
template const PanelClass& PanelOf<UINormalGift>();
template const PanelClass& PanelOf<UILimitGift>();
template const PanelClass& PanelOf<UIRank>();

static constexpr PanelRow kPanels[] = {
    {LayerID::UISigned_New, PanelOf<class UISigned_New>}, {LayerID::UILobbyShop, PanelOf<class UILobbyShop>},
    {LayerID::UINormalGift, PanelOf<class UINormalGift>}, {LayerID::UILimitGift, PanelOf<class UILimitGift>},
    {LayerID::UIFirstGift, PanelOf<class UIFirstGift2>},  {LayerID::UIFirstGift2, PanelOf<class UIFirstGift2>},
    {LayerID::UINewVipTip, PanelOf<class UINewVipTip>},   {LayerID::UIRank, PanelOf<class UIRank>}};

namespace {

constexpr int kSigned = 0, kFirstGift = 2, kPiggy = 3, kNewVipTip = 35, kNormalGift = 13, kLimitGift = 14, kRank = 17,
              kUnknown = 99, kNotThere = 56;

struct Switches : QHModel {
  QHModelData::ScenePopSort sort;
  QHModelData::SceneGiftCfg gifts;
  int asked = 0;
  void OnInit() override {}
  std::optional<QHModelData::ScenePopSort> ScenePopSort() override { return ++asked, sort; }
  std::optional<QHModelData::SceneGiftCfg> SceneGiftCfg() override { return gifts; }
};

struct Net : PlatNet {
  int asked = 0;
  std::string set;
  void Send(int cmdId, const msg::Message& request) override {
    asked += cmdId == PlatEvent::GET_USER_DOLLAR_PUR;
    if (cmdId == PlatEvent::OPER_CLIENT_STATUS) set += msg::ToText(request);
  }
};
struct OldAccount : AbstractSystem, ISignedSystem {
  void OnInit() override {}
  bool CheckSigned() override { return false; }
  void OpenSignedPanel(bool) override {}
  void CheckLoginTimeAndRefershData() override {}
  int CreateDays() const override { return 20; }
  bool IsFirstLoginToday(bool) override { return false; }
  void SaveFirstLogin() override {}
};
struct NewUser : SDKSystem {
  bool IsNewUser() const override { return true; }
};

// Shows a pop-up by opening its panel, except for two panels that a test can choose:
//   - `declined`: no panel opens, and Show returns false
//   - `promised`: no panel opens, but Show returns true
int declined = 0, promised = 0;
template <int panel>
bool Show(PopScene) {
  return panel == promised || (panel != declined && LayerManager::OpenPanel(panel));
}
constexpr PopUp kPopUps[] = {{kSigned, LayerID::UISigned_New, Show<LayerID::UISigned_New>},
                             {kPiggy, LayerID::UILobbyShop, Show<LayerID::UILobbyShop>},
                             {kNormalGift, LayerID::UINormalGift, Show<LayerID::UINormalGift>},
                             {kLimitGift, LayerID::UILimitGift, Show<LayerID::UILimitGift>}};

struct Series : PanelFixture {
  Switches& switches = *new Switches;
  Net& net = *new Net;
  PopSceneManager& series = PopSceneManager::Instance();

  Series() {
    SetPanelClasses(kPanels);
    GameApp::Interface().RegisterModel<IQHModel>(&switches);
    GameApp::Interface().RegisterNet<IPlatNet>(&net);
    GameApp::Interface().RegisterSystem<ISignedSystem>(new OldAccount);
    AddPopUps(kPopUps);
    Hear<PopUIFinishEvent>([](const PopUIFinishEvent&) { return "over"; });
    constexpr int kScenes = 10;
    switches.sort.ctrlTimesLst.resize(kScenes);
    switches.sort.ctrlGiftNumLst.resize(kScenes);
    switches.sort.sceneGiftLst.resize(kScenes);
    switches.sort.scenePopUILst.resize(kScenes);
  }
  void Configure(PopScene scene, std::vector<int> popUps, std::vector<int> gifts = {}, int perRun = 0, int perDay = 0) {
    const int i = int(scene) - 1;
    switches.sort.sceneLst.push_back(int(scene));
    switches.sort.scenePopUILst[i] = std::move(popUps);
    switches.sort.sceneGiftLst[i] = std::move(gifts);
    switches.sort.ctrlGiftNumLst[i] = perRun;
    switches.sort.ctrlTimesLst[i] = perDay;
  }
  // Shows a series of pop-ups, closes each one, and returns their names. "over" follows when the game announces the end
  // of the series.
  std::string Play(PopScene scene) {
    series.PopSceneUI(scene, true);
    return CloseAll();
  }
  std::string CloseAll() {
    for (std::string open = Open(); !open.empty(); open = Open()) {
      story += open;
      LayerManager::CloseAllPanel(UILevel::System);
      Run(0.02);
    }
    return TakeLog();
  }
};

TEST_F(Series, ShowsOneAfterTheOtherAndAnnouncesItsEnd) {
  Configure(PopScene::Login, {kSigned, kUnknown, kNotThere, kPiggy, 1001, kLimitGift}, {kNormalGift}, 5);
  Configure(PopScene::SpinFinish, {});
  EXPECT_EQ(switches.asked, 0) << "the server's switches are not there yet";
  EXPECT_EQ(Play(PopScene::Login), "UISigned_New UILobbyShop UINormalGift UILimitGift over ");
  declined = LayerID::UINormalGift;
  EXPECT_EQ(Play(PopScene::Login), "UISigned_New UILobbyShop UILimitGift over ");
  EXPECT_EQ(Play(PopScene::SpinFinish), "over ");
  EXPECT_EQ(Play(PopScene::LevelUp), "") << "is not configured";
  EXPECT_EQ(switches.asked, 1);
}

TEST_F(Series, NeverGetsStuck) {
  Configure(PopScene::SpinFinish, {kRank, kSigned, kLimitGift});
  promised = LayerID::UISigned_New;
  EXPECT_EQ(Play(PopScene::SpinFinish), "") << "the first one has nothing to show, and the second one is promised";
  EXPECT_FALSE(series.CheckPopSceneFinish(PopScene::SpinFinish));
  Run(2.1);
  EXPECT_EQ(Open(), "UILimitGift ");
  UIKit::ClosePanel("UILimitGift");
  EXPECT_EQ(TakeLog(), "over ");
  EXPECT_TRUE(series.CheckPopSceneFinish(PopScene::SpinFinish));
}

TEST_F(Series, EndsWithTheOpenPopUpWhenItIsForcedTo) {
  Configure(PopScene::Login, {kSigned, kLimitGift});
  series.PopSceneUI(PopScene::Login, true);
  series.ForceExitAllPop();
  EXPECT_EQ(TakeLog(), "");
  UIKit::ClosePanel("UISigned_New");
  EXPECT_EQ(TakeLog(), "over ");
}

// A button on the first pop-up leads to another page. The next pop-up must wait until the player has left this page.
TEST_F(Series, GoesOnWhenThePlayerIsBackFromItsPage) {
  Configure(PopScene::Login, {kLimitGift, kSigned});
  series.PopSceneUI(PopScene::Login, true);
  LayerManager::FindPanel("UILimitGift")->node->Get<UILimitGift>()->Press();
  Run(3);
  const Ref<UIPanel> place = LayerManager::FindPanel("UIRank");
  ASSERT_TRUE(place);
  EXPECT_FALSE(LayerManager::FindPanel("UISigned_New"));
  const Ref<UIPanel> next = LayerManager::OpenPanel(LayerID::UILobbyShop);  // opens a second page from the first one
  place->CloseSelf();
  Run(3);
  EXPECT_FALSE(LayerManager::FindPanel("UISigned_New"));
  next->CloseSelf();
  Run(0.1);
  EXPECT_EQ(Open(), "UISigned_New ");
}

TEST_F(Series, WaitsWhileThePlayerLooksAtSomethingElse) {
  Configure(PopScene::Login, {kSigned});
  GameApp::Interface().GetSystem<IPopUISystem>()->PopSceneUI(PopScene::Login);
  const Ref<UIPanel> opened = LayerManager::OpenPanel(LayerID::UIRank);
  GameApp::Interface().SendEvent(GetFGiftEvent{});
  Run(1);
  EXPECT_EQ(Open(), "UIRank ");
  opened->CloseSelf();
  Run(0.1);
  EXPECT_EQ(Open(), "UISigned_New ");
}

TEST_F(Series, SkipsScenesThatTheServersListsLack) {
  Configure(PopScene::Login, {kSigned});
  switches.sort.sceneLst = {0, 1, 9, 11, -5};
  switches.sort.ctrlTimesLst.resize(3);
  EXPECT_EQ(Play(PopScene::Login), "UISigned_New over ");
  EXPECT_EQ(Play(PopScene::SpinFinish), "");
}

TEST_F(Series, ShowsGiftsOnlySoOften) {
  Configure(PopScene::Login, {1001}, {kNormalGift, kLimitGift}, 1, 1);
  switches.gifts.resolveGiftLst = {{.giftId = kNormalGift, .ctrlTimes = 2}, {.giftId = kLimitGift, .ctrlTimes = -1}};
  EXPECT_EQ(Play(PopScene::Login), "UINormalGift over ") << "one in each run";
  EXPECT_EQ(Play(PopScene::Login), "UINormalGift over ");
  EXPECT_EQ(Play(PopScene::Login), "UILimitGift over ") << "the other one was shown twice today";
  series.ResetData();
  EXPECT_EQ(Play(PopScene::Login), "UINormalGift over ");
}

TEST_F(Series, CountGiftsPerDayAcrossStarts) {
  Configure(PopScene::Login, {kNormalGift}, {kNormalGift}, 1, 1);
  switches.gifts.resolveGiftLst = {{.giftId = kNormalGift, .ctrlTimes = 1}};
  const auto logIn = [&] {
    series.LoadLocalValue();
    return Play(PopScene::Login);
  };
  EXPECT_EQ(logIn(), "UINormalGift over ");
  EXPECT_EQ(logIn(), "over ");
  Time::SetWallMillis(Time::WallMillis() + kDayMillis);
  EXPECT_EQ(logIn(), "UINormalGift over ");
  GameApp::Interface().GetSystem<IStorageSystem>()->SetDataById(Define::S_UIThemeUser::PopUISave, "{damaged");
  EXPECT_EQ(logIn(), "UINormalGift over ") << "a damaged value costs no more than itself";
}

TEST_F(Series, MostBeginWhenTheFirstPurchaseIsKnown) {
  for (const PopScene scene : {PopScene::Login, PopScene::LevelUp, PopScene::SpinFinish}) Configure(scene, {});
  Hear<PopUIFinishEvent>([](const PopUIFinishEvent& e) { return std::to_string(int(e.popScene)); });
  const Ref<IPopUISystem> starter = GameApp::Interface().GetSystem<IPopUISystem>();
  starter->PopSceneUI(PopScene::Login);
  starter->PopSceneUI(PopScene::LevelUp);
  starter->PopSceneUI(PopScene::SpinFinish);
  EXPECT_EQ(TakeLog(), "over 9 ");
  EXPECT_EQ(net.asked, 3);
  GameApp::Interface().SendEvent(GetFGiftEvent{});
  GameApp::Interface().SendEvent(GetFGiftEvent{});
  Run(0.1);
  EXPECT_EQ(TakeLog(), "over 2 ") << "a later request takes the place of an earlier one";
}

// When this series of pop-ups for the lobby is ready, the player is already in a machine. The series must not appear
// there.
TEST_F(Series, StartOnlyWhereTheyWereRequested) {
  Configure(PopScene::Login, {kSigned});
  GameApp::Interface().GetModel<ISlotGameModel>()->BetList({1});  // without bets, the machine would count as busy
  GameApp::Interface().GetSystem<IPopUISystem>()->PopSceneUI(PopScene::Login);
  scene.inGame = true;
  GameApp::Interface().SendEvent(GetFGiftEvent{});
  Run(0.1);
  EXPECT_EQ(Open(), "");
}

TEST_F(Series, OfferTheFirstPurchaseAndTellOfTheVipScheme) {
  const Ref<IPlatModel> plat = GameApp::Interface().GetModel<IPlatModel>();
  PlatModel::Instance().UserInfo() =
      PlatEvent::UserCommonInfo{.level = 30, .userVipInfo = PlatEvent::UserVipInfo{.abNew = 1}};
  PlatModel::Instance().PlatCfg() =
      PlatEvent::PlatCommonCfg{.storeInfo = PlatEvent::StoreInfo{.iceAb = 1}, .breakIceLv = 8};
  GameApp::Interface().RegisterSystem<ISDKSystem>(new NewUser);
  Configure(PopScene::Login, {kNewVipTip, kFirstGift, kSigned});
  GameApp::Interface().GetSystem<IPopUISystem>()->PopSceneUI(PopScene::Login);
  GameApp::Interface().SendEvent(GetFGiftEvent{.msg = PlatEvent::Rsp_GetDollarPur{}});
  Run(0.1);
  EXPECT_EQ(net.set, R"({ "type": 11 })") << "a new player is not told, now or later";
  EXPECT_EQ(Open(), "UIFirstGift2 ");
  EXPECT_EQ(UIFirstGift2::opened, "5 200091");
  UIKit::ClosePanel("UIFirstGift2");
  Run(0.1);
  EXPECT_EQ(Open(), "UISigned_New ");
}

TEST(GiftCounts, AreKeptAsAText) {
  GiftCounts counts({{.giftId = 101, .ctrlTimes = 2}, {.giftId = 102, .ctrlTimes = 1}});
  counts.Count(PopScene::LevelUp, 101);
  counts.Count(PopScene::EnterTheme, 999);
  EXPECT_EQ(counts.ToText(), "101_0_1_0_0_0_0_0_0_0_0_0;102_0_0_0_0_0_0_0_0_0_0_0;");
  for (const char* text : {"101_1_0;abc;", "102;101_1_x;;7_1", "101_1_0_0_0_0_0_0_0_0_0_0_0_0_0"}) {
    counts.Reset();
    counts.FromText(text);
    EXPECT_EQ(counts.ToText(), "101_1_0_0_0_0_0_0_0_0_0_0;102_0_0_0_0_0_0_0_0_0_0_0;") << text;
  }
}

TEST(FirstGift, IsOfferedByAgeLevelAndWhatWasBought) {
  const auto state = [](int days, int iceAb, int dollar = 0) {
    return FirstGiftState{.level = 8,
                          .popLevel = 8,
                          .breakIceLv = 8,
                          .iceAb = iceAb,
                          .dollar = dollar,
                          .createDays = days,
                          .gold = 10,
                          .lastBet = 5,
                          .isFirstLoginToday = [] { return false; }};
  };
  const auto with = [&](auto change) {
    FirstGiftState changed = state(45, 1);
    change(changed);
    return changed;
  };
  using Offer = std::optional<FirstGiftOffer>;
  struct Case {
    const char* what;
    PopScene scene;
    FirstGiftState state;
    Offer offer;
  } cases[] = {
      {"second login of a new account's day", PopScene::Login, state(5, 1), {}},
      {"first login",
       PopScene::Login,
       with([](auto& s) { s.createDays = 5, s.isFirstLoginToday = [] { return true; }; }),
       {{1, 200091}}},
      {"every login", PopScene::Login, state(20, 1), {{2, 200091}}},
      {"old shop, within a year", PopScene::Login, state(365, 0), {}},
      {"old shop, later", PopScene::Login, state(366, 0), {{3, 200091, true}}},
      {"out of coins", PopScene::Bankruptcy, state(45, 0), {{2, 200093}}},
      {"back in the lobby", PopScene::BackToLobby, state(91, 0), {{3, 200094, true}}},
      {"back without coins", PopScene::BackToLobby, with([](auto& s) { s.createDays = 91, s.gold = 5; }), {}},
      {"after the shop", PopScene::CloseShop, state(80, 0), {{2, 200095}}},
      {"after the new shop", PopScene::CloseShop, state(80, 1, 1), {{3, 200095}}},
      {"after the shop, shown before", PopScene::CloseShop, state(45, 1, 2), {}},
      {"and opened since",
       PopScene::CloseShop,
       with([](auto& s) { s.dollar = 2, s.openStore = true; }),
       {{2, 200095, false, true}}},
      {"after a guide", PopScene::CloseGuide, state(3, 2), {{1, 200096}}},
      {"after a guide, old shop", PopScene::CloseGuide, state(3, 0), {}},
      {"at its level", PopScene::SpinFinish, state(3, 0), {{1, 200092}}},
      {"beyond its level", PopScene::SpinFinish, with([](auto& s) { s.iceAb = 0, s.popLevel = 9; }), {}},
      {"bought", PopScene::Bankruptcy, with([](auto& s) { s.pur = 1; }), {}},
      {"too low", PopScene::Bankruptcy, with([](auto& s) { s.level = 7; }), {}},
      {"never then", PopScene::LevelUp, state(45, 1), {}},
  };
  for (const Case& want : cases) EXPECT_EQ(OfferFirstGift(want.scene, want.state), want.offer) << want.what;
}

}  // namespace
