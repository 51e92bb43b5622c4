#include "sdk/net/proto_helper.h"

#include <condition_variable>
#include <thread>

#include "base/debuger.h"
#include "engine/time.h"

namespace {

// A thread that runs jobs, one after the other.
class Worker {
 public:
  // A job for the worker. The destructor cancels a waiting job, and waits for the end of a running one.
  class Job {
   public:
    Job(Worker& worker, std::function<void()> work) : worker_(worker), work_(std::move(work)) { worker.Add(*this); }
    Job(const Job&) = delete;
    ~Job() { worker_.Remove(*this); }
    bool Over() { return worker_.WaitFor(*this); }

   private:
    friend class Worker;
    Worker& worker_;
    const std::function<void()> work_;
    enum { Waiting, Running, Ended } state_ = Waiting;
  };

  ~Worker() { Pause(true); }

  void Pause(bool paused) {
    {
      std::lock_guard guard(lock_);
      paused_ = paused;
    }
    changed_.notify_all();
    if (paused && thread_.joinable()) thread_.join();
    if (!paused) Start();
  }

 private:
  void Start() {
    if (!paused_ && !thread_.joinable()) thread_ = std::thread([this] { Run(); });
  }
  void Add(Job& job) {
    {
      std::lock_guard guard(lock_);
      jobs_.push_back(&job);
    }
    changed_.notify_all();
    Start();
  }
  void Remove(Job& job) {
    std::unique_lock guard(lock_);
    std::erase(jobs_, &job);
    changed_.wait(guard, [&] { return job.state_ != Job::Running; });
  }
  // Waits until the job has ended. Returns false if the worker is paused.
  bool WaitFor(Job& job) {
    std::unique_lock guard(lock_);
    changed_.wait(guard, [&] { return job.state_ == Job::Ended || paused_; });
    return job.state_ == Job::Ended;
  }
  void Run() {
    std::unique_lock guard(lock_);
    for (;;) {
      changed_.wait(guard, [&] { return paused_ || !jobs_.empty(); });
      if (paused_) return;
      Job& job = *jobs_.front();
      jobs_.pop_front();
      job.state_ = Job::Running;
      guard.unlock();
      job.work_();
      guard.lock();
      job.state_ = Job::Ended;
      changed_.notify_all();
    }
  }

  std::mutex lock_;
  std::condition_variable changed_;
  std::deque<Job*> jobs_;
  bool paused_ = false;
  std::thread thread_;
};

Worker encoder, parser;

// Runs `work` on the worker. The result always comes exactly one frame later, whatever the device's speed.
Task<> RunDuringFrame(Worker& worker, std::function<void()> work) {
  Worker::Job job(worker, std::move(work));
  co_await NextFrame();
  co_await Until([&job] { return job.Over(); });
}

}  // namespace

namespace NativeProtoHelper {

Task<msg::Any> DeSerializeAsync(const msg::MessageType& type, std::string bytes) {
  msg::Any message;
  co_await RunDuringFrame(parser, [&] { message = msg::Parse(type, bytes); });
  co_return message;
}

Task<std::optional<std::string>> SerializeAsync(msg::Any message) {
  std::optional<std::string> bytes;
  co_await RunDuringFrame(encoder, [&] {
    try {
      if (message) bytes = msg::Serialize(*message.get());
    } catch (const std::exception& failure) {
      Debuger::LogError(std::string("SerializeMsgError: ") + failure.what());
    }
  });
  co_return bytes;
}

void Pause(bool paused) {
  encoder.Pause(paused);
  parser.Pause(paused);
}

}  // namespace NativeProtoHelper

std::string ProtoHelper::Serialize(const msg::Message& message) noexcept {
  try {
    return msg::Serialize(message);
  } catch (...) {
    return {};
  }
}

std::string ProtoHelper::Serialize(const msg::Any& message) noexcept {
  return message ? ProtoHelper::Serialize(*message.get()) : std::string();
}
