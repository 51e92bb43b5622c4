#include "engine/operation.h"

#include "engine/frame.h"

void Operation::OnDone(std::function<void()> call) {
  if (done_)
    call();
  else
    calls_.push_back(std::move(call));
}

void Operation::Finish() {
  if (std::exchange(done_, true)) return;
  for (const auto& call : std::exchange(calls_, {})) Guarded("operation's end", call);
  while (line_.ResumeFirst()) {
  }
}
