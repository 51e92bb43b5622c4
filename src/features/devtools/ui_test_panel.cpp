#include "api/active.h"
#include "api/client_state.h"
#include "api/effect3d.h"
#include "api/game_config.h"
#include "api/gifts.h"
#include "api/guide.h"
#include "api/lifecycle.h"
#include "api/lobby_events.h"
#include "api/login.h"
#include "api/machine.h"
#include "api/mission.h"
#include "api/panels/features.h"
#include "api/panels/game.h"
#include "api/plat.h"
#include "api/remote_config.h"
#include "api/scene.h"
#include "api/seasonal.h"
#include "api/service_locator.h"
#include "api/social.h"
#include "api/test.h"
#include "app/monitoring/device_quality.h"
#include "base/debuger.h"
#include "engine/device.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/time.h"
#include "features/devtools/button_factory.h"
#include "features/devtools/panel_ids.h"
#include "features/devtools/probes.h"
#include "features/devtools/test_system.h"
#include "player/net/table_net.h"
#include "protocol/PlatData/gifts.msg.h"
#include "sdk/net/net_work.h"
#include "slot/sound/slot_sound.h"
#include "startup/base_game_plat.h"
#include "startup/build_settings.h"
#include "startup/plat_action_id.h"
#include "startup/sdk/game_sdk.h"
#include "startup/ui_login_effect.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/release_manager.h"

using namespace Define;
namespace LayerID = C_Layer::LayerID;

