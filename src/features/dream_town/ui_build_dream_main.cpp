// The screen of the dream town, with a page for each of the six towns, and one for the ranking.

#include "api/constants.h"
#include "api/goods.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/panels/sales.h"
#include "api/plat_net.h"
#include "api/rank.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/sound.h"
#include "api/util.h"
#include "base/texts.h"
#include "features/dream_town/build_dream_model.h"
#include "features/dream_town/build_dream_system.h"
#include "features/dream_town/dearm_rank.h"
#include "features/dream_town/dream_panels.h"
#include "features/dream_town/dream_rank_page.h"
#include "features/dream_town/messages.h"
#include "features/dream_town/panel_ids.h"
#include "features/dream_town/town_books.h"
#include "features/dream_town/town_events.h"
#include "protocol/PlatData/dream_town.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/time_left_update.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr int kStars = BuildDreamModel::kStars, kBooks = BuildDreamModel::kBooks;
constexpr std::int64_t kMillis = 1000;

// Opens a panel that calls `next` when it closes. If the panel doesn't open, calls `next` at once.
template <class Data>
void ShowFirst(int panel, Data data, std::function<void()> next, std::function<void()> Data::* callback) {
  const auto once = [next = std::make_shared<std::function<void()>>(std::move(next))] {
    if (const auto call = std::exchange(*next, nullptr)) call();
  };
  data.*callback = once;
  if (!LayerManager::OpenPanel(panel, std::move(data))) once();
}

std::string DateOf(std::int64_t millis) {
  const std::chrono::year_month_day date(
      std::chrono::floor<std::chrono::days>(std::chrono::sys_seconds(std::chrono::seconds(millis / kMillis))));
  return FormatText("{0:0000}/{1:00}/{2:00}", int(date.year()), unsigned(date.month()), unsigned(date.day()));
}

}  // namespace

class UIBuildDreamMain : public DreamRankPage {
  static constexpr int kSlots = 6, kWildSlot = 4, kRandomSlot = 5;
  static constexpr auto kCelebration = "Effect_zhumengxiaozhen_jiang";  // shown when the last town is finished
  Element<Node> Town{*this, "Town"}, Points{*this, "Points"}, menu{*this, "menu"};
  Element<Button> btn_close{*this, "btn_close"}, Left{*this, "Left"}, Right{*this, "Right"},
      btn_menu{*this, "btn_menu"}, btn_menuClose{*this, "btn_menuClose"}, btn_MenuRule{*this, "btn_MenuRule"},
      btn_MenuExhibition{*this, "btn_MenuExhibition"}, btn_MenuGurus{*this, "btn_MenuGurus"},
      btn_preview{*this, "btn_preview"}, RankPopBtn{*this, "RankPopBtn"};
  Element<Button> btn_daily{*this, "btn_daily"}, btn_openAll{*this, "btn_openAll"},
      btn_getDepots{*this, "btn_getDepots"};
  Elements<Button> boxes_{*this, "buildBox/box_{}", kSlots, 1};
  Element<Node> dailyTime{*this, "dailyTime"}, randomTime{*this, "randomTime"}, noneTip{*this, "noneTip"},
      seanTime{*this, "seanTime"}, noneWildTip{*this, "noneWildTip"}, dailyTip{*this, "dailyTip"},
      dailyLockTip{*this, "dailyLockTip"}, dailyRankTip{*this, "dailyRankTip"};
  Element<Text> dailyBoxTime{*this, "dailyBoxTime"}, randomBoxTime{*this, "randomBoxTime"},
      label_season{*this, "label_season"}, timeLabel{*this, "timeLabel"}, coinAward{*this, "coinAward"},
      lDetail{*this, "lDetail"};

  ButtonRequest random_{*this, COLLECT_BOOK_RANDOM_BOX, {&boxes_[kRandomSlot]}};
  TimerId request_;  // runs while the reply to a request for the player's boxes or for daily boxes is pending
  bool _showStarts = false, _showMenu = false;
  bool isOpened_ = false;
  bool isPrizeDue_ = false;  // true from the reply that brings the final prize until its panel opens
  Ref<Tween> _tipAnimSequence;
  Ref<Node> _oldTip;

