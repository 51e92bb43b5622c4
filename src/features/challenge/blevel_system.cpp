#include "features/challenge/blevel_system.h"

#include "api/connection.h"
#include "api/constants.h"
#include "api/game_app.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/mission.h"
#include "api/moments.h"
#include "api/notify.h"
#include "api/panels/features.h"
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
#include "api/till.h"
#include "api/treasure.h"
#include "base/texts.h"
#include "engine/frame.h"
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
#include "ui/panels/turns.h"
#include "ui/popup/untold.h"
#include "ui/release_manager.h"

using namespace PlatEvent;
using Define::C_UILobby::LobbyBtnIDEnum;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

namespace {

constexpr const char *kSpins = "ToolWaterPipeTipSpinTimes", *kInvitations = "ToolWaterPipeTipOpenTimes",
                     *kInvitedAt = "ToolWaterPipeTipShow";
constexpr int kPassType = 3;
constexpr int kPass = 1;  // the golden one, among the products
BLevelModel& Data() { return BLevelModel::Instance(); }

}  // namespace

BLevelSystem& BLevelSystem::Instance() {
  return dynamic_cast<BLevelSystem&>(*GameApp::Interface().GetSystem<IBLevelSystem>());
}

// Also for the next time that he comes into the game.
static void KeepPass(const Sub<UserPassInfo>& his) {
  BLevelModel::Instance().UserPassInfo = his;
  if (const auto user = GameApp::Interface().GetModel<IPlatModel>()->UserInfo()) user->challengePassInfo = his;
}

void BLevelSystem::OnInit() {
  Moments::At(Moment::NewData, AtNewData::Challenge, *this, [this] {
    Reset();
    InitChallengeData();
  });
  Moments::At(Moment::Texts, AtTexts::Challenge, *this, [] {
    ReleaseManager::Instance().LoadJson("ChallengeConfig", {},
                                        [](const AssetRef<TextAsset>& text) { Data().TakeConfig(text->text); });
  });
  Moments::At(Moment::Login, AtLogin::Platform, *this, [this] {
    GetSystem<ITill>()->ShowPurchasesOf(ItemSceneID::Challenge, [this](const auto& result) { ShowPurchase(*result); });
    GetSystem<ITill>()->SellsOnce(ItemSceneID::Challenge, [](const ProductInfo& product) {
      const auto& his = Data().UserPassInfo;
      return product.showType == kPass ? ITill::Once{.thing = kPass, .isHis = his && his->plusFlag == 1}
                                       : ITill::Once();
    });
  });
  Moments::Every(1, AtSecond::Challenge, *this, [this] { CheckTime(); });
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
  // Each day of the ranking has prizes of its own.
  Listen<RankCommonAddPointEvent>([this](const RankCommonAddPointEvent& event) {
    const auto his = GetModel<IPlatModel>()->Section<UserRankDataInfo>();
    if (his && event.msg->rankType == int(Define::C_Common::RankType::BLevelRank))
      his->challengeRankDay = *event.msg->extMsg;
  });
  // He may have been away when his period ended: the game that he still sees is over.
  Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
    if (PeriodEnd() != entered_) ExitBLevelGame();
    SendEvent(ChallengePassReset{});
  });
  // What a period's ranking has brought.
  Listen<RspCollectRankRewardEvent>([this](const RspCollectRankRewardEvent& event) {
    if (event.msg->rankType != int(Define::C_Common::RankType::BLevelRank)) return;
    if (const auto his = GetModel<IPlatModel>()->Section<UserRankDataInfo>())
      std::erase(his->rankRewardType, event.msg->rankType);
    if (!GetSystem<INotifySystem>()->GetAwardByRewardData(event.msg->reward).empty()) ShowRankReward(*event.msg);
  });
  // When it has been seen, he hears of what waits in the pass.
  Listen<RspOpenChestNormalEvent>([](const RspOpenChestNormalEvent& event) {
    Untold::Keep(kUntold, event.msg->reward);
    const auto showPass = [] {
      Untold::Saw(kUntold);
      Instance().ShowPass();
    };
    LayerManager::OpenPanel(LayerID::UIChallengeTreasureAw_Merge,
                            UIChallengeTreasureAw_MergeData{.rewardInfo = event.msg->reward, .callback = showPass});
  });
}

