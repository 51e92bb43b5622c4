#include "slot/social/common_game.h"

#include "api/account.h"
#include "api/constants.h"
#include "api/lobby.h"
#include "api/machine.h"
#include "api/machines.h"
#include "api/mail.h"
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
#include "slot/config/kept_data.h"
#include "slot/config/local_cfg.h"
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
#include "ui/panels/turns.h"

using DelayManager::WaitTimeAsync;

namespace {

void PlaySound(const std::string& sound) { SlotSound::Instance().PlaySound(sound); }

struct UISocialTriggerData : UIPanelData {
  float seconds = 0;
};

// Comes in over all that was there, and goes by itself.
class UISocialTrigger : public AbstractView {
  Element<Node> sign{*this, "Sign"};

  void OnOpen() override {
    constexpr float kGrows = 0.5F;
    sign->scale = {0.2F, 0.2F, 1};
    ScaleTo(*sign, 1, kGrows)->SetEase(Ease::OutBack);
    Breathe(*sign);
    After(Data<UISocialTriggerData>()->seconds, [this] { CloseSelf(); });
  }
};

}  // namespace

MachineView& CommonGame::View() const { return *node->GetAbove<MachineView>(); }

void CommonGame::Init(Rules rules) {
  rules_ = std::move(rules);
  seats_ = seatNode->Add<UISocialSaveAvatar>();
  flier->SetActive(false);
}

void CommonGame::OnListenEvent() {
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) {
    seats_->InitData();
    StartRoutine(ComeIn());
  });
  Listen<NotifyCbSyncTrigger>([this](const NotifyCbSyncTrigger& event) {
    StartRoutine(Join(event.msg->master != GetModel<IAccountModel>()->UserID()));
  });
  Listen<RspCollectSocialWinEvent>([this](const RspCollectSocialWinEvent& event) {
    for (const auto& win : event.msg->wins)
      if (win->themeID == GetModel<ITableModel>()->GetCurThemeId()) Forget(win->triggerTime);
  });
}

void CommonGame::OnDestroy() {
  if (!Define::C_Common::IsEnterSocial || Application::Quitting()) return;
  rules_.close();
  SocialSystem::Current().ExitSocial();
}

// --- His seat ---

// Where the reels' next turn clears it away.
static UILineAnimType LayerOn(const SlotGame& board) {
  using enum UILineAnimType;
  return board.LineAnim()->Layer(SymbolAfter2).isKept ? SymbolAfter1 : SymbolAfter2;
}

Task<> CommonGame::TakeSeat(bool isReEnter) {
  constexpr float kSeen = 1.7F;
  SlotGame& board = View().Board();
  std::vector<ResultSymbol> symbols;
  board.IterResultSymbol([&](ResultSymbol at, bool) {
    if (at.SymbolId != rules_.symbol) return;
    if (board.cellRows > 0) at.y = at.x % board.cellRows, at.x /= board.cellRows;  // each cell is a reel
    symbols.push_back(at);
  });
  const auto own = SocialSystem::Current().GetLastTrigerAvatar();
  if (!isReEnter && symbols.size() >= rules_.fewest && own) {
    for (const ResultSymbol& at : symbols) {
      board.LineAnim()->CreateAnim(LayerOn(board), at, true);
      if (Node* const landed = board.LineAnim()->GetAnim(at.x, at.y, UILineAnimType::Symbol)) landed->SetActive(false);
    }
    co_await WaitTimeAsync(kSeen);
    co_await FlyIn(*own, symbols);
    seats_->PlaySelfAvatar();
  }
  if (HasBegun() && !isNeighbours_) co_await Show(false);
}

// They become his picture, which takes the next place.
Task<> CommonGame::FlyIn(const Slot2::TCbUser& own, const std::vector<ResultSymbol>& symbols) {
  constexpr float kGather = 0.3F, kGrows = 0.4F, kSeen = 2.5F, kWay = 0.4F, kSmall = 0.4F;
  constexpr int kDigits = 3;
  const SlotGame& board = View().Board();
  const Vec3 middle = board.node->Position() + Vec3(0, board.node->Size().y / 2, 0);
  flier->SetPosition(middle);
  if (symbols.size() > 1) {
    PlaySound(rules_.gather);
    for (const ResultSymbol& at : symbols)
      if (const Node* const symbol = board.LineAnim()->GetAnim(at.x, at.y, LayerOn(board)))
        FlyCopy(*symbol, symbol->Position(), *flier, {}, kGather);
  }
  co_await WaitTimeAsync(kGather);
  ShowTableUser(own, flierHead.Get());
  flierCredit->SetText(Coins::TransSymbolValue(own.credit, kDigits));
  flier->SetActive(true);
  flier->scale = {kSmall, kSmall, 1};
  ScaleTo(*flier, 1, kGrows)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kSeen);
  PlaySound(rules_.fly);
  MoveTo(*flier, seats_->NextPlace().Position(), kWay);
  ScaleTo(*flier, kSmall, kWay);
  co_await WaitTimeAsync(kWay);
  PlaySound(rules_.hit);
  flier->SetActive(false);
}

