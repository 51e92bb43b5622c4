#include "slot/machine/table_meter.h"

#include "api/account.h"
#include "api/bets.h"
#include "api/connection.h"
#include "api/constants.h"
#include "api/machine_events.h"
#include "api/mail.h"
#include "api/panels/game.h"
#include "api/server_clock.h"
#include "api/user.h"
#include "api/util.h"
#include "app/login/reconnect_series.h"
#include "engine/application.h"
#include "engine/input.h"
#include "engine/resources.h"
#include "framework/audio_kit.h"
#include "protocol/PlatData/clubs.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/events/auto_play.h"
#include "slot/events/board.h"
#include "slot/events/table.h"
#include "slot/events/turn.h"
#include "slot/machine/coin_payment.h"
#include "slot/machine/feature_dialog.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_dialog.h"
#include "slot/machine/machine_view.h"
#include "slot/machine/spin_steps.h"
#include "slot/net/slot_game_net.h"
#include "slot/social/social_system.h"
#include "slot/sound/slot_sound.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/panel_transitions.h"

using DelayManager::WaitTimeAsync;

namespace {

constexpr int kScene = 2;  // value of `sceneType` in the request for payment: the player is at the table

struct UITableWaitingData : UIPanelData {
  int seconds = 0;
  DialogPace leaves;
};

// The countdown until all players begin together.
class UITableWaiting : public MachineDialog {
  Element<Text> textSeconds{*this, "TextSeconds"};

  void OnOpen() override { StartRoutine(Count()); }
  Task<> Count() {
    for (int left = Data<UITableWaitingData>()->seconds; left > 0; --left) {
      textSeconds->SetText(std::to_string(left));
      PunchScale(*textSeconds->node, {0.3F, 0.3F, 0}, 0.4F, 1);
      co_await WaitTimeAsync(1);
    }
    Leave(Data<UITableWaitingData>()->leaves);
  }
};

struct UITablePlayersData : UIPanelData {
  std::vector<TablePlayer> players;
};

class UITablePlayers : public MachineDialog {
  static constexpr int kRows = 6;
  Elements<Node> rows{*this, "Row{}", kRows};
  Element<Button> ok{*this, "OkBtn"};

  // Shows all wins in the same unit, such as M for millions, so that they can be compared.
  void OnOpen() override {
    constexpr int kDigits = 6;
    const auto players = Data<UITablePlayersData>()->players;
    for (const TablePlayer& player : players) largest_ = std::max(largest_, *player.user->win);
    indent_ = Coins::GetIndent(largest_, kDigits);
    for (int i = 0; i < kRows; ++i) {
      rows[i]->SetActive(std::size_t(i) < players.size());
      if (std::size_t(i) < players.size()) Fill(*rows[i], players[std::size_t(i)]);
    }
    ok->Click([this] {
      PopOut(0, [this] {
        GoOn();
        CloseSelf();
      });
    });
  }
  void Fill(Node& row, const TablePlayer& player) {
    const Slot2::TCbUser& user = *player.user;
    const bool isOwn = user.userID == GetModel<IAccountModel>()->UserID();
    const auto write = [&](const char* name, const std::string& text) {
      row.FindDeep(name)->Get<Text>()->SetText(text);
    };
    row.Get<Image>()->sprite = Resources::Load<Sprite>("meter_" + player.tone);
    GetSystem<IUtilSystem>()->CreateUserHead(*row.FindDeep("Head"), user.picUrl, user.picUrl2, user.frame, isOwn);
    write("Name", isOwn ? "YOU" : *user.nickName);
    write("Detail", player.detail);
    write("Win", Coins::GetNumberIndent(user.win, indent_));
  }

  std::int64_t largest_ = 0;
  int indent_ = 0;
};

}  // namespace

std::string TimesOf(std::int64_t credit, std::int64_t times) {
  constexpr int kDigits = 3;
  return Coins::TransSymbolValue(credit, kDigits) + " X " + std::to_string(times);
}

Task<> ShowTablePlayers(std::string panel, std::vector<TablePlayer> players) {
  std::ranges::stable_sort(players, std::greater(),
                           [](const TablePlayer& player) { return std::pair(player.rank, *player.user->win); });
  return RunDialog<UITablePlayers>(UITablePlayersData{.players = std::move(players)}, std::move(panel));
}

