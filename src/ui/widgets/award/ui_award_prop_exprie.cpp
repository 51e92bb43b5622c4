#include "api/goods_ids.h"
#include "api/stamp.h"
#include "protocol/PlatData/timed_props.msg.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/award/award_data.h"

using Define::C_Common::PropId;

// Shows magic stamps that have expired, one after the other.
class UIAwardPropExprie : public SystemView {
  Element<Node> versatile{*this, "anims/versatile"}, mystic{*this, "anims/mystic"};
  Element<Button> BtnCollect{*this, "BtnCollect"};

  std::deque<msg::Sub<PlatEvent::PropExpireInfo>> waiting_;
  std::vector<std::function<void()>> callbacks_;  // callbacks of all calls that have opened the page
  bool shows_ = false;

  void OnListenButton() override {
    BtnCollect->Click([this] { waiting_.empty() ? CloseSelf() : ShowNext(); });
  }
  // If the page is already open, the new items are shown after the current ones.
  void OnOpen() override {
    const auto data = Data<UIAwardPropExprieData>();
    waiting_.insert(waiting_.end(), data->propExpireInfos.begin(), data->propExpireInfos.end());
    callbacks_.push_back(data->callback);
    if (!shows_) ShowNext();
  }
  void ShowNext() {
    shows_ = !waiting_.empty();
    const auto prop = shows_ ? waiting_.front() : nullptr;
    if (shows_) waiting_.pop_front();
    const int id = prop ? *prop->propID : 0;
    versatile->Show(id == int(PropId::VERSATILE_STAMPS));
    mystic->Show(id == int(PropId::MYSTIC_STAMPS));
    if (versatile->ActiveSelf() || mystic->ActiveSelf()) GetSystem<IStampSystem>()->AddMagiStamp(prop);
  }
  void OnClose() override {
    for (const auto& call : std::exchange(callbacks_, {}))
      if (call) Guarded("end of expired props", call);
  }
};
template const PanelClass& PanelOf<UIAwardPropExprie>();
