#pragma once
// Draws on several threads: at once the parts of a frame and the pictures that it lacks, and in between what will be
// wanted soon.

#include <chrono>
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
  bool DrawSoon(Order order);                                      // before those; false until it is there
  void Share(int parts, const std::function<void(int)>& draw);     // returns when all are drawn, each by some thread
  void FinishUntil(std::chrono::steady_clock::time_point latest);  // returns earlier when there is nothing left to draw
  void Rest();  // drops what nobody waits for; returns when nothing is drawn any more

 private:
  Studio();
  void Work();
  bool DrawNext(std::unique_lock<std::mutex>& guard, std::deque<Order>& from);
  struct Shared {  // work of several parts
    const std::function<void(int)>& draw;
    int parts, next = 0, undrawn = parts;
  };
  void DrawPart(std::unique_lock<std::mutex>& guard, Shared& work);
  bool Help(std::unique_lock<std::mutex>& guard);

  std::mutex lock_;
  std::condition_variable orders_, drawn_;
  std::deque<Order> urgent_, later_;
  std::vector<Shared*> shared_;  // of which parts are left to begin with
  std::unordered_map<std::uint64_t, int> running_;
  Cache<Ready> ready_, fetched_;  // what a frame waits for is fetched at once, and need not be kept
  bool ends_ = false;
  std::vector<std::thread> threads_;
};