static void ShowIfLeft(const Sub<RewardInfo>& reward) {
  if (reward) Untold::ShowIfLeft("UIWaterPipeMain", reward);
}
void BLevelSystem::ListenToGames() {
  Listen<ChallengeGetMultEvent>([](const ChallengeGetMultEvent& event) {
    Data().CanChooseMults = event.msg->multi;
    Data().FinalReward = event.msg->finalReward;
    Data().ReCommonedMult = event.msg->recommend;
    Instance().ShowLoading(false);
    LayerManager::OpenPanel(LayerID::UIChallengeMutl);
  });
  Listen<ChallengeChooseMultEvent>([this](const ChallengeChooseMultEvent& event) {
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
  // Also when the panel that asked is gone by now.
  Listen<RspCollectPassAwardEvent>([this](const RspCollectPassAwardEvent& event) {
    if (event.Msg->type != kPassType) return;
    const Ref<INotifySystem> notices = GetSystem<INotifySystem>();
    notices->GetAwardByReward(notices->MergeAward(event.Msg->rewards, event.Msg->goodsInfo));
    ReqChallengePass();
  });
  // Who has left the pipes before an answer hears of its prize where he is.
  Listen<RspPipeStartTurnEvent>(
      [](const RspPipeStartTurnEvent& event) { ShowIfLeft(WaterPipeModel::PaidBy(*event.msg)); });
  Listen<PipeSetColorEvent>(
      [](const PipeSetColorEvent& event) { ShowIfLeft(RewardInfo{.coin = *event.msg->keySellCoin}); });
  Listen<RspPipeCollectRewardEvent>([](const RspPipeCollectRewardEvent& event) {
    constexpr int kLevel = 1;  // the final prize is told of when he comes back
    if (event.msg->colType == kLevel) ShowIfLeft(event.msg->reward);
  });
  // It comes after each reward, and at the end of a period.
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

// It comes by itself, also days later: so it says what it is for.
void BLevelSystem::ShowRankReward(const Rsp_CollectRankReward& result) {
  const auto end = msg::Parse<ChallengeRankEnd>(*result.otherMsg);
  Untold::Show(end && end->rank > 0 ? FormatText("CHALLENGE: PLACE {0}", *end->rank) : "CHALLENGE RANKING",
               result.reward, *this)
      .Detach();
}

// --- How he stands ---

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
// He is told it before a game has begun, which has no price yet.
int BLevelSystem::BaseCostNum() const {
  const auto game = GameInfo();
  if (game && game->gameID == kPipes) {
    const auto pipes = GetModel<IWaterPipeModel>()->GameInfo();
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
    if (const auto pipes = msg::Parse<PipeGame>(*game->gameMsg)) GetModel<IWaterPipeModel>()->GameInfo() = pipes;
  data.BuffInfos = game->buffInfo;
  data.ChallengeBoxCfg = game->boxConfig;
  data.ChallengeGems = game->purGems;
  data.GameID(game->gameID);
}

void BLevelSystem::TakePass(const Sub<PassInfo>& pass) {
  if (pass) GetSystem<IMissionSystem>()->ReadOlderGoods(*pass);
  GetModel<IPlatConfig>()->PlatCfg()->challengePassInfo = pass;
}
void BLevelSystem::TakeProgress(const Rsp_NotifySpinChallenge& told) {
  BLevelModel& data = Data();
  data.ChallengeSpeed = float(*told.speed);
  data.UpLimitNum = told.upLimitNum;
  data.CurNum = told.curNum;
  data.SpinTimes = told.spinTimes;
  data.OpenTimes = told.canOpenTimes;
  if (told.wasteType != 1) SendEvent(PushThemeToolItemEvent{.pushType = LobbyBtnIDEnum::Challenge_Merge});
}

// --- Into a game, and out of it ---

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
  // A new period may have begun since he was told of the last one.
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
}

std::int64_t BLevelSystem::PeriodEnd() const {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  return cfg && cfg->challengePassInfo && cfg->challengePassInfo->cfg ? *cfg->challengePassInfo->cfg->endTime : 0;
}
bool BLevelSystem::IsOver() const {
  return PeriodEnd() > 0 && GetSystem<IServerClock>()->GetServerTime() >= PeriodEnd();
}
// Wherever he is when it ends, the next one is asked for; once more when no answer comes.
void BLevelSystem::CheckTime() {
  constexpr std::int64_t kPatience = 10;
  const std::int64_t end = PeriodEnd(), now = GetSystem<IServerClock>()->GetServerTime();
  if (end < 1 || now <= end || std::abs(now - outSince_) < kPatience) return;
  isOut = true;
  outSince_ = now;
  if (LayerManager::FindPanel("UIMergeMain") || LayerManager::FindPanel("UIWaterPipeMain")) ShowLoading(true);
  ReqChallengePass();
}

// --- The pass ---

int BLevelSystem::PassRewards() const {
  const auto cfg = GetModel<IPlatConfig>()->PlatCfg();
  const auto& his = Data().UserPassInfo;
  if (!cfg || !cfg->challengePassInfo || !his) return 0;
  int waiting = 0;
  for (const auto& level : cfg->challengePassInfo->levelCfgs) {
    if (level->lv < 1 || level->exp > his->exp) continue;
    waiting += !level->normalCfg.empty() && !IMissionSystem::IsLevelReceive(his->normalStatus, level->lv);
    waiting +=
        his->plusFlag == 1 && !level->plusCfg.empty() && !IMissionSystem::IsLevelReceive(his->plusStatus, level->lv);
  }
  return waiting;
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
  if (const auto pass = GoldenPass()) GetSystem<ITill>()->BuyShopItem(pass, "BLevelPass", kScene);
}

// The pass is more than the coins that come with it.
void BLevelSystem::ShowPurchase(const Rsp_NotifyPayResult& result) {
  const auto product = GetSystem<IShopSystem>()->GetShopInfo(result.itemId);
  const auto thank = [isPass = product && product->showType == kPass] {
    if (isPass) LayerManager::OpenPanel(LayerID::UIPassBuyPlusCollect);
  };
  GetSystem<INotifySystem>()->GetAwardByReward(
      result.rewardInfo, [this, thank] { GetSystem<ITreasureSystem>()->PlayGetKeyAnim(EnumTreasureKey::Shop, thank); },
      true);
}

// --- Invitations, while he plays a machine and has tokens enough ---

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
  const Turn mine = co_await MyTurn(Comes::Tips, *this);
  co_await Closed(LayerManager::OpenPanel(LayerID::UIBLevelSpinPop));
}

bool BLevelSystem::GetBLevelPopShow() {
  BLevelModel& data = Data();
  const std::int64_t last = GetSystem<IStorageSystem>()->GetDataByIdOr<std::int64_t>(kInvitedAt);
  const bool isNewDay =
      GetSystem<IPlatSystem>()->CheckIsDiffDay(last, GetSystem<IServerClock>()->GetServerTime(), true);
  if (data.CurOpenTimes > 0) {  // the first one doesn't wait for so many spins
    if (data.CurSpinTimes < data.SpinTimes) return false;
    if (isNewDay) data.CurOpenTimes = 0;
    if (data.CurOpenTimes >= data.OpenTimes) return false;
  }
  data.CurOpenTimes += 1;
  return true;
}
