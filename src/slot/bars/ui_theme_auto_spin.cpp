// Settings of automatic play: when it ends by itself, and how fast it is. For players with a month card.

#include "api/auto_spin.h"
#include "api/gifts.h"
#include "api/lobby_changes.h"
#include "api/panels/features.h"
#include "api/pop_scene.h"
#include "api/remote_config.h"
#include "api/report.h"
#include "api/slot.h"
#include "api/storage.h"
#include "api/storage_keys.h"
#include "base/numbers.h"
#include "engine/log.h"
#include "slot/events/auto_play.h"
#include "slot/events/bars.h"
#include "slot/systems/turn.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/time_left_update.h"

using QHModelData::AutoSpinItemCfg;

namespace {

// Writes a number as short as possible: "2", "0.5", "30".
std::string ShortNumber(float number) {
  char text[32];
  std::snprintf(text, sizeof text, "%.7g", double(number));
  return text;
}

}  // namespace

class UIThemeAutoSpin : public SystemView {
  // One of the three rules that end automatic play: a switch and a slider.
  struct Rule {
    const char* name;
    AutoSpinItemCfg QHModelData::AutoSpinCfg::* steps;
    bool LocalAutoSpinData::* isOn;
    float LocalAutoSpinData::* place;
    std::string (*label)(float value);

    Element<Node> shown, masked;
    Element<Button> off, on;
    Element<Slider> slider;
    Element<Text> text;
    Rule(Component& owner, const char* name, AutoSpinItemCfg QHModelData::AutoSpinCfg::* steps,
         bool LocalAutoSpinData::* isOn, float LocalAutoSpinData::* place, std::string (*label)(float))
        : name(name),
          steps(steps),
          isOn(isOn),
          place(place),
          label(label),
          shown(owner, "sp" + std::string(name)),
          masked(owner, "spMask" + std::string(name)),
          off(owner, "Btn" + std::string(name) + "Off"),
          on(owner, "Btn" + std::string(name) + "On"),
          slider(owner, "Slider" + std::string(name)),
          text(owner, "lSlider" + std::string(name)) {}
  };
  using Cfg = QHModelData::AutoSpinCfg;
  using Data = LocalAutoSpinData;
  Rule rules_[3] = {
      {*this, "Win", &Cfg::winData, &Data::bDKWin, &Data::fWin, [](float value) { return "x" + ShortNumber(value); }},
      {*this, "Lose", &Cfg::loseData, &Data::bDKLose, &Data::fLose,
       [](float value) { return ShortNumber(value * 100) + "%"; }},
      {*this, "Spin", &Cfg::spinData, &Data::bDKSpin, &Data::fSpin, ShortNumber}};

  Element<Button> BtnClose{*this, "BtnClose"}, BtnSure{*this, "BtnSure"}, BtnStop{*this, "BtnStop"},
      BtnGo{*this, "BtnGo"}, BtnInfo{*this, "BtnInfo"};
  Elements<Button> speeds{*this, "ButtonFast{}", 3, 1};
  Element<Node> buttonSelect{*this, "ButtonSelect"}, nUnLock{*this, "nUnLock"}, nLock{*this, "nLock"};
  Element<Text> lEndTime{*this, "lEndTime"};

  Cfg cfg_;
  int selectSpeedIndex_ = 0;