// ---- The meter ----

void TableMeter::OnListenEvent() {
  neighbour->SetActive(false);
  Application::OnPause(*this, [this](bool paused) { SetAway(paused); });
  ReconnectSeries::Watch(*this, [this] { SetAway(true); }, [] {});
  Listen<LoginResultEvent>([this](const LoginResultEvent& event) {
    if (event.ret) SetAway(false);
  });
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) {
    ReadAnswer();
    if (repeatRequest_) repeatRequest_();
  });
  Listen<NotifyRefreshCBDataEvent>([this](const NotifyRefreshCBDataEvent&) { ReadAnswer(); });
  Listen<RspNotifyCommonSpinEvent>([this](const RspNotifyCommonSpinEvent&) {
    if (const auto meter = StateInReply()) TakeMissed(meter->cbResult);
  });
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) { hasEntered_ = true; });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { ShowTip(false); });
  Listen<NotifyCbSyncEvent>([this](const NotifyCbSyncEvent& event) {
    const auto& who = event.msg->master;
    if (!who) return;
    // Collect already shows this player's own symbols.
    if (who->userID == GetModel<IAccountModel>()->UserID()) return void(own_ = who);
    filled_ = event.msg->totalCredit;
    Show(true);
    ShowHead(*who);
  });
  Listen<NotifyCbSyncTrigger>([this](const NotifyCbSyncTrigger& event) {
    const Result& game = event.msg->cbResult;
    isOthers_ = event.msg->master != GetModel<IAccountModel>()->UserID();
    Take(game, false);
    if (!game || PlaceOf(*game) >= 0) return;
    filled_ = 0;
    Show(true);
    othersPlay_ = true;
    ShowTip(true);
  });
  Listen<NotifyCbEndEvent>([this](const NotifyCbEndEvent& event) {
    othersPlay_ = event.end != 1 && !isPlaying_;
    if (othersPlay_) ShowTip(true);
    if (event.end != 1) return;
    filled_ = 0, credits_ = 0;
    Show(false);
  });
  Listen<PlayerPickEvent>([this](const PlayerPickEvent& event) {
    if (!event.pickResult || !event.pickResult->cbResult) return;
    answers_.push_back(event.pickResult->cbResult);
  });
  Listen<CollectSocialWinEvent>([this](const CollectSocialWinEvent& event) {
    paid_ = event.totalWin;
    if (isTold_) GetModel<IUserModel>()->RevealCoins(event.totalWin);
    filled_ = event.curProcess;
    Show(false);
  });
  Listen<NotifyThemeErrorEvent>([this](const NotifyThemeErrorEvent& event) {
    // ReEnter isn't a refusal: the player enters the table again, and the request is repeated.
    isRefused_ = isRefused_ || event.errCode != int(E_ERROR_CODE::ReEnter);
  });
  Listen<RspCollectSocialWinEvent>([this](const RspCollectSocialWinEvent& event) {
    const auto isIt = [this](const auto& win) { return game_ && win->triggerTime == game_->triggerTime; };
    if (std::ranges::any_of(event.msg->wins, isIt)) game_ = nullptr;
  });
}

// Called when the player leaves or returns. The other players don't wait.
void TableMeter::SetAway(bool isAway) {
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  if (isAway) return void(awaySince_ = awaySince_ > 0 ? awaySince_ : now);
  const std::int64_t since = std::exchange(awaySince_, 0);
  if (since == 0 || !isPlaying_ || setup_.longestAbsence == 0 || now - since < setup_.longestAbsence) return;
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UINetTip);
}

void TableMeter::OnListenButton() {
  if (const Node* const button = node->FindDeep("TableButton"))
    button->Get<Button>()->Click([this] { ShowTip(!node->FindDeep("TableTip")->ActiveSelf()); });
}

// Shows a tip about the meter for 3 seconds, or hides the tip.
void TableMeter::ShowTip(bool isShown) {
  constexpr float kShowTime = 3;
  Node* const tip = node->FindDeep("TableTip");
  if (!tip) return;
  isShown ? ShowFor(*tip, kShowTime) : FadeOut(*tip);
  tip->FindDeep("TipWords")->SetActive(!othersPlay_);
  tip->FindDeep("OthersPlay")->SetActive(othersPlay_);
}