  static BuildDreamModel& Model() { return BuildDreamModel::Instance(); }
  std::int64_t Now() const { return GetSystem<IServerClock>()->GetServerTime(); }

  // --- Buttons ---

  void OnListenButton() override {
    btn_close->Click([this] { ClickCloseButton(); });
    Left->Click([this] { Turn(-1); });
    Right->Click([this] { Turn(1); });
    btn_down->Get<Button>()->Click([this] { ShowStarList(!_showStarts); });
    for (const Element<Button>* const button : {&btn_menu, &btn_menuClose}) (*button)->Click([this] { ClickMenu(); });
    RankPopBtn->Click([] { LayerManager::OpenPanel(LayerID::UIBuildDreamRank); });
    btn_MenuRule->Click([] { LayerManager::OpenPanel(LayerID::UIBuildDreamRulePop); });
    btn_MenuExhibition->Click([] { LayerManager::OpenPanel(LayerID::UIBuildDreamExhibition); });
    btn_preview->Click([] { LayerManager::OpenPanel(LayerID::UIBuildDreamMap); });
    btn_getDepots->Click([] { LayerManager::OpenPanel(LayerID::UILobbyShop); });
    btn_MenuGurus->Click([this] {
      ClickMenu();
      GoTo(kRankPage);
    });
    for (int slot = 0; slot < kSlots; ++slot) boxes_[slot]->Click([this, slot] { ClickBuildBox(slot); });
    btn_openAll->Click([this] { OpenOpenBookNormalBox(0); });
    btn_daily->Click([this] { OpeColBookFreeReward(kAllBooks); });
    dailyBox->Click([this] { ClickDailyBox(); });
  }
  void CloseButton() override { CloseSelf(); }

  // --- Replies and notices ---

