// The bingo card: its cells, the reels below them, and the prizes for lines.

#include "api/client_state.h"
#include "api/plat_net.h"
#include "api/player_flags.h"
#include "api/sound.h"
#include "base/texts.h"
#include "features/bingo/bingo_cell.h"
#include "features/bingo/bingo_events.h"
#include "features/bingo/bingo_ladder.h"
#include "features/bingo/bingo_strip.h"
#include "features/bingo/panel_ids.h"
#include "features/bingo/razovo_system.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "protocol/command_ids.h"
#include "sdk/net/net_work.h"
#include "startup/sdk/game_sdk.h"
#include "ui/coins/coins.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_transitions.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/button_feedback.h"
#include "ui/words.h"

using namespace PlatEvent;
using Bingo::kGoldWild, Bingo::kSize, Bingo::kWild;
using Define::C_Common::ClientStatusType;
namespace LayerID = Define::C_Layer::LayerID;

class RazovoSpinBtn : public UIButtonLongPress {
  void TellClick() override { SendCommand<Publish<NotifyRazovoBtnClickEvent>>(); }
  void TellLongPress() override { SendCommand<Publish<NotifyRazovoBtnLongPressEvent>>(); }
};

class UIRazovo : public SystemView {
  Element<Node> root{*this, "root"}, Field{*this, "Field"}, intro{*this, "Effect_NewSprintLevel_in"},
      Slot{*this, "Slot"}, Numbers{*this, "Numbers"}, topInfo{*this, "topInfo"}, bought{*this, "bg_buy"},
      lineTip{*this, "lineTip"}, fullshuaxin{*this, "fullshuaxin"}, stop{*this, "btn_Stop"}, hold{*this, "hold"};
  Elements<Node> lights_{*this, "reelLight/reel_{}", kSize}, shades_{*this, "spinNodeBlack/black_{}", kSize};
  Element<Text> coinTxt{*this, "coinTxt"}, spinCounts{*this, "spinCounts"}, words{*this, "words"};
  Element<Button> btn_spin{*this, "btn_spin"}, btn_info{*this, "btn_info"}, btn_skip{*this, "btn_skip"};

  enum class Step { Begins, Idle, Turns, Places, Over };
  Step step_ = Step::Begins;
  RoutineId routine_{};
  Ref<SlotGame> strip_;
  std::array<std::array<Ref<NumItem>, kSize>, kSize> cells_;
  std::array<bool, Bingo::kLines.size()> isWon_{};
  std::vector<Cell> fresh_;  // newly marked cells whose lines haven't been celebrated yet
  // The last spin's result, as in BingoStrip::Show: a number or a wild for each reel. A wild that was placed is
  // negative.
  std::vector<int> drawn_;
  int spins_ = 0;
  std::int64_t pool_ = 0;
  bool isAuto_ = false, isSkipping_ = false, holdsMessages_ = false;
  msg::Sub<LevelRushRecv> skipped_;  // the reply to SKIP, until the panel has shown its result; null: none
  struct {
    Ref<NumItem> cell;
    int reel = 0;
  } picked_;
  ButtonRequest asking_{*this, ACTIVE_OF_C_SEND};
  bool isLost_ = false;

 public:
  UIRazovo() {
    needShowBgm = true;
    BGMSound = "razovo_Bgm";
  }

 private:
  Grid& Card() { return GetModel<RazovoModel>()->BingoDial; }
  int Index() { return GetModel<RazovoModel>()->RazovoIndex; }
  void Play(std::string_view sound) { GetSystem<ISoundSystem>()->PlaySound(sound); }
  Ref<IRazovoSystem> Server() { return GetSystem<IRazovoSystem>(); }
  // Stops the running routine, and starts a new one. A routine must not call this, as it would stop itself.
  void RunRoutine(Task<> routine) {
    StopRoutine(routine_);
    routine_ = StartRoutine(std::move(routine));
  }

  // --- Opening ---

