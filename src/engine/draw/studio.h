#pragma once
// Draws on several threads: at once the parts of a frame and the pictures that it lacks, and in between what will be
// wanted soon.

#include <condition_variable>
#include <deque>
#include <thread>

#include "engine/draw/bitmap.h"
#include "engine/draw/cache.h"

struct DrawnPicture {
  Bitmap picture;
  int x = 0, y = 0;  // of its upper left corner, seen from the element's
  float scale = 1;   // pixels in a unit
  bool opaque = false;
};

class Studio {
 public:
  struct Order {
    std::uint64_t key;
    std::function<DrawnPicture()> draw;
  };
  using Ready = std::shared_ptr<const DrawnPicture>;

  static Studio& The();
  ~Studio();
  Ready Find(std::uint64_t key);         // waits for one that is being drawn; none when it has to be ordered
  void DrawNow(std::vector<Order> all);  // returns when they are there
  void DrawLater(Order order);
  void Share(int parts, const std::function<void(int)>& draw);  // returns when all are drawn, each by some thread
  void Rest();  // drops what nobody waits for; returns when nothing is drawn any more

 private:
  Studio();
  void Work();
  bool DrawNext(std::unique_lock<std::mutex>& guard, std::deque<Order>& from);
  bool DrawPart(std::unique_lock<std::mutex>& guard);

  std::mutex lock_;
  std::condition_variable orders_, drawn_;
  std::deque<Order> urgent_, later_;
  const std::function<void(int)>* shared_ = nullptr;
  int nextPart_ = 0, parts_ = 0, undrawn_ = 0;  // of what is shared
  std::unordered_map<std::uint64_t, int> running_;
  Cache<Ready> ready_;
  bool ends_ = false;
  std::vector<std::thread> threads_;
};
