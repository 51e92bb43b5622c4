#include "player/models/user_local_model.h"

#include "api/storage.h"
#include "api/storage_keys.h"
#include "engine/log.h"

namespace {

void Attempt(const std::function<void()>& step) {
  try {
    step();
  } catch (const std::exception& error) {
    LogError(std::string("解析数据出现异常：") + error.what());
  }
}

}  // namespace

void UserLocalModel::DeserializeData() {
  Attempt([this] { localData = GetUtility<IStorage>()->LoadData(Define::S_Common::UserData, localData); });
}
void UserLocalModel::SerializeData() {
  Attempt([this] { GetUtility<IStorage>()->SaveData(Define::S_Common::UserData, localData); });
}
