#include "api/level_model.h"
#include "api/lobby_panels.h"
#include "api/report.h"
#include "api/sdk_system.h"
#include "engine/skeleton.h"
#include "ui/panels/system_view.h"

namespace ClickAction = Define::C_Report::ClickAction;

// Asks for one to five stars. After four or five stars, also asks for a rating in the store.
class UIRateStar : public SystemView {
  Elements<Button> BtnStarList{*this, "BtnStar{}", 5, 1};  // the first child of a star is visible while the star is lit
  Element<Text> lTip{*this, "lTip"};
  Element<Node> nCommit{*this, "nCommit"};
  Element<Button> BtnCancel{*this, "BtnCancel"}, BtnSure{*this, "BtnSure"}, BtnClose{*this, "BtnClose"};

  int _selectStar = 0;
  bool _bNeedCommit = false;

  void OnInit() override {
    Report(ClickAction::ClickRateStarShow, GetModel<ILevelModel>()->PerformLevel());
    nCommit->SetActive(false);
    Light(0);
  }

  void OnListenButton() override {
    for (int star = 1; star <= BtnStarList.Count(); ++star)
      BtnStarList[star - 1]->Click([this, star] { OnMenuStar(star); });
    for (const auto& button : {&BtnClose, &BtnCancel}) (*button)->Click([this] { CloseUI(_bNeedCommit); });
    BtnSure->Click([this] {
      const bool commit = _bNeedCommit;
      CloseUI(commit);
      if (commit) GetSystem<ISDKSystem>()->ShowComment();
    });
  }

  // Accepts only the first press on a star. Later presses don't change the rating.
  void OnMenuStar(int star) {
    constexpr int kContent = 4;
    if (_selectStar > 0) return;
    _selectStar = star;
    _bNeedCommit = star >= kContent;
    Light(star);
    lTip->SetText(_bNeedCommit ? "Thank you for your support. Do you want to leave a store rating?"
                               : "We will optimize the product to give you a better experience!");
    nCommit->SetActive(true);
  }
  void Light(int stars) {
    for (int i = 0; i < BtnStarList.Count(); ++i)
      if (Node* const light = BtnStarList[i]->node->Child(0)) light->SetActive(i < stars);
  }

  void CloseUI(bool answer) {
    const auto closeBack = std::exchange(Data<UIRateData>()->closeBack, nullptr);
    CloseSelf();
    Report(ClickAction::ClickRateStarPoint, _selectStar);
    if (closeBack) closeBack(answer);
  }
  void Report(Define::C_Report::ReportData action, int step) {
    action.Step = step;
    GetSystem<IReportSystem>()->ReportClickAction(action);
  }
};
template const PanelClass& PanelOf<UIRateStar>();

// Asks for a rating in the store.
class UIRateUS : public SystemView {
  Element<Animator> root{*this, "root"};
  Element<Node> character{*this, "character"};  // a figure, which is animated if its node has a skeleton
  Element<Button> BtnClose{*this, "BtnClose"}, BtnSure{*this, "BtnSure"};

  // States of the animator: IntState shows the panel, and IntState + kClosing hides it.
  static constexpr int IntState = 1, kClosing = 20;

 public:
  UIRateUS() { needShowSound = true; }

 private:
  void OnInit() override {
    constexpr double kStart = 1.23;
    root->SetInteger("IntState", IntState);
    Play("start", false);
    After(kStart, [this] { Play("loop", true); });
    if (Data<UIRateData>()->type == 1) GetSystem<IReportSystem>()->ReportClickAction(ClickAction::ClickRateUsShow);
  }
  void Play(std::string_view motion, bool loop) {
    if (auto* const skeleton = character->Get<Skeleton>()) skeleton->Set(0, motion, loop);
  }

  void OnListenButton() override {
    BtnClose->Click([this] { CloseUI(false); });
    BtnSure->Click([this] {
      if (BClosing) return;
      CloseUI(true);
      const Ref<ISDKSystem> sdk = GetSystem<ISDKSystem>();
      if (Data<UIRateData>()->type == 0) return sdk->ShowComment();
      GetSystem<IReportSystem>()->ReportClickAction(ClickAction::ClickRateUsOK);
      sdk->GoToPlayStore();
    });
  }

  void CloseUI(bool answer) {
    SystemView::CloseUI(root.Get(), IntState + kClosing, [this, answer] {
      const auto closeBack = std::exchange(Data<UIRateData>()->closeBack, nullptr);
      CloseSelf();
      if (closeBack) closeBack(answer);
    });
  }
};
template const PanelClass& PanelOf<UIRateUS>();
