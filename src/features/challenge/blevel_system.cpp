#include "features/challenge/blevel_system.h"

#include "api/connection.h"
#include "api/constants.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lifecycle.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/mission.h"
#include "api/notify.h"
#include "api/panels/features.h"
#include "api/payments.h"
#include "api/plat.h"
#include "api/plat_config.h"
#include "api/plat_net.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/purchase_scenes.h"
#include "api/quest.h"
#include "api/rank.h"
#include "api/scene.h"
#include "api/sdk_system.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/theme_tools.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "engine/frame.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/messages.h"
#include "features/challenge/panel_ids.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "protocol/PlatData/account.msg.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/config.msg.h"
#include "protocol/PlatData/pass_awards.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/products.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/Rank.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/pop_up_queue.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/release_manager.h"

using namespace PlatEvent;
using Define::C_UILobby::LobbyBtnIDEnum;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr const char *kSpins = "ToolWaterPipeTipSpinTimes", *kInvitations = "ToolWaterPipeTipOpenTimes",
                     *kInvitedAt = "ToolWaterPipeTipShow";
// The pass of this game has two numbers: its type among all passes, and its `showType` in the store.
constexpr int kPassType = 3;
constexpr int kPass = 1;
constexpr UnseenRewards::News kFinalPrize{"ChallengeFinalPrize"};  // left until the next game is offered
BLevelModel& Data() { return BLevelModel::Instance(); }

}  // namespace

BLevelSystem& BLevelSystem::Instance() {
  return dynamic_cast<BLevelSystem&>(*GameApp::Interface().GetSystem<IBLevelSystem>());
}

// Saves the state of the pass in both places from which the game reads it.
static void KeepPass(const Sub<UserPassInfo>& info) {
  BLevelModel::Instance().UserPassInfo = info;
  if (const auto user = GameApp::Interface().GetModel<IPlatModel>()->UserInfo()) user->challengePassInfo = info;
}

void BLevelSystem::OnInit() {
  Lifecycle::At(LifecycleEvent::NewData, NewDataOrder::Challenge, *this, [this] {
    Reset();
    InitChallengeData();
  });
  Lifecycle::At(LifecycleEvent::ConfigTexts, ConfigTextsOrder::Challenge, *this, [] {
    ReleaseManager::Instance().LoadJson("ChallengeConfig", {},
                                        [](const AssetRef<TextAsset>& text) { Data().TakeConfig(text->text); });
  });
  Lifecycle::At(LifecycleEvent::Login, LoginOrder::Platform, *this, [this] {
    GetSystem<IPayments>()->ShowPurchasesOf(ItemSceneID::Challenge,
                                            [this](const auto& result) { ShowPurchase(*result); });
    GetSystem<IPayments>()->RegisterOneTimeProducts(ItemSceneID::Challenge, [](const ProductInfo& product) {
      const auto& info = Data().UserPassInfo;
      return product.showType == kPass ? IPayments::OneTimeProduct{.thing = kPass, .isHis = info && info->plusFlag == 1}
                                       : IPayments::OneTimeProduct();
    });
  });
  Lifecycle::Every(1, SecondOrder::Challenge, *this, [this] { CheckTime(); });
  ListenToGames();
  Listen<ChallengeSpinChallengeEvent>([this](const ChallengeSpinChallengeEvent& event) { TakeProgress(*event.msg); });
  Listen<RspNotifyUserPassInfoEvent>([](const RspNotifyUserPassInfoEvent& event) {
    if (event.msg->type == kPassType) KeepPass(event.msg->userPassInfo);
  });
  Listen<ChallengeGearEvent>([this](const ChallengeGearEvent& event) {
    enum { kPassGear = 1, kToolGear };
    const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
    if (event.msg->type == kPassGear && cfg->challengePassInfo)
      cfg->challengePassInfo->recommendGear = event.msg->challengePassGear;
    if (event.msg->type == kToolGear) cfg->challengeToolGear = event.msg->challengeToolGear;
  });
  // Saves the ranking's current day, as each day has its own prizes.
  Listen<RankCommonAddPointEvent>([this](const RankCommonAddPointEvent& event) {
    const auto info = GetModel<IPlatModel>()->Section<UserRankDataInfo>();
    if (info && event.msg->rankType == int(Define::C_Common::RankType::BLevelRank))
      info->challengeRankDay = *event.msg->extMsg;
  });
  // After a reconnect, closes the game if its period has ended in the meantime.
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
    if (PeriodEnd() != entered_) ExitBLevelGame();
    SendEvent(ChallengePassReset{});
  });
  // Shows the reward of a finished ranking.
  Listen<RspCollectRankRewardEvent>([this](const RspCollectRankRewardEvent& event) {
    if (event.msg->rankType != int(Define::C_Common::RankType::BLevelRank)) return;
    if (const auto info = GetModel<IPlatModel>()->Section<UserRankDataInfo>())
      std::erase(info->rankRewardType, event.msg->rankType);
    if (!GetSystem<INotifySystem>()->GetAwardByRewardData(event.msg->reward).empty()) ShowRankReward(*event.msg);
  });
  // Shows a chest's reward. Afterwards, opens the pass if it has unclaimed rewards.
  Listen<RspOpenChestNormalEvent>([](const RspOpenChestNormalEvent& event) {
    UnseenRewards::Keep(kUnseenTitle, event.msg->reward);
    LayerManager::OpenPanel(
        LayerID::UIChallengeTreasureAw_Merge,
        UIChallengeTreasureAw_MergeData{.rewardInfo = event.msg->reward, .callback = [] { Instance().ShowPass(); }});
  });
}

