// The screen of the pipe game. The player spins three reels to win pieces ("joints") for three pipes. A level ends when
// one of its pipes is finished.

#include "api/client_state.h"
#include "api/connection.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/notify.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/shop.h"
#include "api/sound.h"
#include "engine/frame.h"
#include "engine/time.h"
#include "features/challenge/blevel_skin.h"
#include "features/challenge/blevel_system.h"
#include "features/challenge/challenge_events.h"
#include "features/challenge/challenge_panels.h"
#include "features/challenge/challenge_treasure.h"
#include "features/challenge/messages.h"
#include "features/challenge/panel_ids.h"
#include "features/challenge/pipe/pipe_field.h"
#include "features/challenge/pipe/water_pipe_system.h"
#include "protocol/PlatData/challenge.msg.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/goods.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatData/rewards.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "slot/board/three_reels.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/panel_transitions.h"
#include "ui/popup/unseen_rewards.h"
#include "ui/widgets/button_feedback.h"
#include "ui/widgets/goods_cell.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/ui_collect_coin.h"
#include "ui/widgets/ui_common_rule.h"
#include "ui/words.h"

using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;
namespace GoodsID = Define::C_Common::GoodsID;
using Define::C_Common::ClientStatusType;

class UIWaterPipeMain : public BLevelView {
  Element<Button> btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"}, Mode{*this, "Mode"}, Icon{*this, "Icon"},
      btn_mult{*this, "btn_mult"};
  Element<Text> LvTxt{*this, "LvTxt"}, MultTxt{*this, "MultTxt"}, CoinFinal{*this, "CoinFinal"},
      coinTxt{*this, "coinTxt"}, CostTxt{*this, "CostTxt"}, mult{*this, "mult"}, lLeftTime{*this, "lLeftTime"},
      tv_spin{*this, "tv_spin"}, lNews{*this, "lNews"};
  Element<Node> btn_spin{*this, "btn_spin"}, hold{*this, "hold"}, Field{*this, "Field"}, Slot{*this, "Slot"},
      wildEffect{*this, "wildEffect"}, WinFlash{*this, "WinFlash"}, HoldGlow{*this, "HoldGlow"},
      PropPlace{*this, "PropPlace"}, TreasurePlace{*this, "TreasurePlace"}, ChangeColor{*this, "ChangeColor"},
      multInfo{*this, "multInfo"}, Gifts{*this, "Gifts"};
  Elements<Button> pipes_{*this, "pipe_{}", PipeBoard::kPipes, 1};
  Element<Image> Chest{*this, "Field/Chest"};
  Element<GoodsCell> FinalStamps{*this, "FinalStamps"};
  Elements<GoodsCell> gifts_{*this, "Gift{}", 3};

  Ref<PipeField> field_;
  Ref<SlotGame> board_;
  bool isAutoSpin = false, isBusy_ = true;
  bool hasWilds_ = false;  // true: the player has used wilds for the current turn, and its reels haven't stopped yet
  ButtonRequest turn_{*this, PIPE_GAME_START_TURN}, prize_{*this, PIPE_COLLECT_REWARD},
      multi_{*this, SET_PIPE_GAME_MULTI, {&btn_mult}}, paint_{*this, PIPE_GAME_CHANGE_COLOR};
  // Set while the player chooses a pipe for a won piece. Receives the number of this pipe.
  std::shared_ptr<Promised<int>> color_;
  // the server's reply to the player's choice of a pipe; null: no choice was made, or its result was already shown
  Sub<Rsp_PipeSetColor> chosen_;
  Sub<RewardInfo> unseen_;  // reward that the server has paid and the game hasn't shown yet; null: none
  int unseenTokens_ = 0;    // tokens that the current turn has won; they are counted once the reels have stopped

 public:
  UIWaterPipeMain() {
    BGMSound = "WaterPipe_Bgm";
    needShowBgm = true;
  }

 private:
  static WaterPipeModel& Game() { return WaterPipeModel::Instance(); }
  static BLevelSystem& Challenge() { return BLevelSystem::Instance(); }
  Ref<IPlatNet> Net() const { return GetNet<IPlatNet>(); }
  void Sound(std::string_view name) { GetSystem<ISoundSystem>()->PlaySound(name); }
  static bool HasWilds() { return BLevelSystem::PropNum(GoodsID::MergeProp2) > 0; }
  int Cost() const {
    return Challenge().BaseCostNum() * Challenge().Multi() * std::max(1, *Game().GameInfo()->gameMulti);
  }

