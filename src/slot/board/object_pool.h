#pragma once
// Reuses copies of templates, so that symbols and effects needn't be created again. Unused copies are kept even after
// the player has left a machine.

#include "engine/assets.h"
#include "engine/node.h"

namespace BEObjectPool {

// Declares a pool, which CreateStartupPools fills.
void AddPoolItem(const AssetRef<Template>& prefab, int size);
void CreateStartupPools();
void CreatePool(const AssetRef<Template>& prefab, int initialPoolSize);

// Returns an idle copy of the template, or else a new copy. Position and rotation are relative to the parent.
Node* Spawn(const AssetRef<Template>& prefab, Node* parent, Vec3 position = {}, Vec3 rotation = {});
void Unspawn(Node* copy);  // returns a copy to its pool; destroys a copy without a pool
void ClearPoolItem(const AssetRef<Template>& prefab);

}  // namespace BEObjectPool
