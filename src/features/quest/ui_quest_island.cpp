#include "api/activities.h"
#include "api/goods.h"
#include "api/notify.h"
#include "api/panels/sales.h"
#include "api/scene.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/ui/layout.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_config.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "features/quest/quest_views.h"
#include "protocol/PlatData/promotions.msg.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/unseen_rewards.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

// One island, with its six cities and its wheel. After a machine, shows what the player has won there.
class UIQuestIsland : public PopBackView {
  static constexpr int kCities = 6;
  static constexpr double kPause = 1.167;  // seconds from the opening of the page to its first animation
  Element<Button> CloseBtn{*this, "CloseBtn"}, btn_wheel{*this, "btn_wheel"};
  Element<Text> Title{*this, "Title"}, tv_gress{*this, "tv_gress"}, nodegress{*this, "nodegress"},
      extraText{*this, "ExtarAward/Text"};
  Element<Node> addStarMask{*this, "addStarMask"}, Gou{*this, "Gou"}, lock{*this, "lock"}, WheelBar{*this, "WheelBar"},
      tipsGoods{*this, "tipsGoods"}, ExtarAward{*this, "ExtarAward"}, view_{*this, "Cities"};
  Element<GridLayout> rows_{*this, "Node"};
  Element<Image> wheelGress{*this, "wheelGress"};
  Elements<QuestThemeItem> cities_{*this, "City{}", kCities};
  Elements<GoodsCell> tipGoods_{*this, "tipGoods{}", 2};
  Element<QuestFoot> foot{*this, "Foot"};
  Prototype<Node> starPrefab{*this, "starPrefab"};
  std::shared_ptr<Promised<Sub<RewardInfo>>> award_;  // set when the server's reply brings the reward of the chest
  ButtonRequest asking_{*this, COLLECT_NEW_ISLAND_REWARD};

 public:
  UIQuestIsland() {
    needShowBgm = true;
    BGMSound = "Quest_bgm";
  }

 private:
  const QuestModel::List<NewCity>& Cities() const { return Journey().CurCityInfo(); }
  QuestThemeItem* ItemOf(int cityID) {
    for (std::size_t i = 0; i < std::min<std::size_t>(kCities, Cities().size()); ++i)
      if (Cities()[i]->cityID == cityID) return cities_[int(i)].Get();
    return nullptr;
  }

  void OnInit() override {
    const QuestChapterCfg* const look = Journey().GetQuestChapterCfg(Journey().CurOpenIslandID);
    Title->SetText(look ? look->landName : "");
    addStarMask->SetActive(false);
    tipsGoods->SetActive(false);
    asking_.lost = [this] { award_->Set({}); };
    const auto& journey = Journey().QuestData();
    // Additional coins that chests pay in later rounds, in percent.
    const int more = journey ? int(std::lround(*journey->roundGain * 100)) : 0;
    ExtarAward->SetActive(more > 0);
    extraText->SetText(FormatText("{0}%\n+MORE", more));
    for (int i = 0; i < kCities; ++i) {
      const bool isThere = std::size_t(i) < Cities().size();
      cities_[i]->node->SetActive(isThere);
      if (!isThere) continue;
      cities_[i]->Show(Journey().CurOpenIslandID, *Cities()[std::size_t(i)], Journey().IsChestOpen(std::size_t(i)));
      cities_[i]->onChest = [this, i] { ShowChestTip(i); };
    }
    // On a tall screen, the gaps between the three rows grow until the rows fill the view.
    constexpr float kRows = 3;
    rows_->spacing.y = std::max(rows_->spacing.y, view_->Size().y / kRows - rows_->cell.y);
    foot->Refresh();
    if (Data<UIQuestIslandData>()->isPopUp) HideFoot();
    InitWheel();
  }
  // Hides the buttons for other pages, and moves the rest into the middle of the screen.
  void HideFoot() {
    foot->node->SetActive(false);
    for (Node* const part : {view_.Get(), btn_wheel->node}) part->anchoredPosition.y -= foot->node->Size().y / 2;
  }
  void OnOpen() override {
    GetArchitecture().SendCommand<QuestIslandCommand>(QuestIslandEvent{.isShow = true});
    StartRoutine(ShowGain());
  }

  void ShowChestTip(int city) {
    constexpr float kReadTime = 6;
    if (std::size_t(city) >= Cities().size()) return;  // new data from the server have fewer cities
    GoodsCell::Fill(tipGoods_, Cities()[std::size_t(city)]->goods);
    ShowFor(*tipsGoods, kReadTime);
    tipsGoods->SetPosition(cities_[city]->node->Position());
  }

  // --- What was won in a city ---

  // Returns the ID of a city that has stars, but whose chest is still closed. Returns -1 if there is none.
  int CityWithChest() const {
    for (std::size_t i = 0; i < std::min<std::size_t>(kCities, Cities().size()); ++i) {
      const NewCity& city = *Cities()[i];
      if (city.cityStar > 0 && !Journey().IsChestOpen(i) && !city.goods.empty()) return city.cityID;
    }
    return QuestCityUnLock::kNone;
  }

