#pragma once
// Something that takes several frames, such as a web request or loading a scene. It continues even if nothing refers to
// it.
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
  // `call` is called when the operation is done, or at once if it is done already
  void OnDone(std::function<void()> call);

  struct Wait : Line::Place {
    explicit Wait(Operation& of) : Place(of.line_), of(of) {}
    bool await_ready() const { return of.done_; }
    void await_resume() const {}
    Operation& of;
  };
  Wait operator co_await() { return Wait(*this); }

 protected:
  // call it once, on the main thread, while something still refers to the operation
  void Finish();

 private:
  bool done_ = false;
  std::vector<std::function<void()>> calls_;
  Line line_;
};