static void ShowIfPageClosed(const Sub<RewardInfo>& reward) {
  if (reward) UnseenRewards::ShowIfPageClosed("UIWaterPipeMain", reward);
}
void BLevelSystem::ListenToGames() {
  Listen<ChallengeGetMultEvent>([](const ChallengeGetMultEvent& event) {
    kFinalPrize.MarkSeen();
    Data().CanChooseMults = event.msg->multi;
    Data().FinalReward = event.msg->finalReward;
    Data().ReCommonedMult = event.msg->recommend;
    Instance().ShowLoading(false);
    LayerManager::OpenPanel(LayerID::UIChallengeMutl);
  });
  Listen<ChallengeChooseMultEvent>([this](const ChallengeChooseMultEvent& event) {
    kFinalPrize.MarkSeen();
    ShowLoading(false);
    TakePass(event.msg->passCfg);
    InitChallengeData();
    EnterBLevelGame();
  });
  Listen<ChallengeExChangeEvent>([this](const ChallengeExChangeEvent&) { ShowLoading(false); });
  Listen<GetChallengeGameInfoEvent>([this](const GetChallengeGameInfoEvent&) {
    ShowLoading(false);
    if (!std::exchange(isOut, false) && std::exchange(isEntering_, false)) EnterBLevelGame();
  });
  // Shows the pass's rewards here, as the panel that requested them may be closed by now.
  Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
    if (event.Msg->type != kPassType) return;
    const Ref<INotifySystem> notices = GetSystem<INotifySystem>();
    notices->GetAwardByReward(notices->MergeAward(event.Msg->rewards, event.Msg->goodsInfo));
    ReqChallengePass();
  });
  // Shows a prize here if the player left the pipe game before the server's reply came.
  Listen<RspPipeStartTurnEvent>(
      [](const RspPipeStartTurnEvent& event) { ShowIfPageClosed(WaterPipeModel::PaidBy(*event.msg)); });
  Listen<PipeSetColorEvent>(
      [](const PipeSetColorEvent& event) { ShowIfPageClosed(RewardInfo{.coin = *event.msg->keySellCoin}); });
  Listen<RspPipeCollectRewardEvent>([](const RspPipeCollectRewardEvent& event) {
    // Only a level's prize is shown here; the game shows the final prize when the player comes back.
    constexpr int kLevel = 1;
    if (event.msg->colType == kLevel) ShowIfPageClosed(event.msg->reward);
  });
  // Saves the new state of the pass. The server sends a new state after each collected reward, and at the start of a
  // period.
  Listen<ChallengePassEvent>([this](const ChallengePassEvent& event) {
    const auto user = GetModel<IPlatModel>()->UserInfo();
    KeepPass(event.msg->challengePassInfo);
    if (!isOut || !user) return;
    if (user->gameInfo) user->gameInfo->needMulti = 1;
    TakePass(event.msg->passCfg);
    ExitBLevelGame();
    Data().ChallengeSpeed = 0;
    SendEvent(ChallengePassReset{});
    ReqGetChallengeGameInfo();
  });
}

