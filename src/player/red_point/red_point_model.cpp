#include "player/red_point/red_point_model.h"

namespace {

struct TreeShape {
  PointID id;
  int children = 0;
  int maxDepth = 1;
  std::vector<int> grandchildren = {};  // of each child
};
// Trees that are not listed are a single dot.
const TreeShape kTrees[] = {
    {PointID::Email, 3, 2},      {PointID::Mission, 3, 2, {0, 8, 10}},
    {PointID::Jouney, 1, 2},     {PointID::Quest, 2, 2},
    {PointID::Stamp, 5, 2},      {PointID::QuestCollect, 5, 2},
    {PointID::Club, 2, 2},       {PointID::FirstPayGift, 3, 2},
    {PointID::LobbyFrame, 3, 2}, {PointID::Frame, 4, 1},
    {PointID::VIP, 16, 2},       {PointID::NewTask, 8, 2},
    {PointID::BuildDream, 7, 2}, {PointID::Halloween, 7, 2},
};

void AddChildren(RedPoint& parent, int count) {
  for (int i = 0; i < count; ++i) {
    auto& node = parent.child.emplace_back(std::make_unique<RedPoint>());
    node->id = int(parent.child.size()) - 1;
    node->deep = parent.deep + 1;
    node->parent = &parent;
    node->uid = IRedPointModel::GetUid(parent.id, node->id, node->deep);
  }
}

RedPoint* Find(RedPoint& node, int uid) {
  if (node.uid == uid) return &node;
  for (const auto& child : node.child)
    if (RedPoint* found = Find(*child, uid)) return found;
  return nullptr;
}

}  // namespace

void RedPointModel::OnInit() {
  for (int id = 0; id <= int(PointID::Halloween); ++id) trees_[PointID(id)];
  for (const TreeShape& shape : kTrees) {
    Tree& tree = trees_[shape.id];
    tree.maxDepth = shape.maxDepth;
    AddChildren(tree.root, shape.children);
    for (std::size_t i = 0; i < shape.grandchildren.size(); ++i)
      AddChildren(*tree.root.child[i], shape.grandchildren[i]);
  }
}

RedPoint* RedPointModel::GetData(PointID id, int uid) {
  const auto tree = trees_.find(id);
  return tree == trees_.end() ? nullptr : Find(tree->second.root, uid);
}

void RedPointModel::AddNode(PointID id, int parentUID) {
  RedPoint* parent = GetData(id, parentUID);
  if (!parent) return;
  ++trees_[id].maxDepth;
  AddChildren(*parent, 1);
}