  void OnListenEvent() override {
    Listen<Rsp_GetDreamTownDataEvent>([this](const Rsp_GetDreamTownDataEvent&) { UpdateBox(); });
    Listen<Rsp_SetDreamTownGuideEvent>([this](const Rsp_SetDreamTownGuideEvent&) { UpdateBox(); });
    // A purchase may include boxes. Updates how many boxes the player has.
    Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) { UpdateBox(); });
    Listen<Rsp_ColBookFreeRewardEvent>([this](const Rsp_ColBookFreeRewardEvent& event) {
      Cancel(request_);
      UpdateBox();
      if (!event.msg->bookID.empty())
        LayerManager::OpenPanel(LayerID::UIBuildDreamIdleAward, UIBuildDreamIdleAwardData{.msg = event.msg});
    });
    Listen<Rsp_ColBookRanBoxRewardEvent>([this](const Rsp_ColBookRanBoxRewardEvent& event) {
      random_.End();
      if (event.msg->userDreamTownData) Model().UserDreamData() = event.msg->userDreamTownData;
      UpdateBox();
      if (event.msg->rewardInfo)
        LayerManager::OpenPanel(LayerID::UIBuildDreamRandomBox, UIBuildDreamRandomBoxData{.msg = event.msg});
    });
    Listen<Rsp_OpenBookNormalBoxEvent>([this](const Rsp_OpenBookNormalBoxEvent& event) {
      Cancel(request_);
      isPrizeDue_ |= bool(event.msg->finalRewardInfo);
      if (!event.msg->useItemID.empty())
        StartRoutine(TextSteps([this, msg = event.msg, grown = GrownBy(*event.msg)] { ShowBox(msg, grown); }));
      else
        UpdateBox();
    });
    Listen<Rsp_OpenBookWildBoxEvent>([this](const Rsp_OpenBookWildBoxEvent& event) {
      Cancel(request_);
      isPrizeDue_ |= bool(event.msg->finalRewardInfo);
      if (!event.msg->addPoint.empty())
        StartRoutine(TextSteps([this, msg = event.msg, grown = GrownBy(*event.msg)] {
          ShowBooks(UIBuildDreamOpenBox2Data::kWildBox, msg, grown);
        }));
      else
        UpdateBox();
    });
    Listen<BuildDreamChangePageEvent>([this](const BuildDreamChangePageEvent& event) { GoTo(event.index); });
    Listen<RankCommonAddPointEvent>([this](const RankCommonAddPointEvent& event) {
      if (event.msg->rankType == int(Define::C_Common::RankType::BuildDream)) TakeRankPoints(*event.msg);
    });
    Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
      if (event.type != int(Define::C_Common::RankType::BuildDream)) return;
      InitRank();
      if (DearmRank* const strip = RankStrip(); strip && Model().IsFinished()) strip->UpdateRankInfo();
    });
    Listen<BuildDreamEndEvent>([this](const BuildDreamEndEvent&) { StartRoutine(End()); });
  }
  // Closes the page at the season's end. Boxes that were just opened bring their points first, because only this page
  // shows them. If the boxes have finished the last town, the final prize comes first, too.
  Task<> End() {
    const auto isBusy = [this] { return isPrizeDue_ || LayerManager::FindPanel("UIBuildDreamOpenBox1"); };
    if (isBusy()) co_await Until([isBusy] { return !isBusy(); });
    CloseSelf();
    LayerManager::OpenPanel(LayerID::UIBuildDreamEndTip);
  }
  // True while panels show the contents of opened boxes, or while the last town's completion is celebrated.
  bool IsOpening() const {
    constexpr const char* kOpenings[] = {"UIBuildDreamOpenBox1", "UIBuildDreamOpenBox2", "UIBuildDreamOpenBox3",
                                         "UIBuildDreamOpenBox4", "UIBuildDreamCollect"};
    return top->Find(kCelebration)->ActiveSelf() ||
           std::ranges::any_of(kOpenings, [](const char* panel) { return bool(LayerManager::FindPanel(panel)); });
  }
  Task<> TextSteps(std::function<void()> show) {
    while (IsOpening()) co_await Until([this] { return !IsOpening(); });
    show();
  }
  // Returns the reward that is saved as unseen with this reply. Must be called with the reply: the next season has
  // other rewards.
  template <class Answer>
  static Sub<RewardInfo> GrownBy(const Answer& answer) {
    return TownBooks::GrowthReward(answer.addPoint, answer.rankPointAdd, bool(answer.finalRewardInfo));
  }
  void ShowBox(const Sub<Rsp_OpenBookNormalBox>& answer, const Sub<RewardInfo>& grown) {
    ShowFirst(
        LayerID::UIBuildDreamOpenBox1, UIBuildDreamOpenBox1Data{.msg = answer},
        [self = Ref(this), answer, grown] {
          if (self) self->ShowBooks(UIBuildDreamOpenBox2Data::kNormalBox, answer, grown);
        },
        &UIBuildDreamOpenBox1Data::callBack);
  }
  // Shows the new points of each town. The server calls the towns "books".
  template <class Answer>
  void ShowBooks(int type, const Sub<Answer>& answer, const Sub<RewardInfo>& grown) {
    ShowFirst(
        LayerID::UIBuildDreamOpenBox2,
        UIBuildDreamOpenBox2Data{.type = type,
                                 .addPoint = answer->addPoint,
                                 .rankPointAdd = answer->rankPointAdd,
                                 .finalRewardInfo = answer->finalRewardInfo},
        [self = Ref(this), answer, grown] {
          UnseenRewards::MarkSeen(TownBooks::kGrown, grown);
          // the player has closed the screen meanwhile, so only the data is updated
          if (!self) return BuildDreamSystem::Instance().ReqGetDreamTownData();
          if (answer->userDreamTownData) TakeTowns(answer->userDreamTownData);
          self->UpdateBox();
          self->ShowWildRewards(*answer);
        },
        &UIBuildDreamOpenBox2Data::callBack);
  }
  // Saves the player's new data. Keeps the later time of each box, because the player may have collected a box after
  // the server sent the data.
  static void TakeTowns(const Sub<UserDreamTownData>& towns) {
    towns->bookRBTime = std::max(*towns->bookRBTime, Model().RandomBoxAt());
    for (int book = 0; std::int64_t& readyAt : towns->bookRFRTime)
      readyAt = std::max(readyAt, Model().FreeBoxAt(book++));
    Model().UserDreamData() = towns;
  }
  template <class Answer>
  void ShowWildRewards(const Answer& answer) {
    const Ref<INotifySystem> notices = GetSystem<INotifySystem>();
    Sub<RewardInfo> all;
    for (const auto& book : answer.addPoint)
      if (book->wildRewardInfo) all = all ? notices->MergeReward(all, book->wildRewardInfo) : book->wildRewardInfo;
    const auto goOn = [self = Ref(this), prize = answer.finalRewardInfo, overflow = answer.overflow,
                       rank = answer.rankPointAdd] {
      if (self && prize) self->StartRoutine(self->PlayGetFinalReward(prize, overflow, rank));
    };
    all ? notices->GetAwardByReward(all, goOn) : goOn();
  }
  // Celebrates that all six towns are finished, and shows the final prize.
  Task<> PlayGetFinalReward(Sub<RewardInfo> prize, std::vector<Sub<DreamBookAddPoint>> overflow,
                            Sub<DreamTownRankPointAdd> rankPointAdd) {
    constexpr double kCelebrated = 2.5;
    GetSystem<ISoundSystem>()->PlaySound("bld_dreams_city");
    Node* const effect = top->Find(kCelebration);
    effect->SetActive(true);
    co_await Seconds(kCelebrated);
    FadeOut(*effect);
    InitRank();
    if (DearmRank* const strip = RankStrip()) {
      strip->UpdateRankInfo();
      strip->UnLockRank();
    }
    ShowFirst(
        LayerID::UIBuildDreamCollect, UIBuildDreamCollectData{.Season = *Model().Cfg()->season, .coin = *prize->coin},
        [self = Ref(this), overflow, rankPointAdd] {
          if (self) self->ShowPrize();
          if (overflow.empty()) return;  // no points are left over after the last star
          LayerManager::OpenPanel(
              LayerID::UIBuildDreamOpenBox2,
              UIBuildDreamOpenBox2Data{.type = UIBuildDreamOpenBox2Data::kOverflow,
                                       .addPoint = overflow,
                                       .rankPointAdd = rankPointAdd,
                                       .callBack = [] { UnseenRewards::MarkSeen(TownBooks::kCrowns); }});
        },
        &UIBuildDreamCollectData::callback);
    isPrizeDue_ = false;
  }

  // --- Opening ---

  void OnInit() override {
    constexpr int kDigits = 9;
    for (const Element<Node>* const tip : {&noneTip, &noneWildTip, &dailyTip, &dailyLockTip, &dailyRankTip})
      (*tip)->SetActive(false);
    for (Node* const part : {menu.Get(), btn_menuClose->node, buildDetail.Get(), coinMask.Get()})
      part->SetActive(false);
    top->Find(kCelebration)->SetActive(false);
    const auto cfg = Model().Cfg();
    label_season->SetText("SEASON " + std::to_string(*cfg->season));
    timeLabel->SetText(DateOf(cfg->startTime) + "-" + DateOf(cfg->endTime));
    for (const auto& goods : cfg->finalReward)
      if (goods->type == 1) coinAward->SetText(Coins::TransGoldValue(goods->num, kDigits));
    ShowPrize();
    StartRoutine(LoadTowns());
    UpdateBox();
    InitRank();
  }
  void OnOpen() override {
    if (std::exchange(isOpened_, true)) return;  // OnOpen is called again if the open screen is opened a second time
    if (!Model().UserDreamData()) BuildDreamSystem::Instance().ReqGetDreamTownData();
    ShowGuide();
    const std::int64_t end = Model().Cfg()->endTime;
    if (end > 0)
      seanTime->GetOrAdd<TimeLeftUpdate>()->InitData(
          std::max(end / kMillis - 1, GetSystem<IServerClock>()->GetServerTime() + 1),
          [](const std::string&, std::chrono::seconds) {}, [end] { BuildDreamSystem::Instance().CheckSeanEnd(end); });
  }
  void ShowGuide() {
    constexpr int kSteps[] = {LayerID::UIBuildDreamGuide1, LayerID::UIBuildDreamGuide2, LayerID::UIBuildDreamGuide3};
    const std::int64_t seen = Model().GuideBit();
    if (!Model().UserDreamData() || seen < 0 || seen >= std::ssize(kSteps)) return;
    LayerManager::OpenPanel(kSteps[seen], UIBuildDreamGuideData{.callBack = [self = Ref(this)] {
                              if (self) self->ShowGuide();
                            }});
  }
  void ShowPrize() {
    top->Find("normal/pass")->SetActive(Model().IsFinished());
    top->Find("normal/reward")->SetActive(!Model().IsFinished());
  }

  // Loads one page in each frame, so that the game doesn't freeze.
  Task<> LoadTowns() {
    for (int page = 0; page < kPages; ++page) {
      const Ref<Node> town =
          BuildDreamSystem::Instance().GetSeasonPrefab("Town_" + std::to_string(page + 1), *mResLoader, Town.Get());
      if (!town) continue;
      _townList.push_back(town);
      town->SetActive(page == _curTownIndex);
      if (page == kRankPage) {
        town->FindDeep("Button")->Get<Button>()->Click([this] { ShowRankDetail(); });
        town->GetOrAdd<DearmRank>()->UpDataUI(Model().IsFinished());
      } else {
        town->Find("btn_town")->Get<Button>()->Click([this] { ShowTownDetail(); });
        UpdateTownNode(*town, page);
      }
      co_await NextFrame();
    }
    if (const LocalBuildDreamCfg* const rankTown = Model().GetLocalBuildDreamCfg(BuildDreamModel::kRankTown)) {
      dreamRank->Find("Text")->Get<Text>()->SetText(rankTown->name);
      dreamRank->Find("detail/Text")->Get<Text>()->SetText(rankTown->details);
      rank->Find("Text")->Get<Text>()->SetText(rankTown->name);
    }
  }

  // --- The pages ---

  void GoTo(int page) {
    if (page < 0 || page >= int(_townList.size())) return;
    _curTownIndex = page;
    ShowTown();
  }
  void Turn(int way) {
    const int pages = int(_townList.size());
    if (pages > 0) GoTo((_curTownIndex + way + pages) % pages);
  }

  void ShowTown() {
    for (int i = 0; i < int(_townList.size()); ++i) _townList[std::size_t(i)]->SetActive(i == _curTownIndex);
    for (int i = 0; i < Points->ChildCount(); ++i) Points->Child(i)->Child(0)->SetActive(i == _curTownIndex);
    ShowTimes();
    if (_curTownIndex == kRankPage) {
      ShowStarList(false);
      ShowDreamRank(_curTownIndex);
      return;
    }
    ShowTownTexts();
    ShowProgress();
    ChangeBottomImg(_curTownIndex);
    if (std::size_t(_curTownIndex) < _townList.size())
      UpdateTownNode(*_townList[std::size_t(_curTownIndex)], _curTownIndex);
    buildDetail->SetActive(_showDetail);
    buildDetail->GetOrAdd<CanvasGroup>()->alpha = 1;
    for (const Element<Node>* const part : {&dreamBuild, &buildBox, &dailyGift, &coinMask})
      (*part)->GetOrAdd<CanvasGroup>()->Set(!_showDetail);
  }
  static void UpdateTownNode(const Node& page, int book) {
    for (int star = 1; star <= kStars; ++star) {
      const bool isBuilt = Model().Level(book) >= star;
      page.Find("miwu/build_" + std::to_string(star))->SetActive(!isBuilt);
      IUtil::SetState(*page.Find("build_" + std::to_string(star)), isBuilt);
    }
  }

  void ShowTownTexts() {
    constexpr int kDigits = 9;
    const int level = Model().Level(_curTownIndex);
    const LocalBuildDreamCfg* const town = Model().GetLocalBuildDreamCfg(_curTownIndex + 1);
    if (town) {
      topStar->Find("Text")->Get<Text>()->SetText(town->name);
      lDetail->SetText(town->details);
    }
    for (int star = 0; star < kStars; ++star) {
      topStar->Find("starts/start_" + std::to_string(star))->Child(0)->SetActive(star < level);
      const std::string place = "start_" + std::to_string(star + 1);
      const Node &row = *coinMask->Find(place), &detail = *buildDetail->Find(place);
      const ServerBuildDreamData data = Model().GetServerBuildDreamData(_curTownIndex + 1, star);
      row.Find("normal")->SetActive(star >= level);
      row.Find("collect")->SetActive(star < level);
      if (data.goodsCfg)
        row.Find("normal/coinAward")->Get<Text>()->SetText(Coins::TransGoldValue(data.goodsCfg->num, kDigits));
      detail.Find("start/img")->SetActive(star < level);
      const std::string name = town && std::size_t(star) < town->cardNameLst.size() ? town->cardNameLst[star] : "";
      for (Node* const label : {row.Find("Text"), detail.Find("Text")}) label->Get<Text>()->SetText(name);
    }
  }
  void ShowProgress() {
    constexpr int kProp = 6;
    const ServerBuildDreamData data = Model().GetServerBuildDreamData(_curTownIndex + 1);
    const char* const next = data.star < kStars    ? "NEXT STAR"
                             : data.star == kStars ? "NEXT WILD BOX"
                                                   : "NEXT RANKING POINT";
    dreamBuild->Find("Caption")->Get<Text>()->SetText(next);
    dreamBuild->Find("progressBg/Text")->Get<Text>()->SetText(FormatText("{0}/{1}", data.exp, data.totalExp));
    dreamBuild->Find("progressBg/progress")
        ->Get<Image>()
        ->SetFill(data.totalExp > 0 ? float(data.exp) / float(data.totalExp) : 0);
    auto* const count = dreamBuild->Find("goods/Text")->Get<Text>();
    auto* const picture = dreamBuild->Find("goods/img")->Get<Image>();
    if (!data.goodsCfg) {
      picture->SetSprite(mResLoader->LoadSync<Sprite>("crown"));
      return void(count->SetText("RANK"));
    }
    GetSystem<IGoodsSystem>()->ShowGoodsInfo(*data.goodsCfg, {.image = picture, .lCount = count});
    if (data.goodsCfg->type == kProp) count->SetText("x" + std::to_string(*data.goodsCfg->num));
  }

  void ShowStarList(bool isShown) {
    _showStarts = isShown;
    coinMask->SetActive(isShown);
    buildBox->SetActive(!isShown);
    dailyGift->SetActive(!isShown);
    btn_down->Find("Arrow")->rotation.z = isShown ? 180 : 0;
  }

  // --- Boxes that are ready after some time ---

  bool IsRandomBoxReady() const { return Model().RandomBoxAt() / kMillis <= Now(); }
  bool IsFreeBoxReady(int book) const {
    return Model().FreeBoxAt(book) > 0 && Model().FreeBoxAt(book) / kMillis <= Now();
  }
  static constexpr int kAllBooks = -1;
  bool CanCollectDaily() const {
    for (int book = 0; book < kBooks; ++book)
      if (IsFreeBoxReady(book)) return true;
    return false;
  }
  void ShowTimes() {
    const bool isTown = _curTownIndex < kBooks;
    CountDown(*dailyTime, *dailyBoxTime, isTown ? Model().FreeBoxAt(_curTownIndex) : 0, true);
    CountDown(*randomTime, *randomBoxTime, Model().RandomBoxAt(), false);
    ShowBadge(kRandomSlot, IsRandomBoxReady());
    UpdateDailyBox();
  }
  void CountDown(Node& shown, Text& label, std::int64_t readyAt, bool showLeft) {
    const std::int64_t end = readyAt / kMillis;
    shown.SetActive(end > Now());
    auto& countdown = *label.node->GetOrAdd<TimeLeftUpdate>();
    countdown.Cancel();
    if (end <= Now()) return;
    // Counts down for at least a second. A time in the past would start a new countdown in each frame.
    countdown.InitData(
        std::max(end - 1, Now() + 1), [&label](const std::string& left, std::chrono::seconds) { label.SetText(left); },
        [this] { UpdateBox(); }, showLeft);
  }
  void UpdateDailyBox() {
    constexpr int kBooksOfALook = 2;
    for (int book = 0; book < kBooks; ++book) dailyLockLst[book] = Model().Level(book) > 0 && IsFreeBoxReady(book);
    const bool isReady = dailyLockLst[_curTownIndex];
    for (int look = 0; look < kBooks / kBooksOfALook; ++look)
      dailyGift->Find("daily_box" + std::to_string(look + 1))
          ->SetActive(isReady && _curTownIndex / kBooksOfALook == look);
    dailyBox->node->GetOrAdd<CanvasGroup>()->alpha = isReady ? 0 : 1;
    btn_daily->SetInteractable(CanCollectDaily());
  }

  // --- The player's boxes ---

  int BoxCount(int slot) const { return GetModel<IGoodsModel>()->GetNormalPropNum(BuildDreamModel::kFirstBox + slot); }
  void ShowBadge(int slot, int count) {
    constexpr int kMaxCount = 999;
    const Node& badge = *boxes_[slot]->node->Find("red");
    badge.Find("Text")->Get<Text>()->SetText(count > kMaxCount ? "..." : std::to_string(count));
    boxes_[slot]->node->Find("red")->SetActive(count > 0);
  }
  void UpdateBox() {
    constexpr Color kGrey{127 / 255.F, 127 / 255.F, 127 / 255.F, 1};
    bool canOpen = false;
    for (int slot = 0; slot <= kWildSlot; ++slot) {
      ShowBadge(slot, BoxCount(slot));
      boxes_[slot]->node->Find("icon")->Get<Image>()->SetColor(BoxCount(slot) > 0 ? Color{} : kGrey);
      canOpen |= slot < kWildSlot && BoxCount(slot) > 0;
    }
    btn_openAll->SetInteractable(canOpen);
    ShowTown();
  }

  void ClickBuildBox(int slot) {
    if (slot == kRandomSlot) {
      if (IsRandomBoxReady() && random_.Begin()) ReqColBookRanBoxReward(0);
    } else if (BoxCount(slot) < 1) {
      PlayTipAnim(boxes_[slot]->node, slot == kWildSlot ? *noneWildTip : *noneTip);
    } else if (slot == kWildSlot) {
      // until the reply, an opened box still counts
      if (!GetNet<IPlatNet>()->IsAwaited(OPEN_BOOK_WILD_BOX)) LayerManager::OpenPanel(LayerID::UIBuildDreamWildSelect);
    } else {
      OpenOpenBookNormalBox(BuildDreamModel::kFirstBox + slot);
    }
  }
  void ClickDailyBox() {
    if (_curTownIndex == kRankPage) return PlayTipAnim(nullptr, *dailyRankTip);
    if (dailyLockLst[_curTownIndex]) return OpeColBookFreeReward(_curTownIndex + 1);
    PlayTipAnim(nullptr, Model().Level(_curTownIndex) < 1 ? *dailyLockTip : *dailyTip);
  }

  // Returns false while the reply to the previous request is pending, but at most for two seconds.
  bool BeginRequest() {
    constexpr double kMaxWait = 2;
    if (request_) return false;
    request_ = After(kMaxWait, [this] { Cancel(request_); });
    return true;
  }
  void OpenOpenBookNormalBox(int openType) {
    if (BeginRequest()) ReqOpenBookNormalBox(openType);
  }
  void OpeColBookFreeReward(int bookID) {
    if (BeginRequest()) ReqColBookFreeReward(bookID);
  }

  // --- Tips and the menu ---

  // Shows a tip for some seconds. `anchor`: the tip opens above this node; null: the tip stays in its own place.
  void PlayTipAnim(const Node* anchor, Node& tip) {
    constexpr float kFadeTime = 0.5F, kReadTime = 2.5F, kOffsetY = 100;
    if (_tipAnimSequence) _tipAnimSequence->Kill();
    if (_oldTip) _oldTip->SetActive(false);
    _oldTip = &tip;
    if (anchor) {
      const Vec2 place = tip.Parent()->FromWorld(Vec2(anchor->Position()));
      const float room = (tip.Parent()->Size().x - tip.Size().x) / 2;
      tip.SetLocalPosition({std::clamp(place.x, -room, room), place.y + kOffsetY, 0});
    }
    tip.SetActive(true);
    tip.GetOrAdd<CanvasGroup>()->alpha = 0;
    _tipAnimSequence = Sequence(tip)
                           ->Append(FadeTo(tip, 1, kFadeTime))
                           ->AppendInterval(kReadTime)
                           ->Append(FadeTo(tip, 0, kFadeTime))
                           ->AppendCallback([&tip] { tip.SetActive(false); });
  }
  void ClickMenu() {
    _showMenu = !_showMenu;
    menu->SetActive(_showMenu);
    btn_menuClose->Show(_showMenu);
  }
};
template const PanelClass& PanelOf<UIBuildDreamMain>();
