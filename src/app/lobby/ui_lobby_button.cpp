#include "app/lobby/ui_lobby_button.h"

#include "api/downloads.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/remote_config.h"
#include "api/util.h"
#include "base/reflection/type_info.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "player/red_point/red_point_tips.h"
#include "ui/widgets/fit_picture.h"
#include "ui/widgets/time_left_update.h"

using namespace Define::C_UILobby;
using enum LobbyBtnIDEnum;

void UILobbyButton::OnListenButton() {
  BtnItem->Click([this] {
    LogInfo("UILobbyButton Click :" + std::string(button_->name));
    GetSystem<ILobbySystem>()->GoToGuide(button_->id, BtnItem->node);
  });
}

void UILobbyButton::InitItem(const LobbyButton& button, LobbyBtnTypeEnum type) {
  button_ = &button;
  const std::string_view known = ValueName(button.id);
  node->name = std::string(known.empty() ? button.name : known);
  for (Node* part : {spFull.Get(), Lock.Get(), Time.Get(), Rank.Get(), progress.Get(), nHotNode.Get()})
    part->SetActive(false);
  constexpr float kTwoLineHeight = 132;  // height of a button whose caption may have two lines
  if (type != LobbyBtnTypeEnum::Bottom) node->SetHeight(kTwoLineHeight);
  const bool plain = button.id == Set || button.id == SliderBar;
  spDi->Show(!plain && type != LobbyBtnTypeEnum::Bottom);
  Name(std::string(button.name));
  InitRedPoint();
  CheckLock();
  // decorate() may delete this object: if the feature has expired, all buttons are created again.
  const Ref self(this);
  if (button.decorate) button.decorate(*this);
  if (self && !hasOwnIcon_) LoadIcon(std::to_string(int(button.id)));
}

void UILobbyButton::LoadIcon(const std::string& name) {
  const auto keepSize = KeepSize(OwnIcon());
  GetSystem<IUtilSystem>()->LoadButtonSprite(name, spIcon.Get(),
                                             [self = Ref(this), keepSize](const AssetRef<Sprite>& picture) {
                                               keepSize(picture);
                                               if (self) self->CheckXZModule();
                                             });
}

Image& UILobbyButton::OwnIcon() {
  hasOwnIcon_ = true;
  return *spIcon;
}

void UILobbyButton::ChangeFlip() {
  if (std::ranges::count(ListLeftFlip, button_->id)) spIcon->node->scale.x *= -1;
}

void UILobbyButton::InitRedPoint() {
  if (button_->badgeCount || button_->news) AddRedPoint(*BtnItem->node->Find("Corner"), button_->id, {}, 1.1F);
}

// Updates the lock, if the button can have one.
void UILobbyButton::CheckLock() {
  if (HasLock(*button_)) ChangeState(GetSystem<ILobbySystem>()->GetIsLock(button_->id));
}

void UILobbyButton::ChangeState(bool locked, bool gray) {
  constexpr Color kGray{140 / 255.F, 140 / 255.F, 140 / 255.F, 1};
  spIcon->SetColor(locked && gray ? kGray : Color{});
  Lock->SetActive(locked);
  if (locked) Time->SetActive(false);
  if (auto* const point = BtnItem->node->GetBelow<RedPointTips>()) point->InitView();
}

// --- Countdowns ---

void UILobbyButton::CountDown(std::int64_t end, std::function<void()> finished, bool showLeft) {
  Time->SetActive(end > 0 && !Lock->ActiveSelf());
  auto* const clock = TimeTxt->node->GetOrAdd<TimeLeftUpdate>();
  if (end <= 0) return clock->Cancel();
  clock->InitData(
      end, [this](const std::string& text, std::chrono::seconds) { TimeTxt->SetText(text); }, std::move(finished),
      showLeft);
}

void UILobbyButton::ShowTime(const std::string& text) {
  CountDown(0, {});
  Time->SetActive(!text.empty());
  TimeTxt->SetText(text);
}

// --- The feature's module ---

// Downloads the feature's module if necessary. After a failure, tries again later.
void UILobbyButton::CheckXZModule() {
  static constexpr double kMaxPause = 60;
  constexpr int kOverButton = 2;
  if (!GetSystem<ILobbySystem>()->IsNeedXZModule(button_->id, true)) return;
  nHotNode->SetActive(true);  // this node shows the download's progress
  const UILobbyXZThemeData place{.sprite = spIcon->sprite, .holeType = kOverButton, .parent = nHotNode.Get()};
  GetSystem<ILobbySystem>()->StartXZModule(button_->id, place, [self = Ref(this)](bool success, bool) {
    if (!self) return;
    if (success) {
      self->failures_ = 0;
      return;
    }
    const double pause = std::min(kMaxPause, std::pow(2, self->failures_++));
    ::After(*self, pause, [self] { self->CheckXZModule(); });
  });
}
