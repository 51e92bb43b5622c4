#pragma once
// Draws on several threads: parts of the current frame and its missing pictures at once, and in between pictures that
// will be needed soon.

#include <chrono>
#include <condition_variable>
#include <deque>
#include <thread>

#include "engine/draw/bitmap.h"
#include "engine/draw/cache.h"

struct DrawnPicture {
  Bitmap picture;
  int x = 0, y = 0;  // upper left corner, relative to the element's corner
  float scale = 1;   // pixels per unit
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
  Ready Find(std::uint64_t key);         // waits if the picture is being drawn; null if nobody has ordered it
  void DrawNow(std::vector<Order> all);  // returns when all pictures are drawn
  void DrawLater(Order order);
  bool DrawSoon(Order order);  // is drawn before the orders of DrawLater; false: not drawn yet
  void Share(int parts, const std::function<void(int)>& draw);     // returns when all parts are drawn
  void FinishUntil(std::chrono::steady_clock::time_point latest);  // returns earlier if nothing is left to draw
  void Rest();  // cancels the orders of DrawLater and DrawSoon, and waits until no thread draws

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
  std::vector<Shared*> shared_;  // work with parts that no thread has started
  std::unordered_map<std::uint64_t, int> running_;
  Cache<Ready> ready_, fetched_;  // `fetched_`: for the current frame, which keeps them itself
  bool ends_ = false;
  std::vector<std::thread> threads_;
};
