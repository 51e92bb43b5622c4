#pragma once
// Pools of objects that are used again instead of being destroyed.

#include <functional>
#include <memory>
#include <mutex>
#include <vector>

// A pool for one thread. Alloc returns the object that was released last.
template <class T>
class TObjectPool {
 public:
  using Element = std::shared_ptr<T>;

  explicit TObjectPool(std::function<Element()> rActionAlloc = {}, std::function<void(T&)> rActionFree = {},
                       std::function<void(T&)> rActionDestroy = {})
      : mActionAlloc(std::move(rActionAlloc)),
        mActionFree(std::move(rActionFree)),
        mActionDestroy(std::move(rActionDestroy)) {}

  Element Alloc() {  // null if the pool is empty and has no function that makes objects
    if (mStack.empty()) return mActionAlloc ? mActionAlloc() : nullptr;
    Element top = std::move(mStack.back());
    mStack.pop_back();
    return top;
  }

  void Free(Element rElement) {
    if (!mStack.empty() && mStack.back() == rElement) return;
    if (mActionFree) mActionFree(*rElement);
    mStack.push_back(std::move(rElement));
  }

  void Destroy() {
    if (mActionDestroy)
      for (std::size_t i = mStack.size(); i-- > 0;) mActionDestroy(*mStack[i]);
    mStack.clear();
  }

 private:
  std::vector<Element> mStack;
  std::function<Element()> mActionAlloc;
  std::function<void(T&)> mActionFree, mActionDestroy;
};

// A pool that all threads can use. Each class has its own pool.
template <class T>
class ObjectPool {
 public:
  static std::shared_ptr<T> Get() {
    std::lock_guard lock(lock_);
    return _objectPool.Alloc();
  }
  static void Release(std::shared_ptr<T> element) {
    std::lock_guard lock(lock_);
    _objectPool.Free(std::move(element));
  }

 private:
  static inline std::mutex lock_;
  static inline TObjectPool<T> _objectPool{[] { return std::make_shared<T>(); }};
};