// Shows a ranking's reward. The title names the ranking, because the player may get the reward days later.
void BLevelSystem::ShowRankReward(const Rsp_CollectRankReward& result) {
  const auto end = msg::Parse<ChallengeRankEnd>(*result.otherMsg);
  UnseenRewards::Show(end && end->rank > 0 ? FormatText("CHALLENGE: PLACE {0}", *end->rank) : "CHALLENGE RANKING",
                      result.reward, *this)
      .Detach();
}

// --- The player's state ---

Sub<ChallengeGameInfo> BLevelSystem::GameInfo() const { return GetModel<IPlatModel>()->Section<ChallengeGameInfo>(); }
Sub<PlatEvent::MergeGame> BLevelSystem::Merging() const {
  const auto game = GameInfo();
  return game && game->gameID == kMerge ? game->mergeGame : nullptr;
}
int BLevelSystem::GetBLevelType() {
  const auto game = GameInfo();
  return game ? *game->gameID : kMerge;
}
int BLevelSystem::Multi() const {
  const auto game = GameInfo();
  return game ? std::max(1, *game->multi) : 1;
}
BLevelSystem::MultiWords BLevelSystem::WordsOfMulti(int multi) {
  return {
      .tokens = FormatText("You will consume <color=\"#f8ff00\">{0}X</color> tokens\neach time you use them.", multi),
      .rewards = FormatText("All the rewards you get will\nbe multiplied by <color=\"#f8ff00\">{0}</color>, including\n"
                            "the Final Prize, Level Prize,\nTreasure Chest rewards, etc.",
                            multi),
      .boosts = FormatText("You will consume <color=\"#f8ff00\">{0}</color> times\nthe number of Boosters\n"
                           "each time you use them.",
                           multi)};
}
int BLevelSystem::PropNum(int id) { return GameApp::Interface().GetModel<IGoodsModel>()->GetNormalPropNum(id); }
int BLevelSystem::NormalItemNum() const { return PropNum(Define::C_Common::GoodsID::MergeProp); }
// Returns the number of tokens that a turn costs. Before a game has begun, the price isn't known, and the result is 1.
int BLevelSystem::BaseCostNum() const {
  const auto game = GameInfo();
  if (game && game->gameID == kPipes) {
    const auto pipes = GetModel<WaterPipeModel>()->GameInfo();
    return pipes ? std::max(1, *pipes->baseUseItem) : 1;
  }
  return Merging() ? std::max(1, *Merging()->useItem) : 1;
}

std::string BLevelSystem::GetTips(int index) {
  const auto of = [this](std::span<const std::string_view> games) {
    return std::string(games[std::size_t(std::clamp(GetBLevelType(), 0, int(games.size()) - 1))]);
  };
  switch (index) {
    case Define::Challenge::MissionTip:
      return of(Define::Challenge::BLevelMission);
    case Define::Challenge::ShopTip:
      return of(Define::Challenge::BLevelShop);
    case Define::Challenge::TokenTip:
      return of(Define::Challenge::BLevelName);
    case Define::Challenge::GameTip:
      return of(Define::Challenge::BLevelEntry);
    default:
      return "";
  }
}
std::string BLevelSystem::GetIconPath() { return "9_" + std::to_string(GetBLevelType()); }

void BLevelSystem::Reset() {
  Data().GameID(0);
  isOut = isEntering_ = false;
}
void BLevelSystem::InitChallengeData() {
  ReqChallengeProgress();
  CacheData();
}

void BLevelSystem::CacheData() {
  const auto user = GetModel<IPlatModel>()->UserInfo();
  if (!user) return;
  BLevelModel& data = Data();
  data.UserPassInfo = user->challengePassInfo;
  const auto& game = user->gameInfo;
  if (!game) return;
  if (const auto merging = Merging()) {
    data.ItemPrice = merging->itemPrice;
    data.LevelRewards = merging->levelReward;
    data.WheelData() = merging->wheel;
  }
  if (game->gameID == kPipes)
    if (const auto pipes = msg::Parse<PipeGame>(*game->gameMsg)) GetModel<WaterPipeModel>()->GameInfo() = pipes;
  data.BuffInfos = game->buffInfo;
  data.ChallengeBoxCfg = game->boxConfig;
  data.ChallengeGems = game->purGems;
  data.GameID(game->gameID);
}

