#pragma once
// The base of classes that have only one object. It is made when it is first used, and never destroyed.
//
//   class ModuleManager : public TBaseSingleton<ModuleManager> {
//     friend TSingleton;
//     ModuleManager() = default;
//     void __OnInit() override;  // may call Instance()

#include <atomic>
#include <mutex>
#include <type_traits>

namespace Tavo::Core {

template <class T>
class TSingleton {
 public:
  static T& Instance() {
    static_assert(!std::is_default_constructible_v<T>, "class must contain a private constructor");
    if (T* made = instance.load(std::memory_order_acquire)) return *made;
    std::lock_guard lock(SyncRoot);
    if (!instance) instance = Make();
    return *instance;
  }
  static T& GetInstance() { return Instance(); }

 protected:
  static T* Make() { return new T(); }

 private:
  static inline std::recursive_mutex SyncRoot;
  static inline std::atomic<T*> instance = nullptr;
};

// The only object of a class whose constructor is public.
template <class T>
class Singleton {
 public:
  static T& GetInstance() {
    static T* const instance = new T();
    return *instance;
  }
};

}  // namespace Tavo::Core

namespace SDK::Scripts::Basic {

template <class T>
class TBaseSingleton : public Tavo::Core::TSingleton<T> {
 public:
  static T& Instance() {
    if (T* current = _instance.load(std::memory_order_acquire)) return *current;
    std::lock_guard lock(initLock);
    if (T* current = _instance) return *current;
    T& made = Tavo::Core::TSingleton<T>::Instance();
    _instance = &made;  // set before __OnInit, because __OnInit may call Instance()
    static_cast<TBaseSingleton&>(made).__OnInit();
    return *_instance;
  }
  static T& GetInstance() { return Instance(); }

  virtual ~TBaseSingleton() = default;

 protected:
  virtual void __OnInit() {}
  // Makes Instance() return `other` from now on. Some classes have one object for each group of games, and switch
  // between them.
  static void PointInstanceTo(T& other) { _instance = &other; }

 private:
  static inline std::recursive_mutex initLock;
  static inline std::atomic<T*> _instance = nullptr;
};

}  // namespace SDK::Scripts::Basic

using SDK::Scripts::Basic::TBaseSingleton;
using Tavo::Core::TSingleton;
