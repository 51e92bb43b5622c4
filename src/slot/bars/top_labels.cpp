#include "slot/bars/top_labels.h"

#include "api/account.h"
#include "api/activities.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/machine_events.h"
#include "api/panels/features.h"
#include "api/profile_model.h"
#include "api/rank.h"
#include "api/sound.h"
#include "api/theme_tools.h"
#include "api/top_labels.h"
#include "api/util.h"
#include "engine/random.h"
#include "engine/templates.h"
#include "engine/time.h"
#include "protocol/ThemeCommon/table_games.msg.h"
#include "slot/events/board.h"
#include "slot/events/table.h"
#include "slot/events/wins.h"
#include "slot/systems/turn.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/label_helper_top.h"

using enum EnumUserLabel;

namespace {

// Templates of the labels' contents, in the order of EnumUserLabel.
constexpr std::string_view kContents[] = {"UIThemeUser", "UIThemeRank", "UIThemeGroupRank", "UIThemePyramid"};

constexpr float kChosenTime = 5;  // seconds for which events can't replace a label that the player has chosen
// Seconds for which a label stays after an event has shown it.
constexpr float kTurnStayTime = 3;

}  // namespace

void UITop_User::OnStart() {
  switcher_ = LabelHelper->GetOrAdd<LabelHelperPoint>();
  LabelObj tabs;
  for (int i = 0; i < kLabels; ++i) tabs.labelClickActions.push_back([this, i] { Choose(EnumUserLabel(i)); });
  switcher_->InjectData(tabs);
  for (int i = 0; i < kLabels; ++i) {
    wasOpen_[i] = IsOpen(EnumUserLabel(i));
    switcher_->ControlLabel(i, wasOpen_[i]);
  }
  for (const EnumUserLabel label : {User, GroupRank})
    if (IsOpen(label)) Fill(label);  // created at once, because these contents also work while they are hidden
  Pick(FirstOpen());
  Sequence(*this)->AppendInterval(1)->AppendCallback([this] { ShowNewLabels(); })->SetLoops(-1);
  OnListenEvent();
}

void UITop_User::OnListenEvent() {
  Listen<RankMachineOutPointEvent>([this](const RankMachineOutPointEvent&) { pointsCame_ |= IsOpen(Rank); });
  Listen<SpinEndEvent>([this](const SpinEndEvent&) {
    if (std::exchange(pointsCame_, false)) ShowPoints();
  });
  Listen<NotifyCbSyncEvent>([this](const NotifyCbSyncEvent& event) {
    if (!event.msg || !event.msg->master || event.msg->master->userID == GetModel<IAccountModel>()->UserID()) return;
    const bool canTurn = CanTurn();
    OnLabelTurn({.playTime = 2, .label = User});
    SendCommand<NotifyCbSyncAnimCommand>(event.msg, canTurn);
  });
  Listen<BetChangeEvent>([this](const BetChangeEvent&) { FollowBet(); });
  Listen<ChangeThemeRankShow>([this](const ChangeThemeRankShow&) { OpenRank(); });
  Listen<NotifyTopLabbelEvent>([this](const NotifyTopLabbelEvent& event) { Offer(event.label, event.bActive); });
  Listen<NotifyTopTurnEvent>([this](const NotifyTopTurnEvent& event) { OnLabelTurn(event); });
}

// --- Which labels there are ---

bool UITop_User::IsOpen(EnumUserLabel label) const {
  constexpr auto kButton = Define::C_UILobby::LobbyBtnIDEnum::Rank;
  if (label < User || label >= Max || !Templates::Known(kContents[int(label)])) return false;
  const auto lobby = GetSystem<ILobbySystem>();
  switch (label) {
    case Rank:
      return !lobby->GetIsCloseEntry(kButton) && !lobby->GetIsLock(kButton);
    case GroupRank:
      return LabelHelper_Top::GroupRankOpen(LabelHelper_Top::Level::Counts);
    case Pyramid:
      return GetSystem<ICLevelSystem>()->IsActiveOpen(CLevel::Pyramid);
    default:
      return true;
  }
}

