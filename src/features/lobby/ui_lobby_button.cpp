#include "features/lobby/ui_lobby_button.h"

#include "api/challenge.h"
#include "api/constants.h"
#include "api/downloads.h"
#include "api/goods.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/mail.h"
#include "api/mission.h"
#include "api/plat.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/sdk_system.h"
#include "api/seasonal.h"
#include "api/shop.h"
#include "api/slot.h"
#include "api/user.h"
#include "api/util.h"
#include "base/reflection/type_info.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "player/red_point/red_point_tips.h"
#include "protocol/PlatData.msg.h"
#include "protocol/Rank.msg.h"
#include "ui/coins/coins.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/time_left_update.h"

using namespace Define;
using enum C_UILobby::LobbyBtnIDEnum;
using C_Common::RankType;

namespace {

constexpr int kMillis = 1000;

}  // namespace

void UILobbyButton::OnListenButton() {
  BtnItem->Click([this] {
    LogInfo("UILobbyButton Click :" + data_->ItemName);
    if (data_->ClickEvents) data_->ClickEvents(BtnItem->node);
  });
}

void UILobbyButton::InitItem(std::shared_ptr<LobbyButtonModule> module, C_UILobby::LobbyBtnTypeEnum type) {
  data_ = std::move(module);
  node->name = std::string(ValueName(data_->ItemID));
  for (Node* part : {spFull.Get(), Lock.Get(), Time.Get(), Rank.Get(), progress.Get(), nHotNode.Get()})
    part->SetActive(false);
  const bool plain = data_->ItemID == Set || data_->ItemID == SliderBar;
  spDi->Show(!plain && type != C_UILobby::LobbyBtnTypeEnum::Bottom);
  InitTexts();
  LoadIcon();
  InitTime();
  InitRedPoint();
  InitLock();
  ListenForEntry();
}

// --- Icon and caption ---

void UILobbyButton::InitTexts() {
  constexpr int kTipOfLobby = 3;
  const bool isChallenge = data_->ItemID == Challenge_Merge;
  lTip->SetText(isChallenge ? GetSystem<IBLevelSystem>()->GetTips(kTipOfLobby) : data_->ItemName);
}

void UILobbyButton::LoadIcon() {
  switch (data_->ItemID) {
    case Vip: {
      const auto vip = GetModel<IPlatModel>()->VipInfo();
      return GetSystem<IUtilSystem>()->ShowUserVipImg(vip ? *vip->vipLv : 0, spIcon.Get(), 1, KeepSize(*spIcon));
    }
    case Challenge_Merge:
      return LoadIcon(GetSystem<IBLevelSystem>()->GetIconPath());
    case NormalGift:
      return LoadIcon(GetSystem<IGiftSystem>()->GetNormalGiftIconPath());
    case Quest:
      return LoadIcon(GetSystem<IQuestSystem>()->GetIconPath());
    default:
      LoadIcon(data_->IconPath.empty() ? std::to_string(int(data_->ItemID)) : data_->IconPath);
  }
}

void UILobbyButton::LoadIcon(const std::string& name) {
  const auto keepSize = KeepSize(*spIcon);
  GetSystem<IUtilSystem>()->LoadButtonSprite(name, spIcon.Get(),
                                             [self = Ref(this), keepSize](const AssetRef<Sprite>& picture) {
                                               keepSize(picture);
                                               if (self) self->CheckXZModule();
                                             });
}

void UILobbyButton::ChangeFlip() {
  if (std::ranges::count(C_UILobby::ListLeftFlip, data_->ItemID)) spIcon->node->scale.x *= -1;
}