  void OnInit() override {
    asking_.lost = [this] { Reload(); };
    for (int x = 0; x < kSize; ++x)
      for (int y = 0; y < kSize; ++y) {
        auto* const cell = Numbers->Find(FormatText("reel_{0}/item_{1}", x, y))->GetOrAdd<NumItem>();
        cell->x = x, cell->y = y;
        cell->Pick().Click([this, cell] { PlaceWild(*cell); });
        cells_[std::size_t(x)][std::size_t(y)] = cell;
      }
    FitField();
    topInfo->GetOrAdd<BingoLadder>();
    btn_spin->node->GetOrAdd<RazovoSpinBtn>();
    lineTip->SetActive(false);
    SetAuto(false);
  }

  // Scales the card to the free space between the header and the footer.
  void FitField() {
    constexpr float kHeaderAndFooterHeight = 280, kMaxScale = 1.18F;
    const float scale = std::min((root->Size().y - kHeaderAndFooterHeight) / Field->Size().y, kMaxScale);
    Field->scale = {scale, scale, 1};
  }

  // Shows the card. This is also called when the card was loaded again while the panel is open.
  void OnOpen() override {
    EndRequest();
    CloseGuides();
    isSkipping_ = false;
    skipped_ = nullptr;
    picked_ = {};
    RunRoutine(ShowOpenedCard());
  }
  Task<> ShowOpenedCard() {
    constexpr float kShowTime = 0.25F;
    step_ = Step::Begins;
    ShowCard();
    if (strip_)
      BingoStrip::Show(*strip_, drawn_);
    else
      co_await Introduce();
    if (!drawn_.empty()) co_await Seconds(kShowTime);
    co_await ContinueTurn();
  }

  void ShowCard() {
    const auto card = GetModel<RazovoModel>()->RushRecv;
    pool_ = card->lrData->bingoPool;
    drawn_ = card->lrData->bingoStag;
    for (const auto& column : cells_)
      for (const auto& cell : column) cell->Init(Bingo::At(Card(), {cell->x, cell->y}));
    fresh_.clear();
    for (std::size_t i = 0; i < isWon_.size(); ++i) isWon_[i] = Bingo::Missing(Card(), Bingo::kLines[i]) == 0;
    ShowSpins(card->lrData->spinNum);
    ShowPrizes(card->purchase > 0);
    topInfo->Get<BingoLadder>()->Reach(Bingo::Won(Card()));
    fullshuaxin->SetActive(Bingo::IsFull(Card()));
    EndOffer();
    for (const auto& shade : shades_) shade->SetActive(false);
  }
  void ShowPrizes(bool isBought) {
    constexpr int kDigits = 9;
    const BingoPrizes prizes = BingoPrizes::Of(pool_, isBought ? 0 : BingoPrizes::kNotBought);
    topInfo->Get<BingoLadder>()->Show(prizes);
    coinTxt->SetText(Coins::TransGoldValue(prizes.Top(), kDigits));
    bought->SetActive(isBought);
  }
  void ShowSpins(int spins) { spinCounts->SetText(TextOf(spins_ = spins)); }

  Task<> Introduce() {
    constexpr float kWelcomeTime = 2, kEntryTime = 0.5F, kShowTime = 1;
    root->GetOrAdd<CanvasGroup>()->alpha = 0;
    co_await NextFrame();
    HoldMessages();
    strip_ = BingoStrip::Make(*Slot, mResLoader);
    BingoStrip::Show(*strip_, drawn_);
    intro->SetActive(true);
    Play("razovo_welcome_razovo");
    co_await Seconds(kWelcomeTime);
    FadeTo(*root, 1, kEntryTime);
    FadeTo(*intro, 0, kEntryTime);
    co_await Seconds(kShowTime);
    intro->SetActive(false);
    Guide(ClientStatusType::RAZOVOSPIN, GetModel<RazovoModel>()->ShowSpinGuide, LayerID::UIRazovoSpinGuide, {});
  }

