#include "features/tablemates/ui_theme_user.h"

#include "api/parts.h"
#include "api/slot.h"
#include "api/theme_tools.h"
#include "api/util.h"
#include "base/numbers.h"
#include "engine/draw/art.h"
#include "engine/frame.h"
#include "features/tablemates/ui_table_players.h"
#include "protocol/ThemeCommon/table_news.msg.h"
#include "slot/bars/stands_back.h"
#include "slot/events/table.h"
#include "slot/systems/turn.h"

static constexpr double kStays = SeatNewsEvent::kStays;

void UIThemeUser::OnInit() {
  ChatSystem::Instance().chatEnter = node;
  GetModel<ISlotGameModel>()->ThemeUserComp = this;
  BtnTable->Click([] { OpenTablePlayers(); });
  BtnChat->Click([] { ChatSystem::Instance().OpenUIChat(); });
  BtnChat->node->Add<StandsBack>();
  for (auto& mark : marks_) mark->Show(false);
  News->SetActive(false);
  ShowAll();
  OnListenEvent();
}

void UIThemeUser::OnListenEvent() {
  Listen<OnPlayerEnterEvent>([this](const OnPlayerEnterEvent&) { ShowAll(); });
  // He is still there when this is told.
  Listen<OnPlayerLeaveEvent>([this](const OnPlayerLeaveEvent&) { After(*this, 0, [this] { ShowAll(); }); });
  Listen<RspNotifyTUserPropUsesEvent>([this](const RspNotifyTUserPropUsesEvent&) { ShowAll(); });
  Listen<OnChatMsgEvent>([this](const OnChatMsgEvent& event) { Say(event.data); });
  Listen<RspNotifyWinContentEvent>(
      [this](const RspNotifyWinContentEvent& event) { ShowWin(event.nUserID, event.nViewID).Detach(); });
  Listen<OnInteractiveExprEvent>([](const OnInteractiveExprEvent& event) {
    if (event.data.id != int(ChatInteractiveType::DianZan)) return;
    const PlayerDataRef from = PlayerModel::Instance().GetPlayerInfoByViewID(event.data.fromViewID),
                        to = PlayerModel::Instance().GetPlayerInfoByViewID(event.data.toViewID);
    SeatNewsEvent news{event.data.toViewID, "heart"};
    if (from && to) {
      news.text = from->nickName + (event.data.toViewID == 0 ? " likes you" : " likes this player");
      news.line = from->nickName + " likes " + (event.data.toViewID == 0 ? "you" : to->nickName);
    }
    GameApp::Interface().SendEvent(news);
  });
  Listen<SeatNewsEvent>([this](const SeatNewsEvent& event) { ShowNews(event); });
}

// Points that his spin has brought come before the others' news.
static bool ArePointsThere() {
  const Node* const layer = System<IThemeToolSystem>()->NodeTip();
  const Node* const strip = layer ? layer->Find("Points") : nullptr;
  return strip && std::ranges::any_of(layer->Children(), [strip](const Node* other) {
           return other != strip && other->ActiveSelf() && strip->WorldRect().Overlaps(other->WorldRect());
         });
}
void UIThemeUser::OnFrame() {
  if (News->ActiveSelf()) News->GetOrAdd<CanvasGroup>()->alpha = ArePointsThere() ? 0 : 1;
}

void UIThemeUser::ShowAll() {
  for (int i = 0; i < kOthers; ++i) {
    const PlayerDataRef player = PlayerModel::Instance().GetPlayerInfoByViewID(i + 1);
    const auto who = player ? std::pair(player->userID, player->Frame()) : std::pair(std::int64_t(), 0);
    if (std::exchange(shown_[std::size_t(i)], who) == who && player) continue;
    free_[i]->SetActive(!player);
    Node& head = *heads_[i];
    head.SetActive(player != nullptr);
    if (player) GetSystem<IUtilSystem>()->CreateUserHead(head, player->headUrl, player->picUrl, player->Frame());
  }
}

