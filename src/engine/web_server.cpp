#include "engine/web_server.h"

#include <boost/asio/ip/tcp.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http.hpp>
#include <condition_variable>
#include <filesystem>
#include <thread>

#include "engine/folders.h"

namespace http = boost::beast::http;
namespace net = boost::asio;
using boost::system::error_code;
using net::ip::tcp;

namespace {

std::string Find(std::string_view fields, std::string_view name) {
  while (!fields.empty()) {
    auto field = fields.substr(0, fields.find('&'));
    fields.remove_prefix(std::min(fields.size(), field.size() + 1));
    auto equals = field.find('=');
    if (Web::Unescape(field.substr(0, equals)) != name) continue;
    std::string value(equals == field.npos ? "" : field.substr(equals + 1));
    std::ranges::replace(value, '+', ' ');
    return Web::Unescape(value);
  }
  return {};
}

}  // namespace

std::string WebCall::Header(std::string_view name) const {
  for (const auto& [header, value] : headers)
    if (boost::beast::iequals(header, boost::beast::string_view(name.data(), name.size()))) return value;
  return {};
}

std::string WebCall::Field(std::string_view name) const {
  std::string value = Find(query, name);
  return value.empty() ? Find(body, name) : value;
}

// One thread accepts connections, and each connection has its own thread. That is enough for a server with few clients.
struct WebServer::Impl {
  Answering answering;
  net::io_context context;
  tcp::acceptor acceptor;
  mutable std::mutex lock;  // guards all members below, and calls of `answering`
  std::condition_variable changed;
  bool ending = false;
  std::vector<WebCall> calls;
  std::list<tcp::socket> open;
  std::vector<std::thread> threads;

  Impl(Answering answering, int port)
      : answering(std::move(answering)),
        acceptor(context, tcp::endpoint(net::ip::address_v4::loopback(), static_cast<unsigned short>(port))) {}

  void Accept() {
    while (true) {
      tcp::socket socket(context);
      error_code failed;
      acceptor.accept(socket, failed);
      std::unique_lock guard(lock);
      if (ending) return;
      // the system has no free file handles; without this pause, the same connection would be reported again at once
      if (failed) {
        changed.wait_for(guard, std::chrono::milliseconds(100), [this] { return ending; });
        continue;
      }
      open.push_back(std::move(socket));
      try {
        threads.emplace_back([this, at = std::prev(open.end())] { Serve(at); });
      } catch (const std::exception&) {  // the system allows no more threads, so the connection is closed
        open.pop_back();
      }
    }
  }

  void Serve(std::list<tcp::socket>::iterator at) {
    boost::beast::flat_buffer buffer;
    error_code failed;
    while (!failed) {
      http::request_parser<http::string_body> parser;
      parser.body_limit(64 << 20);
      http::read(*at, buffer, parser, failed);
      if (failed || !Answer(*at, parser.get())) break;
    }
    std::lock_guard guard(lock);
    open.erase(at);
  }

  // Answers a request. False if the connection has to be closed.
  bool Answer(tcp::socket& socket, const http::request<http::string_body>& request) {
    constexpr std::size_t kMaxCalls = 1'000;
    WebCall call{std::string(request.method_string()), std::string(request.target()), {}, request.body(), {}};
    if (auto mark = call.path.find('?'); mark != std::string::npos) {
      call.query = call.path.substr(mark + 1);
      call.path.resize(mark);
    }
    for (const auto& field : request) call.headers.emplace_back(field.name_string(), field.value());

    WebAnswer answer;
    {
      std::unique_lock guard(lock);
      if (calls.size() == 2 * kMaxCalls) calls.erase(calls.begin(), calls.begin() + kMaxCalls);
      calls.push_back(call);
      answer = answering(call);
      auto delay = std::chrono::duration<double>(answer.delay);
      if (answer.delay > 0 && changed.wait_for(guard, delay, [this] { return ending; })) return false;
    }
    http::response<http::string_body> response(http::int_to_status(unsigned(answer.status)), request.version());
    response.result(unsigned(answer.status));
    for (const auto& [name, value] : answer.headers) response.set(name, value);
    response.content_length(answer.body.size());
    response.keep_alive(request.keep_alive());
    bool cut = answer.cutAfter >= 0;
    if (cut) answer.body.resize(std::min(answer.body.size(), std::size_t(answer.cutAfter)));
    if (call.method != "HEAD") response.body() = std::move(answer.body);

    http::response_serializer<http::string_body> serializer(response);
    error_code failed;
    http::write(socket, serializer, failed);
    return !failed && !cut && response.keep_alive();
  }
};

WebServer::WebServer(Answering answer, int port) : impl_(std::make_unique<Impl>(std::move(answer), port)) {
  impl_->threads.emplace_back([impl = impl_.get()] { impl->Accept(); });
}

WebServer::~WebServer() {
  std::vector<std::thread> threads;
  {
    std::lock_guard guard(impl_->lock);
    impl_->ending = true;
    impl_->changed.notify_all();
    // Wakes the threads that wait for data or for connections. They close their sockets themselves.
    shutdown(impl_->acceptor.native_handle(), SHUT_RDWR);
    for (tcp::socket& socket : impl_->open) shutdown(socket.native_handle(), SHUT_RDWR);
    threads.swap(impl_->threads);
  }
  for (std::thread& thread : threads) thread.join();
}

int WebServer::Port() const { return impl_->acceptor.local_endpoint().port(); }
std::string WebServer::Address() const { return "http://127.0.0.1:" + std::to_string(Port()); }
std::vector<WebCall> WebServer::Calls() const {
  std::lock_guard guard(impl_->lock);
  return impl_->calls;
}

WebAnswer ServeFile(const std::string& folder, const WebCall& call) {
  auto name = std::filesystem::path(Web::Unescape(call.path)).relative_path().lexically_normal();
  if (name.empty() || *name.begin() == "..") return {.status = 404};
  auto bytes = ReadFile(folder + "/" + name.string());
  if (!bytes) return {.status = 404};
  WebAnswer answer{.headers = {{"Accept-Ranges", "bytes"}}};
  unsigned long long first = 0, last = bytes->size();
  std::string range = call.Header("Range");
  int parts = std::sscanf(range.c_str(), "bytes=%llu-%llu", &first, &last);
  if (parts < 1) {
    answer.body = std::move(*bytes);
    return answer;
  }
  std::string size = std::to_string(bytes->size());
  if (first >= bytes->size() || last < first) return {.status = 416, .headers = {{"Content-Range", "bytes */" + size}}};
  last = std::min<unsigned long long>(last, bytes->size() - 1);
  answer.status = 206;
  answer.headers.emplace_back("Content-Range",
                              "bytes " + std::to_string(first) + "-" + std::to_string(last) + "/" + size);
  answer.body = bytes->substr(first, last - first + 1);
  return answer;
}
