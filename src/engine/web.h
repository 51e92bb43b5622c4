#pragma once
// Web requests. They travel in the background; everything they call runs on the main thread, at the beginning of a
// frame or inside Wait.

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/operation.h"

using WebFields = std::vector<std::pair<std::string, std::string>>;

struct WebOptions {
  std::string method = "GET";
  std::string body;
  WebFields headers;
  double timeOut = 0;       // seconds for all of it; 0: as long as it takes
  int redirects = 32;       // one more is a network error
  std::int64_t atMost = 0;  // bytes of the body, else a network error; 0: 64 MiB in memory, 1 GiB elsewhere
  // The body is kept in memory, unless one of these takes it. The file is made anew, its folder must be there. The sink
  // gets blocks of at most 1 MiB; when it refuses one, the request ends with a network error.
  std::string file;
  std::function<bool(std::string_view block)> sink;
};

class WebRequest : public Operation {
 public:
  // --- Once the answer's body begins, as for its sink ---
  int Status() const;                               // 0 before, without an answer, and for files
  std::string Header(std::string_view name) const;  // the case of `name` does not matter

  // --- Once it is done ---
  bool NetworkError() const;  // no answer or not all of it: no connection, time-out, refused by the sink, aborted
  bool HttpError() const;     // an answer, whose status is 400 or more
  bool Failed() const { return NetworkError() || HttpError(); }
  const std::string& Error() const;  // empty when it did not fail
  const std::string& Body() const;   // also of an HTTP error

  // --- At any time ---
  const std::string& Address() const;
  std::int64_t Received() const;  // bytes of the body so far
  float Progress() const override;
  void Abort();

  // Blocks until it is done, for the few places that wait without frames: runs this request's own callbacks and no
  // others. False when the time was too short.
  bool Wait(double atMostSeconds);

  struct Impl;
  explicit WebRequest(std::shared_ptr<Impl> impl) : impl_(std::move(impl)) {}
  ~WebRequest() override;

 private:
  std::shared_ptr<Impl> impl_;
};
using WebRequestRef = std::shared_ptr<WebRequest>;

namespace Web {

// Addresses: "http://", "https://" (with a valid certificate), "file://" in any case, or the path of a file.
WebRequestRef Send(const std::string& address, WebOptions options = {});
WebRequestRef Get(const std::string& address, double timeOut = 0);
WebRequestRef Head(const std::string& address, double timeOut = 0);
WebRequestRef Post(const std::string& address, std::string body, double timeOut = 0);
WebRequestRef PostForm(const std::string& address, const WebFields& form, double timeOut = 0);

std::string Escape(std::string_view text);  // for a value in a query or a form: a blank becomes "%20"
std::string Unescape(std::string_view text);

// Blocks until no request is under way, and runs what they call in the order in which they were sent. A run without a
// window does this before each frame: game time then never runs ahead of an answer, and every run is the same.
void Settle();
int Running();

}  // namespace Web
