#include "api/downloads.h"
#include "api/game_config.h"
#include "api/notify.h"
#include "api/scene.h"
#include "api/sound.h"
#include "base/texts.h"
#include "engine/random.h"
#include "features/quest/messages.h"
#include "features/quest/panel_ids.h"
#include "features/quest/quest_events.h"
#include "features/quest/quest_panels.h"
#include "features/quest/quest_system.h"
#include "protocol/PlatData/quest.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "rules/bits.h"
#include "slot/systems/jackpot_score.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

// An island's wheel. Stars won on the island bring up to six spins, which are played one after another.
class UIQuestWheel : public SystemView {
  static constexpr int kSectors = 6, kSpins = 6;
  Element<Node> wheelDi{*this, "wheelDi"}, shine{*this, "shine"}, LockPop{*this, "LockPop"}, InfoPop{*this, "InfoPop"},
      goSpinPop{*this, "goSpinPop"}, Stars{*this, "Stars"};
  Element<Text> jp{*this, "jp"}, needCollectTv{*this, "needCollectTv"}, goSpinTv{*this, "goSpinTv"},
      bot_starTv{*this, "bot_starTv"};
  Element<Image> starGress{*this, "starGress"};
  Element<Button> btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"}, closeInfo{*this, "closeInfo"},
      btn_showSpinTip{*this, "btn_showSpinTip"}, btn_spin{*this, "btn_spin"}, closeGoSpin{*this, "closeGoSpin"},
      btn_LOCK{*this, "btn_LOCK"}, closeLock{*this, "closeLock"};
  Elements<Node> awards_{*this, "award_{}", kSectors}, levels_{*this, "lv_{}", kSpins};
  Sub<NewIsland> island_;
  std::shared_ptr<Promised<Sub<Rsp_NewIslandAward>>> answer_;
  ButtonRequest asking_{*this, COLLECT_NEW_ISLAND_REWARD};
  bool isSpinning_ = false, isSeasonOver_ = false;
  TimerId hint_;
  bool isHintDue_ = false;

 public:
  UIQuestWheel() {
    needShowBgm = true;
    BGMSound = "Quest_wheel_bgm";
  }

 private:
  void OnInit() override {
    // The shown jackpot starts at 80 percent of its value, and climbs to 100 percent.
    constexpr int kDigits = 14, kClimbsFrom = 80;
    island_ = Journey().OpenIsland();
    asking_.lost = [this] { answer_->Set({}); };
    for (const Element<Node>* const part : {&InfoPop, &LockPop, &goSpinPop, &shine}) (*part)->SetActive(false);
    btn_showSpinTip->Show(false);
    const std::int64_t jackpot = island_ ? *island_->rouJpCoin : 0;
    jp->SetText(Coins::TransGoldValue(jackpot, kDigits));
    if (jackpot > 0)
      GetSystem<IJackPotSystem>()->StartSystemAnimation(JPSystemType::SlotCash,
                                                        *jp->node->GetOrAdd<SlotJPScoreChange>(), jackpot, kClimbsFrom);
    ShowSectors();
    ShowLevels();
  }
  void OnOpen() override {
    if (isSpinning_) return;
    if (IsLocked())
      OfferTip();
    else
      StartRoutine(SpinAll());
  }

  bool IsLocked() const { return !island_ || !Journey().IsIslandPlayed(); }

  void ShowSectors() {
    for (int i = 0; i < kSectors && island_; ++i) {
      const auto at = std::size_t(i);
      const bool isJackpot = at < island_->rouJPInfo.size() && island_->rouJPInfo[at] == 1;
      awards_[i]->Find("Jackpot")->SetActive(isJackpot);
      awards_[i]->Find("Coins")->SetActive(!isJackpot);
      if (at < island_->rouOtherCoin.size())
        awards_[i]->Find("Coins/Text")->Get<Text>()->SetText(Coins::TransSymbolValue(island_->rouOtherCoin[at], 3));
    }
  }

