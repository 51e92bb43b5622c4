#include "api/challenge.h"
#include "api/client_state.h"
#include "api/connection.h"
#include "api/constants.h"
#include "api/goods.h"
#include "api/goods_ids.h"
#include "api/json.h"
#include "api/panels/features.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/shop.h"
#include "api/sound.h"
#include "api/util.h"
#include "engine/log.h"
#include "features/marbles/marble_events.h"
#include "features/marbles/marble_holes.h"
#include "features/marbles/marble_spring.h"
#include "features/marbles/marble_track.h"
#include "features/marbles/marble_wheel.h"
#include "features/marbles/marbles.h"
#include "features/marbles/messages.h"
#include "features/marbles/panel_ids.h"
#include "features/marbles/ui_halloween_ball.h"
#include "protocol/PlatData/errors.msg.h"
#include "protocol/PlatData/holiday.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/button_feedback.h"
#include "ui/widgets/time_left_update.h"

using namespace Define::C_Common;
using namespace PlatEvent;
using msg::Sub;
namespace LayerID = Define::C_Layer::LayerID;

// The marble game: players stake silver marbles to win gold ones. A wheel draws a multiplier, then the player shoots
// the ball.
class UIHalloweenMarble : public SystemView {
  static constexpr int kMinStake = 1, kMaxStake = 99;
  static constexpr const char* kHoldSound = "halloween_spin_hold";
  enum class Stage {
    Spin,     // the button turns the wheel
    Drawing,  // the wheel's result was requested, or the wheel runs
    Start,    // the button charges the spring, and lets the ball go
    Running   // the ball rolls; ends when the won gold marbles have arrived
  };

  Element<Button> btn_close{*this, "btn_close"}, btn_info{*this, "btn_info"}, btn_rank{*this, "btn_rank"},
      btn_shop{*this, "btn_shop"}, btn_pack{*this, "btn_pack"}, btn_spin{*this, "btn_spin"},
      btn_addBet{*this, "btn_addBet"}, btn_subBet{*this, "btn_subBet"}, btn_inputTx{*this, "btn_inputTx"},
      btn_CloseInputTx{*this, "btn_CloseInputTx"};
  Element<::InputField> InputField{*this, "InputField"};
  Element<Text> timeLabel{*this, "timeLabel"}, bet{*this, "bet"}, gold_{*this, "prop/Text"},
      silver_{*this, "award/Text"}, win_{*this, "winNode/Text"}, lose_{*this, "loseNode/Text"},
      spinText_{*this, "btn_spin/Text"};
  Element<Node> xuli{*this, "xuli"}, winNode{*this, "winNode"}, loseNode{*this, "loseNode"},
      winPlay_{*this, "winNode/play"}, losePlay_{*this, "loseNode/play"}, Room{*this, "Room"}, Table{*this, "Table"},
      ballHolder_{*this, "UIHalloweenBall"}, runBallPoint{*this, "runBallPoint"}, goldIcon_{*this, "prop/Icon"};
  Element<MarbleWheel> carouselRoot{*this, "carouselRoot"};
  Element<MarbleSpring> spring{*this, "spring"};
  Element<MarbleHoles> awardbottom{*this, "awardbottom"};
  Element<MarbleTrack> progressAwards{*this, "progressAwards"};
  Element<UIHalloweenDoublePoint> point_doubleLeft{*this, "point_doubleLeft"},
      point_doubleRight{*this, "point_doubleRight"};
  Elements<Text> mults_{*this, "mult_{}/mult", MarbleWheel::kItems};
  Prototype<UIHalloweenBall> _pbFinalBall{*this, "_pbFinalBall"};
  Prototype<Node> pbFlyItem{*this, "pbFlyItem"};

