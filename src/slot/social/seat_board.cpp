#include "slot/social/seat_board.h"

#include "api/account.h"
#include "api/util.h"
#include "engine/tween.h"
#include "protocol/SocialCommon.msg.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/events/board.h"
#include "slot/events/table.h"
#include "slot/events/turn.h"
#include "slot/machine/flights.h"
#include "slot/machine/machine_view.h"
#include "slot/social/social_system.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

static bool MayOpen() {
  const Ref<ISlotGameModel> slot = GameApp::Interface().GetModel<ISlotGameModel>();
  return SlotGame::instance && SlotGame::instance->Spinable() && !slot->SpinResult && !slot->ReqSpining.Value();
}
static const msg::Sub<Slot2::TSocialGameType1>& Game() {
  return GameApp::Interface().GetModel<ISocialModel>()->SocialGameType1;
}

void UISocialSaveAvatar::OnInit() {
  // Height of the list of seats while it is folded. 0: the layout shows only an icon instead.
  foldedHeight_ = window->Size().y;
  AbstractMonoController::OnInit();
}

void UISocialSaveAvatar::OnListenEvent() {
  BtnExpand->Click([this] {
    if (!isFolded_ || MayOpen()) Fold(!isFolded_);
  });
  Listen<RspNotifyEnterGameEvent>([this](const RspNotifyEnterGameEvent&) { InitData(); });
  Listen<NotifyCbSyncEvent>([this](const NotifyCbSyncEvent& event) {
    const auto& who = event.msg->master;
    if (who && who->userID != GetModel<IAccountModel>()->UserID()) Come(who->userID);
  });
  Listen<SpinStartEvent>([this](const SpinStartEvent&) { Fold(true); });
  Listen<HideSocialAvatarEvent>([this](const HideSocialAvatarEvent&) { Fold(true); });
}

void UISocialSaveAvatar::InitData() {
  constexpr int kMaxPlaces = 1000;
  total_ = Game() ? std::clamp(*Game()->needProgress, 0, kMaxPlaces) : 0;
  taken_ = Game() ? std::min(int(Game()->socialUsers.size()), total_) : 0;
  while (places->ChildCount() > 0) places->Child(0)->Destroy();
  for (int i = 0; i < total_; ++i)
    pbAtatar.Make(places.Get())->anchoredPosition = Vec2{float(i % kInRow), -float(i / kInRow)} * Size();
  for (int i = 0; i < total_; ++i) Show(i);
  Breathe();
  Fold(true);
}

void UISocialSaveAvatar::ResetData() {
  static_cast<SocialModel&>(*GetModel<ISocialModel>()).ClearSocialUsers();
  InitData();
}

void UISocialSaveAvatar::PlaySelfAvatar() { Add(); }

// Returns the picture of a player at the table; none if it isn't visible.
static const Node* HeadOf(std::int64_t userID) {
  const IArchitecture& game = GameApp::Interface();
  const int seat = game.GetModel<IPlayerModel>()->GetViewIDByUserID(userID);
  const auto* const seats = dynamic_cast<Component*>(game.GetModel<ISlotGameModel>()->ThemeUserComp.Get());
  const Node* const head = seats ? seats->node->FindDeep("Seat" + std::to_string(seat)) : nullptr;
  return head && head->Active() ? head->Find("Head") : nullptr;
}

void UISocialSaveAvatar::Come(std::int64_t userID) {
  constexpr float kFlightTime = 0.8F;
  const Node* const head = HeadOf(userID);
  const int newPlace = Game() ? int(Game()->socialUsers.size()) - 1 : total_;
  if (!head || !node->Active() || newPlace >= total_ || !Fill(newPlace)) return Add();
  const auto arrived = [self = Ref(this)] {
    if (self && Game() && std::size_t(self->taken_) < Game()->socialUsers.size()) self->Add();
  };
  FlyCopy(*PlaceAt(newPlace).Find("Taken"), head->Position(), NextPlace(), arrived, kFlightTime);
}

void UISocialSaveAvatar::Add() {
  constexpr float kShowTime = 0.4F, kPopTime = 0.4F, kScrollTime = 0.5F;
  if (taken_ >= total_) return;
  ++taken_;
  Show(taken_ - 1);
  Breathe();
  if (foldedHeight_ == 0) Greet();
  PunchScale(PlaceAt(taken_ - 1), {0.4F, 0.4F, 0}, kPopTime, 2);
  if (isFolded_)
    DelayManager::WaitTime(kShowTime, [self = Ref(this)] {
      if (!self || !self->isFolded_) return;
      Tweens::Kill(self->places.Get());
      AnchorMoveTo(*self->places, {self->places->anchoredPosition.x, self->ContentAt()}, kScrollTime);
    });
}