void BLevelSystem::TakePass(const Sub<PassInfo>& pass) {
  if (pass) GetSystem<IMissionSystem>()->ReadOlderGoods(*pass);
  GetModel<IPlatConfig>()->PlatCfg()->challengePassInfo = pass;
}
void BLevelSystem::TakeProgress(const Rsp_NotifySpinChallenge& notice) {
  BLevelModel& data = Data();
  data.ChallengeSpeed = float(*notice.speed);
  data.UpLimitNum = notice.upLimitNum;
  data.CurNum = notice.curNum;
  data.SpinTimes = notice.spinTimes;
  data.OpenTimes = notice.canOpenTimes;
  if (notice.wasteType != 1) SendEvent(PushThemeToolItemEvent{.pushType = LobbyBtnIDEnum::Challenge_Merge});
}

// --- Opening and closing a game ---

// Saves a game's final prize as unseen. The server repeats the prize until the next game is offered; returns false if a
// login has shown it since.
bool BLevelSystem::KeepFinalPrize(const Sub<RewardInfo>& prize) {
  constexpr int kIsPaid = 2;
  const bool isRepeated = GameInfo()->needMulti == kIsPaid;
  if (isRepeated && kFinalPrize.IsLeft()) return UnseenRewards::IsKept(kUnseenTitle, prize);
  if (isRepeated) UnseenRewards::Hold(prize);  // its first reply was lost
  kFinalPrize.Keep();
  UnseenRewards::Keep(kUnseenTitle, prize);
  return true;
}

void BLevelSystem::AskForMulti() {
  ShowLoading(true);
  ReqNextMult();
}

void BLevelSystem::OpenGame() {
  const auto game = GameInfo();
  if (!game) return GetSystem<ISDKSystem>()->ShowToast("Coming soon");
  if (game->needMulti == 1) return AskForMulti();
  if (game->gameID != kMerge && game->gameID != kPipes) return;
  ShowLoading(true);
  isEntering_ = true;
  ReqGetChallengeGameInfo();
}

void BLevelSystem::EnterBLevelGame() {
  // If a new period has begun in the meantime, the player first has to choose a multiplier.
  const auto game = GameInfo();
  if (game && game->needMulti == 1) return AskForMulti();
  if (game && game->gameID != kMerge && game->gameID != kPipes) return;
  entered_ = PeriodEnd();
  const bool isMerge = GetBLevelType() == kMerge;
  if (LayerManager::FindPanel(isMerge ? "UIMergeMain" : "UIWaterPipeMain")) return;
  LayerManager::OpenPanel(isMerge ? LayerID::UIMergeMain : LayerID::UIWaterPipeMain);
}

void BLevelSystem::ExitBLevelGame() {
  if (!LayerManager::FindPanel("UIMergeMain") && !LayerManager::FindPanel("UIWaterPipeMain")) return;
  ShowLoading(false);
  CloseAllPages();
  LayerManager::OpenPanel(LayerID::UIBLevelEndTipsDialog);
  UnseenRewards::TellLeft(kUnseenTitle, *this);
}

std::int64_t BLevelSystem::PeriodEnd() const {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  return cfg && cfg->challengePassInfo && cfg->challengePassInfo->cfg ? *cfg->challengePassInfo->cfg->endTime : 0;
}
bool BLevelSystem::IsOver() const {
  return PeriodEnd() > 0 && GetSystem<IServerClock>()->GetServerTime() >= PeriodEnd();
}
// When the current period has ended, requests the next one a second later. Repeats this every 10 seconds until the
// server replies.
void BLevelSystem::CheckTime() {
  constexpr std::int64_t kRetryPause = 10;
  constexpr double kDelay = 1;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (!IsOver() || std::abs(now - outSince_) < kRetryPause) return;
  outSince_ = now;
  if (LayerManager::FindPanel("UIMergeMain") || LayerManager::FindPanel("UIWaterPipeMain")) ShowLoading(true);
  After(*this, kDelay, [this] {
    if (!IsOver()) return ShowLoading(false);  // a new login has brought the next period
    isOut = true;
    ReqChallengePass();
  });
}

