#include "api/account.h"
#include "api/client_state.h"
#include "api/constants.h"
#include "api/hunts.h"
#include "api/level_model.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/plat.h"
#include "api/plat_net.h"
#include "api/pop_scene.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/service_locator.h"
#include "api/shop.h"
#include "api/sound.h"
#include "api/stamp.h"
#include "api/theme_tools.h"
#include "api/util.h"
#include "features/road/messages.h"
#include "features/road/panel_ids.h"
#include "features/road/road_events.h"
#include "features/road/road_panels.h"
#include "features/road/rookie_road.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/road.msg.h"
#include "slot/board/slot_game.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/pop_back_view.h"
#include "ui/widgets/fit_picture.h"

using enum Define::C_UILobby::LobbyBtnIDEnum;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

// Opens the feature's page. Returns false if no page opens.
bool GoToFeature(int feature) {
  constexpr int kLeague = 15;
  const auto pressTool = [](Define::C_UILobby::LobbyBtnIDEnum id) {
    System<IThemeToolSystem>()->GoToGuide(id);
    // Returns false if the feature must be downloaded first, as no page opens then.
    return !System<ILobbySystem>()->IsNeedXZModule(id, true);
  };
  const bool isGuided = (Model<IPlatModel>()->UserInfo()->pbStatus & 1) && Model<IQHModel>()->GetNewPlayerGuideShow();
  switch (feature) {
    case int(Mission):
      if (!isGuided) return false;
      Model<IClientState>()->MissionGude(1);
      return pressTool(Mission);
    case int(Stamp):
      if (!isGuided) return false;
      Model<IStampModel>()->GuideNextBook();
      return bool(LayerManager::OpenPanel(LayerID::UIStampBook));
    case int(Journey):
      if (!isGuided) return false;
      Model<IQuestModel>()->IsRookieGuide = true;
      System<IReportSystem>()->ReportClickAction(Define::C_Report::ClickAction::QuestRookie_LvUpIn);
      System<IQuestSystem>()->OpenQuestChapter();
      return true;
    case int(PiggyBank):
      if (!isGuided) return false;
      Model<IClientState>()->PiggyBankGuide(1);
      return bool(LayerManager::OpenPanel(LayerID::UILobbyShop,
                                          UILobbyShopData{.pickLabel = int(EnumShopLabel::Piggy), .isGuide = true}));
    case int(Challenge_Merge):
    case int(Club):
    case int(WorldHunt):
      return pressTool(Define::C_UILobby::LobbyBtnIDEnum(feature));
    case kGiftOfRoad:
      kGiftAsked.Keep();
      ReqCollectNoviceReward(kGiftOfRoad);
      return false;
    case kLeague:
      Model<IRankModel>()->RankLockOpen = true;
      GameApp::Interface().GetNet<IPlatNet>()->ReqGetRankList(Define::C_Common::RankType::Rank, 0);
      return true;
    case int(Lounge):
      return bool(LayerManager::OpenPanel(LayerID::UILoungeMain));
    default:
      return false;
  }
}

// In a machine, asks whether to join the world hunt, which the player has just unlocked.
Task<> AskForTheHunt() {
  if (!SlotGame::instance) co_return;
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::PopUps, *SlotGame::instance);
  if (System<IWorldHuntSystem>()->ShowEnterThemeTip()) co_await Closed(LayerManager::FindPanel("UIWorldHuntThemeTip"));
}

// Called when the player closes the announcement of a feature. If `go` is true, opens the feature's page. Returns true
// if a page opens.
bool LeaveRoad(const msg::Sub<PlatEvent::UserNoviceRoadCfg>& step, bool go) {
  constexpr float kPause = 1;
  const bool opensPage = go && GoToFeature(step->pluginID);
  if (!go && step->pluginID == int(WorldHunt)) AskForTheHunt().Detach();
  const int level = Model<ILevelModel>()->PerformPopLevel();
  GameApp::Interface().SendEvent(
      CheckRookieLoEvent{.pluginID = Define::C_UILobby::LobbyBtnIDEnum(*step->pluginID), .lv = level});
  DelayManager::WaitTime(kPause,
                         [=] { GameApp::Interface().SendEvent(CloseRooikeRooadEvent{.cfg = step, .lv = level}); });
  return opensPage;
}

}  // namespace

// The road: a sign for each feature with the level that unlocks it, and the player's picture at the last sign reached.
class UIRookieRoad : public PopBackView {
  Element<ScrollView> Road{*this, "Road"};
  Element<Node> Way{*this, "Way"}, BarF{*this, "BarF"}, barFill{*this, "barFill"}, User{*this, "User"};
  Element<Image> Avatar{*this, "Avatar"};
  Prototype<Node> levelClone{*this, "levelClone"};
  Element<Button> CloseBtn{*this, "CloseBtn"};

  RookieSteps road_;
  std::vector<Ref<Node>> signs_;