  Stage stage_ = Stage::Spin;
  int curSpinCount = kMinStake;
  Sub<MarbleSpinResult> _spinResult;
  bool _BtnPressState = false, _reqSpin = false, _receiveSpinMsg = false, _canCollectReward = false, _canQuit = true,
       isRewardDue_ = false;
  double PressTime = 0;
  Ref<UIHalloweenBall> ball;

  Ref<IPlatNet> Net() const { return GetNet<IPlatNet>(); }
  void Sound(std::string_view name) { GetSystem<ISoundSystem>()->PlaySound(name); }
  int Count(int marbles) { return GetModel<IGoodsModel>()->GetNormalPropNum(marbles); }
  int PlaceOnWheel(int times) {
    const auto& all = Marbles::Holiday()->marbleMulti;
    const auto found = std::ranges::find(all, times);
    return found == all.end() ? MarbleWheel::kNone : int(found - all.begin());
  }

  // --- Opening ---

  void OnInit() override {
    if (!Marbles::Holiday() || !Marbles::PlayerData()) return After(0, [this] { CloseSelf(); }), void();
    FitTable();
    CheckGuide();
    LearnPaths();
    InputField->content = ::InputField::Content::WholeNumber;
    InputField->limit = 2;
    btn_spin->node->GetOrAdd<UIButtonLongPress>();
    UpdateTopInfo();
    SetStake(kMinStake);
    for (int i = 0; i < mults_.Count(); ++i)
      if (std::size_t(i) < Marbles::Holiday()->marbleMulti.size())
        mults_[i]->SetText(std::to_string(Marbles::Holiday()->marbleMulti[std::size_t(i)]) + "x");
    SpinEnd();
    Reset();
    CheckReload();
    timeLabel->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        Marbles::Holiday()->endTime / 1000 + 1,
        [this](const std::string& text, std::chrono::seconds) { timeLabel->SetText("Ends in " + text); },
        [this] { CloseSelf(); });
  }
  // Shrinks the table if the screen isn't high enough for it.
  void FitTable() {
    const float scale = std::clamp(Room->Size().y / Table->Size().y, 0.3F, 1.F);
    Table->scale = {scale, scale, 1};
  }
  void CheckGuide() {
    if (GetModel<IClientState>()->GetClientStatus(ClientStatusType::UIHalloweenMarble)) return;
    Net()->ReqOperClientStatus(ClientStatusType::UIHalloweenMarble);
    LayerManager::OpenPanel(LayerID::UIHalloweenFirstStep);
  }
  void LearnPaths() {
    const auto paths = mResLoader->LoadSync<TextAsset>("HalloweenBallPath_compress");
    if (!paths) return;
    if (auto game = GetUtility<IJson>()->Decode<HalloweenBallGame>(paths->text, {}, {}, true))
      awardbottom->AddPaths(std::move(*game));
  }
  // Continues a game that was left after the wheel or after the shot.
  void CheckReload() {
    const Sub<MarbleSpinResult> left = Marbles::PlayerData()->spinResult;
    if (!left || left->upMul < 1) return;
    _spinResult = left;
    if (left->useSilverNum > 0) {
      SetStage(Stage::Running);
      return AskForReward();
    }
    carouselRoot->ShowImage(PlaceOnWheel(left->upMul));
    OnCarouselFinished();
  }

  // --- Display ---

  void SetStage(Stage stage) {
    stage_ = stage;
    btn_spin->SetInteractable(stage == Stage::Spin || stage == Stage::Start);
    spinText_->SetText(stage == Stage::Start || stage == Stage::Running ? "START" : "SPIN");
  }
  void UpdateTopInfo() {
    gold_->SetText(std::to_string(Count(GoodsID::HalloweenGoldMarble)));
    silver_->SetText(std::to_string(Count(GoodsID::HalloweenSliverMarble)));
    CheckBet();
  }
  void ShowPrizes(int win, int lose) {
    win_->SetText(std::to_string(win));
    lose_->SetText(std::to_string(lose));
  }
  void ShowPlay(bool isPlayed) {
    winPlay_->SetActive(isPlayed);
    losePlay_->SetActive(isPlayed);
  }

  // --- The stake ---

  void SetStake(int stake) {
    curSpinCount = std::clamp(stake, kMinStake, kMaxStake);
    bet->SetText(std::to_string(curSpinCount));
    InputField->SetTextQuietly(std::to_string(curSpinCount));
    const auto enable = [](Button& button, bool isEnabled) {
      button.SetInteractable(isEnabled);
      IUtil::SetState(*button.node, isEnabled);
    };
    enable(*btn_subBet, curSpinCount > kMinStake);
    enable(*btn_addBet, curSpinCount < kMaxStake);
    CheckBet();
  }
  void CheckBet() {
    constexpr Color kNormalColor{1, 0.886F, 0.478F, 1}, kMissingColor{1, 0.35F, 0.3F, 1};
    silver_->SetColor(Count(GoodsID::HalloweenSliverMarble) < curSpinCount ? kMissingColor : kNormalColor);
    if (stage_ == Stage::Start) ShowPrizes(_spinResult->upMul * curSpinCount, curSpinCount);
  }
  void ShowInput(bool isShown) {
    btn_inputTx->Show(!isShown);
    InputField->Show(isShown);
    btn_CloseInputTx->Show(isShown);
    InputField->SetTextQuietly(std::to_string(curSpinCount));
    if (isShown) InputField->Focus();
  }

  // --- Controls ---

  void OnListenButton() override {
    btn_close->Click([this] {
      if (_canQuit) ClickCloseButton();
    });
    btn_info->Click([] { LayerManager::OpenPanel(LayerID::UIHalloweenMarbleRule); });
    btn_rank->Click([] { LayerManager::OpenPanel(LayerID::UIHalloweenRank); });
    btn_shop->Click([] { LayerManager::OpenPanel(LayerID::UIHalloweenEXShop); });
    btn_pack->Click([] { LayerManager::OpenPanel(LayerID::UIHalloweenGift); });
    btn_addBet->Click([this] { SetStake(curSpinCount + 1); });
    btn_subBet->Click([this] { SetStake(curSpinCount - 1); });
    btn_spin->Click([this] {
      if (stage_ != Stage::Spin) return;
      SetStage(Stage::Drawing);
      ReqHolidayMarbleGetMul();
    });
    btn_inputTx->Click([this] { ShowInput(true); });
    btn_CloseInputTx->Click([this] { ShowInput(false); });
    InputField->onChange.Add(*this, [this](const std::string& text) {
      const int stake = text.empty() ? 0 : std::atoi(text.c_str());
      if (stake >= kMinStake && stake <= kMaxStake) SetStake(stake);
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnClose() override { GetSystem<ISoundSystem>()->StopSound(kHoldSound); }

  void OnListenEvent() override {
    Listen<NotifyBtnPressDownEvent>([this](const NotifyBtnPressDownEvent&) { Press(); });
    Listen<NotifyBtnPressUpEvent>([this](const NotifyBtnPressUpEvent&) { Release(); });
    Listen<RspHolidayMarbleGetMulEvent>([this](const RspHolidayMarbleGetMulEvent& event) {
      if (stage_ == Stage::Spin || stage_ == Stage::Drawing) TurnWheel(event.msg->spinResult);
    });
    // Plays every paid shot, even one that was requested before the page was closed and opened again.
    Listen<RspHolidayMarbleSpinEvent>([this](const RspHolidayMarbleSpinEvent& event) {
      if (stage_ != Stage::Start) return;
      _reqSpin = false;
      _spinResult = event.msg->spinResult;
      _receiveSpinMsg = true;
      if (!_BtnPressState) ShootBall();
    });
    Listen<ShowHalloweenEffectEvent>([this](const ShowHalloweenEffectEvent& event) { ShowEffect(event.type); });
    Listen<HalloweenDoubleMultEvent>([this](const HalloweenDoubleMultEvent&) { awardbottom->AddHole(); });
    Listen<RspCollectMarbleSpinRewardEvent>([this](const RspCollectMarbleSpinRewardEvent&) {
      if (std::exchange(isRewardDue_, false)) StartRoutine(TakeReward());
    });
    Listen<RspRspExceptionEvent>([this](const RspRspExceptionEvent& event) { HandleRefusal(*event.Msg); });
    const auto count = [this](const auto&) { UpdateTopInfo(); };
    Listen<RspHolidaySendMarbleEvent>(count);
    Listen<RspExchangeHolidayStoreEvent>(count);
    Listen<RspNotifyPayResultEvent>(count);
  }
  // Makes the buttons usable again after a refused request.
  void HandleRefusal(const Rsp_Exception& refusal) {
    constexpr int kNoticeOnly = 13;
    if (refusal.code != kNoticeOnly) _canQuit = true;
    if (refusal.cmd == HOLIDAY_MARBLE_GET_MUL && stage_ == Stage::Drawing && !carouselRoot->IsRunning()) Reset();
    if (refusal.cmd == HOLIDAY_MARBLE_SPIN && std::exchange(_reqSpin, false)) spring->Reset();
    if (refusal.cmd == COLLECT_HOLIDAY_MARBLE_SPIN_REWARD && isRewardDue_) {
      ForgetMarbleResult();
      SpinEnd();
      Reset();
    }
  }

  // --- The button ---

  void Press() {
    if (!btn_spin->Usable() || stage_ != Stage::Start) return;
    if (Count(GoodsID::HalloweenSliverMarble) < curSpinCount && !_reqSpin)
      return void(LayerManager::OpenPanel(LayerID::UIHalloweenGift));
    spring->StartCompression();
    if (!_reqSpin && !_receiveSpinMsg) {
      _reqSpin = true;
      ReqHolidayMarbleSpin(curSpinCount);
    }
    _BtnPressState = true;
    PressTime = Time::Now();
    xuli->SetActive(true);
    GetSystem<ISoundSystem>()->PlaySound(kHoldSound, true, true);
  }
  void Release() {
    if (!std::exchange(_BtnPressState, false)) return;
    xuli->SetActive(false);
    GetSystem<ISoundSystem>()->StopSound(kHoldSound);
    constexpr double kMinTensionTime =
        0.5;  // how long the spring stays compressed, in seconds, even if the reply comes earlier
    if (_receiveSpinMsg) After(std::max(0., PressTime + kMinTensionTime - Time::Now()), [this] { ShootBall(); });
  }

  // --- The wheel ---

  void TurnWheel(const Sub<MarbleSpinResult>& result) {
    if (carouselRoot->IsRunning() || !result) return;
    _spinResult = result;
    SetStage(Stage::Drawing);
    const int place = PlaceOnWheel(result->upMul);
    if (place == MarbleWheel::kNone || place >= MarbleWheel::kItems) return OnCarouselFinished();
    _canQuit = false;
    carouselRoot->StartCarousel(place, [this] { OnCarouselFinished(); });
  }
  void OnCarouselFinished() {
    _canQuit = true;
    SetStage(Stage::Start);
    UpdateTopInfo();
    ShowPlay(true);
    Sound("halloween_candy");
    awardbottom->Open(_spinResult->initHole, _spinResult->upMul,
                      carouselRoot->PictureOf(PlaceOnWheel(_spinResult->upMul)));
  }

  // --- The shot ---

  void ShootBall() {
    if (stage_ != Stage::Start || !std::exchange(_receiveSpinMsg, false)) return;
    SetStage(Stage::Running);
    _canCollectReward = true;
    ShowPrizes(_spinResult->winGoldNum, _spinResult->lossGoldNum);
    silver_->SetText(std::to_string(Count(GoodsID::HalloweenSliverMarble)));
    spring->Shoot([this] { LaunchBall(); });
  }
  void LaunchBall() {
    Sound("halloween_ball_spring");
    ball->node->SetParent(runBallPoint.Get());
    ball->node->scale = {1, 1, 1};
    const HalloweenBallLaunchCfg* const path = awardbottom->GetBallResultPath(*_spinResult);
    const auto points =
        path ? GetUtility<IJson>()->Decode<std::vector<std::vector<int>>>(path->pointsArr) : std::nullopt;
    if (points) return ball->PlayBall(*points);
    LogError("no recorded path leads to this result");
    TouchEnd(0);
  }
  void ShowEffect(HalloweenBallEffectType type) {
    using enum HalloweenBallEffectType;
    if (type == LeftDouble || type == RightDouble)
      return (type == LeftDouble ? point_doubleLeft : point_doubleRight)->ShowEffect();
    if (type == BottomDouble) return;
    if (type >= Bot1 && type <= Bot8) return TouchEnd(int(type) - int(Bot1));
    Sound(type >= EndLeft ? "halloween_ball_hit2" : "halloween_ball_hit1");
  }
  void TouchEnd(int hole) {
    if (!std::exchange(_canCollectReward, false)) return;
    ball->node->DestroyLater();
    Sound("halloween_ball_end");
    awardbottom->ShowResult(hole, _spinResult->result == MarbleHoles::kBig);
    GetArchitecture().SendEvent(HalloweenBallTouchEndEvent{"point_endbottom_" + std::to_string(hole)});
    AskForReward();
    constexpr double kLieTime = 1.5;
    After(kLieTime, [this] {
      if (stage_ == Stage::Running) SpinEnd();
    });
  }

  // --- The reward ---

  void AskForReward() {
    isRewardDue_ = true;
    ReqCollectMarbleSpinReward();
  }
  void SpinEnd() {
    spring->Reset();
    PutBall();
    for (const auto* const prize : {&win_, &lose_}) (*prize)->SetText("???");
    for (const auto* const point : {&point_doubleLeft, &point_doubleRight}) (*point)->Revert();
    progressAwards->InitMarbelReward();
    awardbottom->Close();
    carouselRoot->ShowImage(MarbleWheel::kNone);
  }
  void PutBall() {
    if (ball) ball->node->DestroyLater();
    ball = _pbFinalBall.Make(ballHolder_.Get());
    ball->node->SetLocalPosition({});
  }
  Task<> TakeReward() {
    constexpr double kShowTime = 1;
    constexpr float kFlightTime = 1;
    co_await Seconds(kShowTime);
    const bool isBig = _spinResult && _spinResult->result == MarbleHoles::kBig;
    const Ref<Node> marble = pbFlyItem.Make(node);
    const int won = !_spinResult ? 0 : isBig ? *_spinResult->winGoldNum : *_spinResult->lossGoldNum;
    marble->Find("Text")->Get<Text>()->SetText("+" + std::to_string(won));
    marble->SetPosition((isBig ? winNode : loseNode)->Position());
    Sound("halloween_candy_fly");
    co_await MoveTo(*marble, goldIcon_->Position(), kFlightTime)->SetEase(Ease::Linear)->Finished();
    if (marble) marble->Destroy();
    PunchScale(*goldIcon_, {0.3F, 0.3F, 0}, 0.4F);
    if (stage_ != Stage::Running) co_return;
    progressAwards->InitMarbelReward();
    Reset();
  }
  void Reset() {
    SetStage(Stage::Spin);
    _spinResult = {};
    _reqSpin = _receiveSpinMsg = _canCollectReward = isRewardDue_ = false;
    _canQuit = true;
    xuli->SetActive(false);
    ShowPlay(false);
    awardbottom->HideResult();
    UpdateTopInfo();
  }
};
template const PanelClass& PanelOf<UIHalloweenMarble>();
