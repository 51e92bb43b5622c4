#pragma once
// Singletons with one object for each game (domain), or for each group of games with the same servers (area).
// Instance() returns the object of the current game or group.
//
//   class NetWork : public BaseSingleCollocation<NetWork> {
//     friend TSingleton;
//     NetWork() : BaseSingleCollocation(CollocationType::area) {}
//     void OnDispose() override;

#include <memory>
#include <string>
#include <vector>

#include "base/singleton.h"
#include "base/slot_map.h"
#include "base/type_name.h"

enum class CollocationType { area = 1, domian = 2 };

class ICollocation {
 public:
  virtual ~ICollocation() = default;
  virtual CollocationType GetCollocationType() const = 0;
  virtual std::string ClassName() const = 0;
  // Despite its name, makes a new object without this one's data.
  virtual std::unique_ptr<ICollocation> DeepClone() const = 0;
  virtual void CollocationInstance() = 0;  // makes Instance() return this object
  virtual void SetActive(bool active) = 0;
  virtual void Dispose() = 0;
};

class SingleCollocation : public TBaseSingleton<SingleCollocation> {
 public:
  // Registers a singleton that has a separate object for each game or group of games. `instance` is the first object.
  void CollocationObject(ICollocation& instance);

 private:
  friend TSingleton;
  SingleCollocation();

  using Instances = SlotMap<std::string, ICollocation*>;  // objects by the name of their class
  // The stored objects of each game (domain), or of each group of games with the same servers (area).
  using Cache = SlotMap<std::string, Instances>;
  void OnUpdateArea(CollocationType type, const std::string& last, const std::string& now, bool isMain);
  ICollocation& ChangeCollocation(Cache& cache, const std::string& now, const std::string& name,
                                  const ICollocation& old);
  void ClearCollocation(Cache& cache, const std::string& keep);

  Cache _cacheDomainInstance, _cacheAreaInstance;
  Instances _collocationInstance;
  // All objects made by DeepClone; disposed ones stay, too, because other code may still refer to them.
  std::vector<std::unique_ptr<ICollocation>> clones_;
};

template <class T>
class BaseSingleCollocation : public TBaseSingleton<T>, public ICollocation {
 public:
  bool Active() const { return active_; }
  void SetActive(bool active) override { active_ = active; }
  void Dispose() override {
    active_ = false;
    if (std::exchange(_disposed, true)) return;
    OnDispose();
    known_ = false;
  }

  CollocationType GetCollocationType() const override { return Type; }
  std::string ClassName() const override { return ShortTypeName(typeid(T)); }
  std::unique_ptr<ICollocation> DeepClone() const override { return std::unique_ptr<T>(TSingleton<T>::Make()); }
  void CollocationInstance() override { TBaseSingleton<T>::PointInstanceTo(static_cast<T&>(*this)); }

 protected:
  explicit BaseSingleCollocation(CollocationType type) : Type(type) {
    if (!std::exchange(known_, true)) SingleCollocation::Instance().CollocationObject(*this);
  }
  virtual void OnDispose() {}  // called once, when the object is disposed

 private:
  static inline bool known_ = false;
  const CollocationType Type;
  bool active_ = true, _disposed = false;
};
