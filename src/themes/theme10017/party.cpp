#include "themes/theme10017/party.h"

#include "api/constants.h"
#include "api/plat.h"
#include "api/sdk_system.h"
#include "api/tips.h"
#include "api/user.h"
#include "api/util.h"
#include "engine/application.h"
#include "slot/config/local_cfg.h"
#include "slot/events.h"
#include "slot/machine/daily_tip.h"
#include "slot/machine/flights.h"
#include "slot/social/social_system.h"
#include "slot/social/table_panels.h"
#include "slot/systems/turn.h"
#include "ui/coins/coins.h"
#include "ui/delay_manager.h"

using DelayManager::WaitTimeAsync;

namespace Theme10017 {

namespace {

constexpr const char* kWinPanel = "UISocialReplay_10017";

// Comes in over all that was there, and goes by itself.
class UISocialTrigger_10017 : public AbstractView {
  Element<Node> sign{*this, "Sign"};

  void OnOpen() override {
    constexpr float kGrows = 0.5F, kSeen = 2.5F;
    sign->scale = {0.2F, 0.2F, 1};
    ScaleTo(*sign, 1, kGrows)->SetEase(Ease::OutBack);
    After(kSeen, [this] { CloseSelf(); });
  }
};

}  // namespace

void TableParty::OnInit() {
  AbstractMonoController::OnInit();
  seats_ = seatNode->Add<UISocialSaveAvatar>();
  flier->SetActive(false);
}

void TableParty::OnListenEvent() {
  Listen<HideLoadingTableEvent>([this](const HideLoadingTableEvent&) {
    seats_->InitData();
    StartRoutine(ComeIn());
  });
  Listen<NotifyCbSyncTrigger>([this](const NotifyCbSyncTrigger& event) {
    if (event.msg->master != GetModel<IUserModel>()->UserID()) StartRoutine(Join());
  });
}

void TableParty::OnDestroy() {
  if (!Define::C_Common::IsEnterSocial || Application::Quitting()) return;
  CloseWheel();
  SocialSystem::Current().ExitSocial();
}

// --- His seat ---

Task<> TableParty::TakeSeat(bool isReEnter) {
  constexpr float kSeen = 0.5F;
  SlotGame& board = node->Get<UITheme_10017>()->Board();
  std::vector<Cell> skates;
  const Grid& reels = board.gameResult.FinalValues;
  for (int x = 0; x < int(reels.size()); ++x)
    for (int y = 0; y < int(reels[std::size_t(x)].size()); ++y)
      if (reels[std::size_t(x)][std::size_t(y)] == kParty) skates.push_back({x, y});
  const auto own = SocialSystem::Current().GetLastTrigerAvatar();
  if (!isReEnter && !skates.empty() && own) {
    for (const Cell at : skates)
      board.LineAnim()->CreateAnim(UILineAnimType::SymbolAfter2, board.GetResultSymbol(at.x, at.y), true);
    co_await WaitTimeAsync(kSeen);
    co_await FlyIn(*own, skates);
    seats_->PlaySelfAvatar();
  }
  if (HasBegun()) co_await Play(false);
}

// The skates become his picture, which takes the next seat.
Task<> TableParty::FlyIn(const Slot2::TCbUser& own, const std::vector<Cell>& skates) {
  constexpr float kGather = 0.4F, kSeen = 1.4F, kWay = 0.4F, kSmall = 0.4F;
  constexpr int kDigits = 3;
  const SlotGame& board = node->Get<UITheme_10017>()->Board();
  const Vec3 middle = board.node->Position() + Vec3(0, board.node->Size().y / 2, 0);
  flier->SetPosition(middle);
  if (skates.size() > 1) {
    Theme10017::Play("land_mix");
    for (const Cell at : skates)
      if (const Node* const skate = board.LineAnim()->GetAnim(at.x, at.y, UILineAnimType::SymbolAfter2))
        FlyCopy(*skate, skate->Position(), *flier);
    co_await WaitTimeAsync(kGather);
  }
  ShowTableUser(own, flierHead.Get());
  flierCredit->SetText(Coins::TransSymbolValue(own.credit, kDigits));
  flier->SetActive(true);
  flier->scale = {kSmall, kSmall, 1};
  ScaleTo(*flier, 1, kGather)->SetEase(Ease::OutBack);
  co_await WaitTimeAsync(kSeen);
  Theme10017::Play("land_fly");
  MoveTo(*flier, seats_->GetCurTargetPos(), kWay);
  ScaleTo(*flier, kSmall, kWay);
  co_await WaitTimeAsync(kWay);
  Theme10017::Play("land_hit");
  flier->SetActive(false);
}

// --- The party ---

bool TableParty::HasBegun() const {
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  return social->IsTrigger && social->CBPlay && !Define::C_Common::IsEnterSocial;
}

Task<> TableParty::Join() {
  if (HasBegun())
    co_await Play(false);
  else
    seats_->ResetData();
}

Task<> TableParty::Play(bool isReplay) {
  constexpr float kBefore = 1, kCovers = 1;
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  social->IsTrigger = false;
  const auto result = isReplay ? social->CBResult_Replay : social->CBResult;
  const auto play = (isReplay ? social->CBPlay_Replay : social->CBPlay).as<Slot2::TPlaySocial1>();
  if (!result || !play) co_return;
  SocialSystem& stage = SocialSystem::Current();
  if (!isReplay) {
    co_await WaitTimeAsync(kBefore);
    stage.EnterSocial();
    seats_->ResetData();
  }
  Theme10017::Play("respin_transition");
  UIKit::OpenPanel<UISocialTrigger_10017>(UILevel::SocialEffectUI);
  co_await WaitTimeAsync(kCovers);
  stage.ChangePopUI(true);
  std::exception_ptr failure;
  try {
    if (co_await ShowWheel(result, play, isReplay)) co_await ShowTableRanks("UISocial_FinalRank_10017", result);
    co_await ShowTableWin(kWinPanel, result);
  } catch (...) {
    failure = std::current_exception();  // the machine must not stand still for ever
  }
  CloseWheel();
  stage.ExitSocial();
  if (failure) std::rethrow_exception(failure);
}

// One that he has missed waits for him. Else he hears that one is still going on, or what the machine has to offer.
Task<> TableParty::ComeIn() {
  constexpr const char *kKnown = "SocialProgressTip", *kToldAt = "LastSocialEnterTip";
  const Ref<ISocialModel> social = GetModel<ISocialModel>();
  SocialSystem& stage = SocialSystem::Current();
  if (social->CBPlay_Replay && social->CBResult_Replay) {
    stage.EnterSocial();
    if (co_await ShowTableWin(kWinPanel, social->CBResult_Replay, true)) co_return co_await Play(true);
    co_return stage.ExitSocial();
  }
  if (!GetSystem<ISlotGameSystem>()->CheckIsSpinFinish()) co_return;
  const AbstractSlotLocalCfg& cfg = *AbstractSlotLocalCfg::instance;
  const std::int64_t now = GetSystem<ISDKSystem>()->GetServerTime();
  const bool isDue = cfg.GetDataById<int>(kKnown) == 0 ||
                     GetSystem<IPlatSystem>()->CheckIsDiffDay(now, cfg.GetDataById<std::int64_t>(kToldAt), true);
  if (!stage.HasSocialPlaying() || !isDue) co_return ShowDailyTip(*node->Get<UITheme_10017>(), *enterTip);
  UISocialTipData tip;
  tip.closeBack = [=](bool isKnown) {
    AbstractSlotLocalCfg::instance->SetDataById(kKnown, int(isKnown));
    AbstractSlotLocalCfg::instance->SetDataById(kToldAt, now);
  };
  OpenSocialTip(std::move(tip));
}

}  // namespace Theme10017