EnumUserLabel UITop_User::FirstOpen() const {
  for (const EnumUserLabel label : {Pyramid, GroupRank, Rank, User})
    if (IsOpen(label)) return label;
  return Max;
}

void UITop_User::Offer(EnumUserLabel label, bool isOffered) {
  if (label < User || label >= Max || (isOffered && !IsOpen(label))) return;
  switcher_->ControlLabel(int(label), isOffered);
  if (isOffered) return;
  const std::vector<Node*> content(PlaceOf(label).Children().begin(), PlaceOf(label).Children().end());
  for (Node* const part : content) part->DestroyLater();
  if (home_ == label) home_ = User;
  if (shown_ == label) Pick(User);
}

// Shows the label of an activity that has just begun.
void UITop_User::ShowNewLabels() {
  for (const EnumUserLabel label : {GroupRank, Pyramid}) {
    const bool isOpen = IsOpen(label);
    if (!std::exchange(wasOpen_[int(label)], isOpen) && isOpen) Pick(label);
  }
}

// --- The shown label ---

void UITop_User::Fill(EnumUserLabel label) {
  if (PlaceOf(label).ChildCount() > 0) return;
  mResLoader->Instantiate(kContents[int(label)], &PlaceOf(label));
  if (label != Rank) return;
  if (IRankLabel* const rank = RankContent()) rank->OnBetChange();
  ShowMultiplier();
}

// Shows a label's contents. Also called when the player taps the label's button.
void UITop_User::Choose(EnumUserLabel label) {
  Fill(label);
  if (label == shown_) return;
  if (wayBack_) wayBack_->Kill();
  shown_ = label;
  SendCommand<Publish<LabelHelperPickLabelEvent>>(int(label));
  freeAt_ = Time::Now() + kChosenTime;
  for (int i = 0; i < kLabels; ++i) places_[i]->GetOrAdd<CanvasGroup>()->Set(i == int(label));
  nRankAnim->SetActive(label == Rank && GetModel<IProfileModel>()->GetRankDoubleExist());
  nRankAnim->GetOrAdd<CanvasGroup>()->blocksRays = false;
}

void UITop_User::Pick(EnumUserLabel label) {
  if (!IsOpen(label)) label = FirstOpen();
  if (label != Max && label != shown_) switcher_->PickLabel(int(label));
}

// --- Temporary labels ---

bool UITop_User::CanTurn() const { return Time::Now() >= freeAt_; }

// Shows a label for a while, and then the previous one again. If the player chooses a label meanwhile, that one stays.
void UITop_User::TurnTo(EnumUserLabel label, float seconds) {
  const EnumUserLabel home = wayBack_ ? home_ : shown_;
  if (wayBack_) wayBack_->Kill();
  Pick(label);
  home_ = home;
  freeAt_ = std::max(freeAt_, Time::Now() + seconds);
  const bool isAfterBet = seconds == 0;  // FollowBet passes 0
  wayBack_ = Delayed(seconds + kTurnStayTime, [this, isAfterBet] {
    wayBack_ = nullptr;
    Pick(home_);
    if (isAfterBet) freeAt_ = Time::Now() + kTurnStayTime;  // Pick has set a later time
  });
  wayBack_->SetTarget(*this);
}

void UITop_User::OnLabelTurn(const NotifyTopTurnEvent& event) {
  if (IsOpen(event.label) && (event.bForce || CanTurn())) TurnTo(event.label, event.playTime);
}

void UITop_User::FollowBet() {
  if (IsOpen(Rank)) {
    if (IRankLabel* const rank = RankContent()) rank->OnBetChange();
    ShowMultiplier();
  }
  if (shown_ == Rank || shown_ == Pyramid) return;
  const EnumUserLabel target = IsOpen(Pyramid) ? Pyramid : IsOpen(Rank) ? Rank : User;
  if (target != shown_ && IsOpen(target)) TurnTo(target, 0);
}

