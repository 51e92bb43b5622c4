#include "app/define/panels.h"
#include "app/panels/layer_manager.h"
#include "app/widgets/ui_common_rule.h"
#include "exhibits.h"
#include "shelf.h"

void ShowRules(Node& stage) {
  namespace LayerID = Define::C_Layer::LayerID;
  Shelf shelf{stage};
  shelf.Add("Quest", [] { LayerManager::OpenPanel(LayerID::UIQuestCollectRule); });
  shelf.Add("QuestRewards", [] { LayerManager::OpenPanel(LayerID::UIQuestCollectRule, UICommonRuleData{.page = 3}); });
  shelf.Add("Halloween", [] { LayerManager::OpenPanel(LayerID::UIHalloweenRule); });
}