  // Shows new stars, a new level of the pass, opening chests, and the next city.
  Task<> ShowGain() {
    constexpr double kPauseBeforeChest = 0.2;
    const QuestCityUnLock gain = std::exchange(Journey().CityunLock, {});
    const bool hasChest = CityWithChest() != QuestCityUnLock::kNone;
    QuestThemeItem* const city = gain.addStar > 0 ? ItemOf(gain.cityID) : nullptr;
    addStarMask->SetActive(city || hasChest);
    if (city)
      co_await ShowStars(*city, gain);
    else if (hasChest || HasWheelSpin())
      co_await Seconds(kPause);
    if (std::exchange(Journey().PassLvUP, false) && gain.addStar > 0) {
      co_await ShowPassLevel();
      co_await Seconds(kPauseBeforeChest);
    }
    for (int cityID = CityWithChest(); cityID != QuestCityUnLock::kNone; cityID = CityWithChest())
      if (!co_await OpenChest(cityID)) break;
    if (QuestThemeItem* const next = gain.isUnlock ? ItemOf(gain.cityID + 1) : nullptr) co_await next->ShowLockAnim();
    addStarMask->SetActive(false);
    if (QuestThemeItem* const last = ItemOf(JourneyGuide().GetLastCityID())) last->ShowFinger(true);
    GetArchitecture().SendEvent<IslandAnimEndEvent>();
    if (!CheckWheelLock()) ShowGuide();
  }
  Task<> ShowStars(QuestThemeItem& city, QuestCityUnLock gain) {
    constexpr int kMaxStars = 20;
    const int now = CityStars(gain.cityID), added = std::min({gain.addStar, now, kMaxStars});
    foot->ShowPass(gain.addStar);
    city.ShowStars(now - added);
    if (QuestThemeItem* const next = gain.isUnlock ? ItemOf(gain.cityID + 1) : nullptr)
      next->SetState(QuestStatus::kLocked);
    co_await Seconds(kPause);
    co_await FlyStar(city, added, now, gain.isUnlock);
  }
  int CityStars(int cityID) const {
    for (const auto& city : Cities())
      if (city->cityID == cityID) return city->cityStar;
    return 0;
  }

  // Ends when the first star has landed. Later stars still fly then.
  Task<> FlyStar(QuestThemeItem& city, int count, int total, bool opensNext) {
    constexpr double kFirstLands = 2;
    StartRoutine(FlyStars(city, count, total));
    co_await Seconds(kFirstLands);
    co_await Seconds(opensNext ? 0.2 : 1);
    foot->GrowPass(0.4F);
  }
  Task<> FlyStars(QuestThemeItem& city, int count, int total) {
    constexpr float kGrowTime = 0.2F, kPauseBeforeFlight = 0.1F, kFlightTime = 1;
    constexpr double kNextDelay = 0.3;
    const Ref<ISoundSystem> sound = GetSystem<ISoundSystem>();
    for (int i = 0; i < count; ++i) {
      co_await Seconds(kNextDelay);
      Node& star = *starPrefab.Make(node);
      star.SetPosition(city.StarPlace());
      star.scale = {0, 0, 1};
      sound->PlaySound("Quest_Newer_star");
      const Vec3 from = city.StarPlace(), to = foot->PassPlace();
      // The star flies in a curve that bends toward the middle of the screen.
      const float middle = (from.x + to.x) / 2;
      const Vec3 aside{middle + (middle < node->Position().x ? 120.F : -120.F), (from.y + to.y) / 2 + 100, from.z};
      Sequence(star)
          ->Append(ScaleTo(star, 1, kGrowTime))
          ->AppendInterval(kPauseBeforeFlight)
          ->AppendCallback([sound] { sound->PlaySound("Quest_star_fly"); })
          ->Append(PathTo(star, {aside, to}, kFlightTime)->SetEase(Ease::InQuad))
          ->AppendCallback([&star, sound] {
            sound->PlaySound("Quest_star_hit");
            star.DestroyLater();
          });
      city.ShowStars(total - count + i + 1);
    }
  }

  // Opens a city's chest, and shows its reward. Returns false if the server gives none.
  Task<bool> OpenChest(int cityID) {
    constexpr int kChest = 1;
    constexpr double kPauseBeforeAward = 0.5;
    const auto place = std::ranges::find_if(Cities(), [cityID](const auto& each) { return each->cityID == cityID; });
    const int index = int(place - Cities().begin());
    co_await ItemOf(cityID)->OpenChest();
    const auto award = award_ = std::make_shared<Promised<Sub<RewardInfo>>>(*this);
    asking_.Begin();
    ReqNewIslandAward(kChest, Journey().CurOpenIslandID, index + 1);
    const Sub<RewardInfo> reward = co_await *award;
    if (!reward) co_return false;
    constexpr auto kTitle = "CITY CHEST";
    UnseenRewards::Keep(kTitle, reward);
    Journey().OpenChest(std::size_t(index));
    co_await Seconds(kPauseBeforeAward);
    const auto seen = std::make_shared<Promised<bool>>(*this);
    GetSystem<INotifySystem>()->GetAwardByReward(reward, [seen, reward] {
      UnseenRewards::MarkSeen(kTitle, reward);
      seen->Set(true);
    });
    co_await *seen;
    co_return true;
  }

