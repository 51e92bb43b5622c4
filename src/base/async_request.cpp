#include "base/async_request.h"

#include "engine/frame.h"
#include "engine/log.h"

AsyncState::~AsyncState() {
  if (failure_ && !failureSeen_) LogException(failure_, "request");
}

void AsyncState::OnDone(std::function<void()> call) {
  if (Done())
    call();
  else
    done_.push_back(std::move(call));
}

void AsyncState::Complete(std::shared_ptr<void> result) {
  if (Done()) throw std::logic_error("The operation has ended already");
  result_ = std::move(result);
  Finish(Status::Completed);
}

void AsyncState::Fault(std::exception_ptr failure) {
  if (Done()) return LogException(failure, "request");
  failure_ = failure;
  Finish(Status::Faulted);
}

void AsyncState::Cancel() {
  if (!Done()) Finish(Status::Cancelled);
}

void AsyncState::Drop() {
  if (Done()) return;
  status_ = Status::Cancelled;
  done_.clear();
  line_.AbandonAll();
}

void AsyncState::Finish(Status status) {
  status_ = status;
  for (const auto& call : std::exchange(done_, {})) Guarded("request's end", call);
  while (line_.ResumeFirst()) {
  }
}

const std::shared_ptr<void>& AsyncState::Result() {
  if (failure_) {
    failureSeen_ = true;
    std::rethrow_exception(failure_);
  }
  if (status_ != Status::Completed) throw OperationCancelled();
  return result_;
}

namespace {

// Runs the routine. If the routine throws, the operation fails. If the routine is stopped, the tasks that await the
// operation are dropped.
Task<> RunRequest(std::shared_ptr<AsyncState> state, RoutineMaker routine) {
  struct Guard {
    AsyncState& state;
    bool ended = false;
    ~Guard() {
      if (!ended) state.Drop();
    }
  } guard{*state};
  try {
    co_await routine();
  } catch (...) {
    state->Fault(std::current_exception());
  }
  guard.ended = true;
}

}  // namespace

std::shared_ptr<AsyncState> AsyncRequestBase::Begin(RoutineMaker routine) {
  const auto state = std::make_shared<AsyncState>();
  mAsyncResult = state;
  mHandler = CoroutineManager::Instance().StartHandler([=] { return RunRequest(state, routine); });
  state->OnDone([state = state.get(), handler = mHandler] {
    if (state->GetStatus() != AsyncState::Status::Completed) CoroutineManager::Instance().Stop(handler);
  });
  return state;
}

void AsyncRequestBase::End(std::shared_ptr<void> result) {
  if (const auto state = mAsyncResult.lock()) state->Complete(std::move(result));
}

void AsyncRequestBase::Stop() {
  if (const auto state = mAsyncResult.lock())
    state->Cancel();
  else
    CoroutineManager::Instance().Stop(mHandler);
}

namespace WaitAsync {
namespace {

Task<> WaitForEndOfFrame_Async(std::shared_ptr<WaitForEndOfFrameRequest> request) {
  co_await FrameEnd();
  request->SetResult(request);
}

Task<> WaitForSeconds_Async(std::shared_ptr<WaitForSecondsRequest> request) {
  co_await Seconds(request->Time);
  request->SetResult(request);
}

}  // namespace

AsyncOperation<WaitForEndOfFrameRequest> WaitForEndOfFrame() {
  const auto request = std::make_shared<WaitForEndOfFrameRequest>();
  return request->Start([=] { return WaitForEndOfFrame_Async(request); });
}

AsyncOperation<WaitForSecondsRequest> WaitForSeconds(float seconds) {
  const auto request = std::make_shared<WaitForSecondsRequest>();
  request->Time = seconds;
  return request->Start([=] { return WaitForSeconds_Async(request); });
}

}  // namespace WaitAsync
