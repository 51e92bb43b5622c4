#include "api/client_state.h"
#include "api/connection.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/sound.h"
#include "base/texts.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_stamps.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamps.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/pop_tip.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/ui_collect_coin.h"
#include "ui/widgets/ui_common_rule.h"

using namespace PlatEvent;
using namespace TravelStamps;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

// The journey's album: a page with stamps for each island, and rewards for full rows and pages.
class UIQuestCollectMain : public SystemView {
  static constexpr int kRows = 3, kPlaces = kRows * kInGroup, kSlots = QuestStamps::kCases + 1;
  Element<Button> BtnClose{*this, "BtnClose"}, BtnRule{*this, "BtnRule"}, BtnLeft{*this, "BtnLeft"},
      BtnRight{*this, "BtnRight"}, BtnShowRound{*this, "BtnShowRound"}, BtnHideRound{*this, "BtnHideRound"};
  Element<Text> lMore{*this, "lMore"}, lPage{*this, "lPage"}, lTotalPoint{*this, "lTotalPoint"},
      lRound{*this, "lRound"}, lGain{*this, "lGain"}, lProgress{*this, "lProgress"}, lLeftTime{*this, "lLeftTime"};
  Element<Node> nTotalFinish{*this, "nTotalFinish"}, mask{*this, "mask"}, nUnLockTip2{*this, "nUnLockTip2"},
      Book{*this, "Book"}, Bottom{*this, "Bottom"};
  Elements<UIQuestCollectCardItem> cards_{*this, "Stamp{}", kPlaces};
  Elements<Node> groups_{*this, "Group{}", kRows}, slots_{*this, "Slot{}", kSlots};
  int page_ = 0;
  std::vector<int> newStamps_;  // IDs of stamps found while the album is open
  std::set<int> newPages_;      // pages with stamps that were just found
  std::int64_t unseen_ = 0;     // coins for full rows and pages, which the shown balance doesn't include yet
  static constexpr int kWholePage = -1;
  // Complete rows that aren't marked as complete yet, as pairs of page and row. The row is kWholePage if the whole page
  // is complete.
  std::set<std::pair<int, int>> unsealed_;
  std::int64_t seasonEnd_ = 0;  // end of the season whose album is shown, in milliseconds
  Ref<Tween> tip_;
  ButtonRequest nextRound_{*this, PASS_ISLAND_STAMP_ROUND};

 public:
  UIQuestCollectMain() {
    needShowBgm = true;
    BGMSound = "Quest_bgm";
  }

