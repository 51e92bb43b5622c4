#include "framework/callbacks.h"

struct Subscription::Entry final : Follower {
  CallbackList* list;  // null after the callback is removed from its list
  Ref<Object> owner;
  std::unique_ptr<CallbackList::Function> function;

  Entry(CallbackList& list, Object& owner, std::unique_ptr<CallbackList::Function> function)
      : Follower(owner), list(&list), owner(&owner), function(std::move(function)) {}
  void Leave() {
    if (CallbackList* from = std::exchange(list, nullptr)) from->Remove(*this);
  }
  void OwnerDestroyed() override { Leave(); }
};

void Subscription::UnRegister() {
  if (const std::shared_ptr<Entry> entry = entry_.lock()) entry->Leave();
}

CallbackList::~CallbackList() {
  if (!entries_) return;
  for (const auto& entry : *entries_) entry->list = nullptr;
}

CallbackList::Entries& CallbackList::Changeable() {
  if (!entries_)
    entries_ = std::make_shared<Entries>();
  else if (entries_.use_count() > 1)
    entries_ = std::make_shared<Entries>(*entries_);
  return *entries_;
}

Subscription CallbackList::Join(Object& owner, std::unique_ptr<Function> function) {
  auto entry = std::make_shared<Subscription::Entry>(*this, owner, std::move(function));
  Subscription subscription;
  subscription.entry_ = entry;
  Changeable().push_back(std::move(entry));
  return subscription;
}

void CallbackList::Remove(Subscription::Entry& entry) {
  Entries& entries = Changeable();
  const auto found = std::ranges::find(entries, &entry, [](const auto& each) { return each.get(); });
  // Removes the callback from the list first and then destroys it, because its destructor may change the list again.
  const auto last = std::move(*found);
  entries.erase(found);
}

void CallbackList::Call(const void* argument) const {
  const std::shared_ptr<const Entries> entries = entries_;
  if (!entries) return;
  for (const auto& entry : *entries) {
    Object* const owner = entry->owner.Get();
    if (!owner) continue;
    // Keeps the owner in memory until its callback returns, even if the callback destroys the owner.
    struct Pinned {
      Object& object;
      explicit Pinned(Object& object) : object(object) { object.Pin(); }
      ~Pinned() { object.Unpin(); }
    } pinned(*owner);
    entry->function->Call(argument);
  }
}