  // Delays the server's other messages until the card is closed, so that no pop-ups interrupt the card. While a machine
  // spins, nothing is delayed, since the spin needs these messages.
  void HoldMessages() {
    if (SlotGame::instance && !SlotGame::instance->Spinable()) return;
    SlotGameEx::ChangeNet(
        {ACTIVE_OF_C_SEND, COLLECT_ACTIVE_REWARD, NOTIFY_PAY_RESULT, CACHE_BINGO_PAY_INDEX, NOTIFY_EXCEPTION});
    GameSDK::Net().RegIngorePauseCmdId(vexosdk::CMD_ID_USER_CHG);
    holdsMessages_ = true;
  }
  void OnClose() override {
    CloseGuides();
    if (!std::exchange(holdsMessages_, false)) return;
    GameSDK::Net().UnRegIngorePauseCmdId();
    GameSDK::Net().Resume();
  }
  void LeaveCard() {
    Server()->RevertData();
    CloseSelf();
  }

  static void CloseGuides() {
    for (const std::string_view guide : {"UIRazovoSpinGuide", "UIRazovoWildGuide"}) UIKit::ClosePanel(guide);
  }
  void Guide(ClientStatusType status, bool& wasSeen, int panel, IUIData data) {
    if (GetModel<IClientState>()->GetClientStatus(status) || std::exchange(wasSeen, true)) return;
    GetNet<IPlatNet>()->ReqOperClientStatus(status);
    LayerManager::OpenPanel(panel, std::move(data));
  }

  // --- Requests ---

  void SendRequest(const std::function<void()>& request) {
    asking_.End();  // ends the previous request: the player can press SKIP while the reply to a spin is pending
    asking_.Begin();
    request();
  }
  void EndRequest() {
    asking_.End();
    isLost_ = false;
  }
  // Loads the card again after a lost reply. If this reply is lost, too, closes the panel.
  void Reload() {
    if (isLost_) return LeaveCard();
    SendRequest([this] { Server()->GetRazovoInfo(Index()); });
    isLost_ = true;
  }

  // --- Buttons ---

  void OnListenButton() override {
    btn_info->Click([] { LayerManager::OpenPanel(LayerID::UIRazovoInfoPop); });
    btn_skip->Click([this] {
      if (isSkipping_ || (step_ != Step::Idle && step_ != Step::Turns)) return;
      isSkipping_ = true;
      ShowSpin();
      SendRequest([this] { Server()->SkipBingo(Index()); });
    });
  }

  void OnListenEvent() override {
    Listen<NotifyRazovoBtnClickEvent>([this](const NotifyRazovoBtnClickEvent&) {
      Play("razovo_spin");
      isAuto_ ? SetAuto(false) : Spin();
    });
    Listen<NotifyRazovoBtnLongPressEvent>([this](const NotifyRazovoBtnLongPressEvent&) {
      SetAuto(!isAuto_);
      if (isAuto_) Spin();
    });
    Listen<RspRazovoSpinEvent>([this](const RspRazovoSpinEvent& event) {
      if (!isSkipping_) EndRequest();  // after SKIP, the panel still waits for the reply to SKIP
      RunRoutine(Turn(event.msg));
    });
    Listen<RazovoNormalWildEvent>([this](const RazovoNormalWildEvent&) { OnPlaced(); });
    Listen<RazovoSpecialWildEvent>([this](const RazovoSpecialWildEvent&) { OnPlaced(); });
    Listen<RazovoSKipEvent>([this](const RazovoSKipEvent& event) {
      EndRequest();
      skipped_ = event.msg;
      if (step_ != Step::Turns) RunRoutine(Skip());
    });
    Listen<NotifyRazovoBuyEvent>([this](const NotifyRazovoBuyEvent& event) {
      constexpr double kShowTime = 0.25;
      After(kShowTime, [this, spins = event.spinNum] {
        ShowPrizes(true);
        ShowSpins(spins_ + spins);
        step_ = Step::Idle;
        ShowSpin();
      });
    });
    Listen<CloseBingoEvent>([this](const CloseBingoEvent&) { LeaveCard(); });
  }

