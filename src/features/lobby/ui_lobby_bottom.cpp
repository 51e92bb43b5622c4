#include "features/lobby/ui_lobby_bottom.h"

#include "api/activities.h"
#include "api/lobby.h"
#include "api/lobby_changes.h"
#include "api/lobby_modules.h"
#include "api/plat_system.h"
#include "api/remote_config.h"
#include "app/lobby/ui_lobby_button.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/lobby_skins.h"
#include "features/lobby/panel_ids.h"
#include "features/lobby/profile/profile_events.h"
#include "player/plat/timed_bonus.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"

using namespace Define::C_UILobby;
namespace LayerID = Define::C_Layer::LayerID;

void SeasonBottom::SetBonusCanCollect(bool canCollect) {
  nEffect->SetActive(canCollect);
  collectTip->SetActive(canCollect);
  staticType->SetActive(!canCollect);
}

void UILobbyBottom::OnInit() {
  AbstractMonoController::OnInit();
  if (!dan->sprite) dan->SetSprite(mResLoader->LoadSync<Sprite>("gift_1"));
  ChangeWithLounge(*nNormal);
  UpdateBg();
  SetBonusCanCollect(false);
  InitBottomUI();
  btn_bonus->Show(FindPanelClass(LayerID::UILobbyBonus) != nullptr);
}

void UILobbyBottom::OnListenButton() {
  btn_bonus->Click([] { LayerManager::OpenPanel(LayerID::UILobbyBonus); });
}

void UILobbyBottom::OnListenEvent() {
  Listen<FixedTimeAwardCollectEvent>([this](const FixedTimeAwardCollectEvent&) {
    bonusCenterType_ = false;
    SetBonusCanCollect(false);
  });
  Listen<CLevelActiveEnterRefresh>([this](const CLevelActiveEnterRefresh&) { UpdateBg(); });
  Listen<ChooseThemeRealEvent>([this](const ChooseThemeRealEvent&) { UpdateBg(); });
  Listen<ShowHalloweenChangeEvent>([this](const ShowHalloweenChangeEvent&) { UpdateBg(); });
}

void UILobbyBottom::UpdateBg() {
  const auto active = EnumSpecialActive(GetSystem<IPlatSystem>()->GetHallSpecialActive());
  const std::string name = active == EnumSpecialActive::Chris       ? "UIChrisLobbyBottom"
                           : active == EnumSpecialActive::ChunJie   ? "UIChunJieLobbyBottom"
                           : active == EnumSpecialActive::Halloween ? "UIHalloweenLobbyBottom"
                                                                    : "";
  const bool isKnown = Templates::Known(name);
  nNormal->SetActive(!isKnown);
  nChris->SetActive(isKnown);
  const Node* const shown = nChris->Child(0);
  if (shown && shown->name == name) return;
  const std::vector<Node*> old(nChris->Children().begin(), nChris->Children().end());
  for (Node* const child : old) child->Destroy();
  if (!isKnown) return;
  season_ = mResLoader->Instantiate<SeasonBottom>(name, nChris.Get());
  if (!season_) return;
  season_->node->name = name;
  ChangeWithLounge(*season_->node);
  season_->SetBonusCanCollect(bonusCenterType_);
}

void UILobbyBottom::InitBottomUI() {
  constexpr Vec2 kSlots[] = {{-296, 81}, {-175, 81}, {175, 81}, {296, 81}};
  constexpr std::size_t kLeftSlots = 2;
  const std::vector<int> ids = GetSystem<ILobbySystem>()->GetHallButtonModuleCfg().bottomLst;
  for (std::size_t i = 0; i < std::min(ids.size(), std::size(kSlots)); ++i) {
    const LobbyButton* const known = FindLobbyButton(LobbyBtnIDEnum(ids[i]));
    if (!known) {
      LogWarning("undefine moudule " + std::to_string(ids[i]));
      continue;
    }
    const auto button = mResLoader->Instantiate<UILobbyButton>("UILobbyButton", BottomContent.Get());
    if (!button) return;
    button->node->anchoredPosition = kSlots[i];
    button->InitItem(*known, LobbyBtnTypeEnum::Bottom);
    if (i < kLeftSlots) button->ChangeFlip();
  }
}

void UILobbyBottom::SetBonusCanCollect(bool canCollect) {
  if (season_ && nChris->Active()) season_->SetBonusCanCollect(canCollect);
  nEffect->SetActive(canCollect);
  collectTip->SetActive(canCollect);
  staticType->SetActive(!canCollect);
  constexpr float kPulseTime = 0.5F, kPulseScale = 1.15F;
  if (pulse_) pulse_->Kill();
  dan->node->scale = {1, 1, 1};
  dan->Stop();
  if (!canCollect) return;
  if (dan->Has("play"))
    dan->Set(0, "play", true);
  else
    pulse_ = ScaleTo(*dan->node, kPulseScale, kPulseTime)->SetEase(Ease::InOutSine)->SetLoops(-1, Loop::Yoyo);
}

void UILobbyBottom::OnFrame() {
  const bool isDue = IsTimedBonusDue();
  if (std::exchange(bonusCenterType_, isDue) != isDue) SetBonusCanCollect(isDue);
}
