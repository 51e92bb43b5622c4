#include "engine/draw/studio.h"

#include <malloc.h>
#include <atomic>

#include "engine/draw/rows.h"
#include "engine/log.h"

namespace {

// Sizes of two caches, in pixels: for pictures that were drawn in advance, and for all others.
constexpr std::size_t kMaxPixels = 16'000'000, kMaxFetched = 1'000'000;
constexpr unsigned kMaxThreads = 6;

// Lets the process keep the memory of large pictures, because getting it from the system again is slow.
void KeepMemory() {
  constexpr int kLargest = 32 << 20, kSpare = 256 << 20;  // bytes
  mallopt(M_MMAP_THRESHOLD, kLargest);
  mallopt(M_TRIM_THRESHOLD, kSpare);
}

// True while this thread draws a picture for later. Other threads then don't help, because they have more urgent work.
thread_local bool isAhead = false;
std::atomic<int> awaited = 0;  // number of callers that need a picture now, although it was ordered for later

}  // namespace

Studio& Studio::The() {
  static Studio studio;
  return studio;
}

// Starts the drawing threads. If the system refuses to start any, the caller draws by itself.
Studio::Studio() : ready_(kMaxPixels), fetched_(kMaxFetched) {
  KeepMemory();
  const unsigned beside = std::max(1u, std::thread::hardware_concurrency()) - 1;
  try {
    for (unsigned i = 0; i < std::min(beside, kMaxThreads); ++i) threads_.emplace_back([this] { Work(); });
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
  isAhead = &from == &later_;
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
  (isAhead ? ready_ : fetched_).Add(order.key, made, made->picture.pixels.size() + 100);
  if (--running_[order.key] == 0) running_.erase(order.key);
  drawn_.notify_all();
  return true;
}

void Studio::DrawPart(std::unique_lock<std::mutex>& guard, Shared& work) {
  const int part = work.next++;
  if (work.next == work.parts) std::erase(shared_, &work);
  guard.unlock();
  work.draw(part);
  guard.lock();
  if (--work.undrawn == 0) drawn_.notify_all();
}

// Draws all parts on several threads, including the calling one, and returns when they are done.
void Studio::Share(int parts, const std::function<void(int)>& draw) {
  if (parts < 1) return;
  std::unique_lock guard(lock_);
  Shared work{draw, parts};
  shared_.push_back(&work);
  orders_.notify_all(), drawn_.notify_all();
  while (work.next < parts) DrawPart(guard, work);
  drawn_.wait(guard, [&work] { return work.undrawn == 0; });
}

void EachPart(int parts, const std::function<void(int)>& draw) {
  if (!isAhead || awaited > 0) return Studio::The().Share(parts, draw);
  for (int part = 0; part < parts; ++part) draw(part);
}

void EachRow(int first, int end, int width, const std::function<void(int y)>& draw) {
  constexpr int kRows = 32;
  constexpr std::int64_t kMinPixels = 50'000;
  const bool isShared = std::int64_t(end - first) * width >= kMinPixels;
  const int rows = isShared ? kRows : std::max(1, end - first);
  const auto part = [&](int number) {
    for (int y = first + number * rows; y < std::min(end, first + (number + 1) * rows); ++y) draw(y);
  };
  if (isShared)
    EachPart((end - first + rows - 1) / rows, part);
  else
    part(0);
}

bool Studio::Help(std::unique_lock<std::mutex>& guard) {
  if (shared_.empty()) return DrawNext(guard, urgent_);
  DrawPart(guard, *shared_.back());
  return true;
}

void Studio::Work() {
  std::unique_lock guard(lock_);
  while (!ends_)
    if (!Help(guard) && !DrawNext(guard, later_))
      orders_.wait(guard, [this] { return ends_ || !shared_.empty() || !urgent_.empty() || !later_.empty(); });
}

Studio::Ready Studio::Find(std::uint64_t key) {
  std::unique_lock guard(lock_);
  if (std::erase_if(later_, [key](const Order& order) { return order.key == key; })) return {};
  ++awaited;
  while (running_.contains(key))
    if (shared_.empty())
      drawn_.wait(guard);
    else
      DrawPart(guard, *shared_.back());
  --awaited;
  for (Cache<Ready>* const known : {&ready_, &fetched_})
    if (const Ready* const found = known->Find(key)) return *found;
  return {};
}

void Studio::DrawNow(std::vector<Order> all) {
  std::unique_lock guard(lock_);
  ready_.Trim(), fetched_.Trim();
  std::vector<std::uint64_t> keys;
  for (Order& order : all) {
    keys.push_back(order.key);
    urgent_.push_back(std::move(order));
  }
  if (all.size() > 1) orders_.notify_all();
  const auto isDone = [&] {
    return std::ranges::none_of(keys, [this](std::uint64_t key) { return running_.contains(key); });
  };
  while (Help(guard) || !isDone()) drawn_.wait(guard, [&] { return !shared_.empty() || !urgent_.empty() || isDone(); });
}

void Studio::FinishUntil(std::chrono::steady_clock::time_point latest) {
  std::unique_lock guard(lock_);
  drawn_.wait_until(guard, latest, [this] { return later_.empty() && running_.empty(); });
}

void Studio::Rest() {
  std::unique_lock guard(lock_);
  later_.clear();
  drawn_.wait(guard, [this] { return running_.empty(); });
}

// Lets a thread draw this picture before all others that are ordered for later. Returns true if the picture is already
// drawn, or if there are no threads.
bool Studio::DrawSoon(Order order) {
  const std::lock_guard guard(lock_);
  if (ready_.Find(order.key) || fetched_.Find(order.key) || threads_.empty()) return true;
  if (running_.contains(order.key)) return false;
  std::erase_if(later_, [&order](const Order& other) { return other.key == order.key; });
  later_.push_front(std::move(order));
  orders_.notify_one();
  return false;
}

void Studio::DrawLater(Order order) {
  const std::lock_guard guard(lock_);
  const bool isKnown = running_.contains(order.key) || ready_.Find(order.key) ||
                       std::ranges::find(later_, order.key, &Order::key) != later_.end();
  if (isKnown || threads_.empty()) return;
  later_.push_back(std::move(order));
  orders_.notify_one();
}
