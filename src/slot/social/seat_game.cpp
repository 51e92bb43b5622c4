#include "slot/social/seat_game.h"

#include "api/account.h"
#include "api/constants.h"
#include "api/lobby.h"
#include "api/machine.h"
#include "api/machine_events.h"
#include "api/plat_system.h"
#include "api/server_clock.h"
#include "api/table.h"
#include "api/tips.h"
#include "api/util.h"
#include "engine/application.h"
#include "engine/time.h"
#include "framework/audio_kit.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/config/local_cfg.h"
#include "slot/config/machine_data.h"
#include "slot/events/bars.h"
#include "slot/events/table.h"
#include "slot/machine/daily_tip.h"
#include "slot/machine/flights.h"
#include "slot/net/slot_game_net.h"
#include "slot/social/social_system.h"
#include "slot/social/table_panels.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "slot/views/pop_motion.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/pop_up_queue.h"

using DelayManager::WaitTimeAsync;

namespace {

void PlaySound(const std::string& sound) { SlotSound::Instance().PlaySound(sound); }

struct UISocialTriggerData : UIPanelData {
  float seconds = 0;
};

// Announces that a game begins. Covers the screen, and closes by itself.
class UISocialTrigger : public AbstractView {
  Element<Node> sign{*this, "Sign"};

  void OnOpen() override {
    constexpr float kGrowTime = 0.5F;
    sign->scale = {0.2F, 0.2F, 1};
    ScaleTo(*sign, 1, kGrowTime)->SetEase(Ease::OutBack);
    Breathe(*sign);
    After(Data<UISocialTriggerData>()->seconds, [this] { CloseSelf(); });
  }
};

}  // namespace

MachineView& SeatGame::View() const { return *node->GetAbove<MachineView>(); }

void SeatGame::Init(Rules rules) {
  rules_ = std::move(rules);
  seats_ = seatNode->Add<UISocialSaveAvatar>();
  flier->SetActive(false);
}

void SeatGame::OnListenEvent() {
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) {
    seats_->InitData();
    if (GetModel<ISocialModel>()->CBPlay_Replay)
      StartRoutine(ShowMissed());
    else if (GetSystem<ISlotGameSystem>()->CheckIsSpinFinish())
      TellNews();
  });
  Listen<NotifyCbSyncTrigger>([this](const NotifyCbSyncTrigger& event) {
    StartRoutine(Join(event.msg->master != GetModel<IAccountModel>()->UserID()));
  });
}

void SeatGame::OnDestroy() {
  if (!Define::C_Common::IsEnterSocial || Application::Quitting()) return;
  rules_.close();
  SocialSystem::Current().ExitSocial();
}

// --- The player's place ---

// Returns a layer that the next spin clears.
static UILineAnimType LayerOn(const SlotGame& board) {
  using enum UILineAnimType;
  return board.LineAnim()->Layer(SymbolAfter2).isKept ? SymbolAfter1 : SymbolAfter2;
}

Task<> SeatGame::TakeSeat(bool isReEnter) {
  constexpr float kLandTime = 0.5F;
  SlotGame& board = View().Board();
  std::vector<ResultSymbol> symbols;
  board.IterResultSymbol([&](ResultSymbol at, bool) {
    if (at.SymbolId != rules_.symbol) return;
    // On this board, each cell is a reel. Converts the reel's number into column and row.
    if (board.cellRows > 0) at.y = at.x % board.cellRows, at.x /= board.cellRows;
    symbols.push_back(at);
  });
  if (!isReEnter && !symbols.empty()) co_await WaitTimeAsync(kLandTime);
  const auto own = SocialSystem::Current().GetLastTrigerAvatar();
  if (!isReEnter && symbols.size() >= rules_.fewest && own) {
    for (const ResultSymbol& at : symbols) {
      board.LineAnim()->CreateAnim(LayerOn(board), at, true);
      if (Node* const landed = board.LineAnim()->GetAnim(at.x, at.y, UILineAnimType::Symbol)) landed->SetActive(false);
    }
    co_await WaitTimeAsync(rules_.dances);
    co_await FlyIn(*own, symbols);
    seats_->PlaySelfAvatar();
  }
  if (HasBegun() && !isStartedByOther_) co_await Show(false);
}

