#pragma once
// A small web server on the loopback interface, for tests and for stand-in web services. It is in a library of its own,
// web_server.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/web.h"

struct WebCall {
  std::string method;
  std::string path;   // as it was sent, without the query
  std::string query;  // without the "?"
  std::string body;
  WebFields headers;
  std::string Header(std::string_view name) const;
  std::string Field(std::string_view name) const;  // from the query, else from a form; decoded
};

struct WebAnswer {
  int status = 200;
  std::string body;
  WebFields headers;
  double delay = 0;            // seconds before the reply
  std::int64_t cutAfter = -1;  // closes the connection after this number of the body's bytes
};

class WebServer {
 public:
  // `answer` runs on a thread of the server, one call at a time. Port 0: any free one.
  using Answering = std::function<WebAnswer(const WebCall&)>;
  explicit WebServer(Answering answer, int port = 0);
  ~WebServer();

  int Port() const;
  std::string Address() const;         // "http://127.0.0.1:PORT"
  std::vector<WebCall> Calls() const;  // the latest 1,000 at least

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

// The reply with a file from a folder or its subfolders, also for HEAD and ranges; 404 for others, and for names that
// leave the folder.
WebAnswer ServeFile(const std::string& folder, const WebCall& call);
