#include "ui/popup/pop_scene_manager.h"

#include "api/layers.h"
#include "api/level.h"
#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/machine_events.h"
#include "api/plat_system.h"
#include "api/pop_scene.h"
#include "api/server_clock.h"
#include "api/sign_in.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/reflection/type_info.h"
#include "base/texts.h"
#include "engine/log.h"
#include "engine/time.h"
#include "ui/delay_manager.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/panel_classes.h"
#include "ui/popup/pop_back_view.h"
#include "ui/popup/pop_ups.h"

using Define::S_UIThemeUser::PopUISave;

namespace {

// How often each gift was shown today, saved on the device for each player.
struct PopSceneLocalData {
  std::string data;
  std::int64_t time = 0;  // server time of the last change, in Unix seconds
  template <class T>
  using Members = MemberTable<&T::data, &T::time>;
};

std::string NameOf(const PopUp& popUp) { return FindPanelClass(popUp.panel)->Name(); }

bool Contains(std::span<const int> list, int value) { return std::ranges::find(list, value) != list.end(); }

// In the server's list of pop-ups, the number 1000 + `scene` stands for all gifts. Returns the list with the gifts in
// place of this number.
std::vector<int> WithGifts(std::span<const int> popUILst, std::span<const int> giftLst, int scene) {
  std::vector<int> all;
  for (const int key : popUILst) {
    if (key == 1000 + scene)
      all.insert(all.end(), giftLst.begin(), giftLst.end());
    else
      all.push_back(key);
  }
  return all;
}

}  // namespace

PopSceneManager& PopSceneManager::Instance() {
  static PopSceneManager& instance = *new PopSceneManager;
  return instance;
}

// Reads from the server's settings which pop-ups may open at each PopScene, such as a login.
void PopSceneManager::ReadSwitches() {
  if (std::exchange(read_, true)) return;
  const Ref<IQHModel> switches = GetModel<IQHModel>();
  if (const auto gifts = switches->SceneGiftCfg()) gifts_ = GiftCounts(gifts->resolveGiftLst);
  const auto sort = switches->ScenePopSort();
  if (!sort) return;
  const std::size_t places =
      std::min({sort->ctrlTimesLst.size(), sort->ctrlGiftNumLst.size(), sort->sceneGiftLst.size(),
                sort->scenePopUILst.size(), std::size_t(PopScene::Max) - 1});
  for (const int scene : sort->sceneLst) {
    if (scene < 1 || std::size_t(scene) > places) {
      LogError("ScenePopSort has no entry for the scene " + std::to_string(scene));
      continue;
    }
    const int i = scene - 1;
    series_[PopScene(scene)] = {.giftLst = sort->sceneGiftLst[i],
                                .popUILst = WithGifts(sort->scenePopUILst[i], sort->sceneGiftLst[i], scene),
                                .ctrlTimes = sort->ctrlTimesLst[i],
                                .ctrlGiftNum = sort->ctrlGiftNumLst[i]};
  }
}

// --- Showing the pop-ups of a PopScene, one after the other ---

void PopSceneManager::PopSceneUI(PopScene popScene, bool init) {
  ReadSwitches();
  const auto configured = series_.find(popScene);
  if (configured == series_.end()) return;
  Series& series = configured->second;
  if (init) series.index = -1;
  if (series.index == -1) series.showTimes = 0;  // a new run begins; some series begin without `init`
  ++series.steps;
  series.popUp = nullptr;
  do {
    if (++series.index >= int(series.popUILst.size())) return Finish(popScene, series);
  } while (TryPopUp(popScene, series, series.popUILst[series.index]) == Step::Skipped);
}

PopSceneManager::Step PopSceneManager::TryPopUp(PopScene popScene, Series& series, int key) {
  const PopUp* const popUp = FindPopUp(key);
  if (!popUp || !FindPanelClass(popUp->panel)) {
    LogInfo("PopSceneUI: there is no pop-up " + std::to_string(key) + " yet");
    return Step::Skipped;
  }

  const bool isGift = Contains(series.giftLst, key);
  const bool bCheckGift = !isGift || series.showTimes < series.ctrlGiftNum;
  const bool bGiftEnter = !isGift || series.ctrlTimes != 1 || gifts_.MayShow(popScene, key);
  const bool bExistModule = IsExistModule(*popUp);
  const int index = series.index;
  const bool isEnter = bCheckGift && bGiftEnter && bExistModule && popUp->show(popScene);
  LogInfo(
      FormatText("PopSceneUI: popScene:{0},uiPanelName:{1},isGift:{2},index:{3},totalNum:{4},showTimes{5},"
                 "ctrlGiftNum{6},bGiftEnter{7},bCheckGift{8},bExistModule{9},isEnter:{10}",
                 ValueName(popScene), NameOf(*popUp), isGift, index, series.popUILst.size(), series.showTimes,
                 series.ctrlGiftNum, bGiftEnter, bCheckGift, bExistModule, isEnter ? "true" : "false"));
  if (!isEnter) return Step::Skipped;
  Enter(popScene, series, *popUp, isGift);
  return Step::Waits;
}

