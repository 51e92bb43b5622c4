#include "start_component.h"

#include "engine/resources.h"
#include "engine/templates.h"
#include "startup/base_game_sdk.h"
#include "startup/slot_report.h"
#include "startup/start_progress.h"

namespace {

class StartComponent : public Component {
  void OnWake() override {
    if (SlotReport* report = SlotReport::Instance())
      report->ReportUserActionNotInit(SlotReport::UserAction::EnterLoginScene);
  }
  void OnStart() override {
    const auto product = Resources::Load<TextAsset>("Config/Product");
    BaseGameSDK::Instance().Initialize(product ? product->text : "", false, [] { StartProgress::Tell("Ready"); });
  }
};

}  // namespace

void AddStartComponent() { Templates::Add<StartComponent>("GameStart"); }