// --- The pass ---

int BLevelSystem::PassRewards() const {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const auto& info = Data().UserPassInfo;
  if (!cfg || !cfg->challengePassInfo || !info) return 0;
  int unclaimed = 0;
  for (const auto& level : cfg->challengePassInfo->levelCfgs) {
    if (level->lv < 1 || level->exp > info->exp) continue;
    unclaimed += !level->normalCfg.empty() && !IMissionSystem::IsLevelReceive(info->normalStatus, level->lv);
    unclaimed +=
        info->plusFlag == 1 && !level->plusCfg.empty() && !IMissionSystem::IsLevelReceive(info->plusStatus, level->lv);
  }
  return unclaimed;
}

Sub<ProductInfo> BLevelSystem::GoldenPass() const {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const auto passes = GetSystem<IShopSystem>()->GetShopArr([](const ProductInfo& product) {
    return product.scene == int(ItemSceneID::Challenge) && *product.showType == kPass;
  });
  const int gear = cfg && cfg->challengePassInfo ? *cfg->challengePassInfo->recommendGear : 0;
  return gear >= 1 && std::size_t(gear) <= passes.size() ? passes[std::size_t(gear) - 1] : nullptr;
}
void BLevelSystem::ShowPass() {
  if (PassRewards() > 0)
    LayerManager::OpenPanel(LayerID::UIChallengePassInfo_Merge, UIChallengePassInfo_MergeData{.needAnim = true});
}
void BLevelSystem::BuyPass() {
  constexpr int kScene = 200'050;
  if (const auto pass = GoldenPass()) GetSystem<IPayments>()->BuyShopItem(pass, "BLevelPass", kScene);
}

// After a purchase, shows one after the other:
// - the bought goods
// - a key for the treasure week
// - for the golden pass, a page with thanks
void BLevelSystem::ShowPurchase(const Rsp_NotifyPayResult& result) {
  const auto product = GetSystem<IShopSystem>()->GetShopInfo(result.itemId);
  const auto thank = [isPass = product && product->showType == kPass] {
    if (isPass) LayerManager::OpenPanel(LayerID::UIPassBuyPlusCollect);
  };
  GetSystem<INotifySystem>()->GetAwardByReward(
      result.rewardInfo, [this, thank] { GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, thank); },
      true);
}

// --- Invitations during spins, when the player has enough tokens ---

void BLevelSystem::CountSpin() {
  BLevelModel& data = Data();
  const bool isLocked = GetSystem<ILobbySystem>()->GetIsLock(LobbyBtnIDEnum::Challenge_Merge);
  const bool isFull = data.UpLimitNum > 0 && data.CurNum >= data.UpLimitNum;
  if (!isFull || isLocked) return;
  const Ref<IStorageSystem> storage = GetSystem<IStorageSystem>();
  data.CurSpinTimes = storage->GetDataByIdOr<int>(kSpins) + 1;
  data.CurOpenTimes = storage->GetDataByIdOr<int>(kInvitations);
  if (GetBLevelPopShow()) {
    Invite().Detach();
    data.CurSpinTimes = 0;
    storage->SetDataById(kInvitedAt, GetSystem<IServerClock>()->GetServerTime());
  }
  storage->SetDataById(kSpins, data.CurSpinTimes);
  storage->SetDataById(kInvitations, data.CurOpenTimes);
}

Task<> BLevelSystem::Invite() {
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::Tips, *this);
  if (mine.IsHis()) co_await Closed(LayerManager::OpenPanel(LayerID::UIBLevelSpinPop));
}

bool BLevelSystem::GetBLevelPopShow() {
  BLevelModel& data = Data();
  const std::int64_t last = GetSystem<IStorageSystem>()->GetDataByIdOr<std::int64_t>(kInvitedAt);
  const bool isNewDay =
      GetSystem<IPlatSystem>()->CheckIsDiffDay(last, GetSystem<IServerClock>()->GetServerTime(), true);
  if (data.CurOpenTimes > 0) {  // all invitations after the first need a minimum number of spins
    if (data.CurSpinTimes < data.SpinTimes) return false;
    if (isNewDay) data.CurOpenTimes = 0;
    if (data.CurOpenTimes >= data.OpenTimes) return false;
  }
  data.CurOpenTimes += 1;
  return true;
}