// --- The league ---

// Shows the multiplier of league points: a high bet doubles them.
void UITop_User::ShowMultiplier() {
  if (!GetModel<IProfileModel>()->GetRankDoubleExist()) return;
  const int mul = GetSystem<ISlotGameSystem>()->GetRankMul();
  GetSystem<IUtilSystem>()->ShowRankPointImg(mul, imgRankPoint.Get(), KeepSize(*imgRankPoint));
  lRankPoint->SetText(std::to_string(mul) + "X");
  const int last = std::exchange(lastMul_, mul);
  if (last == -1) return;
  if (last == 1 && mul == 2) nEffectBet->SetActive(true);
  if (pulse_) pulse_->Kill();
  pulse_ = Sequence(*this)
               ->Append(ScaleTo(*nRankAnim, 1.3F, 0.125F))
               ->Append(ScaleTo(*nRankAnim, 0.8F, 0.25F))
               ->Append(ScaleTo(*nRankAnim, 1, 0.125F))
               ->AppendCallback([this] { nEffectBet->SetActive(false); });
}

void UITop_User::OpenRank() {
  Offer(Rank, IsOpen(Rank));
  if (!IsOpen(Rank)) return;
  if (wayBack_) wayBack_->Kill();  // new points may have turned to the league only for a moment
  wayBack_ = nullptr;
  home_ = Rank;
  Pick(Rank);
  if (IRankLabel* const rank = RankContent()) rank->PlayAnim();
  LayerManager::OpenPanel(Define::C_Layer::LayerID::UIRankThemeGuide);
}

void UITop_User::ShowPoints() {
  OnLabelTurn({.playTime = 3.5F, .label = Rank});
  GetSystem<ISoundSystem>()->PlaySound("ranking_points");
  Tween* const show = Sequence(*this);
  if (const Node* const area = GetSystem<IThemeToolSystem>()->GetRankFlyArea()) FlyPoint(*show, *area);
  show->AppendCallback([this] {
        nEffectBao->SetActive(true);
        GetSystem<ISoundSystem>()->PlaySound("rank_points_hits");
        if (IRankLabel* const rank = RankContent()) rank->PlayAnim();
      })
      ->AppendInterval(2)
      ->AppendCallback([this] { nEffectBao->SetActive(false); });
}

void UITop_User::FlyPoint(Tween& show, const Node& area) {
  constexpr float kMargin = 0.1F, kPause = 0.8F, kGrowTime = 0.2F;
  const Rect from = area.WorldRect();
  const auto within = [](float low, float size) { return low + size * Random::Float(kMargin, 1 - kMargin); };
  const Vec2 start = node->FromWorld({within(from.x, from.width), within(from.y, from.height)});
  const Vec3 target = transRank->Position();
  const Vec2 end = node->FromWorld({target.x, target.y}), way = end - start;

  const Ref<Node> mask = pbRankFlyMask.Make(node), point = pbRankFly.Make(node);
  point->SetLocalPosition(start);
  point->scale = {0, 0, 1};
  show.AppendInterval(kPause)
      ->Append(ScaleTo(*point, 1, kGrowTime)->SetEase(Ease::OutBack))
      ->AppendCallback([this] { GetSystem<ISoundSystem>()->PlaySound("rank_points_fly"); })
      ->Append(PathTo(*point, {start, start + way * Vec2{0.3F, 0.2F}, start + way * Vec2{0.65F, 0.8F}, end}, 0.5F,
                      Path::CatmullRom, Space::Local)
                   ->SetEase(Ease::InQuad))
      ->Join(Sequence()->Append(ScaleTo(*point, 1.2F, 0.225F))->Append(ScaleTo(*point, 0.8F, 0.25F)))
      ->AppendInterval(0.48F)
      ->AppendCallback([mask, point] {
        mask->Destroy();
        point->Destroy();
      });
}
