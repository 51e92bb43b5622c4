#include "framework/architecture.h"

#include "base/type_name.h"
#include "engine/frame.h"
#include "engine/log.h"

Object& IBelongToArchitecture::Listener() { return dynamic_cast<Object&>(*this); }

void IArchitecture::Enter(std::type_index key, Part part) {
  const Part replaced = std::exchange(mContainer[key], part);
  if (replaced.whole && replaced.whole != part.whole) End(*replaced.whole);
}

void IArchitecture::InitNowOrLater(ICanInit& part, Waiting* waiting) {
  if (mInited)
    part.Init();
  else if (waiting)
    waiting->push_back(&part);
}

void IArchitecture::InitParts() {
  // Calls Init of all parts, also of those that are added meanwhile. If an Init throws, the game starts nevertheless.
  const auto initAll = [](Waiting& parts) {
    for (std::size_t i = 0; i < parts.size(); ++i) {
      ICanInit& part = *parts[i];
      try {
        part.Init();
      } catch (...) {
        LogException(std::current_exception(), "Init of " + FullTypeName(typeid(part)));
      }
    }
    parts.clear();
  };
  while (!mModels.empty() || !mSystems.empty()) {
    initAll(mModels);
    initAll(mSystems);
  }
  mInited = true;
}

IArchitecture::Part IArchitecture::Find(const std::type_info& key) const {
  if (const auto found = mContainer.find(key); found != mContainer.end()) return found->second;
  LogInfo("Get Not Exist " + FullTypeName(key));
  return {};
}

void IArchitecture::Leave(const std::type_info& key) {
  const Part part = Find(key);
  if (!part.whole) return;
  mContainer.erase(key);
  End(*part.whole);
}

void IArchitecture::End(Object& part) {
  if (!mInited) return;  // while the container starts, keeps the part, which may still have to be initialised
  for (const auto& [key, other] : mContainer)
    if (other.whole == &part) return;
  // Destroys the part in the next frame. The posted function does nothing, but keeps the part alive until then.
  std::shared_ptr<Object> end(&part, [](Object* ended) { ended->Destroy(); });
  if (Engine::Exists()) Engine::Post([end = std::move(end)] {});
}

const CallbackList* IArchitecture::ListenersTo(std::type_index event) const {
  const auto found = mEvents.find(event);
  return found == mEvents.end() ? nullptr : &found->second;
}

void IArchitecture::ExecuteCommand(ICommand& command) {
  command.SetArchitecture(*this);
  command.Execute();
}
