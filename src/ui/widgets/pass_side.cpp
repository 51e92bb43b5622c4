#include "ui/widgets/pass_side.h"

#include "protocol/PlatData/goods.msg.h"
#include "ui/widgets/goods_cell.h"

void PassSide::Show(const std::vector<msg::Sub<PlatEvent::GoodsCfg>>& goods) {
  isEmpty_ = goods.empty();
  GoodsCell::Fill(*award, goods);
}

void PassSide::Mark(State state) {
  constexpr float kFaded = 0.4F;
  Ready->SetActive(!isEmpty_ && state.isReady);
  Lock->SetActive(!isEmpty_ && state.isLocked);
  Done->SetActive(!isEmpty_ && state.isDone);
  award->GetOrAdd<CanvasGroup>()->alpha = state.isDone ? kFaded : 1;
}

void PassSide::Click(const std::function<void(int index)>& press) {
  for (int i = 0; i < award->ChildCount(); ++i) Gift(i)->Get<Button>()->Click([press, i] { press(i); });
}
