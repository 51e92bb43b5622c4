#pragma once
// Requests: operations that a coroutine carries out, and that other code can await and cancel.
//
//   auto request = co_await WebRequestAssist::DownloadFile(address);
//
//   struct SizeRequest : AsyncRequest<SizeRequest> { std::int64_t Size = 0; };
//   Task<> Measure(std::shared_ptr<SizeRequest> request) { ...; request->SetResult(request); }
//   AsyncOperation<SizeRequest> GetSize() {
//     auto request = std::make_shared<SizeRequest>();
//     return request->Start([=] { return Measure(request); });
//   }

#include <functional>
#include <memory>
#include <stdexcept>
#include <vector>

#include "base/coroutines.h"

struct OperationCancelled : std::runtime_error {
  OperationCancelled() : runtime_error("The operation was cancelled") {}
};

// The state and the result of an operation, for results of any type. Main thread only.
class AsyncState {
 public:
  enum class Status { Pending, Completed, Cancelled, Faulted };
  ~AsyncState();

  Status GetStatus() const { return status_; }
  bool Done() const { return status_ != Status::Pending; }
  void OnDone(std::function<void()> call);  // calls `call` when the operation ends; at once if it has ended already

  void Complete(std::shared_ptr<void> result);  // throws std::logic_error if the operation has ended already
  void Fault(std::exception_ptr failure);       // if the operation has ended already, only logs the failure
  void Cancel();                                // no effect if the operation has ended already
  void Drop();  // ends the tasks that await this operation, because it will never finish

  Line& Waiting() { return line_; }
  const std::shared_ptr<void>& Result();  // throws if the operation failed or was cancelled

 private:
  void Finish(Status status);
  Status status_ = Status::Pending;
  std::shared_ptr<void> result_;
  std::exception_ptr failure_;
  bool failureSeen_ = false;
  std::vector<std::function<void()>> done_;
  Line line_;
};

// A running request. co_await returns the finished request, or throws OperationCancelled or the routine's exception.
template <class T>
class [[nodiscard]] AsyncOperation {
 public:
  explicit AsyncOperation(std::shared_ptr<AsyncState> state) : state_(std::move(state)) {}
  bool Done() const { return state_->Done(); }
  AsyncState::Status Status() const { return state_->GetStatus(); }
  void OnDone(std::function<void()> call) const { state_->OnDone(std::move(call)); }
  std::shared_ptr<T> Result() const { return std::static_pointer_cast<T>(state_->Result()); }

  struct Wait : Line::Place {
    explicit Wait(std::shared_ptr<AsyncState> state) : Place(state->Waiting()), state(std::move(state)) {}
    bool await_ready() const { return state->Done(); }
    std::shared_ptr<T> await_resume() const { return std::static_pointer_cast<T>(state->Result()); }
    std::shared_ptr<AsyncState> state;
  };
  Wait operator co_await() const { return Wait(state_); }

 private:
  std::shared_ptr<AsyncState> state_;
};

class AsyncRequestBase {
 public:
  void Stop();  // cancels the operation and ends the routine

 protected:
  AsyncRequestBase() = default;
  std::shared_ptr<AsyncState> Begin(RoutineMaker routine);
  void End(std::shared_ptr<void> result);

 private:
  Ref<CoroutineHandler> mHandler;
  std::weak_ptr<AsyncState> mAsyncResult;  // weak, because the operation itself has a reference to the request
};

template <class T>
class AsyncRequest : public AsyncRequestBase {
 public:
  // Runs `routine`, which has to call SetResult(request) at its end. If `routine` throws, the operation fails.
  AsyncOperation<T> Start(RoutineMaker routine) { return AsyncOperation<T>(Begin(std::move(routine))); }
  void SetResult(std::shared_ptr<T> result) { End(std::move(result)); }
};

namespace WaitAsync {

struct WaitForEndOfFrameRequest : AsyncRequest<WaitForEndOfFrameRequest> {};
struct WaitForSecondsRequest : AsyncRequest<WaitForSecondsRequest> {
  float Time = 0;
};

AsyncOperation<WaitForEndOfFrameRequest> WaitForEndOfFrame();
AsyncOperation<WaitForSecondsRequest> WaitForSeconds(float seconds);  // in game time

}  // namespace WaitAsync