void UILobbyButton::InitRedPoint() {
  if (data_->ItemID == Quest && GetSystem<IQuestSystem>()->CheckIsNew()) data_->PointID = LobbyButtonModule::kNoPoint;
  if (data_->PointID == LobbyButtonModule::kNoPoint) return;
  auto* const point = BtnItem->node->GetOrAdd<RedPointTips>();
  point->id = PointID(data_->PointID);
  point->offset = {28, 25};
  point->scaleSize = 1.1F;
  point->pointType = data_->onlyDot ? RedPointTips::PointType::NoNum : RedPointTips::PointType::HasNum;
  point->InitView();
}

// --- Lock ---

void UILobbyButton::InitLock() {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  const bool isGuided = user && (user->pbStatus & 1) && GetModel<IQHModel>()->GetNewPlayerGuideShow();
  if (data_->ItemID == Lounge) return InitLounge();
  const bool isRank = data_->ItemID == C_UILobby::LobbyBtnIDEnum::Rank;
  if (isRank || data_->ItemID == Club || data_->ItemID == BuildDream || isGuided) CheckLock(data_->ItemID);
  if (isRank) CheckRankChange();
}

void UILobbyButton::CheckLock(BtnID id) {
  const bool locked = GetSystem<ILobbySystem>()->GetIsLock(id);
  if (id != BuildDream || locked) return ChangeState(locked);
  // Open, but only those with a pass of the lounge can play.
  const bool hasPass = GetModel<IGoodsModel>()->CheckeExpireProp(int(C_Common::PropId::LOUNGE_PASS), 0);
  ChangeState(!hasPass, false);
}

void UILobbyButton::ChangeState(bool locked, bool gray) {
  constexpr Color kGray{140 / 255.F, 140 / 255.F, 140 / 255.F, 1};
  spIcon->SetColor(locked && gray ? kGray : Color{});
  Lock->SetActive(locked);
  if (!locked) return;
  Time->SetActive(false);
  if (auto* const point = BtnItem->node->Get<RedPointTips>()) point->ChangeRedTip(false);
}

void UILobbyButton::CheckRankChange() {
  const int last = GetModel<IRankModel>()->LastRank();
  if (last < 0 || GetSystem<ILobbySystem>()->GetIsLock(data_->ItemID)) return Rank->SetActive(false);
  const int now = GetModel<IRankModel>()->GetUserRank(int(RankType::Rank), GetModel<IUserModel>()->UserID());
  if (now < 0 || now == last) return;
  Rank->SetActive(true);
  up->SetActive(now < last);
  down->SetActive(now > last);
}

void UILobbyButton::InitLounge() {
  CheckLock(Lounge);
  const bool locked = GetSystem<ILobbySystem>()->GetIsLock(Lounge);
  progress->SetActive(!locked);
  const auto user = GetModel<IPlatModel>()->UserInfo();
  const auto cfg = GetModel<IPlatModel>()->PlatCfg();
  if (locked || !user || !cfg || !user->userLoungeInfo || !cfg->loungeCfg) return;
  constexpr int kDigits = 12;
  const int points = GetModel<IGoodsModel>()->GetNormalPropNum(C_Common::GoodsID::LoungePoint);
  FillText->SetText(Coins::TransGoldByType(std::to_string(points), EGoldShowType::NotScale, kDigits));
  const bool hasCard = GetSystem<ISDKSystem>()->GetServerMillTime() < user->userLoungeInfo->canGetMill;
  fill->SetFill(hasCard || points >= cfg->loungeCfg->cardPt ? 1 : float(points) / float(cfg->loungeCfg->cardPt));
}

// --- Countdowns ---

void UILobbyButton::CountDown(std::int64_t end, bool showLeft, std::function<void()> finished) {
  Time->SetActive(end > 0);
  auto* const clock = TimeTxt->node->GetOrAdd<TimeLeftUpdate>();
  if (end <= 0) return clock->Cancel();
  clock->InitData(
      end, [this](const std::string& text, std::chrono::seconds) { TimeTxt->SetText(text); }, std::move(finished),
      showLeft);
}

