#include "features/tablemates/ui_theme_user.h"

#include "api/connection.h"
#include "api/panels/game.h"
#include "api/scene.h"
#include "api/slot.h"
#include "base/numbers.h"
#include "features/tablemates/ui_theme_user_detail.h"
#include "protocol/ThemeCommon/table_news.msg.h"
#include "slot/bars/dim_while_spinning.h"
#include "slot/events/table.h"
#include "slot/social/label_rows.h"
#include "slot/systems/turn.h"
#include "ui/panels/layer_manager.h"

void UIThemeUser::OnInit() {
  ChatSystem::Instance().chatEnter = BtnChat->node;
  BtnChat->node->Add<DimWhileSpinning>();
  // A feature's own machine, such as that of the world hunt, shows no seats.
  const bool hasSeats = !GetSystem<ISceneSystem>()->IsInFeatureTheme();
  GetModel<ISlotGameModel>()->ThemeUserComp = &LabelRows::Put(*Rows, *node, /*isUsual=*/hasSeats);
  nUserDetail->SetActive(true);
  nUserDetail->Add<UIThemeUserDetail>();
  ShowAll();
  AbstractMonoController::OnInit();
}

// Shows as many seats as the table has. Their number is known once the player sits there.
void UIThemeUser::FitSeats() {
  constexpr float kRowWidth = 712, kSeatWidth = 142;
  const int count = std::clamp(PlayerModel::Instance().TotalPlayer, 1, kMaxSeats);
  if (std::exchange(seatCount_, count) == count) return;
  const float width = std::min(kSeatWidth, kRowWidth / float(count));
  for (int view = 0; view < kMaxSeats; ++view) {
    seats_[view]->node->SetActive(view < seatCount_);
    seats_[view]->SetWidth(width);
  }
}

void UIThemeUser::OnListenButton() {
  BtnChat->Click([] { ChatSystem::Instance().OpenUIChat(); });
  for (int i = 0; i < kMaxSeats; ++i) seats_[i]->BtnHead->Click(*this, [this, i] { Press(i); });
}

void UIThemeUser::OnListenEvent() {
  Listen<OnPlayerEnterEvent>([this](const OnPlayerEnterEvent&) { ShowAll(); });
  // Updates the seats one frame later, because the model still has the player during the event.
  Listen<OnPlayerLeaveEvent>([this](const OnPlayerLeaveEvent&) { After(*this, 0, [this] { ShowAll(); }); });
  Listen<RspNotifyTUserPropUsesEvent>([this](const RspNotifyTUserPropUsesEvent&) { ShowAll(); });
  Listen<Rsp_ChangeUserIpInfoEvent>([this](const Rsp_ChangeUserIpInfoEvent&) { ShowAll(); });
  Listen<ShowChatEvent>([](const ShowChatEvent& event) { ChatSystem::Instance().ControlChatEnter(event.IsShow); });
  Listen<OnChatMsgEvent>([this](const OnChatMsgEvent& event) { ShowChat(event.data); });
  Listen<RspNotifyWinContentEvent>(
      [this](const RspNotifyWinContentEvent& event) { ShowWin(event.nUserID, event.nViewID).Detach(); });
  Listen<OnInteractiveExprEvent>([this](const OnInteractiveExprEvent& event) {
    if (event.data.id == int(ChatInteractiveType::DianZan)) FlyHeart(event.data.fromViewID, event.data.toViewID);
  });
}

// --- The seats ---

void UIThemeUser::ShowAll() {
  FitSeats();
  for (int view = 0; view < seatCount_; ++view) {
    const PlayerDataRef player = PlayerModel::Instance().GetPlayerInfoByViewID(view);
    const Looks looks = player ? Looks(player->userID, player->Frame(), TableSeat::CountryOf(*player)) : Looks();
    if (std::exchange(shown_[std::size_t(view)], looks) != looks || !player) seats_[view]->Show(player);
  }
}

void UIThemeUser::Press(int view) {
  const PlayerDataRef player = PlayerModel::Instance().GetPlayerInfoByViewID(view);
  if (!player) return;
  if (view == 0) return void(LayerManager::OpenPanel(Define::C_Layer::LayerID::UILobbyUserInfo));
  nUserDetail->Get<UIThemeUserDetail>()->ShowFor(player->userID, *seats_[view]->node);
}

