// The page of a machine's pass: a map of its levels, on which the player's figure climbs.

#include "api/asset_names.h"
#include "api/connection.h"
#include "api/login.h"
#include "api/mission.h"
#include "api/panels/sales.h"
#include "api/sound.h"
#include "base/texts.h"
#include "features/machine_pass/machine_look.h"
#include "features/machine_pass/machine_pass_events.h"
#include "features/machine_pass/machine_pass_panels.h"
#include "features/machine_pass/new_slots_pass_model.h"
#include "features/machine_pass/panel_ids.h"
#include "features/machine_pass/pass_board.h"
#include "features/machine_pass/pass_node.h"
#include "protocol/PlatData/machine_pass.msg.h"
#include "protocol/PlatData/passes.msg.h"
#include "protocol/PlatDefine.msg.h"
#include "ui/panels/button_request.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_txt_countdown.h"

using namespace PlatEvent;
using Source = UINewSlotsPassBuyData::OpenSource;
namespace LayerID = Define::C_Layer::LayerID;

class UINewSlotsPass : public SystemView {
  Element<Button> CloseBtn{*this, "CloseBtn"}, LeftButton{*this, "LeftButton"}, RightButton{*this, "RightButton"},
      UnLockPassBtn{*this, "UnLockPassBtn"}, infoButton{*this, "infoButton"};
  Element<Text> timeTxt{*this, "timeTxt"}, lCycle{*this, "lCycle"};
  Element<ScrollView> scrollRect{*this, "scrollRect"};
  Element<Node> Map{*this, "Map"}, Player{*this, "Player"};
  Element<Image> Bg{*this, "Bg"}, Avatar{*this, "Avatar"};
  Element<PassBoardView> Themeboard{*this, "Board"};
  Element<PassPuzzleNodeView> ThemePuzzle{*this, "Puzzle"};
  Prototype<Node> pbNode{*this, "pbNode"};

  // `index`: the shown cycle, from 0. After its last mission, the pass starts again with a new cycle.
  int theme_ = 0, index = 0;
  std::vector<Ref<PassEntityView>> passEntityViews;
  ButtonRequest reward_{*this, COLLECT_NT_PASS_REWARD};
  bool lockUpdate = false;  // true while the purchase panel is open; the map isn't updated during this time
  Ref<Tween> walk_;

 public:
  UINewSlotsPass() { BNeedShowSound = true; }

 private:
  static constexpr float kRowHeight = 152, kMarginBelow = 40, kMarginAbove = 130, kPlayerOffset = 78;

  static NewSlotsPassSystem& Passes() { return NewSlotsPassSystem::Instance(); }
  const UserPassInfo& UserPass() const { return Passes().Cycle(theme_, index); }
  int Top() const { return int(passEntityViews.size()); }

  void OnInit() override {
    theme_ = Data<UINewSlotsPassData>()->ThemeID;
    const MachineLook look{theme_};
    if (!look.IsThere() || !Passes().HasPass(theme_)) return After(0, [this] { CloseSelf(); }), void();
    look.Show(*Bg, *mResLoader, "stage");
    look.Show(*Avatar, *mResLoader, "host");
    index = Passes().CycleCount(theme_) - 1;
    MakeNodes();
    Themeboard->SetData(theme_, index, [this] { CloseView(); });
    ThemePuzzle->SetBtn([this] { Passes().OpenSawPuzzle(theme_); });
    auto* const clock = timeTxt->node->GetOrAdd<TimeTxtCountdown>();
    clock->countdownTime = Passes().GetThemeLastTimeNo10(theme_);
    clock->callback = [this] { CloseSelf(); };
    clock->UpdateDay();
  }
  // Creates the levels on the map, with the first one at the bottom.
  void MakeNodes() {
    const int top = Passes().GetPassMaxLv(theme_);
    Map->SetHeight(kMarginBelow + kRowHeight * float(top) + kMarginAbove);
    scrollRect->content = Map;
    for (int level = 1; level <= top; ++level) {
      auto* const view = pbNode.Make(Map.Get())->GetOrAdd<PassEntityView>();
      view->node->name = "level" + std::to_string(level);
      view->node->anchoredPosition = {0, HeightOf(level)};
      view->SetData([this] { CollectPassReward(); },
                    [this] { UserPass().plusFlag != 0 ? CollectPassReward() : OpenBuy(); });
      view->Entity.infi = level == top;
      passEntityViews.push_back(view);
    }
    Player->SetAsLastSibling();
  }
  static float HeightOf(int level) { return kMarginBelow + kRowHeight * (float(level) - 0.5F); }