  // --- Star goals: numbers of stars that earn a spin ---

  bool IsTaken(int level) const { return HasBit(island_->starRewardStatus, level); }
  bool IsReached(int level) const {
    return std::size_t(level) < island_->islandStarReward.size() &&
           island_->userIslandStar >= island_->islandStarReward[std::size_t(level)]->rouStar;
  }
  int Next() const {
    for (int level = 0; island_ && level < kSpins; ++level)
      if (IsReached(level) && !IsTaken(level)) return level;
    return QuestModel::kNone;
  }
  void ShowLevels() {
    Stars->SetActive(!IsLocked());
    if (island_) {
      bot_starTv->SetText(FormatText("{0}/{1}", *island_->userIslandStar, *island_->islandStar));
      starGress->SetFill(float(island_->userIslandStar) / float(std::max(1, *island_->islandStar)));
    }
    needCollectTv->SetText("");
    for (int i = kSpins - 1; i >= 0 && island_; --i) {
      if (std::size_t(i) >= island_->islandStarReward.size()) continue;
      const int stars = island_->islandStarReward[std::size_t(i)]->rouStar;
      levels_[i]->Find("Text")->Get<Text>()->SetText(std::to_string(stars));
      levels_[i]->Find("done")->SetActive(IsTaken(i));
      levels_[i]->Find("ready")->SetActive(IsReached(i) && !IsTaken(i));
      if (!IsReached(i)) needCollectTv->SetText(FormatText("COLLECT {0}", stars - island_->userIslandStar));
    }
    needCollectTv->Show(!needCollectTv->GetText().empty());
  }

  // --- How to win spins ---

  // Shows a button that opens a tip on how to win spins. After 5 seconds, the tip opens without a press.
  void OfferTip() {
    constexpr double kShowTime = 5;
    const bool hasMore =
        IsLocked() || std::ranges::any_of(std::views::iota(0, kSpins), [this](int level) { return !IsReached(level); });
    btn_showSpinTip->Show(hasMore);
    isHintDue_ = hasMore;
    if (hasMore) hint_ = After(kShowTime, [this] { ShowTip(); });
  }
  void ShowTip() {
    Cancel(hint_);
    if (InfoPop->ActiveSelf()) return;
    isHintDue_ = false;
    goSpinTv->SetText("Win more stars with missions in this island's cities. They turn the wheel for you!");
    (IsLocked() ? LockPop : goSpinPop)->SetActive(true);
  }
  // Closes the wheel. Then enters the machine of the last open city, unless the player is in a machine already.
  void GoSpin() {
    const int open = JourneyGuide().GetLastCityID();
    const auto& cities = Journey().CurCityInfo();
    const auto city = std::ranges::find_if(cities, [open](const auto& each) { return each->cityID == open; });
    const Sub<NewCity> next = city == cities.end() ? nullptr : *city;
    const bool isInGame = GetSystem<ISceneSystem>()->IsInGame();
    CloseSelf();
    if (isInGame || !next) return;
    // If the city's machine isn't downloaded yet, stays on the island, where the player can download it.
    if (GetSystem<IXZSystem>()->CheckXZByType(std::to_string(GetModel<IGameModel>()->GeLocalGameType(next->sceneID))))
      return;
    Journey().ResetCityunLock();
    JourneyGuide().EnterQuestTheme(Journey().CurOpenIslandID, next->cityID, next->sceneID);
  }

  // --- Spins ---