// Shows the player's picture in the middle of the reels. Then the picture flies to the seat that the player has won.
Task<> SeatGame::FlyIn(const Slot2::TCbUser& own, const std::vector<ResultSymbol>& symbols) {
  constexpr float kGatherTime = 0.3F, kGrowTime = 0.4F, kShowTime = 2.5F, kTravelTime = 0.4F, kSmallScale = 0.4F;
  constexpr int kDigits = 3;
  const SlotGame& board = View().Board();
  const Vec3 middle = board.node->Position() + Vec3(0, board.node->Size().y / 2, 0);
  flier->SetPosition(middle);
  if (symbols.size() > 1) {
    PlaySound(rules_.gather);
    for (const ResultSymbol& at : symbols)
      if (const Node* const symbol = board.LineAnim()->GetAnim(at.x, at.y, LayerOn(board)))
        FlyCopy(*symbol, symbol->Position(), *flier, {}, kGatherTime);
  }
  co_await WaitTimeAsync(kGatherTime);
  ShowTableUser(own, flierHead.Get());
  flierCredit->SetText(Coins::TransSymbolValue(own.credit, kDigits));
  flier->SetActive(true);
  flier->scale = {kSmallScale, kSmallScale, 1};
  ScaleTo(*flier, 1, kGrowTime)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kShowTime);
  PlaySound(rules_.fly);
  MoveTo(*flier, seats_->NextPlace().Position(), kTravelTime);
  ScaleTo(*flier, kSmallScale, kTravelTime);
  co_await WaitTimeAsync(kTravelTime);
  PlaySound(rules_.hit);
  flier->SetActive(false);
}

// --- The game ---

bool SeatGame::HasBegun() const {
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  return social->IsTrigger && social->CBPlay && !Define::C_Common::IsEnterSocial;
}

// Called when the server starts the game. Shows the game after the player's turn, unless TakeSeat has already shown it.
Task<> SeatGame::Join(bool isStartedByOther) {
  if (!HasBegun()) co_return seats_->ResetData();
  isStartedByOther_ = isStartedByOther;
  const QueuedPopUp mine = co_await WaitInPopUpQueue(PopUpPriority::TableGame, *this);
  isStartedByOther_ = false;
  if (HasBegun()) co_await Show(false);
}

Task<> SeatGame::Show(bool isReplay) {
  constexpr float kPause = 1;
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  social->IsTrigger = false;
  const auto result = isReplay ? social->CBResult_Replay : social->CBResult;
  const msg::Any play = isReplay ? social->CBPlay_Replay : social->CBPlay;
  SocialSystem& stage = SocialSystem::Current();
  if (!result || !play) {
    if (isReplay) stage.ExitSocial();
    co_return;
  }
  if (!isReplay) {
    co_await WaitTimeAsync(kPause);
    stage.EnterSocial();
    seats_->ResetData();
  }
  PlaySound(rules_.begins);
  UIKit::OpenPanel<UISocialTrigger>(UILevel::SocialEffectUI, UISocialTriggerData{.seconds = rules_.displayTime}, {},
                                    Panel("UISocialTrigger"));
  co_await WaitTimeAsync(rules_.opens);
  co_await LeadIn();
  stage.ChangePopUI(true);
  std::exception_ptr failure;
  try {
    if (co_await rules_.play(result, play, isReplay)) co_await ShowTableRanks(Panel("UISocial_FinalRank"), result);
    PlaySound(rules_.ends);
    co_await ShowTableWin(Panel("UISocialReplay"), result);
    co_await LeadOut();
  } catch (...) {
    // The error is thrown again below, after the game is closed. So the machine can continue.
    failure = std::current_exception();
  }
  rules_.close();
  stage.ExitSocial();
  if (failure) std::rethrow_exception(failure);
}

Task<> SeatGame::LeadIn() {
  if (rules_.curtain) co_await Cover(*rules_.curtain);
}
Task<> SeatGame::LeadOut() {
  if (rules_.curtain) co_await Cover(*rules_.curtain);
}

// --- On entering ---

Task<> SeatGame::ShowMissed() {
  SocialSystem& stage = SocialSystem::Current();
  const std::string music = AudioKit::MusicName();
  stage.EnterSocial();
  PlaySound(rules_.ends);
  if (co_await ShowMissedWin(Panel("UISocialReplay"), GetModel<ISocialModel>()->CBResult_Replay))
    co_await Show(true);
  else
    stage.ExitSocial();
  // Continues the music of a bonus after re-entry.
  if (GetModel<ISlotGameModel>()->HasBonusGame && !music.empty() && AudioKit::MusicName().empty())
    SlotSound::Instance().DealMusic_PlayNormalLoopMusic(music);
}

// Tells the player on entering that a game is running, or else shows the daily tip.
void SeatGame::TellNews() {
  constexpr const char *kKnown = "SocialProgressTip", *kToldAt = "LastSocialEnterTip";
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const bool isDue = LoadMachineData<int>(kKnown) == 0 ||
                     GetSystem<IPlatSystem>()->CheckIsDiffDay(now, LoadMachineData<std::int64_t>(kToldAt), true);
  if (!SocialSystem::Current().HasSocialPlaying() || !isDue) {
    if (ShowDailyTip(View(), *enterTip, rules_.tip) && !rules_.tipSound.empty()) PlaySound(rules_.tipSound);
    return;
  }
  OpenSocialTip(UISocialTipData{.closeBack = [=](bool isKnown) {
    SaveMachineData(kKnown, int(isKnown));
    SaveMachineData(kToldAt, now);
  }});
}

Task<> SeatGameSpins::AfterWin(StepContext now) { return View().node->Get<SeatGame>()->TakeSeat(now.isReEnter); }