  void OnOpen() override {
    if (!passEntityViews.empty()) UpdateView(true);
  }

  // --- The player's progress ---

  void UpdateView(bool isInit) {
    if (walk_) walk_->Kill();
    const int curLv = UserPass().lv, lastLv = LastLevel();
    UnLockPassBtn->Show(UserPass().plusFlag == 0);
    if (const double price = Passes().GetNewSlotsPassPrice(theme_); price > 0)
      UnLockPassBtn->SetCaption("GET PLUS PASS $" + TextOf(price));
    ResetLabelBtn();
    Themeboard->UpdateView();
    ThemePuzzle->UpdateFill(theme_);
    if (isInit && lastLv != curLv && curLv <= Passes().EndlessLevel(theme_, index))
      Walk(lastLv, std::min(curLv, Top()));
    else
      Stand(isInit, isInit && lastLv != curLv);
    NewSlotsPassModel::Instance().SaveLastOpenPassInfo();
  }
  // The player's progress when this page was last open. The map animates what has changed since.
  const UserPassInfo& LastSeen() const {
    const auto& seen = NewSlotsPassModel::Instance().LastOpenPassInfos();
    const auto pass = seen.find(theme_);
    const bool isThere = pass != seen.end() && std::size_t(index) < pass->second->passInfo.size();
    return isThere ? *pass->second->passInfo[std::size_t(index)] : UserPass();
  }
  int LastLevel() const { return LastSeen().lv; }

  void Stand(bool isInit, bool hasMore) {
    UpdateReward(isInit, UserPass());
    UpdatePlayerPosAndMapPos(std::min<int>(UserPass().lv, Top()));
    const int due = Passes().EndlessDue(theme_, index);
    if (!hasMore || due == 0) return;
    constexpr double kPause = 0.5;
    passEntityViews.back()->ControlAlive();
    After(kPause, [this, due] { passEntityViews.back()->CountUp(due); });
  }
  void Walk(int from, int to) {
    constexpr float kPause = 0.5F, kStepTime = 0.3F, kLastPause = 0.5F;
    const int first = std::max(from, 1);
    const float walks = std::min(1.F, kStepTime * float(to - first + 1));
    const auto seen = msg::Clone(LastSeen());
    UpdateReward(true, *seen);
    UpdatePlayerPosAndMapPos(std::min(from, Top()));
    walk_ = Sequence(*this)->AppendInterval(kPause)->AppendCallback([this, to, walks] {
      Player->SetActive(true);
      AnchorMoveTo(*Player, {0, HeightOf(to) + kPlayerOffset}, walks);
      ScrollTo(*scrollRect, {0, GetNormalizedPosition(to)}, walks);
    });
    for (int level = first; level <= to; ++level)
      walk_->AppendInterval(kStepTime)->AppendCallback(
          [this, level] { passEntityViews[std::size_t(level) - 1]->ControlAlive(); });
    walk_->AppendInterval(kLastPause)->OnComplete([this] { Stand(false, false); });
  }

  void UpdateReward(bool isInit, const UserPassInfo& pass) {
    for (std::size_t i = 0; i < passEntityViews.size(); ++i) {
      PassEntityView& view = *passEntityViews[i];
      CustomPassSystem::UnpackData(view.Entity, pass, Passes().ConfigOf(theme_, index), int(i) + 1);
      if (view.Entity.infi) CheckInfi(view);
      view.UpdateView(isInit);
    }
  }
  // The last level's reward can be won again. Shows how often the player can collect it now.
  void CheckInfi(PassEntityView& last) {
    const bool isCollected = CustomPassSystem::IsCollected(UserPass(), kPlusTrack, Top());
    if (UserPass().lv < Top() || (UserPass().lv == Top() && !isCollected)) return;
    last.SetTimes(Passes().EndlessDue(theme_, index));
  }

