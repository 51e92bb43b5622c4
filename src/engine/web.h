#pragma once
// Web requests. They run in the background; their callbacks run on the main thread, at the beginning of a frame or
// inside Wait.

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
  double timeOut = 0;  // seconds for the whole request; 0: no limit
  int redirects = 32;  // largest number of redirects; one more is a network error
  // largest size of the body in bytes; more is a network error. 0: 64 MiB in memory, 1 GiB in a file or sink
  std::int64_t atMost = 0;
  // Where the reply's body is written. By default, the body is kept in memory.
  // - `file`: a file that is replaced; its folder must exist
  // - `sink`: a function that gets blocks of at most 1 MiB; if it returns false, the request ends with a network error
  std::string file;
  std::function<bool(std::string_view block)> sink;
};

class WebRequest : public Operation {
 public:
  // --- Available as soon as the reply's body begins, also in the sink ---
  int Status() const;  // the HTTP status; 0 before the body begins, without a reply, and for files
  std::string Header(std::string_view name) const;  // upper and lower case in `name` make no difference

  // --- Available after the request is done ---
  bool NetworkError() const;
  bool HttpError() const;  // true: the reply has a status of 400 or more
  bool Failed() const { return NetworkError() || HttpError(); }
  const std::string& Error() const;  // why the request has failed; empty if it hasn't
  const std::string& Body() const;   // the reply's body, also after an HTTP error

  // --- Available at any time ---
  const std::string& Address() const;
  std::int64_t Received() const;  // bytes of the body that have arrived so far
  float Progress() const override;
  void Abort();

  // Waits until the request is done, without running frames. Returns false if this takes too long.
  bool Wait(double atMostSeconds);

  struct Impl;
  explicit WebRequest(std::shared_ptr<Impl> impl) : impl_(std::move(impl)) {}
  ~WebRequest() override;

 private:
  std::shared_ptr<Impl> impl_;
};
using WebRequestRef = std::shared_ptr<WebRequest>;

namespace Web {

// Possible addresses: "http://", "https://" (with a valid certificate), "file://", or the path of a file.
WebRequestRef Send(const std::string& address, WebOptions options = {});
WebRequestRef Get(const std::string& address, double timeOut = 0);
WebRequestRef Head(const std::string& address, double timeOut = 0);
WebRequestRef Post(const std::string& address, std::string body, double timeOut = 0);
WebRequestRef PostForm(const std::string& address, const WebFields& form, double timeOut = 0);

std::string Escape(std::string_view text);  // for a value in an address or in a form: a blank becomes "%20"
std::string Unescape(std::string_view text);

// Waits for all requests, and calls their callbacks in the order in which the requests were sent.
void Settle();
int Running();

}  // namespace Web