void UILobbyButton::InitTime() {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  const auto cfg = GetModel<IPlatModel>()->PlatCfg();
  if (!user || !cfg) return;
  switch (data_->ItemID) {
    case Challenge_Merge:
      if (!cfg->challengePassInfo || !cfg->challengePassInfo->cfg) return;
      return CountDown(cfg->challengePassInfo->cfg->endTime + 1, true, [this] {
        GetSystem<IBLevelSystem>()->OutTime();
        Time->SetActive(false);
      });
    case LimitGift:
      if (const auto pack = GetModel<IGiftModel>()->LimitGiftInfo())
        CountDown(pack->deadLine / kMillis, true, [this] { GetModel<IGiftModel>()->IsShowLimitGift(false); });
      return;
    case Quest:
      return InitQuestTime();
    case GrowthFund:
      if (user->userGrowUpInfo && GetModel<ILobbyModel>()->IsShowGrowthFund())
        CountDown(user->userGrowUpInfo->deadStatus / kMillis, true,
                  [this] { GetModel<ILobbyModel>()->IsShowGrowthFund(false); });
      return;
    case NewTask:
      if (user->userNewbieTaskInfo)
        CountDown(user->userNewbieTaskInfo->endTime / kMillis, true,
                  [this] { GetModel<INewTaskModel>()->IsShowNewTask(false); });
      return;
    case BuildDream:
      if (cfg->dreamTownCfg) AskForNextDream(cfg->dreamTownCfg->endTime / kMillis - 1);
      return;
    default:
      return;
  }
}

// No countdown is shown. When the season ends, the next one is asked for, unless its panel does that.
void UILobbyButton::AskForNextDream(std::int64_t end) {
  const std::int64_t left = end - GetSystem<ISDKSystem>()->GetServerTime();
  if (left <= 0) return;
  ::After(*this, double(left), [this] {
    if (LayerManager::FindPanel("UIBuildDreamMain")) return;
    GetNet<IPlatNet>()->ReqGetPlatInfo();
    GetNet<IPlatNet>()->ReqGetRankList(RankType::BuildDream, 0);
    GetSystem<IBuildDreamSystem>()->ReqGetDreamTownData();
  });
}

// First the island for new players, then the ranking that everybody plays.
void UILobbyButton::InitQuestTime() {
  const auto indep = GetModel<IPlatModel>()->UserInfo()->userIndepInfo;
  if (GetSystem<IQuestSystem>()->CheckIsNew() && indep) {
    if (GetSystem<ILobbySystem>()->GetIsLock(NewQuestRookie) || indep->newQuestDeadline < 1) return;
    return CountDown(indep->newQuestDeadline / kMillis + 1, true, [this] {
      LoadIcon();
      GetModel<IQuestModel>()->FinishedRookieIsland() = true;
      ::After(*this, 1, [this] { InitQuestTime(); });
    });
  }
  const std::int64_t end = GetModel<IRankModel>()->GetRankEndTime(int(RankType::QuestRank)) / kMillis;
  if (end >= GetSystem<ISDKSystem>()->GetServerTime())
    return CountDown(end, false, [this] { GetNet<IPlatNet>()->ReqGetRankList(RankType::QuestRank, 0); });
  CountDown(0, false, {});
  Time->SetActive(true);
  TimeTxt->SetText("Settling");
}

// --- What changes it ---