  float GetNormalizedPosition(int level) const {
    const float view = scrollRect->node->Size().y, room = Map->Size().y - view;
    return room <= 0 ? 0 : std::clamp((HeightOf(level) - view / 2) / room, 0.F, 1.F);
  }
  void UpdatePlayerPosAndMapPos(int level) {
    Player->SetActive(level > 0);
    Player->anchoredPosition = {0, HeightOf(level) + kPlayerOffset};
    scrollRect->Stop();
    scrollRect->SetVerticalPosition(GetNormalizedPosition(level));
  }

  // --- Buttons ---

  void OnListenButton() override {
    CloseBtn->Click([this] { CloseView(); });
    LeftButton->Click([this] { Turn(-1); });
    RightButton->Click([this] { Turn(1); });
    UnLockPassBtn->Click([this] { OpenBuy(); });
    infoButton->Click([this] { Passes().OpenSawPuzzleRule(theme_, 1); });
  }
  void CloseView() {
    if (!reward_) CloseSelf();
  }
  void Turn(int way) {
    const int last = Passes().CycleCount(theme_) - 1;
    if (reward_ || passEntityViews.empty() || last < 0) return;
    const int wanted = std::clamp(index + way, 0, last);
    if (std::exchange(index, wanted) == wanted) return;
    UpdateView(true);
  }
  void ResetLabelBtn() {
    const int all = Passes().CycleCount(theme_);
    LeftButton->Show(index > 0);
    RightButton->Show(index + 1 < all);
    lCycle->Show(all > 1);
    lCycle->SetText(FormatText("PASS {0}/{1}", index + 1, all));
  }
  void OpenBuy() {
    if (reward_) return;
    lockUpdate = true;
    LayerManager::OpenPanel(
        LayerID::UINewSlotsPassBuy,
        UINewSlotsPassBuyData{.openSource = Source::PassView, .themeID = theme_, .closeBack = [self = Ref(this)] {
                                if (!self || !std::exchange(self->lockUpdate, false)) return;
                                self->UpdateView(false);
                              }});
  }
  // A press on any reward collects all unclaimed rewards of the pass.
  void CollectPassReward() {
    if (reward_) return;
    LayerManager::OpenPanel(
        LayerID::UINewSlotsPassCollect,
        UINewSlotsPassCollectData{
            .themeID = theme_, .index = index, .type = UserPass().plusFlag != 0, .asked = [self = Ref(this)] {
              if (self) self->reward_.Begin();
            }});
  }

  // --- Replies and notices ---

  // Called after a reconnect: shows the whole page again with the new data.
  void RefreshAll() {
    reward_.End();
    if (passEntityViews.empty()) return;
    index = std::min(index, Passes().CycleCount(theme_) - 1);
    UpdateView(true);
  }
  void OnListenEvent() override {
    Listen<RspNewSlotsPassNotify>([this](const RspNewSlotsPassNotify&) {
      if (lockUpdate || passEntityViews.empty()) return;
      reward_.End();
      UpdateView(false);
    });
    Listen<RspUnlockNewThemePass>([this](const RspUnlockNewThemePass&) {
      constexpr double kPause = 1;
      lockUpdate = false;
      After(kPause, [this] {
        GetSystem<ISoundSystem>()->PlaySound(Define::NewSlotsPass::C_Audio::PassUnLock);
        UpdateView(false);
        for (const auto& view : passEntityViews) view->PlayUnLock();
      });
    });
    Listen<RspNewSlotsPassReward>([this](const RspNewSlotsPassReward&) { reward_.End(); });
    Listen<RspGetPlatInfoEvent>([this](const RspGetPlatInfoEvent&) { RefreshAll(); });
    Listen<RspGetNewSlotsPassNotifyEvent>([this](const RspGetNewSlotsPassNotifyEvent&) { RefreshAll(); });
  }
};
template const PanelClass& PanelOf<UINewSlotsPass>();