void UIThemeUser::Say(const ChatMsgData& line) {
  SeatNewsEvent news{.viewSeatID = line.viewSeatID,
                     .picture = "💬",
                     .text = line.sContent,
                     .line = line.fromName + ": " + line.sContent};
  if (line.type == int(ChatMsgType::Emoji)) {
    const auto number = std::size_t(ParseNumber<int>(line.sContent).value_or(0));
    if (number >= std::size(kChatFaces)) return;
    news.picture = kChatFaces[number], news.text.clear();
    // The others' faces are seen at their heads; he has none here.
    news.line = line.viewSeatID == 0 ? line.fromName + ": " + news.picture : "";
  }
  if (line.type != int(ChatMsgType::Social)) GameApp::Interface().SendEvent(news);
}

// A seat shows one win at a time. The greatest have the table to themselves: until another has been seen, they wait,
// and others wait for them.
Task<> UIThemeUser::ShowWin(std::int64_t userID, int view) {
  constexpr int kBigWin = 1;
  if (view < 0 || view >= std::ssize(shows_) || shows_[std::size_t(view)] != Shows::Nothing) co_return;
  const auto win = PlayerModel::Instance().GetOneWinContent(userID);
  if (!win) co_return;
  SeatNewsEvent news{view, "🎰", "A feature begins!"};
  const auto coins = win->extraMsg.as<Slot2::Rsp_BigWin>();
  const bool isWin = coins && win->type == kBigWin;
  if (isWin) {
    constexpr const char* kNames[] = {"A win!",     "A win!",    "A nice win!",      "A big win!",
                                      "Super win!", "Mega win!", "An unlimited win!"};
    const UIBigWinType size = GetSystem<ISlotGameSystem>()->GetBigWinType(coins->bet, coins->totalWin);
    news = {view, "🏆", kNames[std::clamp(int(size), 0, int(std::size(kNames)) - 1)]};
    news.isTop = size == UIBigWinType::UNLIMITE;
  }
  if (const PlayerDataRef player = PlayerModel::Instance().GetPlayerInfoByViewID(view))
    news.line = player->nickName + ": " + news.text;

  const bool waits = isWin && std::ranges::any_of(shows_, [&news](Shows other) {
                       return news.isTop ? other != Shows::Nothing : other == Shows::TopWin;
                     });
  shows_[std::size_t(view)] = news.isTop ? Shows::TopWin : Shows::Win;
  if (waits) co_await Seconds(kStays);
  if (Destroyed()) co_return;
  GameApp::Interface().SendEvent(news);
  co_await Seconds(kStays);
  if (!Destroyed()) shows_[std::size_t(view)] = Shows::Nothing;
}

void UIThemeUser::ShowNews(const SeatNewsEvent& news) {
  if (!news.line.empty()) {
    News->GetBelow<Text>(Inactive::Include)->SetText(news.line);
    News->SetActive(true);
    Cancel(clearingLine_);
    clearingLine_ = After(*this, kStays, [this] { News->SetActive(false); });
  }
  const int seat = news.viewSeatID - 1;
  if (news.isTop) {
    for (int i = 0; i < kOthers; ++i) SeatNewsEvent::Pale(*heads_[i], i != seat);
    Cancel(clearingTop_);
    clearingTop_ = After(*this, kStays, [this] {
      for (auto& head : heads_) SeatNewsEvent::Pale(*head, false);
    });
  }
  if (seat < 0 || seat >= kOthers) return;
  Image& mark = *marks_[seat];
  mark.SetSprite(StandInSprite(news.picture));
  mark.Show(true);
  PunchScale(*mark.node, {0.3F, 0.3F, 0}, 0.4F);
  TimerId& clearing = clearing_[std::size_t(seat)];
  Cancel(clearing);
  clearing = After(*this, kStays, [this, seat] { marks_[seat]->Show(false); });
}