msg::Sub<Slot2::TCbType1Game> TableMeter::StateInReply() const {
  const auto& told = GetModel<ISlotGameModel>()->CBGame;
  return told ? msg::Parse<Slot2::TCbType1Game>(std::string_view(*told->msgBytes)) : nullptr;
}

void TableMeter::ReadAnswer() {
  const auto meter = StateInReply();
  if (!meter) return;
  needed_ = meter->needCredits, filled_ = meter->curCredits, credits_ = meter->credits;
  Show(false);
  TakeMissed(meter->cbResult);
}

void TableMeter::Show(bool isSeen) {
  constexpr float kFillTime = 0.5F;
  const float part = needed_ > 0 ? std::clamp(float(filled_) / float(needed_), 0.0F, 1.0F) : 0;
  Tweens::Kill(fill->node);
  if (isSeen)
    TweenTo([this] { return fill->fillAmount; }, [this](float now) { fill->SetFill(now); }, part, kFillTime)
        ->SetTarget(*fill->node);
  else
    fill->SetFill(part);
  textCount->SetText(std::to_string(std::min(filled_, needed_)) + " OF " + std::to_string(needed_));
  ShowOwnCredits();
}

void TableMeter::ShowOwnCredits() {
  constexpr int kDigits = 3;
  textOwn->SetText(Coins::TransSymbolValue(credits_, kDigits));
  if (Node* const none = node->FindDeep("OwnNone")) {
    none->SetActive(credits_ == 0);
    node->FindDeep("Own")->SetActive(credits_ > 0);
  }
}

