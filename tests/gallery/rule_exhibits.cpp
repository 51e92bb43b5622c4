#include "api/panels/features.h"
#include "exhibits.h"
#include "shelf.h"
#include "ui/panels/layer_manager.h"
#include "ui/widgets/ui_common_rule.h"

void ShowRules(Node& stage) {
  namespace LayerID = Define::C_Layer::LayerID;
  Shelf shelf{stage};
  shelf.Add("Quest", [] { LayerManager::OpenPanel(LayerID::UIQuestCollectRule); });
  shelf.Add("QuestRewards", [] { LayerManager::OpenPanel(LayerID::UIQuestCollectRule, UICommonRuleData{.page = 3}); });
  shelf.Add("Halloween", [] { LayerManager::OpenPanel(LayerID::UIHalloweenRule); });
}