  void OnInit() override {
    cfg_ = GetModel<IQHModel>()->GetAutoSpinCfg();
    const LocalAutoSpinData& saved = GetSystem<IAutoSpinSystem>()->AutoSpinData();
    for (Rule& rule : rules_) {
      const AutoSpinItemCfg& item = cfg_.*rule.steps;
      if (item.step > 0) rule.slider->SetRange(item.min / item.step, item.max / item.step, true);
      rule.slider->SetValueQuietly(saved.*rule.place);
      ShowRule(rule, saved.*rule.isOn);
    }
    ChangeSelectFast(saved.speedIdx);
    UpdateState();
    Report(Define::C_Report::ClickAction::ClickAutoSpinShow);
  }

  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnSure->Click([this] { Confirm(); });
    BtnStop->Click([this] {
      SendCommand<AutoSpinCommnad>(false);
      BtnStop->Show(false);
      BtnSure->Show(true);
    });
    BtnGo->Click([this] {
      GetSystem<IGiftSystem>()->OpenUIMonthCard(Define::C_Report::ZFSceneID::ThemeMonthCard_Go, PopScene::None);
    });
    BtnInfo->Click([] { LayerManager::OpenPanel(Define::C_Layer::LayerID::UIThemeAutoSpinRule); });
    for (int i = 0; i < speeds.Count(); ++i) speeds[i]->Click([this, i] { ChangeSelectFast(i); });
    for (Rule& rule : rules_) {
      rule.on->Click([this, &rule] { ShowRule(rule, true); });
      rule.off->Click([this, &rule] { ShowRule(rule, false); });
      // Moving the slider switches the rule on.
      rule.slider->Change([this, &rule](float value) {
        LogInfo("Slider" + std::string(rule.name) + ":" + ShortNumber(value));
        ShowRule(rule, true);
      });
    }
  }
  void OnListenEvent() override {
    Listen<MonthCardChangeEvent>([this](const MonthCardChangeEvent&) { UpdateState(); });
  }
  void CloseButton() override { CloseSelf(); }

  void ShowRule(Rule& rule, bool isOn) {
    rule.off->Show(isOn);
    rule.on->Show(!isOn);
    rule.shown->SetActive(isOn);
    rule.masked->SetActive(!isOn);
    rule.text->SetText(rule.label(rule.slider->Value() * (cfg_.*rule.steps).step));
  }

  void ChangeSelectFast(int index) {
    selectSpeedIndex_ = std::clamp(index, 0, speeds.Count() - 1);
    Button& chosen = *speeds[selectSpeedIndex_];
    buttonSelect->SetLocalPosition(chosen.node->LocalPosition());
    buttonSelect->GetBelow<Text>()->SetText(chosen.Caption());
  }

  void UpdateState() {
    const Ref<IGiftModel> gifts = GetModel<IGiftModel>();
    const bool hasCard = gifts->HasMonthCard(), isRunning = GetModel<ISlotGameModel>()->IsAutoSpin();
    nUnLock->SetActive(hasCard);
    nLock->SetActive(!hasCard);
    BtnStop->Show(isRunning);
    BtnSure->Show(!isRunning);
    if (!hasCard) return;
    lEndTime->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        gifts->GetEndTime() / 1000,
        [this](const std::string& text, std::chrono::seconds left) {
          const auto days = std::chrono::floor<std::chrono::days>(left).count();
          const std::string inDays = std::to_string(days) + (days == 1 ? " day" : " days");
          lEndTime->SetText("Time Left: " + (days > 0 ? inDays : text));
        },
        [this] {
          if (GetModel<IGiftModel>()->HasMonthCard()) return;
          UpdateState();
        });
  }

  void Confirm() {
    LocalAutoSpinData chosen{.speedIdx = selectSpeedIndex_};
    for (Rule& rule : rules_) {
      chosen.*rule.isOn = rule.off->node->ActiveSelf();
      chosen.*rule.place = rule.slider->Value();
    }
    GetSystem<IStorageSystem>()->SetDataById(Define::S_UIThemeUser::ThemeAutoSpin, chosen);
    const Ref<IAutoSpinSystem> automatic = GetSystem<IAutoSpinSystem>();
    automatic->AutoSpinData(chosen);
    // Removes the number of spins that was chosen in the SPIN button's menu. Only the rules of this panel end automatic
    // play.
    automatic->AutoSpinTotalTimes(0);
    GetSystem<ISlotGameSystem>()->SetSelectSpinIndex(selectSpeedIndex_);
    SendCommand<AutoSpinCommnad>(true);
    CloseSelf();
    SendCommand<OnNotifyBottomSpinClickCommand>(true, true);
    Report(Define::C_Report::ClickAction::UIAutoSpinTrig);
  }
  void Report(Define::C_Report::ReportData report) {
    report.Step = GetModel<IGiftModel>()->HasMonthCard();
    GetSystem<IReportSystem>()->ReportClickAction(report);
  }
};

class UIThemeAutoSpinRule : public SystemView {
  Element<Button> BtnClose{*this, "BtnClose"};
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
  }
  void CloseButton() override { CloseSelf(); }
};

template const PanelClass& PanelOf<UIThemeAutoSpin>();
template const PanelClass& PanelOf<UIThemeAutoSpinRule>();
