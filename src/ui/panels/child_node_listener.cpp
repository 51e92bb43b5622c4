#include "ui/panels/child_node_listener.h"

#include "api/machines.h"

void ChildNodeWatcher::OnFrame() {
  const int now = node->ChildCount(), before = std::exchange(childCount, now);
  if (now > before) OnChildNodeAdded();
  if (now < before) OnChildNodeRemoved();
}

void ChildNodeListener::OnWake() {
  auto* const watcher = node->GetOrAdd<ChildNodeWatcher>();
  watcher->OnChildNodeAdded.Add(*this, [this] { HandleChildNodeAdded(); });
  watcher->OnChildNodeRemoved.Add(*this, [this] { HandleChildNodeRemoved(); });
  Listen<SlotPauseCheckEvent>([this] { HandleChildNodeRemoved(); });
}
