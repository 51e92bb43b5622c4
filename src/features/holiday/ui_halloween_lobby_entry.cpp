#include "features/holiday/ui_halloween_lobby_entry.h"

#include "api/downloads.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/seasonal.h"
#include "engine/frame.h"
#include "features/holiday/panel_ids.h"
#include "ui/panels/layer_manager.h"

using Define::C_UILobby::LobbyBtnIDEnum;

void UIHalloweenLobbyEntry::OnInit() {
  AbstractMonoController::OnInit();
  FetchModule();
}

void UIHalloweenLobbyEntry::OnListenButton() {
  BtnMask->Click([this] {
    if (GetSystem<IHalloweenSystem>()->CheckIsShow())
      LayerManager::OpenPanel(Define::C_Layer::LayerID::UIHalloweenMain);
  });
}

// Downloads the holiday's module. Waits longer after each failure: without a connection, downloads fail at once.
void UIHalloweenLobbyEntry::FetchModule() {
  static constexpr double kLongestPause = 60;
  const Ref<ILobbySystem> lobby = GetSystem<ILobbySystem>();
  if (!lobby->IsNeedXZModule(LobbyBtnIDEnum::Halloween, true, 0)) return;
  if (lobby->GetIsLock(LobbyBtnIDEnum::Halloween)) nHotNode->SetActive(false);
  const UILobbyXZThemeData place{.sprite = spIcon->sprite, .holeType = 0, .parent = nHotNode.Get()};
  lobby->StartXZModule(
      LobbyBtnIDEnum::Halloween, place,
      [self = Ref(this)](bool success, bool) {
        if (!self || success) return;
        After(*self, std::min(kLongestPause, std::pow(2, self->failures_++)), [self] { self->FetchModule(); });
      },
      0);
}