  void SetSpinning(bool spinning) {
    isSpinning_ = spinning;
    btn_close->Show(!spinning);
  }
  // Lights up the signs of all spins that the player has earned, but not used.
  Task<> Unlock() {
    constexpr double kShowTime = 2, kFillTime = 1, kOpenTime = 0.35, kPause = 1.5;
    co_await Seconds(kShowTime);
    for (int level = 0; level < kSpins; ++level) {
      if (!IsReached(level) || IsTaken(level)) continue;
      co_await Seconds(kFillTime);
      GetSystem<ISoundSystem>()->PlaySound("quest_wheel_unlock");
      PunchScale(*levels_[level], {0.4F, 0.4F, 0}, 0.6F);
      co_await Seconds(kOpenTime);
    }
    co_await Seconds(kPause);
  }
  Task<> SpinAll() {
    constexpr double kShowTime = 2, kNewSectorsTime = 1.5;
    SetSpinning(true);
    const bool hasSpun = Next() != QuestModel::kNone;
    if (hasSpun) co_await Unlock();
    for (int level = Next(); level != QuestModel::kNone && !isSeasonOver_; level = Next()) {
      const auto answer = co_await Ask(level);
      // The server has paid this spin before, so the wheel doesn't turn for it.
      if (answer && !answer->reward && HasBit(*answer->statusStar, level)) {
        island_->starRewardStatus = *answer->statusStar;
        ShowLevels();
        continue;
      }
      if (!answer || !answer->reward) break;  // the server grants no spin
      constexpr auto kTitle = "ISLAND WHEEL";
      UnseenRewards::Keep(kTitle, answer->reward);
      co_await Turn(answer->index);
      const auto at = std::size_t(*answer->index);
      const bool isJackpot = at < island_->rouJPInfo.size() && island_->rouJPInfo[at] == 1;
      co_await ShowPrize(answer->reward, isJackpot);
      UnseenRewards::MarkSeen(kTitle, answer->reward);
      if (isSeasonOver_) break;  // the island already has the new season's data
      island_->starRewardStatus = *answer->statusStar;
      island_->rouJPInfo = answer->rouJPInfo;
      GetSystem<ISoundSystem>()->PlaySound(isJackpot ? "quest_wheel_reset" : "quest_wheel_grand");
      if (!isJackpot && at < kSectors) PunchScale(*awards_[int(at)], {0.3F, 0.3F, 0}, 0.6F);
      ShowSectors();
      ShowLevels();
      if (level + 1 < kSpins) co_await Seconds(isJackpot ? kNewSectorsTime : kShowTime);
    }
    SetSpinning(false);
    if (isSeasonOver_) co_return CloseSelf();
    if (std::ranges::any_of(std::views::iota(0, kSpins), [this](int level) { return !IsTaken(level); }))
      co_return OfferTip();
    GetArchitecture().SendEvent<IslandWheelEndEvent>();
    // All six spins are used. Closes the page, unless the player has opened it only to look at the wheel.
    if (hasSpun) CloseSelf();
  }

  Task<Sub<Rsp_NewIslandAward>> Ask(int level) {
    constexpr int kWheel = 2;
    const auto answer = answer_ = std::make_shared<Promised<Sub<Rsp_NewIslandAward>>>(*this);
    asking_.Begin();
    ReqNewIslandAward(kWheel, island_->islandID, level);
    co_return co_await *answer;
  }

  // Turns the wheel a little past the winning sector, and back to it.
  Task<> Turn(int sector) {
    constexpr float kTurnAngle = 6 * 360, kTurnTime = 6.7F, kSectorAngle = 360.F / kSectors, kReturnSpeed = 20;
    constexpr double kShowTime = 1.5;
    GetSystem<ISoundSystem>()->PlaySound("quest_wheel_spin");
    GetSystem<ISoundSystem>()->PlaySound("quest_wheel_round");
    shine->SetActive(false);
    wheelDi->rotation.z = std::fmod(wheelDi->rotation.z, 360.F);
    const auto turnTo = [this](float end, float seconds) {
      return TweenTo([this] { return wheelDi->rotation.z; }, [this](float angle) { wheelDi->rotation.z = angle; }, end,
                     seconds)
          ->SetOwner(*wheelDi);
    };
    const float end = kSectorAngle * float(sector) - kTurnAngle, past = float(Random::Int(6, 21));
    co_await turnTo(end - past, kTurnTime)->SetEase(Ease::OutCubic)->Finished();
    co_await turnTo(end, past / kReturnSpeed)->Finished();
    GetSystem<ISoundSystem>()->StopSound("quest_wheel_round");
    GetSystem<ISoundSystem>()->PlaySound("quest_wheel_stop");
    shine->SetActive(true);
    co_await Seconds(kShowTime);
  }

