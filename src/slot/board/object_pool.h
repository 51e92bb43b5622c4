#pragma once
// Idle copies of templates, so that symbols and effects come and go without being made anew. They outlive scenes and
// machines.

#include "engine/assets.h"
#include "engine/node.h"

namespace BEObjectPool {

// Declares a pool; the first size stays. CreateStartupPools fills all that were declared.
void AddPoolItem(const AssetRef<Template>& prefab, int size);
void CreateStartupPools();
void CreatePool(const AssetRef<Template>& prefab, int initialPoolSize);

// An idle copy, or a new one. Place and rotation are seen from the parent. None without a template.
Node* Spawn(const AssetRef<Template>& prefab, Node* parent, Vec3 position = {}, Vec3 rotation = {});
void Unspawn(Node* copy);  // destroys what came from no pool
void ClearPoolItem(const AssetRef<Template>& prefab);

}  // namespace BEObjectPool