void UILobbyButton::ListenForEntry() {
  const auto hideUnless = [this](bool show) {
    if (!show) node->SetActive(false);
  };
  switch (data_->ItemID) {
    case PiggyBank: {
      const auto check = [this] { spFull->SetActive(GetSystem<IShopSystem>()->IsPigFull()); };
      check();
      Listen<RspSaveInfoEvent>([check](const RspSaveInfoEvent&) { check(); });
      break;
    }
    case Vip:
      Listen<RspVipLevelUpEvent>([this](const RspVipLevelUpEvent&) { LoadIcon(); });
      break;
    case Challenge_Merge:
      Listen<ChallengePassReset>([this](const ChallengePassReset&) { InitTime(); });
      Listen<BLevelGameChangeEvent>([this](const BLevelGameChangeEvent&) {
        InitTexts();
        LoadIcon();
      });
      break;
    case SpeedGift:
      Listen<LvlUpEvent>(
          [this, hideUnless](const LvlUpEvent&) { hideUnless(GetSystem<ISpeedGiftSystem>()->CheckIsShowGift()); });
      Listen<NotiffyShowSpeedGift>([hideUnless](const NotiffyShowSpeedGift& event) { hideUnless(event.show); });
      break;
    case FirstPayGift:
      Listen<NotiffyShowFirstPayGift>([hideUnless](const NotiffyShowFirstPayGift& event) { hideUnless(event.show); });
      Listen<NotiffyRefreshDayEvent>(
          [this](const NotiffyRefreshDayEvent&) { GetSystem<IFirstPayGiftSystem>()->GetFirstPayGiftState(); });
      break;
    case MonthCard:
      Listen<NotiffyRefreshDayEvent>([this](const NotiffyRefreshDayEvent&) {
        LogInfo("kuatian shuaxin ");
        GetNet<IPlatNet>()->ReqGetUserMonthCardInfo();
      });
      Listen<RspGetUserMonthCardInfoEvent>(
          [this](const RspGetUserMonthCardInfoEvent&) { GetSystem<IGiftSystem>()->CheckMonthCardRed(); });
      break;
    case LimitGift:
      Listen<RspGetLimitedTimePackEvent>([this](const RspGetLimitedTimePackEvent&) { InitTime(); });
      break;
    case C_UILobby::LobbyBtnIDEnum::Rank:
      Listen<ChangeLastRankEvent>([this](const ChangeLastRankEvent&) { Rank->SetActive(false); });
      Listen<RspGetRankListEvent>([this](const RspGetRankListEvent& event) {
        if (event.type == int(RankType::Rank)) CheckRankChange();
      });
      break;
    case Quest:
      Listen<RspGetRankListEvent>([this](const RspGetRankListEvent&) { InitQuestTime(); });
      Listen<RspNotifyQuestRookieEndEvent>([this](const RspNotifyQuestRookieEndEvent&) {
        LoadIcon("19");
        GetModel<IQuestModel>()->FinishedRookieIsland() = true;
        InitQuestTime();
      });
      break;
    case Lounge:
      Listen<NotifyGetUserLoungeInfo>([this](const NotifyGetUserLoungeInfo&) { InitLounge(); });
      Listen<LvlUpEvent>([this](const LvlUpEvent&) { InitLounge(); });
      Listen<RspGetAllPropInfoEvent>([this](const RspGetAllPropInfoEvent&) { InitLounge(); });
      break;
    case BuildDream:
      Listen<RspNotifyPayResultEvent>([this](const RspNotifyPayResultEvent&) {
        CheckLock(BuildDream);
        GetSystem<IBuildDreamSystem>()->UpdateBuildDreamRedPoint();
      });
      break;
    default:
      break;
  }
}

// --- Its module ---

// Without a connection every download fails at once, so each new try waits longer.
void UILobbyButton::CheckXZModule() {
  static constexpr double kLongestPause = 60;
  constexpr int kOverButton = 2;
  if (!GetSystem<ILobbySystem>()->IsNeedXZModule(data_->ItemID, true)) return;
  const UILobbyXZThemeData place{.sprite = spIcon->sprite, .holeType = kOverButton, .parent = spIcon->node};
  GetSystem<ILobbySystem>()->StartXZModule(data_->ItemID, place, [self = Ref(this)](bool success, bool) {
    if (!self) return;
    if (success) {
      self->failures_ = 0;
      return;
    }
    const double pause = std::min(kLongestPause, std::pow(2, self->failures_++));
    ::After(*self, pause, [self] { self->CheckXZModule(); });
  });
}