bool PopSceneManager::IsExistModule(const PopUp& popUp) const {
  const Define::C_Layer::LayerCfg& row = *Define::C_Layer::GetLayerCfg(popUp.panel);
  return row.xzType == Define::C_UILobby::LobbyBtnIDEnum::None ||
         !GetSystem<ILobbySystem>()->IsNeedXZModule(row.xzType, true);
}

// Lets the series continue when this pop-up closes. Returns false if the pop-up isn't open.
bool PopSceneManager::Join(PopScene popScene, Series& series, const PopUp& popUp) {
  Ref<UIPanel> panel = LayerManager::FindPanel(NameOf(popUp));
  if (!panel && !popUp.other.empty()) panel = LayerManager::FindPanel(popUp.other);
  if (auto* const view = dynamic_cast<PopBackView*>(panel.Get())) {
    view->popScene = popScene;
    view->SceneID = popUp.key;
  } else if (panel) {
    LogError("未继承 PopBackView: " + NameOf(popUp));
  }
  series.popUp = panel;
  if (!panel) return false;
  GoOnWithout(popScene, series).Detach();
  return true;
}

// Continues the series if the pop-up doesn't do this itself, for example because it was destroyed.
Task<> PopSceneManager::GoOnWithout(PopScene popScene, Series& series) {
  constexpr double kDelay = 1;  // seconds to wait after the pop-up has disappeared
  const Ref<UIPanel> popUp = series.popUp;
  const int step = series.steps;
  co_await Until([popUp] { return !popUp || !popUp->node->ActiveSelf(); });
  co_await RealSeconds(kDelay);
  if (series.index == -1 || series.steps != step) co_return;
  if (auto* const view = dynamic_cast<PopBackView*>(popUp.Get())) view->popScene = PopScene::None;
  PopSceneUI(popScene, false);
}

void PopSceneManager::Enter(PopScene popScene, Series& series, const PopUp& popUp, bool isGift) {
  if (isGift) {
    LogInfo("****** 当前面板名称 : " + NameOf(popUp));
    gifts_.Count(popScene, popUp.key);
    ++series.showTimes;
    SaveToLocal();
  }
  if (!Join(popScene, series, popUp)) Await(popScene, series, popUp).Detach();
}

// Waits for a pop-up that opens a moment later. If it doesn't open at all, the series continues without it.
Task<> PopSceneManager::Await(PopScene popScene, Series& series, const PopUp& popUp) {
  constexpr double kTimeout = 2;
  const int index = series.index;
  for (const double end = Time::Now() + kTimeout; Time::Now() < end;) {
    co_await NextFrame();
    if (series.index != index || Join(popScene, series, popUp)) co_return;
  }
  LogError("PopSceneUI: it was promised and isn't there: " + NameOf(popUp));
  PopSceneUI(popScene, false);
}

void PopSceneManager::Finish(PopScene popScene, Series& series) {
  series.index = -1;  // set first, because the calls below may open a page
  if (popScene == PopScene::Login) GetSystem<ISignedSystem>()->SaveFirstLogin();
  if (popScene == PopScene::EnterTheme) SendCommand<HideLoadingTableCommand>();
  SendCommand<Publish<PopUIFinishEvent>>(popScene);
}

bool PopSceneManager::HasSeries(PopScene popScene) {
  ReadSwitches();
  return series_.contains(popScene);
}

bool PopSceneManager::CheckPopSceneFinish(PopScene popScene) const {
  const auto configured = series_.find(popScene);
  return configured == series_.end() || configured->second.index == -1;
}

void PopSceneManager::ForceExitAllPop() {
  for (auto& [popScene, series] : series_) {
    if (series.index == -1) continue;
    series.index = int(series.popUILst.size());
    // An open pop-up ends the series when it closes.
    if (!series.popUp) Finish(popScene, series);
  }
}

// --- How often gifts were shown today ---

void PopSceneManager::SaveToLocal() const {
  const PopSceneLocalData saved{.data = gifts_.ToText(), .time = GetSystem<IServerClock>()->GetServerTime()};
  LogInfo("SaveToLocal data:" + saved.data);
  GetSystem<IStorageSystem>()->SetDataById(PopUISave, saved);
}

void PopSceneManager::LoadLocalValue() {
  ReadSwitches();
  gifts_.Reset();  // the counts may be another player's
  const auto saved = GetSystem<IStorageSystem>()->GetDataByIdOr<std::optional<PopSceneLocalData>>(PopUISave);
  if (!saved) return;
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const bool isNewDay = GetSystem<IPlatSystem>()->CheckIsDiffDay(saved->time, now, true);
  LogInfo("LoadLocalValue:" + saved->data + ",isNewDay:" + (isNewDay ? "True" : "False"));
  if (isNewDay) return ResetData();
  gifts_.FromText(saved->data);
}

void PopSceneManager::ResetData() {
  if (!read_) return;  // nothing was counted yet
  gifts_.Reset();
  SaveToLocal();
}