  void SetAuto(bool isAuto) {
    isAuto_ = isAuto;
    stop->SetActive(isAuto);
    hold->SetActive(!isAuto);
    ShowSpin();
  }
  void ShowSpin() { btn_spin->SetInteractable(isAuto_ || (step_ == Step::Idle && !isSkipping_)); }

  // --- A turn ---

  void Spin() {
    if (step_ != Step::Idle || spins_ < 1 || isSkipping_) return;
    step_ = Step::Turns;
    ShowSpin();
    SendRequest([this] { Server()->SpinRazovo(Index()); });
  }

  Task<> Turn(msg::Sub<LevelRushRecv> card) {
    step_ = Step::Turns;
    drawn_ = card->bingoStag;
    ShowSpins(card->spinTimes);
    for (const auto& shade : shades_) shade->SetActive(false);
    co_await BingoStrip::Spin(strip_, drawn_);
    while (isSkipping_ && !skipped_) co_await NextFrame();
    if (skipped_) {
      co_await ShowSkipped();
      co_return;
    }
    step_ = Step::Begins;
    co_await MarkDrawn(GridOf(card->lrData));
    co_await Celebrate();
    co_await ContinueTurn();
  }

  // Marks the cells with the drawn numbers. Also marks cells that only the server has marked, which happens after a
  // lost reply.
  Task<> MarkDrawn(Grid atServer) {
    constexpr float kShowTime = 0.5F;
    for (int x = 0; x < kSize && x < int(drawn_.size()); ++x) {
      bool isAny = false;
      for (int y = 0; y < kSize; ++y) {
        const int number = Bingo::At(Card(), {x, y});
        if (number == 0 || (number != drawn_[x] && (atServer.empty() || Bingo::At(atServer, {x, y}) != 0))) continue;
        Mark({x, y});
        isAny = true;
      }
      if (!isAny) continue;
      Play("razovo_light" + TextOf(x));
      shades_[x]->SetActive(true);
      co_await Seconds(kShowTime);
    }
  }
  void Mark(Cell at) {
    Bingo::At(Card(), at) = 0;
    cells_[at.x][at.y]->Mark();
    fresh_.push_back(at);
  }

  // Returns what the reels show after SKIP: the last numbers, and wilds as placed, because the server has placed them.
  static std::vector<int> LastOf(const LevelRushRecv& reply) {
    const auto at = [](const auto& drawn, std::size_t reel) { return reel < drawn.size() ? std::abs(drawn[reel]) : 0; };
    std::vector<int> shown;
    for (std::size_t reel = 0; reel < kSize; ++reel) {
      const int number = at(reply.bingoStag, reel), onCard = at(reply.lrData->bingoStag, reel);
      const int drawn = onCard == kWild || onCard == kGoldWild ? onCard : number;
      shown.push_back(drawn == kWild || drawn == kGoldWild ? -drawn : drawn);
    }
    return shown;
  }
  Task<> Skip() {
    step_ = Step::Turns;
    for (const auto& shade : shades_) shade->SetActive(false);
    co_await BingoStrip::Spin(strip_, LastOf(*skipped_));
    co_await ShowSkipped();
  }
  Task<> ShowSkipped() {
    constexpr float kShowTime = 0.5F;
    const auto card = std::exchange(skipped_, nullptr);
    isSkipping_ = false;
    step_ = Step::Begins;
    drawn_ = LastOf(*card);
    ShowSpins(card->spinTimes);
    const Grid atServer = GridOf(card->lrData);
    for (const Bingo::Line& column : std::span(Bingo::kLines).first(kSize))
      for (const Cell cell : column)
        if (!atServer.empty() && Bingo::At(atServer, cell) == 0 && Bingo::At(Card(), cell) != 0) Mark(cell);
    co_await Celebrate();
    co_await Seconds(kShowTime);
    if (spins_ > 0 && !Bingo::IsFull(Card()))
      co_await ContinueTurn();
    else
      EndCard();
  }

