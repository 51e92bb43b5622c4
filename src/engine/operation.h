#pragma once
// Something that takes several frames, e.g. a web request or loading a scene. It goes on even if nothing refers to it.
//
//   auto request = Web::Get(address);
//   co_await *request;

#include <functional>
#include <vector>

#include "engine/waits.h"

class Operation {
 public:
  Operation() = default;
  Operation(const Operation&) = delete;
  virtual ~Operation() = default;

  bool Done() const { return done_; }
  virtual float Progress() const { return done_ ? 1.0f : 0.0f; }  // 0 to 1
  void OnDone(std::function<void()> call);                        // calls at once if it is already done

  struct Wait : Line::Place {
    explicit Wait(Operation& of) : Place(of.line_), of(of) {}
    bool await_ready() const { return of.done_; }
    void await_resume() const {}
    Operation& of;
  };
  Wait operator co_await() { return Wait(*this); }

 protected:
  void Finish();  // once, on the main thread; the caller must hold a reference to the operation

 private:
  bool done_ = false;
  std::vector<std::function<void()>> calls_;
  Line line_;
};