  // --- Opening ---

  void OnInit() override {
    ChangeColor->SetActive(false);
    // If one of these requests gets no reply, requests the state of the whole game.
    for (ButtonRequest* const asked : {&turn_, &prize_, &multi_, &paint_}) asked->lost = ReqGetChallengeGameInfo;
    FitField();
    field_ = Field->GetOrAdd<PipeField>();
    btn_spin->GetOrAdd<UIButtonLongPress>();
    for (const auto& [part, place] :
         {std::pair("UIChallengeProp", PropPlace.Get()), std::pair("UIChallengeTreasure", TreasurePlace.Get())})
      LoadPrefabSync(part, place);
    if (const std::int64_t end = BLevelSystem::Instance().PeriodEnd(); end > 0)
      lLeftTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
          end + 1, [this](const std::string& left, std::chrono::seconds) { lLeftTime->SetText(left); }, {});
    ShowLevel();
  }
  void OnOpen() override { StartRoutine(StartOrResume()); }
  void OnClose() override { ShowUnseen(); }

  // Starts the game, or continues it after the player has come back or a reply was lost.
  Task<> StartOrResume() {
    constexpr int kSymbols = 8;
    SetBusy(true);
    if (!board_) {
      board_ = ThreeReels::Make(*Slot, "Symbol_Pipe_", kSymbols, mResLoader);
      if (Challenge().PassRewards() > 0) LayerManager::OpenPanel(LayerID::UIChallengePassInfo_Merge);
    }
    // If the player left during a choice of a pipe, or before collecting a prize, continues there.
    if (const int left = Game().GameInfo()->unChoosePipe; left > 0 && left <= PipeBoard::kPipes)
      co_await TakeKey(co_await PlayGetPipe(left));
    co_await CheckLv();
    SetBusy(false);
    co_await AwaitUncovered();
    Guide(ClientStatusType::WaterPipeSpin, LayerID::UIWaterSpinGuide);
  }
  void Guide(ClientStatusType step, int panel) {
    if (GetModel<IClientState>()->GetClientStatus(step)) return;
    GetNet<IPlatNet>()->ReqOperClientStatus(step);
    LayerManager::OpenPanel(panel);
  }

  void FitField() {
    constexpr float kHeaderHeight = 134, kFooterHeight = 244;
    const float room = Field->Parent()->Size().y - kHeaderHeight - kFooterHeight;
    const float scale = std::clamp(room / Field->Size().y, 0.3F, 1.F);
    Field->scale = {scale, scale, 1};
  }

  void ShowLevel() {
    if (!Game().GameInfo()) return;
    field_->Build(Game().GameInfo()->curLv);
    for (int pipe = 1; pipe <= PipeBoard::kPipes; ++pipe) field_->Show(pipe, Game().Laid(pipe));
    UpdateProp();
  }
  void UpdateProp() {
    constexpr int kDigits = 13;
    const auto game = Game().GameInfo();
    if (!game) return;
    LvTxt->SetText("LEVEL " + std::to_string(*game->curLv) + "/" + std::to_string(PipeBoard::kLevels));
    MultTxt->SetText("x" + std::to_string(Challenge().Multi()));
    mult->SetText("x" + std::to_string(std::max(1, *game->gameMulti)));
    coinTxt->SetText(std::to_string(Challenge().NormalItemNum() - unseenTokens_));
    CostTxt->SetText(std::to_string(Cost()));
    ShowSpin();
    wildEffect->SetActive(hasWilds_ || HasWilds());
    if (game->lvReward.empty()) return;
    const InlineLevelReward& prize = *game->lvReward.back();
    const auto stamps = std::ranges::find_if(
        prize.cfg, [](const auto& goods) { return goods->type == Define::C_Common::GoodsCfgType::STAMP; });
    CoinFinal->SetText(Coins::TransGoldValue(prize.coinReward, kDigits) + (stamps != prize.cfg.end() ? "+" : ""));
    FinalStamps->node->SetActive(stamps != prize.cfg.end());
    if (stamps != prize.cfg.end()) BLevelSkin::ShowStamps(*FinalStamps, **stamps);
  }

  void ShowSpin() {
    tv_spin->SetText(isAutoSpin ? "STOP" : "SPIN");
    hold->SetActive(!isAutoSpin);
    // Without tokens, SPIN opens the shop, even during a turn.
    if (auto* const button = btn_spin->Get<Button>())
      button->SetInteractable(isAutoSpin || !isBusy_ || (Game().GameInfo() && !HasTokens()));
    btn_mult->SetInteractable(!isAutoSpin && !isBusy_);
  }

  // --- Controls ---

  void SetBusy(bool busy) {
    isBusy_ = busy;
    ShowSpin();
  }

  void OnListenButton() override {
    btn_close->Click([this] { CloseSelf(); });
    btn_info->Click([] { LayerManager::OpenPanel(LayerID::UIWaterPipeInfo); });
    Mode->Click([] { LayerManager::OpenPanel(LayerID::UIWaterPipeInfo, UICommonRuleData{.page = 2}); });
    Icon->Click([] { LayerManager::OpenPanel(LayerID::UIWaterLvChoose); });
    btn_mult->Click([this] {
      if (!multi_.Begin()) return;
      // Shows the new multiplier at once, without waiting for the server's reply.
      auto& now = Game().GameInfo()->gameMulti;
      now = std::max(1, *now) % PipeBoard::kMultis + 1;
      UpdateProp();
      ReqSetPipeGameMult(now);
    });
    for (int i = 0; i < pipes_.Count(); ++i)
      pipes_[i]->Click([this, i] {
        const auto color = color_;
        if (!color) return;
        Sound("waterPipe_pipe_connect");
        color->Set(i + 1);
      });
  }

  // A short press on SPIN starts a spin. A long press starts automatic spins, and the next press ends them.
  void OnListenEvent() override {
    Listen<NotifyBtnShortClickEvent>([this](const NotifyBtnShortClickEvent&) {
      GetArchitecture().SendEvent(PipeStartClickEvent{});
      if (std::exchange(isAutoSpin, false)) return UpdateProp();
      Spin();
    });
    Listen<NotifyBtnPressDownEvent>([this](const NotifyBtnPressDownEvent&) { HoldGlow->SetActive(!isAutoSpin); });
    Listen<NotifyBtnPressUpEvent>([this](const NotifyBtnPressUpEvent&) { HoldGlow->SetActive(false); });
    Listen<NotifyBtnLongPressEvent>([this](const NotifyBtnLongPressEvent&) {
      if (!HasTokens()) return OfferTokens();
      isAutoSpin = !isAutoSpin;
      Sound("waterPipe_holdauto");
      UpdateProp();
      if (isAutoSpin) Spin();
    });
    Listen<RspPipeStartTurnEvent>([this](const RspPipeStartTurnEvent& event) {
      // The screen has had its reply already: after a reconnect, the request may have been sent twice. Loads the game's
      // state again.
      if (!turn_.End()) return ReqGetChallengeGameInfo();
      StartRoutine(PlayTurn(event.msg));
    });
    Listen<PipeSetColorEvent>([this](const PipeSetColorEvent& event) {
      if (!paint_.End()) return;
      chosen_ = event.msg;
      KeepUnseen(RewardInfo{.coin = *chosen_->keySellCoin});
    });
    Listen<RspSetPipeGameMulti>([this](const RspSetPipeGameMulti& event) {
      multi_.End();
      Game().GameInfo()->gameMulti = *event.msg->multi;
      UpdateProp();
    });
    Listen<RspPipeCollectRewardEvent>([this](const RspPipeCollectRewardEvent& event) { TakeReward(event.msg); });
    // If the server refuses to open a chest, the game's list of chests is wrong. Loads the game's state again.
    Listen<RspRspExceptionEvent>([](const RspRspExceptionEvent& event) {
      if (event.Msg->cmd == OPEN_PIPE_GAME_BOX) ReqGetChallengeGameInfo();
    });
    Listen<GetChallengeGameInfoEvent>([this](const GetChallengeGameInfoEvent&) {
      StopAllRoutines();
      turn_.End(), prize_.End(), paint_.End();
      chosen_ = nullptr;
      hasWilds_ = false;
      unseenTokens_ = 0;
      ShowUnseen();
      GetSystem<ISoundSystem>()->ResumeMusic();
      isAutoSpin = false;
      ChangeColor->SetActive(false);
      // If `needMulti` is 1, this game has ended, and the player chooses a multiplier for the next one.
      if (Challenge().GameInfo()->needMulti == 1) return Finish();
      ShowLevel();
      StartRoutine(StartOrResume());
    });
    Listen<ShowPipeMultEvent>([this](const ShowPipeMultEvent&) {
      constexpr float kReadTime = 2;
      ShowFor(*multInfo, kReadTime);
    });
    const auto count = [this](const auto&) { UpdateProp(); };
    Listen<RspNotifyPayResultEvent>(count);
    Listen<ChallengeExChangeEvent>(count);
    Listen<ChallengeSpinChallengeEvent>(count);
  }

  bool HasTokens() const { return Challenge().NormalItemNum() >= Cost(); }
  static void OfferTokens() {
    const auto dialog = [] { LayerManager::OpenPanel(LayerID::UIChallengeGemDialog); };
    LayerManager::OpenPanel(LayerID::UIChallengeShop, UIChallengeShopData{.closeBack = dialog});
  }
  void Spin() {
    if (Challenge().IsOver()) return;
    if (!HasTokens()) {
      isAutoSpin = false;
      UpdateProp();
      return OfferTokens();
    }
    if (isBusy_ || !board_->Spinable()) return;
    SetBusy(true);
    lNews->SetText("");
    turn_.Begin();
    hasWilds_ = HasWilds();
    ReqPipeStartTurn();
  }

  // --- A turn ---

  // Saves a reward as unseen. The server has paid it already, but the player may leave before the game shows it.
  void KeepUnseen(const Sub<RewardInfo>& reward) {
    if (UnseenRewards::Keep(BLevelSystem::kUnseenTitle, reward)) unseen_ = reward;
  }
  void MarkTurnSeen() { UnseenRewards::MarkSeen(BLevelSystem::kUnseenTitle, std::exchange(unseen_, nullptr)); }
  void ShowUnseen() {
    if (const auto reward = std::exchange(unseen_, nullptr))
      GetSystem<INotifySystem>()->GetAwardByReward(
          reward, [reward] { UnseenRewards::MarkSeen(BLevelSystem::kUnseenTitle, reward); });
  }

  // Waits until the screen was uncovered for `seconds` in total, so that the player sees the reels and prizes.
  Task<> AwaitUncovered(double seconds = 0) {
    for (double seen = 0; IsCovered(node) || seen < seconds;) {
      co_await NextFrame();
      if (!IsCovered(node)) seen += Time::Delta();
    }
  }

  Task<> PlayTurn(Sub<Rsp_PipeStartTurn> answer) {
    // Seconds until the reels start, until the first one stops, and then until the second and the third one.
    constexpr double kStart = 0.3, kStops[] = {1, 0.5, 0.2};
    using namespace PipeBoard;
    for (const auto& goods : answer->reward)
      if (IsToken(*goods)) unseenTokens_ += int(*goods->num);
    UpdateProp();
    KeepUnseen(WaterPipeModel::PaidBy(*answer));
    std::array<int, 3> shown{};
    for (std::size_t i = 0; i < std::min(shown.size(), answer->symbolID.size()); ++i)
      shown[i] = OutcomeOf(answer->symbolID[i]);
    const int outcome = answer->outcomeType;
    // If the player has used wilds, only the middle reel turns. The outer reels show the wilds once it has won.
    const bool hasWilds = hasWilds_;
    if (hasWilds)
      for (const int reel : {0, 2}) shown[std::size_t(reel)] = board_->gameResult.GetSymbolValue(reel, 0);
    // Started on `field_`: new data from the server stops this screen's routines, but the reels must still stop
    // turning.
    field_->StartRoutine(ThreeReels::Spin(
        board_, {.items = shown, .highest = kChest, .isQuick = true, .locked = {hasWilds, false, hasWilds}}));
    co_await AwaitUncovered(kStart);
    if (hasWilds) Sound("waterPipe_prop_wild");
    for (const double pause : kStops) {
      co_await AwaitUncovered(pause);
      Sound("waterPipe_stop");
    }
    hasWilds_ = false;
    wildEffect->SetActive(HasWilds());
    if (outcome != kNothing) {
      constexpr float kFlashTime = 2;
      if (hasWilds) ThreeReels::Show(*board_, {kWild, shown[1], kWild});
      ShowFor(*WinFlash, kFlashTime);
    }
    if (outcome >= kPipe1 && outcome <= kPipe3) {
      co_await TakeKey(co_await PlayGetPipe(outcome), answer->keyType, answer->keySellCoin);
    } else if (outcome == kChest) {
      co_await ShowChest(*answer);
    } else if (outcome != kNothing) {
      co_await ShowPrize(answer);
    }
    MarkTurnSeen();
    co_await CheckLv();
    // Without a prize, the last reel is still coming to rest, and the next turn can't start yet.
    co_await Until([this] { return board_->AtRest(); });
    SetBusy(false);
    UpdateProp();
    constexpr double kPauseBeforeShop = 0.5;
    co_await AwaitUncovered(isAutoSpin && outcome == kNothing && !HasTokens() ? kPauseBeforeShop : 0);
    if (isAutoSpin) Spin();
  }

  Task<> ShowChest(const Rsp_PipeStartTurn& answer) {
    constexpr float kGrowTime = 0.4F, kStayTime = 3.41F, kStored = 1.8F;
    const Sub<OutChallengeBox> chest = OutChallengeBox{.boxType = *answer.chestType};
    const int multi = answer.boxData ? *answer.boxData->boxMul : 0;
    lNews->SetText("A CHEST!");
    Sound("waterPipe_box");
    Chest->SetSprite(UIChallengeTreasure::PictureOf(*answer.chestType));
    Chest->Show(true);
    Chest->node->scale = {0, 0, 1};
    ScaleTo(*Chest->node, 1, kGrowTime)->SetEase(Ease::OutBack);
    co_await Seconds(kStayTime);
    Chest->Show(false);
    GetArchitecture().SendEvent(OutChanengeBoxOrKeyEvent{.msg = chest, .multi = multi, .box = Chest->node});
    co_await Seconds(kStored);
    co_await UIChallengeTreasure::AwaitUncovered(node);
  }

  bool IsToken(const GoodsCfg& goods) const {
    const auto known = GetSystem<IGoodsSystem>()->GetLocalItemsCfg(goods);
    return known && known->goodsID == GoodsID::MergeProp;
  }
  // Shows the coins and gifts of a turn. The server has paid them already.
  Task<> ShowPrize(Sub<Rsp_PipeStartTurn> answer) {
    using namespace Define::C_Common;
    constexpr int kDigits = 12;
    const bool isGift = answer->outcomeType == PipeBoard::kGift;
    const float look = isGift                                         ? 3
                       : answer->outcomeType == PipeBoard::kManyCoins ? 2.8F
                                                                      : 1.6F,
                leaves = isGift ? 2 : 0.5F;
    std::string news;
    std::vector<Sub<GoodsCfg>> gifts;  // goods that are shown as pictures; all others are only named in `news`
    const auto tell = [&news](const std::string& what) { news += (news.empty() ? "" : "  +  ") + what; };
    Sound(isGift ? "waterPipe_giftbox" : "waterPipe_coin");
    for (const auto& goods : answer->reward) {
      const std::int64_t count = *goods->num;
      if (goods->type == GoodsCfgType::GOLD)
        tell(Coins::TransGoldValue(count, kDigits) + " COINS");
      else if (goods->type == GoodsCfgType::DIAMOND)
        tell(Words::Count(count, "DIAMOND"));
      else if (IsToken(*goods))
        tell(Words::Count(count, "TOKEN"));
      else
        gifts.push_back(goods);
    }
    lNews->SetText(news.empty() && !gifts.empty() ? "A GIFT!" : news);
    GoodsCell::Fill(gifts_, gifts, GoodsCell::Boosts::Lasting);
    if (!gifts.empty()) ShowFor(*Gifts, look + leaves);
    PunchScale(*lNews->node, {0.2F, 0.2F, 0}, 0.4F);
    co_await Seconds(look);
    unseenTokens_ = 0;
    UpdateProp();
    for (const auto& goods : answer->reward) {
      if (goods->type != GoodsCfgType::GOLD && goods->type != GoodsCfgType::DIAMOND) continue;
      Coins::ShowCoinFlyAnimation(
          {.parent = node,
           .startTrans = Slot.Get(),
           .type = goods->type == GoodsCfgType::GOLD ? UICollectCoinType::Coin : UICollectCoinType::Diamond,
           .coins = goods->num,
           .time = 0.4F},
          *node);
    }
    co_await Seconds(leaves);
  }

  // Adds the pieces that a turn has won to a pipe, and returns this pipe. Players with boosts can choose another pipe.
  Task<int> PlayGetPipe(int pipe) {
    constexpr const char* kColors[] = {"BLUE", "GREEN", "RED"};
    Sound("waterPipe_get");
    field_->ShowPiece(pipe, Game().Laid(pipe), Slot->Position());
    if (BLevelSystem::PropNum(GoodsID::MergeProp3) > 0 || Game().GameInfo()->unChoosePipe > 0) {
      const int won = std::exchange(pipe, co_await ChooseColor(pipe));
      if (pipe != won) co_await field_->ChangePiece(pipe, Game().Laid(pipe));
    }
    const int before = Game().Laid(pipe);
    Game().Lay(pipe);
    const int now = Game().Laid(pipe);
    const std::string color = kColors[std::clamp(pipe, 1, PipeBoard::kPipes) - 1];
    lNews->SetText(now - before == 1 ? "A " + color + " PIECE!"
                                     : std::to_string(now - before) + " " + color + " PIECES!");
    co_await field_->Lay(pipe, before, now);
    co_return pipe;
  }

  // Shows a key if the pipe's new pieces have reached one.
  // - `key`: the kind of chest that the key opens; 0: no key
  // - `coins`: paid instead of the key if the player has no chest for it
  Task<> TakeKey(int pipe, int key = 0, std::int64_t coins = 0) {
    co_await Until([this] { return !paint_; });
    const auto chosen = std::exchange(chosen_, nullptr);
    if (chosen && chosen->keyType > 0) key = *chosen->keyType, coins = *chosen->keySellCoin;
    if (key < 1) co_return;
    Sound("waterPipe_key");
    co_await field_->ShowKey(pipe, Game().Laid(pipe));
    co_await ShowKey(key, coins);
    // the reward in `chosen` was saved as unseen, in case the player leaves before this point
    if (chosen) MarkTurnSeen();
  }
  // Shows a key. `coins`: paid by the server instead of the key, if the player has no chest to open; 0: none.
  Task<> ShowKey(int key, std::int64_t coins) {
    if (coins > 0) {
      const auto markSeen = [self = Ref(this)] {
        if (self) self->MarkTurnSeen();
      };
      LayerManager::OpenPanel(
          LayerID::UIChallengeTreasureColKey_Merge,
          UIChallengeTreasureColKey_MergeData{.keyType = key, .changeCoin = coins, .collect = markSeen});
    } else {
      Challenge().GameInfo()->key = key;
      GetArchitecture().SendEvent(OutChanengeBoxOrKeyEvent{.msg = OutChallengeBox{.keyType = key}});
    }
    co_await UIChallengeTreasure::AwaitUncovered(node);
  }

  // Lets the player choose the pipe for a won piece, and returns this pipe. Keeping `pipe` is free, and choosing
  // another pipe costs boosts.
  Task<int> ChooseColor(int pipe) {
    color_ = std::make_shared<Promised<int>>(*this);
    ChangeColor->SetActive(true);
    Sound("waterPipe_tap_change");
    for (int i = 0; i < pipes_.Count(); ++i) {
      pipes_[i]->node->Find("Color")->Get<Image>()->SetColor(PipeField::ColorOf(i + 1));
      pipes_[i]->node->Find("Won")->SetActive(i + 1 == pipe);
    }
    Guide(ClientStatusType::WaterPipeChange, LayerID::UIWaterChangeGuide);
    int chosen = co_await *color_;
    while (!co_await IsSure(pipe, chosen)) {
      color_ = std::make_shared<Promised<int>>(*this);
      chosen = co_await *color_;
    }
    color_ = nullptr;
    ChangeColor->SetActive(false);
    Game().GameInfo()->unChoosePipe = 0;
    paint_.Begin();
    ReqPipeChangeColor(pipe, chosen);
    co_return chosen;
  }

  Task<bool> IsSure(int pipe, int chosen) {
    const auto answer = std::make_shared<Promised<bool>>(*this);
    const auto tell = [answer](bool isSure) { answer->Set(isSure); };
    if (!LayerManager::OpenPanel(LayerID::UIWaterCheckChange,
                                 UIWaterCheckChangeData{.callback = tell, .selectColor = chosen, .originColor = pipe}))
      co_return true;
    co_return co_await *answer;
  }

  // --- The end of a level ---

  Task<> CheckLv() {
    const int whole = Game().FullPipe();
    if (whole == 0) co_return;
    isAutoSpin = false;
    UpdateProp();
    GetSystem<ISoundSystem>()->PauseMusic();
    co_await field_->Flow(whole);
    co_await AwaitUncovered();
    const auto next = levelOver_ = std::make_shared<Promised<bool>>(*this);
    AskForPrize(kLevelPrize);
    co_await *next;
  }
  std::shared_ptr<Promised<bool>> levelOver_;

  enum Prize { kLevelPrize = 1, kFinalPrize };
  void AskForPrize(Prize prize) {
    prize_.Begin();
    ReqPipeCollectReward(prize, Game().GameInfo()->curLv);
  }

  // Shows the prize of a level, after which the next level begins. After the last level, the final prize is requested.
  void TakeReward(const Sub<Rsp_PipeCollectReward>& answer) {
    const Ref<INotifySystem> notices = GetSystem<INotifySystem>();
    const Sub<RewardInfo> reward = answer->reward ? answer->reward : Sub<RewardInfo>(RewardInfo());
    // The reply came too late: this screen has already loaded the next level. Only the reward is left to show.
    if (!prize_.End()) return notices->GetAwardByReward(reward);
    Sound("waterPipe_result");
    if (answer->colType != kLevelPrize) {
      if (answer->pipeGame) Game().GameInfo() = answer->pipeGame;
      if (!Challenge().KeepFinalPrize(reward)) return Finish();
      return notices->GetAwardByReward(reward, [self = Ref(this), reward] {
        UnseenRewards::MarkSeen(BLevelSystem::kUnseenTitle, reward);
        if (self) self->Finish();
      });
    }
    const int level = Game().GameInfo()->curLv;
    const bool isLast = level >= PipeBoard::kLevels;
    if (!isLast) Game().GameInfo()->curLv = level + 1;
    UnseenRewards::Keep(BLevelSystem::kUnseenTitle, reward);
    const auto goOn = [self = Ref(this), isLast, reward] {
      if (reward->stamp) UnseenRewards::MarkSeen(BLevelSystem::kUnseenTitle, reward);
      if (self) isLast ? self->AskForPrize(kFinalPrize) : self->ShowLvChoose();
    };
    notices->UpdateUserCache(reward);
    if (!LayerManager::OpenPanel(LayerID::UIWaterGetLvAward,
                                 UIWaterGetLvAwardData{.level = level, .info = reward, .callback = goOn}))
      goOn();
  }
  void ShowLvChoose() {
    Sound("waterPipe_clearance");
    lNews->SetText("");
    ShowLevel();
    const auto goOn = [self = Ref(this)] {
      if (!self) return;
      self->GetSystem<ISoundSystem>()->ResumeMusic();
      if (self->levelOver_) self->levelOver_->Set(true);
    };
    if (!LayerManager::OpenPanel(LayerID::UIWaterLvChoose, UIWaterLvChooseData{.showAnim = true, .callBack = goOn}))
      goOn();
  }
  void Finish() {
    if (const auto game = Challenge().GameInfo()) game->needMulti = 1;
    CloseSelf();
    Challenge().AskForMulti();
  }
};
template const PanelClass& PanelOf<UIWaterPipeMain>();
