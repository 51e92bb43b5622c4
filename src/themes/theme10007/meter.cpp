#include "themes/theme10007/meter.h"

#include "api/user.h"
#include "api/util.h"
#include "engine/frame.h"
#include "slot/machine/coin_symbols.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/net/slot_game_net.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "themes/theme10007/contest.h"
#include "themes/theme10007/ui_theme.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10007 {

namespace {

const Transition kWay = {
    .effect = "theme10007_SocialChange", .sound = "th10007_bonus_transition", .covers = 1.5F, .leaves = 1.6F};

std::int64_t Himself() { return GameApp::Interface().GetModel<IUserModel>()->UserID(); }

const Slot2::TCbUser* OwnIn(const Slot2::TCbResult& result) {
  const auto own = std::ranges::find(result.users, Himself(), [](const auto& user) { return *user->userID; });
  return own == result.users.end() ? nullptr : own->get();
}

}  // namespace

void Meter::OnInit() {
  AbstractMonoController::OnInit();
  game_.ensure();
  button->Click([this] {
    if (!tip->ActiveSelf()) StartRoutine(ShowTip());
  });
  Take(GetModel<ISlotGameModel>()->CBGame, true);
}

void Meter::OnListenEvent() {
  Listen<RspNotifyEnterGameEvent>(
      [this](const RspNotifyEnterGameEvent&) { Take(GetModel<ISlotGameModel>()->CBGame, true); });
  Listen<NotifyCbSyncEvent>([this](const NotifyCbSyncEvent& event) {
    const auto& user = event.msg->master;
    if (!user || *user->userID == Himself()) return;  // his own fly into it first
    game_->curCredits = event.msg->totalCredit;
    Show(game_->curCredits);
    StartRoutine(Thank(user));
  });
  Listen<NotifyCbSyncTrigger>([this](const NotifyCbSyncTrigger& event) { Hear(*event.msg); });
  Listen<CollectSocialWinEvent>([this](const CollectSocialWinEvent& event) {
    game_->curCredits = event.curProcess, game_->credits = 0;
    Show(event.curProcess);
    if (const auto paid = std::exchange(paid_, nullptr)) paid->Set(true);
  });
}

void Meter::OnDestroy() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  slot->WaitingSocial = slot->InSocial = false;
}

// ---- The meter ----

// Who left before a contest had been paid is paid when he comes back.
void Meter::Take(const msg::Sub<Slot2::TCbGame>& told, bool isReEnter) {
  if (!told) return;
  game_ = msg::Parse<Slot2::TCbType1Game>(*told->msgBytes);
  const auto& result = game_.ensure().cbResult;
  if (isReEnter && result && OwnIn(*result)) result_ = result, isSeen_ = true;
  if (isReEnter) Show(game_->curCredits);
}

void Meter::Show(int progress) {
  const int needed = std::max<int>(game_->needCredits, 1);
  fill->SetFill(std::clamp(float(progress) / float(needed), 0.0F, 1.0F));
  words->SetText(std::to_string(std::min(progress, needed)) + " / " + std::to_string(needed));
  credit->SetText(Coins::TransSymbolValue(game_->credits, 3));
}

Task<> Meter::Gather() {
  Take(GetModel<ISlotGameModel>()->CBGame, false);
  SlotGame& board = node->Get<MachineView>()->Board();
  std::vector<std::pair<Vec3, int>> landed;
  board.IterResultSymbol([&](const ResultSymbol& at, bool) {
    if (Fishing::IsCredit(at.SymbolId)) landed.emplace_back(at.SymbolPos, at.SymbolId);
  });
  if (landed.empty()) co_return;
  constexpr float kArrives = 0.4F;
  Play("land_fly");
  for (const auto& [from, symbol] : landed) {
    coinWords->SetText(Coins::TransSymbolValue(WorthOf(symbol, StateBet()), 3));
    FlyCopy(*coin, from, *bar);
  }
  co_await WaitTimeAsync(kCopyFlies);
  Play("collection_hit");
  Show(game_->curCredits);
  PunchScale(*bar, {0.1F, 0.1F, 0}, kArrives, 1);
  co_await WaitTimeAsync(kArrives);
}

Task<> Meter::Thank(msg::Sub<Slot2::TCbUser> user) {
  constexpr float kSeen = 1.5F;
  GetSystem<IUtilSystem>()->CreateUserHead(*contributor, *user->picUrl, *user->picUrl2, *user->frame, false);
  co_await static_cast<UITheme_10007&>(*node->Get<MachineView>()).Seen(*contributor, kSeen);
}

Task<> Meter::ShowTip() {
  constexpr float kSeen = 3;
  co_await static_cast<UITheme_10007&>(*node->Get<MachineView>()).Seen(*tip, kSeen);
}

// ---- The contest ----

void Meter::Hear(const Slot2::Rsp_NotifyCbTrigger& notice) {
  if (!notice.cbResult) return;
  if (!OwnIn(*notice.cbResult)) {  // the others play without him
    game_->curCredits = 0;
    return Show(0);
  }
  result_ = notice.cbResult;
  isSeen_ = false;
  const MachineView& view = *node->Get<MachineView>();
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const bool isIdle = view.State() == E_FEATURE_GAME::FeatureNone && !view.Board().InSpin && !slot->SpinResult;
  if (isIdle && !slot->ReqSpining.Value()) TurnIsOver();
}

void Meter::TurnIsOver() {
  if (!result_ || isPlaying_) return;
  isPlaying_ = true;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  slot->WaitingSocial = slot->InSocial = true;  // no spin begins
  slot->IsAutoSpin(false);
  StartRoutine(PlayOn());
}

Task<> Meter::PlayOn() {
  constexpr float kFull = 1;
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const msg::Sub<Slot2::TCbResult> result = result_;
  while (slot->WaitingPopUI) co_await NextFrame();
  const ContestGame game = ContestGame::Of(*result);
  if (!isSeen_ && game.own >= 0 && !game.spins.empty()) {
    Show(game_->needCredits);
    Play("bonus_tips");
    co_await WaitTimeAsync(kFull);
    SlotSound::Instance().StopAllLoopMusic();
    co_await Cover(kWay);
    co_await PlayContest(game);
  }
  co_await Collect(*OwnIn(*result), result->triggerTime);
  result_ = nullptr;
  isPlaying_ = slot->WaitingSocial = slot->InSocial = false;
  SlotSound::Instance().DealMusic_PlayBaseGameLoopMusic("th10007_basegame_bgm");
}

Task<> Meter::Collect(const Slot2::TCbUser& own, std::int64_t triggerTime) {
  constexpr int kScene = 2;
  const std::int64_t won = own.win;
  co_await ShowDialog({.panel = "UIContestDialog_10007", .kind = FeatureDialog::Collect, .win = won});
  if (!SlotGameNet::Instance) co_return;
  const auto paid = paid_ = std::make_shared<Promised<bool>>(*this);
  SlotGameNet::Instance->ReqPlayerCbFish();
  SlotGameNet::Instance->ReqCbCollectCoin(triggerTime, kScene);
  co_await *paid;
  const Ref<ISlotGameSystem> system = GetSystem<ISlotGameSystem>();
  system->HandleUserCoin(true);
  co_await system->ShowBigWinAsync(std::max<std::int64_t>(*own.mult, 1), won, false, UILevel::PopUI);
}

}  // namespace Theme10007
