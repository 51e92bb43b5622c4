#pragma once
// A small web server that only this computer can reach, for tests and for stand-in web services.

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/web.h"

struct WebCall {
  std::string method;
  std::string path;   // path of the address, still escaped, without the query
  std::string query;  // what follows the "?" in the address
  std::string body;
  WebFields headers;
  std::string Header(std::string_view name) const;
  std::string Field(std::string_view name) const;  // value of a field in the query, or else in the sent form; unescaped
};

struct WebAnswer {
  int status = 200;
  std::string body;
  WebFields headers;
  double delay = 0;            // seconds before the reply
  std::int64_t cutAfter = -1;  // closes the connection after this number of the body's bytes; -1: sends the whole body
};

class WebServer {
 public:
  // `answer` runs on a thread of the server, for one request at a time. With port 0, any free port is used.
  using Answering = std::function<WebAnswer(const WebCall&)>;
  explicit WebServer(Answering answer, int port = 0);
  ~WebServer();

  int Port() const;
  std::string Address() const;         // "http://127.0.0.1:PORT"
  std::vector<WebCall> Calls() const;  // the latest requests, at least 1,000 if there were so many

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};

// Returns the reply with a file from a folder or its subfolders. The status is 404 if there is no such file.
WebAnswer ServeFile(const std::string& folder, const WebCall& call);
