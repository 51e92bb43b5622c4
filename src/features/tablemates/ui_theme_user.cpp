#include "features/tablemates/ui_theme_user.h"

#include "api/panels/game.h"
#include "api/slot.h"
#include "base/numbers.h"
#include "features/tablemates/ui_theme_user_detail.h"
#include "protocol/ThemeCommon/table_news.msg.h"
#include "slot/events/table.h"
#include "slot/social/label_rows.h"
#include "slot/systems/turn.h"
#include "ui/panels/layer_manager.h"

void UIThemeUser::OnInit() {
  ChatSystem::Instance().chatEnter = BtnChat->node;
  GetModel<ISlotGameModel>()->ThemeUserComp = &LabelRows::Put(*Rows, *node, /*isUsual=*/true);
  nUserDetail->SetActive(true);
  nUserDetail->Add<UIThemeUserDetail>();
  ShowAll();
  AbstractMonoController::OnInit();
}

void UIThemeUser::OnListenButton() {
  BtnChat->Click([] { ChatSystem::Instance().OpenUIChat(); });
  for (int i = 0; i < kSeats; ++i) seats_[i]->BtnHead->Click(*this, [this, i] { Press(i); });
}

void UIThemeUser::OnListenEvent() {
  Listen<OnPlayerEnterEvent>([this](const OnPlayerEnterEvent&) { ShowAll(); });
  // One frame later: during the event, the model still has the player.
  Listen<OnPlayerLeaveEvent>([this](const OnPlayerLeaveEvent&) { After(*this, 0, [this] { ShowAll(); }); });
  Listen<RspNotifyTUserPropUsesEvent>([this](const RspNotifyTUserPropUsesEvent&) { ShowAll(); });
  Listen<OnChatMsgEvent>([this](const OnChatMsgEvent& event) { Say(event.data); });
  Listen<RspNotifyWinContentEvent>(
      [this](const RspNotifyWinContentEvent& event) { ShowWin(event.nUserID, event.nViewID).Detach(); });
  Listen<OnInteractiveExprEvent>([this](const OnInteractiveExprEvent& event) {
    if (event.data.id == int(ChatInteractiveType::DianZan)) FlyHeart(event.data.fromViewID, event.data.toViewID);
  });
}

// --- The seats ---

void UIThemeUser::ShowAll() {
  for (int view = 0; view < kSeats; ++view) {
    const PlayerDataRef player = PlayerModel::Instance().GetPlayerInfoByViewID(view);
    const auto who = player ? std::pair(player->userID, player->Frame()) : std::pair(std::int64_t(), 0);
    if (std::exchange(shown_[std::size_t(view)], who) != who || !player) seats_[view]->Show(player);
  }
}

void UIThemeUser::Press(int view) {
  const PlayerDataRef player = PlayerModel::Instance().GetPlayerInfoByViewID(view);
  if (!player) return;
  if (view == 0) return void(LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyUserInfo));
  nUserDetail->Get<UIThemeUserDetail>()->ShowFor(player->userID, *seats_[view]->node);
}

// --- Chat, wins and likes ---

void UIThemeUser::Say(const ChatMsgData& line) {
  if (line.viewSeatID < 0 || line.viewSeatID >= kSeats) return;
  if (line.type == int(ChatMsgType::Text)) return seats_[line.viewSeatID]->Tell({}, line.sContent);
  const auto face = std::size_t(ParseNumber<int>(line.sContent).value_or(0));
  if (line.type == int(ChatMsgType::Emoji) && face < std::size(kChatEmotes))
    seats_[line.viewSeatID]->Tell(kChatEmotes[face]);
}

// Shows a win at a player's seat, one win at a time. The largest wins are shown alone: they wait until others have been
// seen, and others wait for them.
Task<> UIThemeUser::ShowWin(std::int64_t userID, int view) {
  constexpr int kBigWin = 1, kFeature = 2;
  constexpr const char* kNames[] = {"A WIN", "A WIN", "NICE WIN", "BIG WIN", "SUPER WIN", "MEGA WIN", "UNLIMITED"};
  if (view < 0 || view >= kSeats || shows_[std::size_t(view)] != Shows::Nothing) co_return;
  const auto win = PlayerModel::Instance().GetOneWinContent(userID);
  if (!win) co_return;
  if (win->type != kBigWin && win->type != kFeature) co_return;
  const auto coins = win->extraMsg.as<Slot2::Rsp_BigWin>();
  const bool isWin = coins && win->type == kBigWin;
  const UIBigWinType size =
      isWin ? GetSystem<ISlotGameSystem>()->GetBigWinType(coins->bet, coins->totalWin) : UIBigWinType::NONE;
  const bool isTop = size == UIBigWinType::UNLIMITE;
  const bool waits = isWin && std::ranges::any_of(shows_, [isTop](Shows other) {
                       return isTop ? other != Shows::Nothing : other == Shows::TopWin;
                     });
  shows_[std::size_t(view)] = isTop ? Shows::TopWin : Shows::Win;
  if (waits) co_await Seconds(TableSeat::kTells);
  if (Destroyed()) co_return;
  seats_[view]->Tell(isWin ? "🏆" : "🎰",
                     isWin ? kNames[std::clamp(int(size), 0, int(std::size(kNames)) - 1)] : "FEATURE");
  if (isTop) PaleOthers(view, true);
  co_await Seconds(TableSeat::kTells);
  if (Destroyed()) co_return;
  if (isTop) PaleOthers(view, false);
  shows_[std::size_t(view)] = Shows::Nothing;
}

// Fades all other players' seats, but never the own one.
void UIThemeUser::PaleOthers(int view, bool isPale) {
  for (int i = 1; i < kSeats; ++i)
    if (i != view) seats_[i]->SetPale(isPale);
}

void UIThemeUser::FlyHeart(int from, int to) {
  constexpr float kPause = 1, kFlightTime = 0.5F, kShakeTime = 1, kTurn = 30;
  if (from < 0 || from >= kSeats || to < 0 || to >= kSeats) return;
  Node* const heart = pbHeart.Make(Rows.Get());
  const auto at = [&](int view) { return heart->Parent()->FromWorld(seats_[view]->HeadPlace()); };
  heart->SetLocalPosition(at(from));
  Sequence(*heart)
      ->AppendInterval(kPause)
      ->Append(LocalMoveTo(*heart, at(to), kFlightTime))
      ->Append(RotateTo(*heart, {0, 0, kTurn}, kShakeTime / 4))
      ->Append(RotateTo(*heart, {0, 0, -kTurn}, kShakeTime / 2))
      ->Append(RotateTo(*heart, {}, kShakeTime / 4))
      ->OnComplete([heart] { heart->DestroyLater(); });
}
