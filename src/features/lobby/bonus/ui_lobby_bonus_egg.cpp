#include "api/mission.h"
#include "api/sound.h"
#include "engine/skeleton.h"
#include "features/lobby/bonus/bonus.h"
#include "features/lobby/lobby_events.h"
#include "features/lobby/panel_ids.h"
#include "protocol/PlatData/lobby.msg.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"

namespace LayerID = Define::C_Layer::LayerID;

// Cracks an egg, opens its reward, and closes when the reward has been collected.
class UILobbyBonusEgg : public SystemView {
  Element<Animator> root{*this, "root"};
  Element<Skeleton> za_dan{*this, "za_dan"};
  Element<Node> goldGlow{*this, "UI_dingshi_egg_fangshe_glow_jin_hou"},
      silverGlow{*this, "UI_dingshi_egg_fangshe_glow_yin_hou"};

  struct Manner {
    int openState, endState;
    const char *play, *end;
  };
  static constexpr Manner kSilver{1, 11, "play2", "end2"}, kGold{2, 21, "play1", "end1"};

  bool IsSilver() { return Data<UILobbyBonusEggData>()->Rsp && Data<UILobbyBonusEggData>()->Rsp->type == kSilverBonus; }
  const Manner& Motion() { return IsSilver() ? kSilver : kGold; }

  void OnInit() override {
    constexpr float kPauseBeforeCrack = 1.8f, kPauseBeforeReward = 3.6f;
    DelayManager::WaitTime(kPauseBeforeCrack,
                           [] { GameApp::Interface().GetSystem<ISoundSystem>()->PlaySound("Regular_eggs"); });
    root->SetInteger("state", Motion().openState);
    za_dan->Set(0, Motion().play, false);
    (IsSilver() ? goldGlow : silverGlow)->Show(false);
    Sequence(*node)->AppendInterval(kPauseBeforeReward)->AppendCallback([this] {
      LayerManager::OpenPanel(LayerID::UILobbyBonusReward,
                              UILobbyBonusRewardData{.Rsp = Data<UILobbyBonusEggData>()->Rsp});
    });
  }

  void OnListenEvent() override {
    Listen<FixedTimeAwardCollectEvent>([this](const FixedTimeAwardCollectEvent&) { End(); });
  }

  void End() {
    GetSystem<IMissionSystem>()->ParseRspNormalTask();
    root->SetInteger("state", Motion().endState);
    Sequence(*node)
        ->AppendInterval(0.3f)
        ->AppendCallback([this] { za_dan->Set(0, Motion().end, false); })
        ->AppendInterval(1)
        ->AppendCallback([this] {
          CloseSelf();
          SendCommand<UpdateBonusCommand>();
        });
  }
};
template const PanelClass& PanelOf<UILobbyBonusEgg>();