namespace {

using QualityLevel = GraphicsQualityManager::QualityLevel;

template <QualityLevel level>
void SetQuality() {
  if (const auto quality = GraphicsQualityManager::Instance) quality->SetQualityLevel(level);
}
template <int tenths>
void SetSpeed() {
  Time::SetScale(float(tenths) / 10);
}
template <int frames>
void SetFrames() {
  ScreenSettings().framesPerSecond = frames, ScreenSettings().verticalSync = 0;
}
template <int panel>
void Open() {
  LayerManager::OpenPanel(panel);
}
template <void (IQHModel::*flag)(bool), bool on>
void Switch() {
  (*Model<IQHModel>().*flag)(on);
}
template <EnumEffect3DType type, int bet>
void ShowWin() {
  constexpr std::int64_t kTotals[] = {0, 100'000'000, 1'000'000'000, 10'000'000'000};
  System<IEffect3DSystem>()->Play3DEffectByType(type, bet, kTotals[int(type)]);
}
template <EnumEffect3DType type>
std::vector<DevButton::State> Wins(std::array<const char*, 4> captions) {
  return {{captions[0], ShowWin<type, 0>},
          {captions[1], ShowWin<type, 1>},
          {captions[2], ShowWin<type, 2>},
          {captions[3], ShowWin<type, 3>}};
}

// Folds the developers' panel, so that it doesn't cover the panel that a test opens.
void FoldTestPanel() {
  if (const auto tests = UIKit::GetPanel("UITestPanel")) tests->node->Find("trsPanel")->SetActive(false);
}
template <int panel>
void OpenLogin() {
  FoldTestPanel();
  Open<panel>();
}
void LeaveReplay() {
  FoldTestPanel();
  Probes::LeaveReplay();
}

void OpenPage(const char* setting) {
  GameSDK::GamePlat().DoAction(platActionID::actionOpenBrowsers, BuildSetting(setting));
}
void CloseTestPanel() { UIKit::ClosePanel("UITestPanel"); }
void BackToLogin() {
  LayerManager::CloseAllPanelByIgnore({"UILobby"});
  System<ILoginSystem>()->LoginOut();
}
void PrintAssets() {
  ReleaseManager::Instance().Print();
  System<IEffect3DSystem>()->Print();
  System<ISceneSystem>()->Print();
}
void HidePanels() {
  UIKit::HideAllPanel();
  UIKit::ShowPanel("UITestPanel");
}
template <bool on>
void Log() {
  Debuger::SetLogType(on ? Debuger::LogType::all : Debuger::LogType::error);
  SetLogLevel(on ? LogLevel::Info : LogLevel::Error);
}

template <bool on>
void ShowLoginCamera() {
  if (const UILoginEffect* const effect = UILoginEffect::Instance()) effect->GetCamera()->SetEnabled(on);
}
template <int hide>
void HideRegularGift() {
  const auto packInfo = Model<IPlatModel>()->Section<PlatEvent::UserRGPackInfo>();
  if (packInfo) packInfo->hide = hide;
  System<IGiftSystem>()->SetShowNormalGift();
}

Ref<Node> counting;  // objects are counted until this node is destroyed

void StartCounting() {
  counting = Node::Create("Counting", UIKit::Root().node);
  After(*counting, 1, [] {
    Probes::CountObjects();
    Every(*counting, 2, Probes::CountObjects);
  });
}

const std::vector<DevButton>& Buttons() {
  using enum EnumEffect3DType;
  using enum DevButton::Caption;
  static const std::vector<DevButton> all = {
      {{{"关闭测试", CloseTestPanel}}},
      {{{"性能低", SetQuality<QualityLevel::Low>},
        {"性能中", SetQuality<QualityLevel::Medium>},
        {"性能高", SetQuality<QualityLevel::High>},
        {"性能高+", SetQuality<QualityLevel::Ultra>}},
       OfLast},
      {{{"节点统计", StartCounting}, {"取消统计", [] { counting->Destroy(); }}}},
      {{{"关闭日志", Log<false>}, {"打开日志", Log<true>}}},
      {{{"关闭登录弹窗", [] { Model<ITestModel>()->RealGame = false; }},
        {"打开登录弹窗", [] { Model<ITestModel>()->RealGame = true; }}}},
      {{{"返回登录", BackToLogin}}},
      {{{"模拟外网登录", OpenLogin<LayerID::UITestLogin>}}},
      {{{"模拟切服登录", OpenLogin<LayerID::UITestServerLogin>}}},
      {{{"暂停消息", [] { NetWork::Instance().Pause(); }}, {"恢复消息", [] { NetWork::Instance().Resume(); }}}},
      {{{"暂停游戏", Probes::PauseGame}, {"恢复游戏", SetSpeed<10>}}},
      {{{"模拟断网", [] { NetWork::Instance().Close(); }}}},
      {{{"销毁所有弹窗", [] { LayerManager::CloseAllPanel(UILevel::System); }}}},
      {{{"缓存输出", PrintAssets}}},
      {{{"变速_0.1", SetSpeed<1>},
        {"变速_0.2", SetSpeed<2>},
        {"变速_0.5", SetSpeed<5>},
        {"变速_1", SetSpeed<10>},
        {"变速_2", SetSpeed<20>}},
       OfLast},
      {{{"关闭所有UI", HidePanels}, {"打开所有UI", UIKit::ShowAllPanel}}},
      {{{"30帧", SetFrames<30>}, {"60帧", SetFrames<60>}}},
      {{{"新手引导", [] { System<IGuideSystem>()->StartGuide(0); }}}},
      {{{"关闭数值", Switch<&IQHModel::UseLocalZoomTest, false>},
        {"打开数值", Switch<&IQHModel::UseLocalZoomTest, true>}}},
      {{{"模拟离桌", [] { TableNet::Instance().ReqLeaveTable(true); }}}},
      {{{"关闭请求进桌", [] { Model<IGameModel>()->CanEnterTable(false); }},
        {"打开请求进桌", [] { Model<IGameModel>()->CanEnterTable(true); }}}},
      {{{"暂停动画", [] { Probes::AnimateAll(false); }}, {"恢复动画", [] { Probes::AnimateAll(true); }}}},
      {{{"进入社交", [] { System<ISocialSystem>()->EnterSocial(); }},
        {"退出社交",
         [] {
           UIKit::ClosePanel("UISocialWheel_10017");
           System<ISocialSystem>()->ExitSocial();
         }}}},
      {{{"关闭粒子", [] { Probes::ShowParticles(false); }}, {"开启粒子", [] { Probes::ShowParticles(true); }}}},
      {{{"关闭灯光", [] { System<IEffect3DSystem>()->SetVisible(false); }},
        {"开启灯光", [] { System<IEffect3DSystem>()->SetVisible(true); }}}},
      {{{"关闭登录相机", ShowLoginCamera<false>}, {"开启灯登录相机", ShowLoginCamera<true>}}},
      {{{"音效测试1", [] { SlotSound::Instance().PlayCommonBell(); }},
        {"音效测试2", [] { SlotSound::Instance().PlaySound("spin_click"); }}}},
      {{{"金币转化测试", Probes::ConvertCoins}}},
      {{{"通知club分数", Probes::NotifyClubPoints}}},
      {{{"通知challege分数", Probes::NotifyChallenge}}},
      {{{"通知收集邮票", Probes::NotifyStamp}}},
      {{{"模拟震动", [] { System<TestSystem>()->TestShock(); }}}},
      {{{"机台刷新", [] { GameApp::Interface().SendEvent(RspGetAdvertEvent{}); }}}},
      {{{"模拟跨天",
         [] {
           System<IActiveSystem>()->RefreshActive();
           Lifecycle::Announce(LifecycleEvent::Day);
         }}}},
      {{{"关闭删除", Switch<&IQHModel::DeleteTest, false>}, {"打开删除", Switch<&IQHModel::DeleteTest, true>}}},
      {{{"关闭TS", Switch<&IQHModel::TSShowTest, false>}, {"打开TS", Switch<&IQHModel::TSShowTest, true>}}},
      {{{"退出社交", LeaveReplay}}},
      {{{"模拟广播", Probes::ShowDreamPoints}}},
      {{{"开启新通行证", [] { System<INewSlotsPassSystem>()->OpenNewSlotsPass(1030); }}}},
      {Wins<JuBaoPeng>({"聚宝盆档位1", "聚宝盆档位2", "聚宝盆档位3", "聚宝盆档位4"}), OfLast},
      {Wins<JinChan>({"金蟾档位1", "金蟾档位2", "金蟾档位3", "金蟾档位4"}), OfLast},
      {Wins<JinLong>({"金龙档位1", "金龙档位2", "金龙档位3", "金龙档位4"}), OfLast},
      {{{"3d抽奖", Open<LayerID::UIThreeDExtraBetSlot>}}},
      {{{"razovo", [] { System<IRazovoSystem>()->GetRazovoInfo(0); }}}},
      {{{"CloseRazovo", [] { UIKit::ClosePanel("UIRazovo"); }}}},
      {{{"fbTest", [] { OpenPage("groupPage"); }}}},
      {{{"fbTest1", [] { OpenPage("groupInvitation"); }}}},
      {{{"关闭常规礼包", HideRegularGift<1>}, {"打开常规礼包", HideRegularGift<0>}}},
      {{{"换肤1", [] { Model<ILoungeModel>()->IsShowLounge(true); }},
        {"换肤0", [] { Model<ILoungeModel>()->IsShowLounge(false); }}}},
      {{{"rankend", Probes::ShowClubSeason}}},
      {{{"万圣节", Open<LayerID::UIHalloweenMarble>}}},
      {{{"扭蛋机", [] { Model<IClientState>()->testDelay(true); }}}},
  };
  return all;
}

}  // namespace

// The developers' panel, above the game: fields for parameters, and a button for each test.
class UITestPanel : public SystemView {
  static constexpr int kFields = 6;
  Element<Node> trsPanel{*this, "trsPanel"}, rows_{*this, "Buttons/Rows"};
  Element<Button> btnCtrl{*this, "btnCtrl"};
  Elements<InputField> fields_{*this, "Param{}", kFields};

 public:
  UITestPanel() { NeedStopSpin = false; }

 private:
  void OnListenButton() override {
    btnCtrl->Click([this] { trsPanel->SetActive(!trsPanel->ActiveSelf()); });
  }
  void OnInit() override {
    for (int i = 0; i < kFields; ++i)
      fields_[i]->onChange.Add(*this,
                               [this, i](const std::string& text) { GetModel<ITestModel>()->SetInputParam(i, text); });
    auto* const factory = node->GetOrAdd<UIButtonFactory>();
    for (const DevButton& button : Buttons()) factory->Create(button);
  }
};
template const PanelClass& PanelOf<UITestPanel>();
