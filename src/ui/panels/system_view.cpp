#include "ui/panels/system_view.h"

#include "api/machine.h"
#include "api/machine_sound.h"
#include "api/report.h"
#include "api/scene.h"
#include "api/slot_kinds.h"
#include "api/sound.h"
#include "engine/log.h"
#include "framework/ui_kit.h"
#include "protocol/PlatData/products.msg.h"

void SystemView::BeforeOpen() {
  AbstractView::BeforeOpen();
  if (needShowBgm) {
    if (GetSystem<ISceneSystem>()->IsInGame() && ISlotSound::instance) {
      ISlotSound::instance->DealMusic_OutLoopMusicFade();
      ISlotSound::instance->DealMusic_OutMuteLoopMusic();
    }
    GetSystem<ISoundSystem>()->PlayMusicView(BGMSound);
  }
  const bool plays = needShowSound || (BNeedShowSound && !needShowBgm);
  if (plays && !Guarded("sound of a panel", [this] { GetSystem<ISoundSystem>()->PlaySound(ShowSound); }))
    LogError("error sound:" + ShowSound);
}

// Returns the page with music that was opened last, except for `closing`. None if there is no such page.
static const SystemView* PageWithMusicBelow(const SystemView& closing) {
  const SystemView* last = nullptr;
  for (const UIPanel* const panel : UIKit::Table())
    if (const auto* const view = dynamic_cast<const SystemView*>(panel);
        view && view != &closing && view->needShowBgm && !view->Leaving())
      last = view;
  return last;
}

void SystemView::BeforeClose() {
  AbstractView::BeforeClose();
  // At the login, no other music starts, because the login screen has none.
  if (!needShowBgm || GetSystem<ISceneSystem>()->IsAtLogin()) return;
  if (GetSystem<ISceneSystem>()->IsInGame()) return CheckMusic();
  const SystemView* const below = PageWithMusicBelow(*this);
  if (!below)
    GetSystem<ISoundSystem>()->PlayHallBgMusic(false);
  else if (below->BGMSound != BGMSound)
    GetSystem<ISoundSystem>()->PlayMusicView(below->BGMSound);
}

// Plays the machine's own music again, at its previous volume.
void SystemView::CheckMusic() {
  const Ref<ISoundSystem> sound = GetSystem<ISoundSystem>();
  const Ref<ISlotSound> machine = ISlotSound::instance;
  const E_FEATURE_GAME feature = GetSystem<IMachineSystem>()->LocalCurStatus();
  if (feature == E_FEATURE_GAME::FeatureNone && (!machine || machine->curMainBgm.empty())) return sound->PauseMusic();
  if (!machine || feature > E_FEATURE_GAME::FeatureBonusGame) return;
  sound->PlayMusic(feature == E_FEATURE_GAME::FeatureFreeGame    ? machine->curFreeBgm
                   : feature == E_FEATURE_GAME::FeatureBonusGame ? machine->curBonusBgm
                                                                 : machine->curMainBgm);
  machine->DealMusic_OutMuteLoopMusic();
}

void SystemView::ReportGiftAction(int giftId, int sceneId,
                                  const std::vector<msg::Sub<PlatEvent::ProductInfo>>& productInfos, int style) {
  if (std::exchange(_hasReport, true)) return;
  const int itemId = productInfos.empty() ? -1 : *productInfos.front()->itemID;
  GetSystem<IReportSystem>()->ReportGiftAction(giftId, sceneId, itemId, style);
}