static void Pulse(Node& node, bool isOn) {
  constexpr float kSwellScale = 1.25F, kBeatTime = 0.6F;
  Tweens::Kill(&node);
  node.scale = {1, 1, 1};
  if (isOn) ScaleTo(node, kSwellScale, kBeatTime)->SetLoops(-1, Loop::Yoyo);
}

// Lets the free seats pulse when at most two are left.
void UISocialSaveAvatar::Breathe() {
  constexpr int kLastPlaces = 2;
  const bool isLast = taken_ < total_ && total_ - taken_ <= kLastPlaces;
  for (int i = 0; i < total_; ++i) Pulse(*PlaceAt(i).Find("spEmpty"), isLast && i >= taken_);
  Pulse(*lLeft->node, isLast);
}

// Shows a new player's picture for 2 seconds, if the folded list is only an icon.
void UISocialSaveAvatar::Greet() {
  constexpr float kShowTime = 2;
  const auto& users = Game()->socialUsers;
  Node* const icon = node->Find("Icon");
  if (!icon || std::size_t(taken_) > users.size()) return;
  auto* const picture = icon->Get<Image>();
  if (!ticket_) ticket_ = picture->sprite;
  ShowTableUser(*users[std::size_t(taken_) - 1], picture);
  Tweens::Kill(icon);
  icon->scale = {1, 1, 1};
  PunchScale(*icon, {0.3F, 0.3F, 0}, 0.5F, 2);
  Sequence(*icon)->AppendInterval(kShowTime)->AppendCallback([this, picture] { picture->SetSprite(ticket_); });
}

Node& UISocialSaveAvatar::PlaceAt(int place) const { return *places->Child(place); }

void UISocialSaveAvatar::Show(int place) {
  PlaceAt(place).Find("Taken")->SetActive(place < taken_ && Fill(place));
  lLeft->SetText(std::to_string(total_ - taken_));
}
bool UISocialSaveAvatar::Fill(int place) {
  constexpr int kDigits = 3;
  if (place < 0 || !Game() || std::size_t(place) >= Game()->socialUsers.size()) return false;
  const Node& shown = PlaceAt(place);
  const Slot2::TCbUser& user = *Game()->socialUsers[std::size_t(place)];
  shown.FindDeep("spSelf")->SetActive(user.userID == GetModel<IAccountModel>()->UserID());
  shown.FindDeep("lCoin")->Get<Text>()->SetText(Coins::TransSymbolValue(user.credit, kDigits));
  ShowTableUser(user, shown.FindDeep("head")->Get<Image>());
  return true;
}

// Returns the scrolling position that shows the next free seat.
float UISocialSaveAvatar::ContentAt() const {
  const int row = std::min(taken_, std::max(total_ - 1, 0)) / kInRow;
  return Size() * float(row);
}

void UISocialSaveAvatar::Fold(bool isFolded) {
  constexpr float kTime = 0.25F;
  isFolded_ = isFolded;
  // While the list is open, a tap on the reels doesn't spin.
  if (const Node* const reels = node->GetAbove<MachineView>()->node->FindDeep("spinButtonMask"))
    if (Button* const spins = reels->Get<Button>()) spins->SetInteractable(isFolded);
  const Node* const told = window->FindDeep("Told");  // an explanation below the list of seats
  const float open = Size() * float((total_ + kInRow - 1) / kInRow) + (told ? told->Size().y : 0);
  const float high = isFolded ? foldedHeight_ : open;
  back->SetActive(!isFolded);
  Tweens::Kill(window.Get());
  Tweens::Kill(places.Get());
  TweenTo([this] { return window->Size().y; }, [this](float now) { window->SetHeight(now); }, high, kTime)
      ->SetTarget(*window);
  AnchorMoveTo(*places, {places->anchoredPosition.x, isFolded ? ContentAt() : 0}, kTime);
}

const Node& UISocialSaveAvatar::NextPlace() const {
  // If the folded list has no height, no seat is visible. Returns the button that unfolds the list instead.
  if (isFolded_ && foldedHeight_ == 0) return *BtnExpand->node;
  return total_ < 1 ? *node : *PlaceAt(std::min(taken_, total_ - 1)).Find("spEmpty");
}