// --- Chat, wins and likes ---

// Shows a chat message at its player's seat. A message without text or emoji only removes the player's last message.
void UIThemeUser::ShowChat(const ChatMsgData& line) {
  if (line.viewSeatID < 0 || line.viewSeatID >= seatCount_) return;
  TableSeat& seat = *seats_[line.viewSeatID];
  seat.ClearChat();
  if (line.type == int(ChatMsgType::Text)) return seat.ShowChat({}, line.sContent);
  const auto face = std::size_t(ParseNumber<int>(line.sContent).value_or(0));
  if (line.type == int(ChatMsgType::Emoji) && face < std::size(kChatEmotes)) seat.ShowChat(kChatEmotes[face]);
}

// Shows a player's win at the seat. A win of the largest size waits until the wins at other seats have been shown.
Task<> UIThemeUser::ShowWin(std::int64_t userID, int view) {
  constexpr int kBigWin = 1, kFeature = 2;
  constexpr const char* kNames[] = {"A WIN", "A WIN", "NICE WIN", "BIG WIN", "SUPER WIN", "MEGA WIN", "UNLIMITED"};
  if (view < 0 || view >= seatCount_ || showing_[std::size_t(view)] != Shows::Nothing) co_return;
  const auto win = PlayerModel::Instance().GetOneWinContent(userID);
  if (!win) co_return;
  if (win->type != kBigWin && win->type != kFeature) co_return;
  const auto coins = win->extraMsg.as<Slot2::Rsp_BigWin>();
  const bool isWin = coins && win->type == kBigWin;
  const UIBigWinType size =
      isWin ? GetSystem<ISlotGameSystem>()->GetBigWinType(coins->bet, coins->totalWin) : UIBigWinType::NONE;
  const bool isTop = size == UIBigWinType::UNLIMITE;
  const bool waits = isWin && std::ranges::any_of(showing_, [isTop](Shows other) {
                       return isTop ? other != Shows::Nothing : other == Shows::TopWin;
                     });
  showing_[std::size_t(view)] = isTop ? Shows::TopWin : Shows::Win;
  if (waits) co_await RealSeconds(TableSeat::kShowTime);
  if (Destroyed()) co_return;
  if (isWin)
    seats_[view]->ShowWin("🏆", kNames[std::clamp(int(size), 0, int(std::size(kNames)) - 1)]);
  else  // a different picture for each of the two kinds of features
    seats_[view]->ShowWin(win->subType == 2 ? "🎁" : "🎰", "FEATURE");
  if (isTop) FadeOthers(view, true);
  co_await RealSeconds(TableSeat::kShowTime);
  if (Destroyed()) co_return;
  if (isTop) FadeOthers(view, false);
  showing_[std::size_t(view)] = Shows::Nothing;
}

// Fades the seats of all players except for the winner. The first seat, that of this device's player, never fades.
void UIThemeUser::FadeOthers(int view, bool isFaded) {
  for (int i = 1; i < seatCount_; ++i)
    if (i != view) seats_[i]->SetFaded(isFaded);
}

void UIThemeUser::FlyHeart(int from, int to) {
  constexpr float kPause = 1, kFlightTime = 0.5F, kShakeTime = 1, kAngle = 30;
  if (from < 0 || from >= seatCount_ || to < 0 || to >= seatCount_) return;
  Node* const heart = pbHeart.Make(Rows.Get());
  const auto at = [&](int view) { return heart->Parent()->FromWorld(seats_[view]->HeadPlace()); };
  heart->SetLocalPosition(at(from));
  Sequence(*heart)
      ->AppendInterval(kPause)
      ->Append(LocalMoveTo(*heart, at(to), kFlightTime))
      ->Append(RotateTo(*heart, {0, 0, kAngle}, kShakeTime / 4))
      ->Append(RotateTo(*heart, {0, 0, -kAngle}, kShakeTime / 2))
      ->Append(RotateTo(*heart, {}, kShakeTime / 4))
      ->OnComplete([heart] { heart->DestroyLater(); });
}
