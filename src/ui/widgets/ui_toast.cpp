#include "api/tips.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/grow_with_text.h"

// A short message that closes by itself. If another message arrives, it replaces this one.
class UIToast : public SystemView {
  static constexpr double kShowTime = 5;  // seconds until the message closes

  Element<Text> lTip{*this, "lTip"};
  Element<Button> btnClose{*this, "btnClose"};
  TimerId ending_;

 public:
  UIToast() { NeedStopSpin = false; }

 private:
  void OnListenButton() override {
    btnClose->Click([this] { CloseSelf(); });
  }
  void OnShow() override {
    lTip->SetText(Data<UIToastData>()->msg);
    GrowWithText(*lTip, {110, 1000});
    Cancel(ending_);
    ending_ = After(kShowTime, [this] { CloseSelf(); });
  }
};
template const PanelClass& PanelOf<UIToast>();
