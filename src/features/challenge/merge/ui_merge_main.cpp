// The screen of the merge game. Moves change the board at once; all other actions wait for the server's reply.

#include "api/answers.h"
#include "api/connection.h"
#include "api/goods_ids.h"
#include "api/panels/sales.h"
#include "api/plat_net.h"
#include "api/server_clock.h"
#include "api/shop.h"
#include "api/sound.h"
#include "api/user.h"
#include "engine/frame.h"
#include "features/challenge/blevel_model.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/challenge_treasure.h"
#include "features/challenge/merge/merge_grid.h"
#include "features/challenge/merge/merge_target.h"
#include "features/challenge/merge/merge_tips.h"
#include "features/challenge/messages.h"
#include "features/challenge/panel_ids.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatData/stamp_packages.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/coins/coins.h"
#include "ui/coins/gold_kinds.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/anim_api.h"
#include "ui/widgets/few_diamonds.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_txt_countdown.h"
#include "ui/widgets/ui_collect_coin.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;
namespace GoodsID = Define::C_Common::GoodsID;

class UIMergeMain : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, InfoBtn{*this, "InfoBtn"}, Mode{*this, "Mode"},
      levelBtn{*this, "levelBtn"}, AbilityIcon{*this, "AbilityIcon"}, WildIcon{*this, "WildIcon"};
  Element<Text> LvTxt{*this, "LvTxt"}, MultTxt{*this, "MultTxt"}, CoinFinal{*this, "CoinFinal"},
      DiamondTxt{*this, "DiamondTxt"}, CbTxt{*this, "CbTxt"}, CostTxt{*this, "CostTxt"}, WildTxt{*this, "WildTxt"},
      timed{*this, "timed"};
  Element<Image> Diamond{*this, "Diamond"};
  Element<GoodsCell> FinalStamps{*this, "FinalStamps"};
  Element<Node> Orders{*this, "Orders"}, Board{*this, "Board"}, TipsBox{*this, "Tips"}, FullTips{*this, "FullTips"},
      FinalCol{*this, "FinalCol"}, PropPlace{*this, "PropPlace"}, TreasurePlace{*this, "TreasurePlace"};
  Element<Text> CoinFinCol{*this, "CoinFinCol"}, DiaFinCol{*this, "DiaFinCol"};
  Prototype<Node> pbTarget{*this, "pbTarget"};

  Ref<MergeGrid> grid_;
  Ref<MergeTips> tips_;
  std::vector<Ref<MergeTarget>> targets;
  Sub<MergeGame> cacheData;  // board of the next level, which begins after the current level's prize; null: none yet
  Ref<MergeTarget> collecting_;
  TimerId timeOut_;  // time limit of the current request; not running if no reply is pending
  int sellPos = -1;  // cell of the item for whose sale the reply is pending; -1: none
  bool isSplitting_ = false;
  bool isEnding_ = false;  // true while the final prize is shown
  // The cell of the item that was last sold or shown as coins or diamonds. The next tap on it collects them. -1: none.
  int coinCell_ = -1;
  int paidCell_ = -1;  // cell of the coins or diamonds that the player is collecting; -1: none

 public:
  UIMergeMain() {
    BGMSound = "MergeBgm";
    needShowBgm = true;
  }

 private:
  static BLevelModel& Data() { return BLevelModel::Instance(); }
  static BLevelSystem& Challenge() { return BLevelSystem::Instance(); }
  Ref<IPlatNet> Net() const { return GetNet<IPlatNet>(); }
  void Sound(std::string_view name) { GetSystem<ISoundSystem>()->PlaySound(name); }

  // --- Opening ---

  void OnInit() override {
    pbTarget.Original()->SetActive(false);
    FullTips->SetActive(false);
    FinalCol->SetActive(false);
    FitBoard();
    grid_ = Board->GetOrAdd<MergeGrid>();
    grid_->Build();
    grid_->onTouch = [this] { CancelClickItem(); };
    grid_->onTap = [this](MergeItem* item) { ShowItemInfo(item); };
    grid_->onMove = [this] {
      ReqMergeMoveTool1(Data().WheelData());
      UpdateUI();
    };
    InitTips();
    for (const auto& [part, place] :
         {std::pair("UIChallengeProp", PropPlace.Get()), std::pair("UIChallengeTreasure", TreasurePlace.Get())})
      LoadPrefabSync(part, place);
    if (const std::int64_t end = Challenge().PeriodEnd(); end > 0) {
      auto* const clock = timed->node->GetOrAdd<TimeTxtCountdown>();
      clock->countdownTime = end;
      clock->UpdateDay();
    }
  }
  void OnOpen() override {
    ResetUI();
    if (Challenge().PassRewards() > 0) LayerManager::OpenPanel(LayerID::UIChallengePassInfo_Merge);
    Every(1, [this] { EndBubbles(); });
  }
  void OnClose() override { Data().PlayAnim(false); }

  // Makes the board smaller on short screens.
  void FitBoard() {
    constexpr float kHeaderHeight = 308, kFooterHeight = 244;
    const float room = Board->Parent()->Size().y - kHeaderHeight - kFooterHeight;
    const float scale = std::clamp(room / Board->Size().y, 0.3F, 1.F);
    Board->scale = {scale, scale, 1};
  }

  // Shows the state that the server has sent. Ends the game if it has ended on the server.
  void ShowServerState() {
    if (!Challenge().Merging()) return;
    if (Challenge().GameInfo()->needMulti != 1) return ResetUI();
    if (!isEnding_) Finish();
  }
  void Finish() {
    if (const auto game = Challenge().GameInfo()) game->needMulti = 1;
    CloseSelf();
    Challenge().AskForMulti();
  }

  void ResetUI() {
    StopAllRoutines();  // the running animations belong to the previous state
    Data().PlayAnim(false);
    SetWaiting(false);
    cacheData = nullptr;
    collecting_ = nullptr;
    isEnding_ = false;
    UnseenRewards::MarkSeen(kOrderTitle);  // after a reconnect, the shown balance has the order's coins already
    SpawnMergeTarget();
    UpdateUI();
    grid_->RequestHint();
    CheckConnect();
  }
  // Shows the server's board in place of one with a move that the server has refused.
  void ReplaceBoard() {
    constexpr double kWaitTime = 0.6;
    Challenge().ShowLoading(true);
    ::After(Challenge(), kWaitTime, [] { Challenge().ShowLoading(false); });
    ResetUI();
  }

  // If all orders of the level are filled, collects the level's prize, or the final prize after the last level.
  void CheckConnect() {
    const auto game = Challenge().Merging();
    if (!game || !targets.empty()) return;
    if (game->lv == 0 || BLevelSystem::IsLevelReceive(game->status, game->lv))
      SendRequest([&] { ReqMergeCollect(7, -1, {}, -1, -1, -1, -1, -1); });
    else
      EndLevel();
  }

  void SpawnMergeTarget() {
    for (const Ref<MergeTarget>& target : std::exchange(targets, {}))
      if (target) target->node->Destroy();
    const auto game = Challenge().Merging();
    if (!game) return;
    for (const auto& order : game->target) {
      if (order->complete == 1) continue;
      auto* const target = pbTarget.Make(Orders.Get())->GetOrAdd<MergeTarget>();
      target->node->name = "Order" + std::to_string(targets.size());
      target->Fill(order);
      target->collect = [this, target] { Collect(*target); };
      targets.push_back(target);
    }
  }

  void UpdateUI() {
    constexpr int kDigits = 13;
    const auto game = Challenge().Merging();
    if (!game) return;
    WildTxt->SetText("LEFT: " + std::to_string(BLevelSystem::PropNum(GoodsID::MergeProp3)));
    // `lv` is 0 when the player has finished all levels
    const int level = game->lv == 0 ? MergeBoard::kLevels : *game->lv;
    LvTxt->SetText("LEVEL " + std::to_string(level) + "/" + std::to_string(MergeBoard::kLevels));
    CostTxt->SetText(std::to_string(game->useItem * Challenge().Multi()));
    MultTxt->SetText("x" + std::to_string(Challenge().Multi()));
    CbTxt->SetText(std::to_string(Challenge().NormalItemNum()));
    if (!Data().LevelRewards.empty()) {
      const auto& prize = Data().LevelRewards.back()->rewardInfo;
      CoinFinal->SetText(Coins::TransGoldValue(prize->coin, kDigits) + (prize->stamp ? "+" : ""));
      Diamond->Show(prize->gold > 0);
      DiamondTxt->Show(prize->gold > 0);
      DiamondTxt->SetText("+" + std::to_string(*prize->gold));
      FinalStamps->node->SetActive(bool(prize->stamp));
      if (prize->stamp)
        BLevelSkin::ShowStamps(*FinalStamps,
                               {.type = Define::C_Common::GoodsCfgType::STAMP, .param = msg::Serialize(*prize->stamp)});
    }
    std::set<int> wanted;
    for (const Ref<MergeTarget>& target : targets)
      for (const auto& each : target->data->toolANum) wanted.insert(each->goodsId);
    grid_->Refresh(level, wanted);
    CheckTarget();
  }

  // Moves an order to the front of the list when all its items are on the board.
  void CheckTarget() {
    for (std::size_t i = 0; i < targets.size(); ++i) {
      if (targets[i] == collecting_ || !targets[i]->CheckTarget()) continue;
      targets[i]->node->SetAsFirstSibling();
      std::rotate(targets.begin(), targets.begin() + std::ptrdiff_t(i), targets.begin() + std::ptrdiff_t(i) + 1);
    }
  }

  // --- Requests ---

  // Sends a request, and blocks the board until the reply. If no reply arrives, requests the state of the whole game.
  template <class Request>
  void SendRequest(Request request) {
    Data().PlayAnim(true);
    SetWaiting(true);
    timeOut_ = After(kResponseTimeout, [] { ReqGetChallengeGameInfo(); });
    request();
  }
  void SetWaiting(bool isDue) {
    Cancel(timeOut_);
    for (const Element<Button>* const button : {&AbilityIcon, &WildIcon}) (*button)->SetInteractable(!isDue);
  }
  void EndRequest() {
    if (collecting_) return;  // the board stays blocked until the reward of the current order has been shown
    SetWaiting(false);
    if (!cacheData && !isEnding_) Data().PlayAnim(false);
  }
  bool IsBusy() const { return Data().PlayAnim(); }

  void OnListenButton() override {
    const auto press = [this](Element<Button>& button, auto call) {
      button->Click([this, call] {
        if (!IsBusy()) call();
      });
    };
    press(CloseBtn, [this] { CloseSelf(); });
    press(InfoBtn, [] { LayerManager::OpenPanel(LayerID::UIMergeHelper, UIMergeHelperData{.index = 0}); });
    press(Mode, [] { LayerManager::OpenPanel(LayerID::UIMergeHelper, UIMergeHelperData{.index = 1}); });
    press(levelBtn, [] { LayerManager::OpenPanel(LayerID::UIMergeLevel); });
    press(AbilityIcon, [this] { Spawn(); });
    press(WildIcon, [this] { UseJoker(); });
  }

  static bool HasTokens() { return Challenge().NormalItemNum() >= Challenge().BaseCostNum() * Challenge().Multi(); }
  void Spawn() {
    if (!HasTokens()) return OfferTokens();
    Sound("coin_click");
    SendRequest([] { ReqMergeMove(1); });
  }
  static void OfferTokens() {
    const auto dialog = [] { LayerManager::OpenPanel(LayerID::UIChallengeGemDialog); };
    if (!LayerManager::OpenPanel(LayerID::UIChallengeShop, UIChallengeShopData{.closeBack = dialog})) dialog();
  }
  void UseJoker() {
    if (BLevelSystem::PropNum(GoodsID::MergeProp3) < 1) return void(LayerManager::OpenPanel(LayerID::UIChallengeShop));
    SendRequest([] { ReqChallengeUseProp(GoodsID::MergeProp3); });
  }

  // --- Replies and notices ---

  void OnListenEvent() override {
    Listen<ChallengeMergeMoveEvent>([this](const ChallengeMergeMoveEvent& event) { TakeBoard(event.msg); });
    Listen<ChallengeMergeMoveNewEvent>([this](const ChallengeMergeMoveNewEvent& event) {
      constexpr int kBoard = 1;
      if (event.type != kBoard) return UpdateExtraProp();
      // while an order's reward is being collected, ResetUI() would remove this order
      collecting_ ? UpdateUI() : ReplaceBoard();
    });
    Listen<ChallengeMergeAwardEvent>([this](const ChallengeMergeAwardEvent& event) { TakeAward(event.msg); });
    Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) {
      constexpr int kBoardIsFull = 13, kIsOutOfStep = -6;
      if (event.Msg->code == kBoardIsFull) ShowFull();
      if (event.Msg->code == kIsOutOfStep) return ReqGetChallengeGameInfo();
      const int asked = event.Msg->cmd;
      if (!timeOut_ || (asked != PUT_MOVE_DEGRADE_TOOL && asked != MERGE_COLLECT && asked != USE_PROP)) return;
      // the server has refused the request, so the player can use the board again
      collecting_ = nullptr;
      sellPos = -1;
      isSplitting_ = false;
      EndRequest();
    });
    Listen<GetChallengeGameInfoEvent>([this](const GetChallengeGameInfoEvent&) { ShowServerState(); });
    // After a reconnect, sends the board to the server, which may have missed the last moves. If a reply was pending,
    // shows the server's board instead.
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) {
      const Sub<Merge_Wheel> board = IsBusy() ? nullptr : Data().WheelData();
      Challenge().CacheData();
      if (const auto game = Challenge().Merging(); board && game) {
        Data().WheelData() = game->wheel = board;
        ReqMergeMoveTool1(board);
      }
      ShowServerState();
    });
    Listen<SwitchNextLvEvent>([this](const SwitchNextLvEvent&) { StartRoutine(UpdateGame()); });
    const auto count = [this](const auto&) { UpdateUI(); };
    Listen<ChallengePropUseEvent>(count);
    Listen<ChallengeExChangeEvent>(count);
    Listen<ChallengeSpinChallengeEvent>(count);
    Listen<RspNotifyPayResultEvent>(count);
  }

  // Handles a new board from the server. A board of the next level is cached until the current level's prize has been
  // shown.
  void TakeBoard(const Sub<MergeGame>& board) {
    const auto game = Challenge().Merging();
    if (!game) return;
    if (board->lv != game->lv && (board->lv > 0 || targets.empty())) {
      cacheData = board;
      return;
    }
    if (!board->target.empty()) game->target = board->target;
    UpdateUI();
    grid_->RequestHint();
    const bool isSplit = std::exchange(isSplitting_, false), isFlying = !isSplit && !board->changeInfo.empty();
    if (isFlying) {
      Sound("food_fly");
      for (const auto& news : board->changeInfo) grid_->FlyIn(news->pos, AbilityIcon->node->Position());
    }
    const MergeItem* const chosen = grid_->At(tips_->Cell());
    const bool isSold = std::exchange(sellPos, -1) == tips_->Cell();
    if (!chosen || isSplit)
      CancelClickItem();
    else if (!isFlying)  // new items don't change the selected one
      isSold ? tips_->ShowUndo(*chosen) : tips_->ShowItem(*chosen);
    if (!isFlying || !timeOut_) return EndRequest();
    Cancel(timeOut_);
    After(MergeGrid::kFlightTime, [this] { EndRequest(); });
  }

  void TakeAward(const Sub<Rsp_MergeReward>& award) {
    enum { kOrder = 1, kItem, kBubble, kFinal = 7 };
    if (award->type == kOrder && collecting_) StartRoutine(Deliver(award));
    if (award->type == kItem) CollectItem(*award);
    if (award->type == kBubble) FreeBubbleItem();
    if (award->type == kFinal) TakeFinalPrize(award);
  }
  static Sub<RewardInfo> RewardOf(const Rsp_MergeReward& award) {
    return RewardInfo{.coin = *award.coin, .gold = *award.gold, .stamp = award.stamp};
  }
  void TakeFinalPrize(const Sub<Rsp_MergeReward>& award) {
    Challenge().KeepFinalPrize(RewardOf(*award)) ? void(StartRoutine(LoopGame(award))) : Finish();
  }
  // Removes the collected item from the board here, as the server may not send a new board for it.
  void CollectItem(const Rsp_MergeReward& award) {
    constexpr float kFlightTime = 0.4F;
    const int cell = std::exchange(paidCell_, -1);
    coinCell_ = -1;
    FlyCoins(award, grid_->At(cell) ? *grid_->At(cell)->node : *Board, kFlightTime);
    if (cell >= 0 && (award.coin > 0 || award.gold > 0)) {
      Data().WheelData()->pos[std::size_t(cell)] = 0;
      std::erase(Data().WheelData()->lockPos, cell);
    }
    CancelClickItem();
    UpdateUI();
    EndRequest();
  }
  void FreeBubbleItem() {
    const int cell = tips_->Cell();
    Sound("food_unlock");
    std::erase_if(Data().WheelData()->allBubble, [cell](const auto& bubble) { return bubble->pos == cell; });
    UpdateUI();
    if (const MergeItem* const item = grid_->At(cell)) tips_->ShowItem(*item);
    EndRequest();
  }
  void FlyCoins(const Rsp_MergeReward& award, const Node& from, float time, std::function<void()> arrived = {}) {
    const Ref<IUserModel> user = GetModel<IUserModel>();
    const bool isDiamonds = award.gold > 0;
    // The coins need a node of their own to start from, as the item's node is removed before they fly.
    Node* const start = Node::Create("Start", node);
    start->SetPosition(from.Position());
    Coins::ShowCoinFlyAnimation({.parent = node,
                                 .startTrans = start,
                                 .type = isDiamonds ? UICollectCoinType::Diamond : UICollectCoinType::Coin,
                                 .coins = isDiamonds ? *award.gold : *award.coin,
                                 .time = time},
                                *node, [start = Ref(start), arrived] {
                                  if (start) start->Destroy();
                                  if (arrived) arrived();
                                });
  }

  void ShowFull() {
    constexpr float kFadeTime = 0.5F, kStayTime = 0.5F;
    FullTips->SetActive(true);
    Sequence(*FullTips)
        ->Append(FadeTo(*FullTips, 1, kFadeTime))
        ->AppendInterval(kStayTime)
        ->Append(FadeTo(*FullTips, 0, kFadeTime))
        ->AppendCallback([this] { FullTips->SetActive(false); });
  }

  // --- Orders ---

  static constexpr auto kOrderTitle = "ORDER FILLED";
  void Collect(MergeTarget& target) {
    if (IsBusy()) return;
    CancelClickItem();
    Sound("challenge_collect");
    collecting_ = &target;
    SendRequest([&] { ReqMergeCollect(1, target.data->id, target.collectPos, -1, -1, -1, -1, -1); });
  }

  Task<> Deliver(Sub<Rsp_MergeReward> award) {
    constexpr double kPaymentDelay = 0.4, kMoveTime = 0.5;
    constexpr float kFlightTime = 0.6F, kCoinTime = 0.5F, kExitTime = 0.3F, kCloseTime = 0.4F;
    const Ref<MergeTarget> target = collecting_;
    UnseenRewards::Keep(kOrderTitle, RewardOf(*award));
    SetWaiting(false);
    target->HideButton();
    Sound("challenge_fly");
    for (const int cell : target->collectPos) {
      const Ref<MergeItem> item = grid_->RemoveItem(cell);
      if (!item) continue;
      item->node->SetParent(node);
      AnimAPI::FlyAnimStraight(*item->node,
                               {.start = item->node->Position(), .end = target->node->Position(), .time = kFlightTime},
                               {.mid = {1.6F, 1.6F, 1}, .end = {0.6F, 0.6F, 1}, .time = kFlightTime}, [item] {
                                 if (item) item->node->Destroy();
                               });
    }
    co_await Seconds(kFlightTime);
    Sound("challenge_hit");
    PunchScale(*target->node, {0.1F, 0.1F, 0}, kExitTime);
    co_await Seconds(kPaymentDelay);
    const auto arrived = std::make_shared<Promised<bool>>(*this);
    FlyCoins(*award, *target->node, kCoinTime, [arrived] {
      UnseenRewards::MarkSeen(kOrderTitle);
      arrived->Set(true);
    });
    co_await *arrived;
    // The filled order fades out, and the remaining orders close the gap.
    co_await LocalMoveBy(*target->node, {0, target->node->Size().y / 3, 0}, kExitTime)->Finished();
    co_await FadeTo(*target->node, 0, kExitTime)->Finished();
    if (!target) co_return;  // the server has sent the reward twice
    if (targets.back() != target) Sound("food_move");
    SizeTo(*target->node, {0, target->node->Size().y}, kCloseTime);
    co_await Seconds(kMoveTime);
    std::erase(targets, target);
    target->node->Destroy();
    collecting_ = nullptr;
    UpdateUI();
    grid_->DelayHint();
    if (!targets.empty()) {
      Data().PlayAnim(false);
      co_return;
    }
    constexpr double kPauseBeforeLevel = 0.2;
    co_await Seconds(kPauseBeforeLevel);
    EndLevel();
  }

  void EndLevel() {
    if (LayerManager::FindPanel("UIMergeLevel")) return;  // the panel is open already, and collects the prize
    Data().PlayAnim(true);
    Sound("challenge_levelup");
    if (!LayerManager::OpenPanel(LayerID::UIMergeLevel, UIMergeLevelData{.playAnim = true})) Data().PlayAnim(false);
  }

  Task<> UpdateGame() {
    constexpr double kPause = 0.5;
    const Sub<MergeGame> next = std::exchange(cacheData, nullptr);
    if (!next) co_return ResetUI();
    Data().PlayAnim(true);
    Challenge().GameInfo()->mergeGame = next;
    if (next->lv == 0) {
      co_await UIChallengeTreasure::ShowPending(node);
      co_return CheckFinal();
    }
    co_await grid_->Open(next->lv - 1);
    SpawnMergeTarget();
    UpdateUI();
    co_await Seconds(kPause);
    grid_->DelayHint();
    Data().PlayAnim(false);
  }
  void CheckFinal() {
    SpawnMergeTarget();
    CheckConnect();
  }

  // --- The end of the game: all remaining items fly into the final prize ---

  Task<> LoopGame(Sub<Rsp_MergeReward> award) {
    constexpr double kStartDelay = 0.8, kHitTime = 0.2, kReadTime = 1.8;
    constexpr float kFlightTime = 0.8F, kCountTime = 1;
    constexpr int kDigits = 12;
    SetWaiting(false);
    isEnding_ = true;
    Data().PlayAnim(true);
    co_await Seconds(kStartDelay);
    FinalCol->SetActive(true);
    CoinFinCol->SetText("0");
    DiaFinCol->SetText("0");
    Sound("challenge_fly");
    for (int cell = 0; cell < MergeBoard::kCells; ++cell) {
      const Ref<MergeItem> item = grid_->RemoveItem(cell);
      if (!item) continue;
      item->node->SetParent(FinalCol.Get());
      AnimAPI::FlyAnimStraight(*item->node,
                               {.start = item->node->Position(), .end = FinalCol->Position(), .time = kFlightTime},
                               {.mid = {1.2F, 1.2F, 1}, .end = {0.4F, 0.4F, 1}, .time = kFlightTime}, [item] {
                                 if (item) item->node->Destroy();
                               });
    }
    co_await Seconds(kFlightTime);
    Sound("challenge_hit");
    co_await Seconds(kHitTime);
    if (award->coin > 0)
      Coins::ShowCoinAnimation(*CoinFinCol, 0, award->coin, {}, EGoldShowType::Default, kDigits, -1, kCountTime);
    if (award->gold > 0)
      Coins::ShowCoinAnimation(*DiaFinCol, 0, award->gold, {}, EGoldShowType::NotScale, kDigits, -1, kCountTime);
    co_await Seconds(kReadTime);
    const auto finish = [self = Ref(this)] {
      if (self) self->Finish();
    };
    if (!LayerManager::OpenPanel(LayerID::UIMergeLoopCollect, UIMergeLoopCollectData{.msg = award, .callback = finish}))
      finish();
  }

  // --- The selected item, and its actions ---

  void InitTips() {
    tips_ = TipsBox->GetOrAdd<MergeTips>();
    tips_->Hide();
    const auto collect = [this](int type, int sell, int bubble, int change, int undo) {
      SendRequest([&] { ReqMergeCollect(type, -1, {}, sell, bubble, -1, change, undo); });
    };
    tips_->split = [this](int cell) {
      if (IsBusy() || !grid_->At(cell)) return;
      LayerManager::OpenPanel(LayerID::UISplitItemDialog,
                              UISplitItemDialogData{.id = grid_->At(cell)->id, .callback = [this, cell] {
                                                      isSplitting_ = true;
                                                      SendRequest([&] { ReqMergeMove(3, cell); });
                                                    }});
    };
    tips_->sell = [this, collect](int cell) {
      if (IsBusy()) return;
      sellPos = coinCell_ = cell;
      collect(5, -1, -1, cell, -1);
    };
    tips_->undo = [this, collect](int cell) {
      if (IsBusy()) return;
      coinCell_ = -1;
      collect(6, -1, -1, -1, cell);
    };
    tips_->collect = [this, collect](int cell) {
      if (IsBusy()) return;
      paidCell_ = cell;
      collect(2, cell, -1, -1, -1);
    };
    tips_->breakBubble = [this, collect](int cell) {
      if (IsBusy()) return;
      for (const auto& bubble : Data().WheelData()->allBubble)
        if (bubble->pos == cell) {
          if (GetModel<IUserModel>()->Diamond() < bubble->price) return OpenDiamondShop();
          return collect(3, -1, cell, -1, -1);
        }
    };
  }

  void ShowItemInfo(MergeItem* item) {
    constexpr int kPays = 1;
    if (IsBusy()) return;
    if (!item) return CancelClickItem();
    const auto* const known = Data().GetMergeItemData(item->id);
    const bool isGift = known && known->contentTypeID == MergeBoard::kGifts;
    const bool pays = known && known->type == kPays && item->state != MergeItem::State::Freeze;
    if (pays && (isGift || coinCell_ == item->cell)) return tips_->collect(item->cell);
    tips_->ShowItem(*item);
    grid_->Select(item->cell);
    if (pays) coinCell_ = item->cell;
    Sound("challenge_click");
  }
  void CancelClickItem() {
    tips_->Hide();
    grid_->Select(-1);
  }

  // --- Bubbles, and items that the server adds ---

  void EndBubbles() {
    const auto wheel = Data().WheelData();
    if (!wheel || IsBusy()) return;
    const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
    for (const auto& bubble : std::vector(wheel->allBubble)) {
      if (bubble->disappearTS - 1 > now) continue;
      std::erase_if(wheel->allBubble, [&](const auto& each) { return each.get() == bubble.get(); });
      wheel->pos[std::size_t(*bubble->pos)] = *bubble->disappearItem;
      if (tips_->Cell() == bubble->pos) CancelClickItem();
      ReqMergeMoveTool3(bubble->disappearTS);
      UpdateUI();
    }
  }

  // Returns the cell `wanted` if it is free, else another free cell. Returns -1 if the board is full.
  int FreePlace(int wanted) const {
    const auto& places = Data().WheelData()->pos;
    if (wanted >= 0 && std::size_t(wanted) < places.size() && places[std::size_t(wanted)] == 0) return wanted;
    const auto game = Challenge().Merging();
    for (int area = 0; game && area < std::min<int>(game->lv, MergeBoard::kLevels); ++area)
      for (const int cell : MergeBoard::CellsOf(area))
        if (places[std::size_t(cell)] == 0) return cell;
    return -1;
  }
  void UpdateExtraProp() {
    const auto news = std::exchange(Data().MoveTool2Data(), nullptr);
    const auto wheel = Data().WheelData();
    if (!news || !wheel) return;
    std::vector<std::int64_t> moved;
    std::vector<int> places;
    bool isElsewhere = false;
    std::vector<int> arrived;
    for (const auto& bubble : news->bubble) {
      const int cell = FreePlace(bubble->pos);
      if (cell < 0) {
        LogError("Not Find Empty Pos 111");
        continue;
      }
      if (cell != bubble->pos) moved.push_back(*bubble->disappearTS), places.push_back(cell);
      bubble->pos = cell;
      wheel->pos[std::size_t(cell)] = *bubble->item;
      wheel->allBubble.push_back(bubble);
      arrived.push_back(cell);
    }
    for (const auto& thing : news->outBooster2) {
      const int cell = FreePlace(thing->outBooster2Pos);
      if (cell < 0) {
        LogError("Not Find Empty Pos 222");
        continue;
      }
      isElsewhere |= cell != thing->outBooster2Pos;
      wheel->pos[std::size_t(cell)] = *thing->outBooster2;
      arrived.push_back(cell);
    }
    UpdateUI();
    for (const int cell : arrived)
      if (grid_->At(cell)) grid_->At(cell)->ShowLanded();
    if (!moved.empty()) ReqMergeMoveTool2(moved, places);
    if (isElsewhere || !moved.empty()) ReqMergeMoveTool1(wheel);
  }
};
template const PanelClass& PanelOf<UIMergeMain>();
