#include "engine/draw/studio.h"

#include "engine/log.h"

namespace {

constexpr std::size_t kMostPixels = 8'000'000;  // in one generation
constexpr unsigned kMostThreads = 6;

}  // namespace

Studio& Studio::The() {
  static Studio studio;
  return studio;
}

// A crowded machine may have no room for threads. Who needs a picture then draws it himself.
Studio::Studio() : ready_(kMostPixels) {
  const unsigned beside = std::max(1u, std::thread::hardware_concurrency()) - 1;
  try {
    for (unsigned i = 0; i < std::min(beside, kMostThreads); ++i) threads_.emplace_back([this] { Work(); });
  } catch (const std::exception& error) {
    LogWarning("pictures are drawn by " + std::to_string(threads_.size()) + " threads: " + error.what());
  }
}

Studio::~Studio() {
  {
    const std::lock_guard guard(lock_);
    ends_ = true;
  }
  orders_.notify_all();
  for (std::thread& thread : threads_) thread.join();
}

bool Studio::DrawNext(std::unique_lock<std::mutex>& guard, std::deque<Order>& from) {
  if (from.empty()) return false;
  const Order order = std::move(from.front());
  from.pop_front();
  ++running_[order.key];
  guard.unlock();
  auto made = std::make_shared<DrawnPicture>();
  try {
    *made = order.draw();
    made->opaque = std::ranges::all_of(made->picture.pixels, [](Pixel pixel) { return pixel >> 24 == 255; });
  } catch (...) {
    LogException(std::current_exception(), "a picture");
  }
  guard.lock();
  ready_.Add(order.key, made, made->picture.pixels.size() + 100);
  if (--running_[order.key] == 0) running_.erase(order.key);
  drawn_.notify_all();
  return true;
}

bool Studio::DrawPart(std::unique_lock<std::mutex>& guard) {
  if (nextPart_ == parts_) return false;
  const int part = nextPart_++;
  guard.unlock();
  (*shared_)(part);
  guard.lock();
  if (--undrawn_ == 0) drawn_.notify_all();
  return true;
}

// Threads that are still busy with a picture are not waited for: the others draw their parts.
void Studio::Share(int parts, const std::function<void(int)>& draw) {
  std::unique_lock guard(lock_);
  shared_ = &draw;
  nextPart_ = 0, parts_ = undrawn_ = parts;
  orders_.notify_all();
  while (DrawPart(guard))
    ;
  drawn_.wait(guard, [this] { return undrawn_ == 0; });
}

void Studio::Work() {
  std::unique_lock guard(lock_);
  while (!ends_)
    if (!DrawPart(guard) && !DrawNext(guard, urgent_) && !DrawNext(guard, later_))
      orders_.wait(guard, [this] { return ends_ || nextPart_ < parts_ || !urgent_.empty() || !later_.empty(); });
}

Studio::Ready Studio::Find(std::uint64_t key) {
  std::unique_lock guard(lock_);
  if (std::erase_if(later_, [key](const Order& order) { return order.key == key; })) return {};
  drawn_.wait(guard, [&] { return !running_.contains(key); });
  const Ready* const found = ready_.Find(key);
  return found ? *found : nullptr;
}

void Studio::DrawNow(std::vector<Order> all) {
  std::unique_lock guard(lock_);
  ready_.Trim();
  std::vector<std::uint64_t> keys;
  for (Order& order : all) {
    keys.push_back(order.key);
    urgent_.push_back(std::move(order));
  }
  if (all.size() > 1) orders_.notify_all();
  while (DrawNext(guard, urgent_))
    ;
  drawn_.wait(guard,
              [&] { return std::ranges::none_of(keys, [this](std::uint64_t key) { return running_.contains(key); }); });
}

void Studio::Rest() {
  std::unique_lock guard(lock_);
  later_.clear();
  drawn_.wait(guard, [this] { return running_.empty(); });
}

void Studio::DrawLater(Order order) {
  const std::lock_guard guard(lock_);
  const bool isKnown = running_.contains(order.key) || ready_.Find(order.key) ||
                       std::ranges::find(later_, order.key, &Order::key) != later_.end();
  if (isKnown || threads_.empty()) return;
  later_.push_back(std::move(order));
  orders_.notify_one();
}
