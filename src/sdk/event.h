#pragma once
// Handlers, called in the order in which they were added. Main thread only.

#include <functional>
#include <memory>
#include <vector>

// Names one subscription: equal handlers can be told apart.
struct EventToken {
  std::uint64_t number = 0;
  explicit operator bool() const { return number != 0; }
};

template <class... Args>
class Event {
 public:
  using Handler = std::function<void(Args...)>;

  EventToken Add(Handler handler) {
    List list = handlers_ ? *handlers_ : List();
    list.push_back(std::make_shared<Entry>(Entry{++count_, std::move(handler)}));
    handlers_ = std::make_shared<const List>(std::move(list));
    return {count_};
  }
  // Also from inside a handler: a removed one is not called any more.
  void Remove(EventToken& token) {
    const std::uint64_t number = std::exchange(token.number, 0);
    if (number == 0 || !handlers_) return;
    List list;
    for (const auto& entry : *handlers_) {
      if (entry->number == number)
        entry->number = 0;
      else
        list.push_back(entry);
    }
    handlers_ = list.empty() ? nullptr : std::make_shared<const List>(std::move(list));
  }
  bool Empty() const { return !handlers_; }

  // Those that are added meanwhile are called from the next time on.
  void Raise(Args... args) const {
    const auto handlers = handlers_;
    if (!handlers) return;
    for (const auto& entry : *handlers)
      if (entry->number != 0) entry->handler(args...);
  }

 private:
  struct Entry {
    std::uint64_t number;
    Handler handler;
  };
  using List = std::vector<std::shared_ptr<Entry>>;
  std::shared_ptr<const List> handlers_;
  std::uint64_t count_ = 0;
};
