#include "player/red_point/red_point_system.h"

#include "api/level.h"
#include "api/lobby.h"

void RedPointSystem::OnInit() {
  Listen<PointChangeStateEvent>([this](const PointChangeStateEvent& change) {
    using Define::C_UILobby::LobbyBtnIDEnum;
    const bool locked = change.id == PointID::Mission && GetSystem<ILobbySystem>()->GetIsLock(LobbyBtnIDEnum::Mission);
    ChangeState(change.id, change.parentIndex, change.index, change.state && !locked);
  });
}

void RedPointSystem::ChangeNum(PointID id, int parentIndex, int index, int num, int deep) {
  RedPoint* node = GetModel<IRedPointModel>()->GetData(id, IRedPointModel::GetUid(parentIndex, index, deep));
  if (!node) return;
  node->num = num;
  node->state = num > 0;
  UpdateReverse(node->parent);
}

void RedPointSystem::ChangeState(PointID id, int parentIndex, int index, bool state) {
  const Ref<IRedPointModel> model = GetModel<IRedPointModel>();
  RedPoint* node = model->GetData(id, IRedPointModel::GetUid(parentIndex, index, model->MaxDepth(id)));
  if (!node) return;
  node->state = state;
  UpdateReverse(node);
}

void RedPointSystem::UpdateReverse(RedPoint* node) {
  for (; node; node = node->parent) {
    if (node->child.empty() && node->state) {
      node->num = 1;
      continue;
    }
    node->num = 0;
    for (const auto& child : node->child)
      if (child->state) node->num += child->num;
    node->state = node->num != 0;
  }
  SendEvent<RedPointEvent>();
}
