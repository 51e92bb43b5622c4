#pragma once

#include "api/json.h"
#include "api/storage.h"
#include "framework/architecture.h"

class Storage : public IUtility, public IStorage {};
class Json : public IUtility, public IJson {};

class StorageSystem : public AbstractSystem, public IStorageSystem {
  void OnInit() override;
  IStorage& Store() override;
  std::string KeyOf(std::string_view key, std::int64_t userID) override;
  Ref<IStorage> mStorage;
};
