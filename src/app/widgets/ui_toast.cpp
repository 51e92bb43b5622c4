#include "app/delay_manager.h"
#include "app/panels/shared_panels.h"
#include "app/panels/system_view.h"

// A short message that goes by itself. A new one takes the place of the one that is shown.
class UIToast : public SystemView {
  Element<Node> root{*this, "root"};
  Element<Text> lTip{*this, "root/lTip"};
  Element<Button> btnClose{*this, "root/btnClose"};
  TimerId ending_;

 public:
  UIToast() { NeedStopSpin = false; }

 private:
  void OnListenButton() override {
    btnClose->Click([this] { CloseSelf(); });
  }
  void OnShow() override {
    constexpr double kShown = 5;
    lTip->SetText(Data<UIToastData>()->msg);
    root->SetActive(true);
    Cancel(ending_);
    ending_ = ::After(
        *this, kShown, [this] { CloseSelf(); }, Clocked::Real);
  }
};
template const PanelClass& PanelOf<UIToast>();