// --- The game ---

bool CommonGame::HasBegun() const {
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  return social->IsTrigger && social->CBPlay && !Define::C_Common::IsEnterSocial;
}

// What the player does just now goes on to its end. His own spin shows the game itself, unless it has ended before the
// server says so.
Task<> CommonGame::Join(bool isNeighbours) {
  if (!HasBegun()) co_return seats_->ResetData();
  isNeighbours_ = isNeighbours;
  const Turn mine = co_await MyTurn(Comes::TableGame, *this);
  isNeighbours_ = false;
  if (HasBegun()) co_await Show(false);
}

Task<> CommonGame::Show(bool isReplay) {
  constexpr float kBefore = 1;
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
    co_await WaitTimeAsync(kBefore);
    stage.EnterSocial();
    seats_->ResetData();
  }
  PlaySound(rules_.begins);
  UIKit::OpenPanel<UISocialTrigger>(UILevel::SocialEffectUI,
                                    UISocialTriggerData{.seconds = rules_.covers + rules_.leaves}, {},
                                    Panel("UISocialTrigger"));
  co_await WaitTimeAsync(rules_.covers);
  stage.ChangePopUI(true);
  std::exception_ptr failure;
  try {
    if (co_await rules_.play(result, play, isReplay)) co_await ShowTableRanks(Panel("UISocial_FinalRank"), result);
    PlaySound(rules_.ends);
    co_await ShowTableWin(Panel("UISocialReplay"), result);
    Forget(result->triggerTime);
    if (rules_.behind) co_await Cover(*rules_.behind);
  } catch (...) {
    failure = std::current_exception();  // the machine must not stand still for ever
  }
  rules_.close();
  stage.ExitSocial();
  if (failure) std::rethrow_exception(failure);
}

// ---- Those that he has missed ----

// That are over and have not been paid, the newest first.
std::vector<msg::Sub<Slot2::TCbResult>> CommonGame::Missed() const {
  std::vector<msg::Sub<Slot2::TCbResult>> missed = GetModel<ISocialModel>()->CBResultList;
  std::erase_if(missed, [this](const auto& result) {
    return !GetSystem<ILobbySystem>()->CheckIsSocialFinish(result->triggerTime);
  });
  return missed;
}

void CommonGame::Forget(std::int64_t triggerTime) {
  std::erase_if(GetModel<ISocialModel>()->CBResultList,
                [&](const auto& result) { return result->triggerTime == triggerTime; });
}

// They wait for him, and those that are still going on come to him as soon as they are over.
Task<> CommonGame::ComeIn() {
  if (!Missed().empty())
    co_await PayMissed();
  else if (GetSystem<ISlotGameSystem>()->CheckIsSpinFinish())
    TellNews();
  for (;;) {
    co_await Until([this] { return !Missed().empty(); });
    const Turn mine = co_await MyTurn(Comes::TableGame, *this);
    co_await PayMissed();
  }
}

Task<> CommonGame::PayMissed() {
  SocialSystem& stage = SocialSystem::Current();
  const std::string music = AudioKit::MusicName();
  UIKit::ClosePanel("UISocialTip");  // that one promises what he gets now
  for (auto missed = Missed(); !missed.empty(); missed = Missed()) {
    SlotGameNet::Instance->ParseSocialResult(missed.front(), stage.GetSocialCfg()->socialID, true);
    stage.EnterSocial();
    PlaySound(rules_.ends);
    if (co_await ShowMissedWins(Panel("UISocialReplay"), missed)) {
      co_await Show(true);
      missed.resize(1);
    } else {
      stage.ExitSocial();
    }
    for (const auto& result : missed) Forget(result->triggerTime);
  }
  // A bonus that he has come back to goes on.
  if (GetModel<ISlotGameModel>()->HasBonusGame && !music.empty() && AudioKit::MusicName().empty())
    SlotSound::Instance().DealMusic_PlayNormalLoopMusic(music);
}

// That one is still going on, or what the machine has to offer.
void CommonGame::TellNews() {
  constexpr const char *kKnown = "SocialProgressTip", *kToldAt = "LastSocialEnterTip";
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const bool isDue = KeptData<int>(kKnown) == 0 ||
                     GetSystem<IPlatSystem>()->CheckIsDiffDay(now, KeptData<std::int64_t>(kToldAt), true);
  const SocialSystem& stage = SocialSystem::Current();
  if (!stage.HasSocialPlaying() || !isDue) return ShowDailyTip(View(), *enterTip);
  UISocialTipData tip;
  const auto& waiting = GetModel<ISocialModel>()->CBResultList;
  if (!waiting.empty() && stage.GetSocailTotalWin(*waiting.front()) > 0)
    tip.text = "Your table game is still running. You get your win here as soon as it ends.";
  tip.closeBack = [=](bool isKnown) {
    KeepData(kKnown, int(isKnown));
    KeepData(kToldAt, now);
  };
  OpenSocialTip(std::move(tip));
}

Task<> CommonGameSpins::AfterWin(Moment now) { return View().node->Get<CommonGame>()->TakeSeat(now.isReEnter); }
