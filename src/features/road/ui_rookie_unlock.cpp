#include "features/road/road_panels.h"
#include "features/road/rookie_road.h"
#include "ui/panels/system_view.h"

// Presents a feature that has been unlocked, with a button that opens the feature.
class UIRookieUnLock : public SystemView {
  Element<Image> Icon{*this, "Icon"};
  Element<Text> lName{*this, "lName"}, lDetail{*this, "lDetail"};
  Element<Button> BtnClose{*this, "BtnClose"}, BtnSure{*this, "BtnSure"};

  bool isGo_ = false;

 public:
  UIRookieUnLock() { NeedOpenAnim = NeedCloseAnim = BShowMask = BNeedShowSound = true; }

 private:
  const RookieInfoCfg& Info() {
    return GetModel<RookieModel>()->GetRookieInfoCfg(Data<UIRookieUnLockData>()->rookieID);
  }
  void OnInit() override {
    lName->SetText(Info().name);
    std::string words = Info().detial;
    for (std::size_t at = words.find("\\n"); at != std::string::npos; at = words.find("\\n"))
      words.replace(at, 2, "\n");
    lDetail->SetText(words);
    GetSystem<IRookieRoadSystem>()->ShowRookieRoadImg(Data<UIRookieUnLockData>()->rookieID, *Icon);
  }
  void OnListenButton() override {
    BtnClose->Click([this] { ClickCloseButton(); });
    BtnSure->Click([this] {
      isGo_ = true;
      ClickCloseButton();
    });
  }
  void CloseButton() override { CloseSelf(); }
  void OnClose() override {
    // If `isGo` is 1, the feature opens even if the player has closed this panel without pressing BtnSure.
    if (const auto call = std::exchange(Data<UIRookieUnLockData>()->callBack, nullptr)) call(isGo_ || Info().isGo == 1);
  }
};
template const PanelClass& PanelOf<UIRookieUnLock>();