  Task<> ShowPrize(Sub<RewardInfo> reward, bool isJackpot) {
    const auto seen = std::make_shared<Promised<bool>>(*this);
    const auto done = [seen] { seen->Set(true); };
    const Ref<UIPanel> dialog =
        isJackpot ? LayerManager::OpenPanel(LayerID::UIQuestWheelJP, UIQuestJpDialogData{.coin = *reward->coin})
                  : nullptr;
    if (dialog)
      dialog->OnClosed(done);
    else
      GetSystem<INotifySystem>()->GetAwardByReward(reward, done);
    co_await *seen;
    shine->SetActive(false);
  }

  void OnListenEvent() override {
    // Closes at the season's end. While the wheel turns, the player first collects the prize.
    Listen<CloseQuestChapterEvent>([this](const CloseQuestChapterEvent&) {
      isSeasonOver_ = true;
      if (!isSpinning_) CloseSelf();
    });
    Listen<NewIslandAwardEvent>([this](const NewIslandAwardEvent& event) {
      constexpr int kWheel = 2;
      if (event.msg->type != kWheel) return;
      asking_.End();
      if (answer_ && answer_->Set(event.msg)) return;
      // Ask has stopped waiting for this late reply, so the reward is shown here, without a turn of the wheel.
      if (event.msg->reward) GetSystem<INotifySystem>()->GetAwardByReward(event.msg->reward);
    });
  }
  void OnListenButton() override {
    btn_info->Click([this] { InfoPop->SetActive(true); });
    closeInfo->Click([this] {
      constexpr double kPauseBeforeHint = 0.5;
      InfoPop->SetActive(false);
      if (!isHintDue_) return;
      Cancel(hint_);
      hint_ = After(kPauseBeforeHint, [this] { ShowTip(); });
    });
    btn_close->Click([this] { ClickCloseButton(); });
    btn_showSpinTip->Click([this] { ShowTip(); });
    closeLock->Click([this] { LockPop->SetActive(false); });
    closeGoSpin->Click([this] { goSpinPop->SetActive(false); });
    btn_LOCK->Click([this] { GoSpin(); });
    btn_spin->Click([this] { GoSpin(); });
  }
  void CloseButton() override { CloseSelf(); }
  void OnClose() override { GetArchitecture().SendEvent<NotiffyFlushWheelEvent>(); }
};
template const PanelClass& PanelOf<UIQuestWheel>();

// Shows the coins of a jackpot that the wheel has won.
class UIQuestJpDialog : public SystemView {
  Element<Text> coin{*this, "coin"};
  Element<Button> cnllect{*this, "cnllect"};

  void OnOpen() override {
    constexpr int kDigits = 12;
    constexpr float kCountTime = 2;
    GetSystem<ISoundSystem>()->PlaySound("quest_jackpot_result");
    Coins::ShowCoinAnimation(*coin, 0, Data<UIQuestJpDialogData>()->coin, {}, EGoldShowType::Default, kDigits, -1,
                             kCountTime);
  }
  void OnListenButton() override {
    cnllect->Click([this] {
      Coins::ShowCoinFlyAnimation(
          {.btn = cnllect, .parent = node, .startTrans = cnllect->node, .coins = Data<UIQuestJpDialogData>()->coin},
          *node, [self = Ref(this)] {
            if (self) self->CloseSelf();
          });
    });
  }
  void CloseButton() override { CloseSelf(); }
};
template const PanelClass& PanelOf<UIQuestJpDialog>();
