#pragma once
// Draws pictures on several threads: first those for the current frame, then those that will be needed soon.

#include <chrono>
#include <condition_variable>
#include <deque>
#include <thread>

#include "engine/draw/bitmap.h"
#include "engine/draw/cache.h"

struct DrawnPicture {
  Bitmap picture;
  int x = 0, y = 0;  // position of the picture's upper left corner, relative to that of the element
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
  Ready Find(std::uint64_t key);  // returns a picture, and waits while a thread draws it; null if it was never ordered
  void DrawNow(std::vector<Order> all);  // returns when all pictures are drawn
  void DrawLater(Order order);
  bool DrawSoon(Order order);  // orders a picture that is drawn before those of DrawLater
  // draws parts of a picture on all threads; returns when all parts are drawn
  void Share(int parts, const std::function<void(int)>& draw);
  // waits until `latest` while the threads draw; returns earlier if no orders are left
  void FinishUntil(std::chrono::steady_clock::time_point latest);
  void Rest();  // cancels the orders of DrawLater and DrawSoon, and waits until no thread draws

 private:
  Studio();
  void Work();
  bool DrawNext(std::unique_lock<std::mutex>& guard, std::deque<Order>& from);
  struct Shared {  // the parts of a picture that several threads draw together
    const std::function<void(int)>& draw;
    int parts, next = 0, undrawn = parts;
  };
  void DrawPart(std::unique_lock<std::mutex>& guard, Shared& work);
  bool Help(std::unique_lock<std::mutex>& guard);

  std::mutex lock_;
  std::condition_variable orders_, drawn_;
  std::deque<Order> urgent_, later_;
  std::vector<Shared*> shared_;  // pictures with parts that no thread has begun to draw
  std::unordered_map<std::uint64_t, int> running_;
  // `ready_`: pictures that were drawn in advance; `fetched_`: those that a frame has waited for
  Cache<Ready> ready_, fetched_;
  bool ends_ = false;
  std::vector<std::thread> threads_;
};