  // Celebrates the lines that have been completed since the last call. All lines through a new cell light up together.
  Task<> Celebrate() {
    constexpr float kLineTime = 1, kShowTime = 1.5F, kClimbTime = 0.5F;
    const auto before = int(std::ranges::count(isWon_, true));
    for (const Cell marked : std::exchange(fresh_, {})) {
      std::set<std::pair<int, int>> lit;
      bool hasColumnOrRow = false;
      for (std::size_t i = 0; i < isWon_.size(); ++i) {
        const Bingo::Line& line = Bingo::kLines[i];
        if (isWon_[i] || std::ranges::count(line, marked) == 0 || Bingo::Missing(Card(), line) > 0) continue;
        isWon_[i] = true;
        hasColumnOrRow |= i < 2 * kSize;
        for (const Cell cell : line) lit.emplace(cell.x, cell.y);
      }
      if (!lit.empty()) Play("razovo_full");
      for (const auto& [x, y] : lit) cells_[x][y]->ShowLineAnim();
      if (hasColumnOrRow) co_await Seconds(kLineTime);
    }
    const int now = Bingo::Won(Card());
    if (now == before) co_return;
    Play("razovo_bingo");
    words->SetText(Bingo::IsFull(Card()) ? "FULL CARD!" : Words::Count(now - before, "LINE"));
    lineTip->SetActive(true);
    lineTip->scale = {0, 0, 1};
    ScaleTo(*lineTip, 1, 0.3F)->SetEase(Ease::OutBack);
    co_await Seconds(kShowTime);
    FadeOut(*lineTip);
    topInfo->Get<BingoLadder>()->Climb(before, now);
    co_await Seconds(kClimbTime * float(now - before));
    if (Bingo::IsFull(Card())) ShowFullCard();
  }
  // Highlights the top prize, which the player gets for a full card.
  void ShowFullCard() {
    constexpr float kShowTime = 1;
    fullshuaxin->SetActive(true);
    PunchScale(*coinTxt->node, {0.2F, 0.2F, 0}, kShowTime);
  }

  // --- Wilds ---

  // Lets the player choose a cell for a wild. If several reels show a wild, their columns open one after the other.
  Task<> OfferCells(int reel) {
    constexpr double kPause = 0.2;
    const bool isGold = drawn_[std::size_t(reel)] == kGoldWild;
    step_ = Step::Places;
    if (isGold) Play("razovo_wait");
    for (int x = 0; x < kSize; ++x) {
      const bool isOpen =
          isGold || (x < int(drawn_.size()) && drawn_[std::size_t(x)] == kWild && Bingo::HasRoom(Card(), x));
      const bool wasOpen = lights_[x]->ActiveSelf();  // true for the other columns after one of several wilds
      lights_[x]->SetActive(isOpen && !isGold);
      for (const auto& cell : cells_[std::size_t(x)]) cell->SetSelectable(isOpen);
      if (!isOpen || isGold || wasOpen) continue;
      Play("razovo_wait");
      co_await Seconds(kPause);
    }
    const Ref<RazovoModel> model = GetModel<RazovoModel>();
    if (isGold) {
      constexpr double kPauseAfterTheOther = 0.25;
      const auto guide = [this, model] {
        if (step_ == Step::Places)
          Guide(ClientStatusType::RAZOVOGOLDWILD, model->ShowSpecialGuide, LayerID::UIRazovoWildGuide,
                UIRazovoWildGuideData{.isSpecial = true});
      };
      if (LayerManager::FindPanel("UIRazovoWildGuide"))
        After(kPauseAfterTheOther, guide);
      else
        guide();
      co_return;
    }
    Guide(ClientStatusType::RAZOVOWILD, model->ShowNormalGuide, LayerID::UIRazovoWildGuide, UIRazovoWildGuideData{});
  }
  void EndOffer() {
    for (int x = 0; x < kSize; ++x) EndOffer(x);
  }
  void EndOffer(int x) {
    lights_[x]->SetActive(false);
    for (const auto& cell : cells_[std::size_t(x)]) cell->SetSelectable(false);
  }

