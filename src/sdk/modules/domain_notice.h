#pragma once

#include "base/shared_notice.h"
#include "startup/sdk/domain_manager.h"

// A Notice whose listeners are only called while their domain is the current one (domain_manager.h).
template <class... Args>
class DomainNotice {
 public:
  using Call = typename Notice<Args...>::Call;

  // Returns the listener's number, which Remove takes.
  int Add(Call call) { return notice_.Add(InThisDomain(std::move(call))); }
  int Add(Object& owner, Call call) { return notice_.Add(owner, InThisDomain(std::move(call))); }
  void Remove(int number) { notice_.Remove(number); }
  void operator()(Args... args) const { notice_(args...); }

 private:
  static Call InThisDomain(Call call) {
    return [call = std::move(call), domain = DomainManager::Instance().Domain()](Args... args) {
      if (DomainManager::Instance().Domain() == domain) call(args...);
    };
  }
  Notice<Args...> notice_;
};