  Task<> ShowPassLevel() {
    const Ref<UIPanel> pass = LayerManager::OpenPanel(LayerID::UIQuestPassInfo, UIQuestPassInfoData{.lvUp = true});
    if (!pass) co_return;
    const auto closed = std::make_shared<Promised<bool>>(*this);
    pass->OnClosed([closed] { closed->Set(true); });
    co_await *closed;
    foot->Refresh();
  }

  // --- The wheel ---

  void InitWheel() {
    const auto island = Journey().OpenIsland();
    const bool isOpen = island && Journey().IsIslandPlayed();
    lock->SetActive(!isOpen);
    const WheelWay way = Journey().WayToWheelSpin();
    const bool isDone = isOpen && Journey().IsWheelDone();
    Gou->SetActive(isDone);
    WheelBar->SetActive(isOpen && !isDone);
    wheelGress->SetFill(float(way.percent) / 100);
    tv_gress->SetText(std::to_string(way.percent) + "%");
    nodegress->Show(isOpen && !isDone);
    nodegress->SetText(FormatText("{0}/{1}", way.reached, way.all));
    btn_wheel->Show(FindPanelClass(LayerID::UIQuestWheel));
  }
  static bool HasWheelSpin() { return Journey().IsIslandPlayed() && JourneyGuide().GetQuestWheelSpinState() > 0; }
  // Opens the wheel if the player has a spin for it. Returns true if it opens.
  bool CheckWheelLock() {
    constexpr double kOpenTime = 0.5;
    if (!HasWheelSpin()) return false;
    GetSystem<ISoundSystem>()->PlaySound("quest_wheel_enter");
    PunchScale(*btn_wheel->node, {0.1F, 0.1F, 0}, float(kOpenTime));
    After(kOpenTime, [] { LayerManager::OpenPanel(LayerID::UIQuestWheel); });
    return true;
  }

  void ShowGuide() {
    if (QuestGuideStep() == EnumQuestGuideStep::PassInfo3 && !addStarMask->ActiveSelf())
      LayerManager::OpenPanel(LayerID::UIGuideQuestCollect1);
  }

  void OnListenEvent() override {
    Listen<QuestPassInfoEvent>([this](const QuestPassInfoEvent& event) {
      if (!event.isShow) ShowGuide();
    });
    Listen<NewIslandAwardEvent>([this](const NewIslandAwardEvent& event) {
      constexpr int kChest = 1;
      if (event.msg->type != kChest) return;
      asking_.End();
      if (award_ && award_->Set(event.msg->reward)) return;
      // OpenChest has stopped waiting for this late reply, so the reward is shown here, without the chest.
      if (event.msg->reward) GetSystem<INotifySystem>()->GetAwardByReward(event.msg->reward);
    });
    Listen<NotiffyFlushWheelEvent>([this](const NotiffyFlushWheelEvent&) { InitWheel(); });
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseButton(); });
  }
  void OnListenButton() override {
    CloseBtn->Click([this] {
      if (!addStarMask->ActiveSelf()) ClickCloseButton();
    });
    btn_wheel->Click([] { LayerManager::OpenPanel(LayerID::UIQuestWheel); });
  }
  void CloseButton() override {
    Journey().CurOpenIslandID = QuestModel::kNone;
    CloseSelf();
    ShowStarJourney();
  }
  // Opens the page of the Star Journey, another event for which the new stars count, too.
  void ShowStarJourney() {
    constexpr CLevel kRoad = CLevel::Star_Jounery;
    const Ref<ICLevelSystem> activities = GetSystem<ICLevelSystem>();
    if (std::exchange(Journey().CLevelStar, 0) < 1 || !activities->IsActiveOpen(kRoad) ||
        GetSystem<ISceneSystem>()->IsInGame())
      return;
    const auto road = activities->CLevelCfg<ActiveLvCfg>(kRoad);
    const auto progress = activities->CLevelInfo<UserActiveData>(kRoad);
    const bool goesOn = road && progress && !road->lvCfg.empty() && progress->exp <= road->lvCfg.back()->exp;
    if (goesOn || !activities->IsCLevelStarCollect(kRoad)) LayerManager::OpenPanel(LayerID::UIStarJounery);
  }
  void OnClose() override { GetArchitecture().SendCommand<QuestIslandCommand>(QuestIslandEvent{.isShow = false}); }
};
template const PanelClass& PanelOf<UIQuestIsland>();