  void PlaceWild(NumItem& cell) {
    if (step_ != Step::Places || picked_.cell) return;
    const int next = Bingo::NextWild(Card(), drawn_);
    if (next < 0) return;
    const bool isGold = drawn_[std::size_t(next)] == kGoldWild;
    picked_ = {&cell, isGold ? next : cell.x};
    Play("razovo_wild_click");
    constexpr int kNormal = 2, kSpecial = 3;
    SendRequest(
        [&] { Server()->SelectRazovoItem(Index(), cell.x, cell.y, isGold ? kSpecial : kNormal, picked_.reel); });
  }
  void OnPlaced() {
    const auto [cell, reel] = std::exchange(picked_, {});
    if (!cell) return;                               // the reply to a wild that was used up without a free cell
    if (std::size_t(reel) >= drawn_.size()) return;  // another spin has come meanwhile, with fewer reels
    EndRequest();
    step_ = Step::Begins;
    drawn_[std::size_t(reel)] == kGoldWild ? EndOffer() : EndOffer(cell->x);
    drawn_[std::size_t(reel)] *= -1;
    Mark({cell->x, cell->y});
    BingoStrip::Show(*strip_, drawn_);
    RunRoutine(CelebrateAndContinue());
  }
  Task<> CelebrateAndContinue() {
    co_await Celebrate();
    co_await ContinueTurn();
  }

  // --- The next step: a wild to place, another spin, or the end ---

  Task<> ContinueTurn() {
    constexpr float kShowTime = 0.25F, kPause = 0.5F;
    const int wild = Bingo::NextWild(Card(), drawn_);
    for (int x = 0; x < kSize && x < int(drawn_.size()); ++x)
      shades_[x]->SetActive(wild < 0 || (drawn_[std::size_t(x)] != kWild && drawn_[std::size_t(x)] != kGoldWild));
    if (wild >= 0) {
      co_await OfferCells(wild);
      co_return;
    }
    // The wilds that are left have no free cell in their column. Uses them up without asking the player.
    for (int x = 0; x < kSize && x < int(drawn_.size()); ++x)
      if (drawn_[std::size_t(x)] == kWild) {
        constexpr int kNormal = 2;
        Server()->SelectRazovoItem(Index(), x, 0, kNormal, x);
        drawn_[std::size_t(x)] *= -1;
      }
    if (!drawn_.empty()) co_await Seconds(kShowTime);
    if (spins_ > 0 && !Bingo::IsFull(Card())) {
      step_ = Step::Idle;
      ShowSpin();
      if (!isAuto_) co_return;
      co_await Seconds(kPause);
      if (isAuto_) Spin();
      co_return;
    }
    if (!IsPaidOut()) co_await ShowLast();
    EndCard();
  }
  // True if the card pays its prize now, without an offer of more spins.
  bool IsPaidOut() { return GetModel<RazovoModel>()->RushRecv->purchase > 0 || Bingo::IsFull(Card()); }
  void EndCard() {
    step_ = Step::Over;
    SetAuto(false);
    if (!IsPaidOut()) {
      LayerManager::OpenPanel(LayerID::UIRazovoPop, UIRazovoPopData{.coin = pool_, .lines = Bingo::Won(Card())});
      return;
    }
    LayerManager::OpenPanel(LayerID::UIRazovoEndPop,
                            UIRazovoEndPopData{.coinPool = pool_, .callBack = [self = Ref(this)] {
                                                 if (self) self->LeaveCard();
                                               }});
  }

  // Highlights cells that would each complete a line, at most one in each column.
  Task<> ShowLast() {
    constexpr float kShowTime = 2;
    std::array<bool, kSize> isShown{};
    for (const Bingo::Line& line : Bingo::kLines) {
      if (Bingo::Missing(Card(), line) != 1) continue;
      const Cell last = *std::ranges::find_if(line, [this](Cell cell) { return Bingo::At(Card(), cell) != 0; });
      if (!std::exchange(isShown[std::size_t(last.x)], true)) cells_[last.x][last.y]->ShowLast();
    }
    if (std::ranges::count(isShown, true) > 0) co_await Seconds(kShowTime);
  }
};
template const PanelClass& PanelOf<UIRazovo>();