 private:
  void OnInit() override {
    mask->SetActive(false);
    nUnLockTip2->SetActive(false);
    BtnHideRound->Show(false);
    BeginSeason();
    StartRoutine(CheckNextRound());
  }
  // Shows the album's first page, and the time left in the season. At the season's end, requests the data of the next
  // one.
  void BeginSeason() {
    newStamps_.clear();
    SetPage(0);
    seasonEnd_ = QuestStamps::SeasonEnd();
    lLeftTime->Show(seasonEnd_ > 0);
    if (seasonEnd_ > 0)
      lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
          seasonEnd_, [this](const std::string& left, std::chrono::seconds) { lLeftTime->SetText("Ends in " + left); },
          [this] { GetNet<IPlatNet>()->ReqGetPlatInfo(); });
  }
  void OnOpen() override {
    using enum EnumQuestGuideStep;
    const EnumQuestGuideStep seen = QuestGuideStep();
    if (seen == Collect1 || seen == Collect2 || seen == Collect3)
      LayerManager::OpenPanel(LayerID::UIGuideQuestCollect2,
                              UIGuideQuestCollect2Data{.type = EnumQuestGuideStep(int(seen) + 1)});
  }

  void SetPage(int page) {
    const int pages = PagesIn(QuestStamps::Round());
    page_ = (page % pages + pages) % pages;
    BtnLeft->Show(page_ > 0);
    BtnRight->Show(page_ + 1 < pages);
    Refresh();
  }

  void Refresh() {
    lPage->SetText(FormatText("{0} / {1}", page_ + 1, PagesIn(QuestStamps::Round())));
    for (int place = 0; place < kPlaces; ++place) {
      const bool isThere = place < kStamps[std::size_t(page_)];
      cards_[place]->node->SetActive(isThere);
      if (!isThere) continue;
      const int stampID = StampAt(page_, place);
      cards_[place]->Show(stampID, QuestStamps::Has(stampID));
      cards_[place]->ShowNew(std::ranges::count(newStamps_, stampID) > 0);
      cards_[place]->onPress = [stampID] {
        LayerManager::OpenPanel(LayerID::UIQuestCollectInfo, UIQuestCollectInfoData{.cardID = stampID});
      };
    }
    for (int group = 0; group < kRows; ++group) {
      const bool isPaid = QuestStamps::IsGroupPaid(page_, group) && !unsealed_.contains({page_, group});
      groups_[group]->Find("closed")->SetActive(!isPaid);
      groups_[group]->Find("open")->SetActive(isPaid);
      groups_[group]->Find("Coins")->Get<Text>()->SetText(
          Coins::TransGoldValue(QuestStamps::GroupCoins(page_, group), 3));
    }
    lTotalPoint->SetText(Coins::TransGoldValue(QuestStamps::PageCoins(page_), 9));
    nTotalFinish->SetActive(QuestStamps::IsPagePaid(page_) && !unsealed_.contains({page_, kWholePage}));
    const int round = QuestStamps::Round();
    const Ref<IGoodsModel> goods = GetModel<IGoodsModel>();
    lRound->SetText("ROUND." + std::to_string(round));
    lGain->SetText(std::to_string(QuestStamps::GainPercent(round)) + "%");
    lProgress->SetText(FormatText("{0}/{1}", goods->GetQuestCardNum(), goods->GetTotalQuestCardNum(round)));
    ShowSlots();
  }

  void ShowSlots() {
    for (int slot = 0; slot < kSlots; ++slot) {
      const int held = QuestStamps::Held(slot);
      slots_[slot]->Find("Count")->Get<Text>()->SetText(std::to_string(held));
      const bool canOpen = held > 0 && !QuestStamps::IsLocked(slot);
      slots_[slot]->Find("Icon")->GetOrAdd<CanvasGroup>()->alpha = canOpen ? 1 : 0.4F;
      slots_[slot]->Find("dot")->SetActive(canOpen);
    }
    const int splinters = GetModel<IGoodsModel>()->GetNormalPropNum(Define::C_Common::GoodsID::IslandSplinter);
    slots_[QuestStamps::kWild]->Find("Caption")->Get<Text>()->SetText(
        FormatText("{0}/{1}", splinters, QuestStamps::Splinters()));
  }

  // Lists what the current round and the next two rounds pay.
  void ShowRounds() {
    constexpr int kShownRounds = 3;
    std::string words;
    for (int round = QuestStamps::Round(); round < QuestStamps::Round() + kShownRounds; ++round)
      words += FormatText("ROUND.{0}: {1} stamps, {2}% more coins\n", round,
                          GetModel<IGoodsModel>()->GetTotalQuestCardNum(round), QuestStamps::GainPercent(round));
    if (!words.empty()) words.pop_back();
    lMore->SetText(words);
    BtnHideRound->Show(true);
  }

  void PressSlot(int slot) {
    if (QuestStamps::Held(slot) < 1)
      LayerManager::OpenPanel(LayerID::UIQuestCollectRule,
                              UICommonRuleData{.page = slot == QuestStamps::kWild ? 2 : 1});
    else if (QuestStamps::IsLocked(slot))
      ShowLockTip();
    else if (slot != QuestStamps::kWild)
      LayerManager::OpenPanel(LayerID::UIQuestCollectOpenAward, UIQuestCollectOpenAwardData{.slot = slot});
    else if (!GetNet<IPlatNet>()->IsAwaited(ISLAND_WILD_STAMP_EXCHANGE))  // else the last wild stamp still counts
      LayerManager::OpenPanel(LayerID::UIQuestWildSelect);
  }

  void ShowLockTip() {
    constexpr float kRead = 5;
    if (tip_) tip_->Kill();
    tip_ = PopTip(*nUnLockTip2, kRead);
  }

  // --- New stamps and their rewards, which are in the balance already ---

  static bool IsNew(Define::C_Common::ClientStatusType guide) {
    return !GameApp::Interface().GetModel<IClientState>()->GetClientStatus(guide);
  }

  static constexpr auto kRewardTitle = "TRAVEL ALBUM";
  void KeepUnseen(std::int64_t coins) {
    // Saves the sum of all unseen coins as one reward, in place of the old one.
    if (unseen_ > 0) UnseenRewards::MarkSeen(kRewardTitle, RewardInfo{.coin = unseen_});
    unseen_ += coins;
    UnseenRewards::Keep(kRewardTitle, RewardInfo{.coin = unseen_});
  }
  void FlyCoins(Node& from, std::int64_t coins) {
    KeepUnseen(-coins);
    Coins::ShowCoinFlyAnimation({.parent = node, .startTrans = &from, .coins = coins}, *node);
  }

  // Marks complete rows and shows their coins, then does the same for a complete page.
  Task<> ShowSealed(Sub<ColIslandStampPageReward> page) {
    constexpr double kTurnTime = 0.2, kPauseBeforeCoins = 0.8, kPauseBeforeSeal = 0.2, kPauseBeforeSound = 0.5,
                     kPause = 1.6, kPagePayTime = 1.5;
    constexpr float kGrowTime = 0.8F;
    const int pageID = page->pageID;
    std::vector<std::pair<Ref<Node>, std::int64_t>> rows;
    for (const auto& group : page->groupReward)
      if (group->groupCoin > 0 && group->groupID >= 0 && group->groupID < kRows)
        rows.emplace_back(groups_[group->groupID].Get(), QuestStamps::WithGain(group->groupCoin));
    if (rows.empty() && page->pageCoin < 1) co_return;
    if (pageID != page_) {
      co_await Seconds(kTurnTime);
      SetPage(pageID);
      co_await Seconds(kTurnTime);
    }
    if (!rows.empty()) {
      GetSystem<ISoundSystem>()->PlaySound("quest_seal_stamp");
      for (const auto& [row, coins] : rows) PunchScale(*row, {0.4F, 0.4F, 0}, kGrowTime);
      co_await Seconds(kPauseBeforeCoins);
      for (const auto& [row, coins] : rows) FlyCoins(*row, coins);
      co_await Seconds(kPauseBeforeSeal);
      std::erase_if(unsealed_,
                    [pageID](const auto& each) { return each.first == pageID && each.second != kWholePage; });
      Refresh();
      co_await Seconds(kPauseBeforeSound);
      GetSystem<ISoundSystem>()->PlaySound("quest_stamp_complete");
      co_await Seconds(kPause);
    }
    if (page->pageCoin < 1) co_return;
    FlyCoins(*lTotalPoint->node, QuestStamps::WithGain(page->pageCoin));
    co_await Seconds(kPagePayTime);
    unsealed_.erase({pageID, kWholePage});
    Refresh();
    PunchScale(*nTotalFinish, {0.6F, 0.6F, 0}, kGrowTime);
  }
  // Marks new stamps once the player has closed the page `before`, and then shows what they have paid. `page`: the page
  // with the new stamp; -1: several, or none.
  Task<> ShowPaid(Sub<CollectIslandStampReward> paid, Ref<UIPanel> before, int page, bool hasSplinters = false) {
    constexpr double kPause = 0.5;
    const auto pages = paid ? paid->colPageReward : QuestModel::List<ColIslandStampPageReward>();
    if (paid) KeepUnseen(QuestStamps::CoinsOf(*paid));
    for (const auto& full : pages) {
      for (const auto& group : full->groupReward) unsealed_.emplace(*full->pageID, *group->groupID);
      if (full->pageCoin > 0) unsealed_.emplace(*full->pageID, kWholePage);
    }
    mask->SetActive(true);
    if (before) {
      const auto closed = std::make_shared<Promised<bool>>(*this);
      before->OnClosed([closed] { closed->Set(true); });
      co_await *closed;
    }
    SetPage(page < 0 ? page_ : page);
    PointAtNew();
    for (const auto& full : pages) co_await ShowSealed(full);
    co_await Seconds(kPause);
    if (hasSplinters && IsNew(Define::C_Common::ClientStatusType::QUEST_WILDGUIDE)) co_await ShowWildGuide();
    co_await CheckNextRound();
    co_await Seconds(kPause);
    mask->SetActive(false);
  }
  // Lets an arrow pulse if it leads to a page with new stamps.
  void PointAtNew() {
    const std::set<int> pages = std::exchange(newPages_, {});
    const auto beat = [](const Button& arrow) {
      constexpr float kBeatTime = 0.2F;
      Tween* const beats = Sequence(*arrow.node);
      for (const float scale : {1.2F, 0.8F, 1.F}) beats->Append(ScaleTo(*arrow.node, scale, kBeatTime));
    };
    if (!pages.empty() && *pages.begin() < page_) beat(*BtnLeft);
    if (!pages.empty() && *pages.rbegin() > page_) beat(*BtnRight);
  }
  Task<> ShowWildGuide() {
    const Ref<UIPanel> guide = LayerManager::OpenPanel(LayerID::UIGuideQuestCollectWild);
    if (!guide) co_return;
    const auto closed = std::make_shared<Promised<bool>>(*this);
    guide->OnClosed([closed] { closed->Set(true); });
    co_await *closed;
  }

  // --- The next round ---

  // If the album is complete, leads to the next round. Until then, the page shows the complete album.
  Task<> CheckNextRound() {
    if (!QuestStamps::IsRoundOver()) co_return;
    const int round = QuestStamps::Round();
    const auto begin = [self = Ref(this)] {
      if (self && self->nextRound_.Begin()) ReqPassIslandStampRound();
    };
    mask->SetActive(true);
    co_await Closed(LayerManager::OpenPanel(LayerID::UIQuestNextRound, UIQuestNextRoundData{.begin = begin}));
    if (nextRound_ || QuestStamps::Round() > round) co_await ShowNextRound(round);
    mask->SetActive(false);
  }
  // Counts the additional coins up to those of the next round. Then the empty album replaces the complete one.
  Task<> ShowNextRound(int round) {
    constexpr double kFadeTime = 0.3, kPauseBeforeReturn = 0.2, kPauseBeforeGuide = 1;
    constexpr float kCountTime = 0.5F, kMoveTime = 0.4F, kMove = 250;
    BtnHideRound->Show(false);
    const auto from = float(QuestStamps::GainPercent(round)), to = float(QuestStamps::GainPercent(round + 1));
    co_await TweenTo([from] { return from; },
                     [this](float gain) { lGain->SetText(std::to_string(std::lround(gain)) + "%"); }, to, kCountTime)
        ->SetEase(Ease::Linear)
        ->SetTarget(*this)
        ->Finished();
    co_await Until([this] { return !nextRound_; });
    if (QuestStamps::Round() == round) co_return Refresh();  // the reply is lost: the album asks again when it opens
    const Vec2 place = Bottom->anchoredPosition;
    FadeTo(*Book, 0, float(kFadeTime));
    AnchorMoveTo(*Bottom, {place.x, place.y - kMove}, kMoveTime);
    co_await Seconds(kFadeTime);
    newStamps_.clear();
    SetPage(0);
    co_await Seconds(kPauseBeforeReturn);
    FadeTo(*Book, 1, kMoveTime);
    AnchorMoveTo(*Bottom, place, kMoveTime);
    co_await Seconds(kPauseBeforeGuide);
    if (IsNew(Define::C_Common::ClientStatusType::QUEST_NEXTROUND))
      LayerManager::OpenPanel(LayerID::UIGuideQuestCollectNext);
  }

  void OnListenEvent() override {
    Listen<RspOpenIslandStampBagEvent>([this](const RspOpenIslandStampBagEvent& event) {
      const auto isDouble = [](const auto& found) { return found->exchangeWild == 1; };
      for (const auto& found : event.msg->bagInfo) {
        if (isDouble(found)) continue;
        newStamps_.push_back(*found->stampID);
        newPages_.insert(PageOf(found->stampID));
      }
      StartRoutine(ShowPaid(event.msg->colReward, LayerManager::FindPanel("UIQuestCollectOpenAward"), -1,
                            std::ranges::any_of(event.msg->bagInfo, isDouble)));
    });
    Listen<RspUseIslandWildStampEvent>([this](const RspUseIslandWildStampEvent& event) {
      if (!event.msg->stampInfo) return;
      const int stampID = event.msg->stampInfo->stampID;
      newStamps_.push_back(stampID);
      StartRoutine(ShowPaid(
          event.msg->colReward,
          LayerManager::OpenPanel(LayerID::UIQuestWildAwardDialog, UIQuestWildAwardDialogData{.cardID = stampID}),
          PageOf(stampID)));
    });
    Listen<RspPassIslandStampRoundEvent>([this](const RspPassIslandStampRoundEvent&) {
      if (nextRound_.End()) return;
      newStamps_.clear();
      SetPage(0);
    });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      if (QuestStamps::SeasonEnd() != seasonEnd_) return BeginSeason();
      // While new stamps are shown, a mask covers the page. Then the page isn't updated.
      if (!mask->ActiveSelf()) Refresh();
    });
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) { CloseSelf(); });
  }
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnRule->Click([] { LayerManager::OpenPanel(LayerID::UIQuestCollectRule); });
    BtnShowRound->Click([this] { ShowRounds(); });
    BtnHideRound->Click([this] { BtnHideRound->Show(false); });
    BtnLeft->Click([this] { SetPage(page_ - 1); });
    BtnRight->Click([this] { SetPage(page_ + 1); });
    for (int slot = 0; slot < kSlots; ++slot) slots_[slot]->Get<Button>()->Click([this, slot] { PressSlot(slot); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnClose() override {
    if (unseen_ < 1) return;
    const Sub<RewardInfo> left = RewardInfo{.coin = std::exchange(unseen_, 0)};
    GetSystem<INotifySystem>()->GetAwardByReward(left, [left] { UnseenRewards::MarkSeen(kRewardTitle, left); });
  }
};
template const PanelClass& PanelOf<UIQuestCollectMain>();