 public:
  UIRookieRoad() { NeedOpenAnim = NeedCloseAnim = BShowMask = true; }

 private:
  static constexpr float kStartHeight = 70, kFirstHeight = 230, kMarginAbove = 130;
  float distance_ = 250;  // distance between two steps of the road
  float HeightOf(int step) const { return step < 0 ? kStartHeight : kFirstHeight + distance_ * float(step); }

  void OnInit() override {
    road_ = RookieSteps::Now();
    constexpr float kMaxDistance = 310;
    const float seen = Road->node->Size().y;
    if (road_.Count() > 1)
      distance_ = std::clamp((seen - kFirstHeight - kMarginAbove) / float(road_.Count() - 1), distance_, kMaxDistance);
    Road->content = Way.Get();
    Way->SetHeight(std::max(seen, HeightOf(road_.Count() - 1) + kMarginAbove));
    BarF->SetHeight(HeightOf(road_.Count() - 1) - kStartHeight);
    for (int i = 0; i < road_.Count(); ++i) AddSign(i);
    User->SetAsLastSibling();
    const Ref<IAccountModel> user = GetModel<IAccountModel>();
    GetSystem<IUtilSystem>()->ShowUserHeadImg(user->PicUrl(), user->PicUrl2(), Avatar.Get(), KeepSize(*Avatar));
  }
  void AddSign(int index) {
    const auto& step = road_.steps[std::size_t(index)];
    Node* const sign = levelClone.Make(Way.Get());
    sign->anchoredPosition.y = HeightOf(index);
    sign->FindDeep("lv")->Get<Text>()->SetText(std::to_string(*step->needLv));
    sign->FindDeep("name")->Get<Text>()->SetText(GetModel<RookieModel>()->GetRookieInfoCfg(step->pluginID).name);
    GetSystem<IRookieRoadSystem>()->ShowRookieRoadImg(step->pluginID, *sign->FindDeep("Content")->Get<Image>());
    signs_.emplace_back(sign);
  }

  void OnOpen() override {
    const auto data = Data<UIRookieRoadData>();
    const int opened = data->needAnim && data->cfg ? road_.PlaceOf(data->cfg->pluginID) : road_.Count();
    // True if the panel announces a new feature. Otherwise, the panel only shows the road.
    const bool isNews = opened < road_.Count();
    const int reached = isNews ? opened : road_.Reached(GetModel<ILevelModel>()->PerformLevel());
    CloseBtn->Show(!isNews);
    // The player's picture starts at the feature before the new one.
    const int from = isNews ? opened - 1 : reached;
    Light(from);
    ScrollTo(HeightOf(from));
    MoveUserTo(HeightOf(from));
    if (isNews) StartRoutine(Walk(from, reached));
  }
  void Light(int reached) {
    for (int i = 0; i <= reached; ++i) signs_[std::size_t(i)]->FindDeep("live")->SetActive(true);
  }
  void ScrollTo(float height) {
    const float seen = Road->node->Size().y, room = Way->Size().y - seen;
    Road->SetVerticalPosition(room > 0 ? std::clamp((height - seen / 2) / room, 0.F, 1.F) : 1);
  }
  void MoveUserTo(float height) {
    User->anchoredPosition.y = height;
    barFill->SetHeight(height - kStartHeight);
  }

  Task<> Walk(int from, int reached) {
    constexpr double kStartDelay = 0.4, kPause = 0.5;
    constexpr float kMoveTime = 0.7F;
    GetSystem<ISoundSystem>()->PlaySound("growth_transition");
    co_await Seconds(kStartDelay);
    for (const auto move : {&UIRookieRoad::ScrollTo, &UIRookieRoad::MoveUserTo})
      co_await TweenTo([start = HeightOf(from)] { return start; },
                       [this, move](float height) { (this->*move)(height); }, HeightOf(reached), kMoveTime)
          ->SetTarget(*this)
          ->Finished();
    co_await Seconds(kPause);
    Light(reached);
    const UIRookieUnLockData news{.rookieID = Data<UIRookieRoadData>()->cfg->pluginID,
                                  .callBack = [self = Ref(this)](bool go) {
                                    if (self) self->Leave(go);
                                  }};
    if (!LayerManager::OpenPanel(LayerID::UIRookieUnLock, news)) Leave(false);
  }
  void Leave(bool go) {
    constexpr double kLastPause = 1;
    After(kLastPause, [this, go, step = Data<UIRookieRoadData>()->cfg] {
      if (!go || step->pluginID == int(Journey)) {
        OnClosed([step, go] { LeaveRoad(step, go); });
        return CloseSelf();
      }
      // While the feature's page is open, this panel only hides. So the next pop-up waits until the page is closed.
      LeaveRoad(step, true) ? NavigateTo([] {}, false) : CloseSelf();
    });
  }

  void OnListenButton() override {
    CloseBtn->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIRookieRoad>();
