#pragma once

#include "resources/asset_manager.h"
#include "resources/lua_ab_gx.h"

// The default manager of resources (see asset_manager.h). It passes all calls on to LuaABGx.
class LuaRManager : public TSingleton<LuaRManager>, public IAssetManager {
 public:
  using Text = const std::string&;
  Task<> SearchUp(std::int32_t gameId) override;

  bool ModuleCheckXz(std::int32_t, Text type) override { return Gx().isXzToType(type); }
  bool ModuleCheckExit(std::int32_t, Text type) override { return Gx().isExitToType(type); }
  void StartModuleXz(std::int32_t, Text type, CallbackXz call) override { Gx().StartModuleXz(type, std::move(call)); }
  void RemoveModuleRes(std::int32_t, Text type) override { Gx().RemoveModuleRes(type); }
  void RemoveModuleResToTxt(std::int32_t, Text type, Text fileTxtPath) override {
    Gx().RemoveModuleResToTxt(type, fileTxtPath);
  }

  bool NameCheckXz(std::int32_t, Text name) override { return Gx().IsXzToName(name); }
  bool NameCheckExit(std::int32_t, Text name) override { return Gx().isExitToName(name); }
  void StartNameXz(std::int32_t, Text name, CallbackXz call) override { Gx().StartNameXz(name, std::move(call)); }
  void StartNameListXz(std::int32_t, const Names& nameList, CallbackXz call, Text moduleName) override {
    Gx().StartNameListXz(nameList, std::move(call), moduleName);
  }
  std::int64_t GetNameXzSize(std::int32_t, Text name) override { return Gx().GetNameXzSize(name); }
  void RemoveNameRes(std::int32_t, Text name) override { Gx().RemoveNameRes(name); }

  std::int32_t ReplaceCheckCallBack(std::int32_t, Text type) override { return Gx().ReplaceCheckCallBack(type); }
  const FileItems* GetServerVersion(std::int32_t) override {
    return Gx().mServerVersion ? &*Gx().mServerVersion : nullptr;
  }

 private:
  friend TSingleton;
  LuaRManager() = default;
  static LuaABGx& Gx() { return LuaABGx::Instance(); }
};