void TableMeter::ShowHead(const Slot2::TCbUser& who) {
  constexpr float kGrowTime = 0.5F, kShowTime = 1;
  GetSystem<IUtilSystem>()->CreateUserHead(*neighbourHead, who.picUrl, who.picUrl2, who.frame,
                                           who.userID == GetModel<IAccountModel>()->UserID());
  Tweens::Kill(neighbour.Get());
  neighbour->SetActive(true);
  neighbour->scale = {0, 0, 1};
  Sequence(*neighbour)
      ->Append(ScaleTo(*neighbour, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->AppendInterval(kShowTime)
      ->Append(ScaleTo(*neighbour, 0, kGrowTime)->SetEase(Ease::InBack))
      ->AppendCallback([this] { neighbour->SetActive(false); });
}

Task<> TableMeter::Collect(SlotGame& board, std::function<bool(int symbol)> counts) {
  std::vector<Ref<Node>> landed;
  const Grid reels = board.gameResult.FinalValues;
  for (int x = 0; x < int(reels.size()); ++x)
    for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y)
      if (Node* const cell = counts(reels[std::size_t(x)][std::size_t(y)]) ? board.GetCell(x, y) : nullptr)
        landed.emplace_back(cell);
  if (landed.empty()) co_return;
  Task<> rising = Rise(std::move(landed));
  if (game_) co_return co_await rising;  // the full meter is shown before the game begins
  std::move(rising).Detach();
  co_await WaitTimeAsync(setup_.continueDelay);
}

Task<> TableMeter::Rise(std::vector<Ref<Node>> landed) {
  constexpr float kSwellTime = 0.4F;
  const auto play = [this](const std::string& sound) {
    SlotSound::Instance().PlaySound("th" + setup_.machine + "_" + sound);
  };
  for (const Ref<Node>& cell : landed) PunchScale(*cell, {0.15F, 0.15F, 0}, setup_.pauseTime, 1);
  co_await WaitTimeAsync(setup_.pauseTime);
  play(setup_.flightSound);
  for (const Ref<Node>& cell : landed) {
    Node* const part = !cell || setup_.flyingPart.empty() ? cell.Get() : cell->FindDeep(setup_.flyingPart);
    if (!part) continue;
    FlyCopy(*part, part->Position(), *fill->node, {}, setup_.flightTime);
    // The meter has the amount now. The symbol shows it again when it is reused.
    if (Node* const amount = cell->FindDeep("Amount")) amount->SetActive(false);
  }
  co_await WaitTimeAsync(setup_.flightTime);
  play(setup_.arrivalSound);
  LightUp(*fill->node);
  if (const auto meter = StateInReply()) credits_ = meter->credits;
  ShowOwnCredits();
  PunchScale(*textOwn->node, {0.25F, 0.25F, 0}, kSwellTime, 1);
  co_await WaitTimeAsync(setup_.rises - setup_.pauseTime - setup_.flightTime);
  if (const auto meter = StateInReply()) {
    needed_ = meter->needCredits;
    // Other players may have filled the meter further since this reply, so the higher value counts.
    filled_ = std::max<int>(filled_, meter->curCredits);
  }
  Show(true);
  if (setup_.showsOwnHead && own_) ShowHead(*own_);
}

// Ends a running game, which would block the spins of the next machine.
void TableMeter::OnDestroy() {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  if (isPlaying_) slot->WaitingSocial = slot->InSocial = false;
  if (isPlaying_ && Define::C_Common::IsEnterSocial && !Application::Quitting()) SocialSystem::Current().ExitSocial();
}

// ---- The game ----

int TableMeter::PlaceOf(const Slot2::TCbResult& game) const {
  const std::int64_t userID = GetModel<IAccountModel>()->UserID();
  const auto own = std::ranges::find(game.users, userID, [](const auto& user) { return *user->userID; });
  return own == game.users.end() ? -1 : int(own - game.users.begin());
}

void TableMeter::Take(const Result& game, bool wasAway) {
  if (!game || isPlaying_ || game->triggerTime == lastGame_ || PlaceOf(*game) < 0) return;
  if (!game_) wasAway_ = wasAway;
  game_ = game;
}

// Stores a game that the player has missed, once it is over.
void TableMeter::TakeMissed(const Result& game) {
  if (game && game->end == 1) Take(game, true);
}

bool TableMeter::IsIdle() const {
  const auto* const view = node->GetAbove<MachineView>();
  return hasEntered_ && view && view->State() == E_FEATURE_GAME::FeatureNone &&
         GetSystem<ISlotGameSystem>()->CanStartSpin();
}

bool TableMeter::MayInterrupt() const {
  return setup_.interrupts && isOthers_ && !wasAway_ && hasEntered_ && GetModel<ISlotGameModel>()->SpinResult &&
         !IsCovered() && IsScreenFree();
}

// Starts a waiting table-wide game as soon as possible, but not while the player presses a button.
void TableMeter::OnFrame() {
  if (!game_ || isPlaying_ || Input::PointerHeld()) return;
  const bool isIdle = IsIdle();
  if (!isIdle && !MayInterrupt()) return;
  isPlaying_ = true;
  // The turn may show another board right after this, which hides the meter.
  node->GetAbove<MachineView>()->StartRoutine(Play(std::exchange(game_, nullptr), !isIdle));
}

// Runs a step. If it fails, only logs the error.
static Task<> Safely(Task<> step) {
  std::string failure;
  try {
    co_await step;
  } catch (const std::exception& error) {
    failure = error.what();
  }
  if (!failure.empty()) LogError("The table's game failed: " + failure);
}

Task<> TableMeter::Play(Result game, bool isAmidSpin) {
  const Ref<ISlotGameModel> slot = GetModel<ISlotGameModel>();
  const std::string music = AudioKit::MusicName();
  if (isAmidSpin) SocialSystem::Current().EnterSocial();
  slot->WaitingSocial = slot->InSocial = true;
  lastGame_ = game->triggerTime;
  answers_.clear();
  won_ = 0;
  const bool isShown = game->end == 0 && !wasAway_;
  co_await Safely(ShowAndPay(game, isShown));
  if (isShown && setup_.ends) co_await Safely(setup_.ends(won_));
  repeatRequest_ = nullptr;
  if (isAmidSpin) {
    SocialSystem::Current().ExitSocial();
    if (!music.empty()) SlotSound::Instance().DealMusic_PlayNormalLoopMusic(music);
  }
  isPlaying_ = slot->WaitingSocial = slot->InSocial = false;
  SendCommand<NotiffyCBPlayingCommond>(false);
}

Task<> TableMeter::ShowAndPay(Result game, bool isShown) {
  if (isShown) {
    SendCommand<NotiffyCBPlayingCommond>(true);
    if (setup_.interrupts && GetModel<ISlotGameModel>()->IsAutoSpin())
      GetArchitecture().SendEvent(AutoSpinTrigCompleteEvent{});
    filled_ = needed_;
    Show(true);
    co_await WaitTimeAsync(setup_.full);
    if (!setup_.waiting.empty()) co_await WaitForAll(*game);
    won_ = co_await setup_.play(game);
  } else {
    won_ = SocialSystem::Current().GetSocailTotalWin(*game);  // 0 if the player left before making a choice
  }
  if (isShown || setup_.endsMissed) TellEnd();
  filled_ = 0, credits_ = 0;  // the meter is empty again after the game
  Show(false);
  // Shows the win before the payment if it is known, else after the payment.
  isTold_ = won_ > 0;
  if (isTold_) co_await TellWin(won_);
  const std::optional<std::int64_t> paid = co_await Pay(*game);
  // With lastGame_ = 0, a failed payment is tried again later. But a refused payment for a missed game is final.
  if (!paid && (isShown || !isRefused_)) lastGame_ = 0;
  won_ = paid ? std::max(won_, *paid) : 0;
  if (isTold_ || won_ == 0) co_return;
  co_await TellWin(won_);
  GetModel<IUserModel>()->RevealCoins(won_);
}

void TableMeter::TellEnd() const {
  if (!setup_.tellsProgress) return SlotGameNet::Instance->ReqPlayerCbFish();
  SlotGameNet::Instance->ReqPlayerCbFish(GetModel<IAccountModel>()->UserID(), filled_);
}

// Shows the player's win. Its sounds begin when the dialog opens.
Task<> TableMeter::TellWin(std::int64_t won) {
  FeatureDialog collect = setup_.collect;
  collect.kind = FeatureDialog::Collect, collect.win = won;
  collect.fill = [sounds = setup_.won, fill = std::move(collect.fill)](Node& dialog) {
    for (const std::string& sound : sounds) SlotSound::Instance().PlaySound(sound);
    if (fill) fill(dialog);
  };
  return ShowDialog(std::move(collect));
}

Task<> TableMeter::WaitForAll(const Slot2::TCbResult& game) {
  const std::int64_t begins = game.triggerTime / 1000 + setup_.starts, now = GetSystem<IServerClock>()->GetServerTime();
  const int seconds = int(std::clamp<std::int64_t>(begins - now, 0, setup_.starts));
  if (setup_.calls) setup_.calls();
  co_await RunDialog<UITableWaiting>(UITableWaitingData{.seconds = seconds, .leaves = setup_.leaves}, setup_.waiting);
}

// Waits for a reply, and sends the request up to three times. Returns false if none comes, or if the server refuses.
Task<bool> TableMeter::WaitForReply(std::function<bool()> hasCome) {
  // Seconds between two checks, and seconds until the request is sent again.
  constexpr float kPause = 0.1F, kPatience = 10;
  constexpr int kMaxRequests = 3;
  isRefused_ = false;
  for (int asks = 0; asks < kMaxRequests; ++asks) {
    if (asks > 0 && repeatRequest_) repeatRequest_();
    for (float waited = 0; waited < kPatience; waited += kPause) {
      if (hasCome()) co_return true;
      if (isRefused_) co_return false;
      co_await WaitTimeAsync(kPause);
    }
  }
  co_return false;
}

Task<std::optional<std::int64_t>> TableMeter::Pay(const Slot2::TCbResult& game) {
  paid_.reset();
  repeatRequest_ = [time = *game.triggerTime] { SlotGameNet::Instance->ReqCbCollectCoin(time, kScene); };
  repeatRequest_();
  const Ref<Node> sign = WaitSign();
  co_await WaitForReply([this] { return paid_.has_value(); });
  if (sign) sign->Destroy();
  co_return paid_;
}

void TableMeter::Choose(int round, int pick) {
  repeatRequest_ = [round, pick] { SlotGameNet::Instance->DoCbPlayerPick(round, pick, 1); };
  repeatRequest_();
  hasChosen_ = true;
}

Task<TableMeter::Result> TableMeter::Answer() {
  // While other players choose, the game shows their countdown instead of a sign.
  const Ref<Node> sign = std::exchange(hasChosen_, false) ? WaitSign() : nullptr;
  const bool hasCome = co_await WaitForReply([this] { return !answers_.empty(); });
  if (sign) sign->Destroy();
  if (!hasCome) co_return nullptr;
  Result answer = answers_.front();
  answers_.pop_front();
  co_return answer;
}
