#include "engine/web.h"

#include <curl/curl.h>

#include <atomic>
#include <condition_variable>
#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/frame.h"

namespace {

constexpr std::size_t kBlock = 1 << 20;
constexpr double kForever = 1e8;
constexpr std::int64_t kMaxInMemory = 64 << 20, kMaxElsewhere = 1 << 30;

bool SameName(std::string_view a, std::string_view b) {
  return std::ranges::equal(a, b, [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); });
}

std::string Escaped(std::string_view text, std::string_view keep) {
  std::string escaped;
  for (unsigned char c : text) {
    if ((c < 128 && std::isalnum(c)) || keep.find(char(c)) != keep.npos) {
      escaped += char(c);
    } else {
      constexpr char kDigits[] = "0123456789ABCDEF";
      escaped += {'%', kDigits[c >> 4], kDigits[c & 15]};
    }
  }
  return escaped;
}

// Makes a valid URL. The game's own addresses may have an unescaped path after "file://".
std::string ToUrl(const std::string& address) {
  std::string path;
  if (SameName(std::string_view(address).substr(0, 7), "file://"))
    path = address.substr(7);
  else if (address.find("://") == address.npos && !address.empty())
    path = std::filesystem::absolute(address).string();
  else
    return address;
  if (path.find('%') != path.npos && !std::filesystem::exists(path)) path = Web::Unescape(path);
  return "file://" + Escaped(path, "/-._~");
}

bool OnLoopback(std::string_view url) {
  auto host = url.substr(std::min(url.size(), url.find("://") + 3));
  return host.starts_with("127.") || host.starts_with("localhost") || host.starts_with("[::1]");
}

}  // namespace

// The data of a request, shared by the main thread and the thread of all transfers. Once `ended` is set, only the main
// thread uses it.
struct WebRequest::Impl {
  std::string address, url;
  WebOptions options;
  WebRequest* running = nullptr;  // used only by the main thread; null when the request is done
  // True if the request was sent by another request's callback. Then the reply is handled in the next frame at the
  // earliest.
  bool isYoung = false;

  std::mutex lock;
  std::condition_variable moved;
  std::string block;    // the next part of the body, until the caller's `sink` takes it
  bool full = false;    // true: the transfer is paused until the sink has taken the block
  bool posted = false;  // true: a call of Advance is already posted to the main thread
  bool ended = false;

  std::atomic<bool> aborted = false;
  std::atomic<std::int64_t> received = 0, total = 0;
  std::atomic<int> status = 0;
  std::ofstream file;
  std::string body, statusLine, failure;
  WebFields headers;  // the reply's headers; until the request has ended, use them only under `lock`

  static void Notify(const std::shared_ptr<Impl>& self) {
    self->moved.notify_all();
    if (!std::exchange(self->posted, true)) Post(self);
  }
  // Lets the main thread handle the reply. For a new request (`isYoung`), waits for the next frame.
  static void Post(const std::shared_ptr<Impl>& self) {
    Engine::Post([self] {
      if (std::exchange(self->isYoung, false)) return Post(self);
      if (self->running) self->Advance(*self->running);
    });
  }
  void Advance(WebRequest& request);
  void Refuse(const char* why);
};

namespace {

using Impl = WebRequest::Impl;

// The thread on which all transfers run.
class Traffic {
 public:
  Traffic() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    multi_ = curl_multi_init();
    thread_ = std::thread([this] { Run(); });
  }
  ~Traffic() {
    ending_ = true;
    Wake();
    thread_.join();
    for (Transfer& transfer : transfers_) Free(transfer);
    curl_multi_cleanup(multi_);
  }
  void Add(std::shared_ptr<Impl> request) {
    {
      std::lock_guard guard(lock_);
      added_.push_back(std::move(request));
    }
    Wake();
  }
  void Wake() { curl_multi_wakeup(multi_); }

 private:
  struct Transfer {
    std::shared_ptr<Impl> request;
    CURL* curl;
    curl_slist* headers = nullptr;
    bool paused = false;
  };

  void Run() {
    while (!ending_) {
      std::vector<std::shared_ptr<Impl>> added;
      {
        std::lock_guard guard(lock_);
        added.swap(added_);
      }
      for (auto& request : added) Begin(std::move(request));
      for (auto at = transfers_.begin(); at != transfers_.end();) {
        Transfer& transfer = *at++;
        if (transfer.request->aborted)
          End(transfer, CURLE_ABORTED_BY_CALLBACK);
        else if (transfer.paused && !Full(*transfer.request)) {
          transfer.paused = false;
          curl_easy_pause(transfer.curl, CURLPAUSE_CONT);
        }
      }
      int running = 0, left = 0;
      curl_multi_perform(multi_, &running);
      while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
        if (message->msg != CURLMSG_DONE) continue;
        CURL* curl = message->easy_handle;
        CURLcode result = message->data.result;
        End(*std::ranges::find(transfers_, curl, &Transfer::curl), result);
      }
      curl_multi_poll(multi_, nullptr, 0, 60'000, nullptr);
    }
  }

  static bool Full(Impl& request) {
    std::lock_guard guard(request.lock);
    return request.full;
  }

  void Begin(std::shared_ptr<Impl> request) {
    const WebOptions& options = request->options;
    CURL* curl = curl_easy_init();
    Transfer& transfer = transfers_.emplace_back(std::move(request), curl);
    auto set = [curl](CURLoption option, auto value) { curl_easy_setopt(curl, option, value); };
    set(CURLOPT_URL, transfer.request->url.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https,file");
    // An https request is never redirected to http.
    const bool isSecret = SameName(std::string_view(transfer.request->url).substr(0, 6), "https:");
    set(CURLOPT_REDIR_PROTOCOLS_STR, isSecret ? "https" : "http,https");
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_FOLLOWLOCATION, 1L);
    set(CURLOPT_MAXREDIRS, long(options.redirects));
    set(CURLOPT_TIMEOUT_MS, long(options.timeOut * 1000));
    set(CURLOPT_BUFFERSIZE, 256L << 10);
    if (OnLoopback(transfer.request->url)) set(CURLOPT_PROXY, "");

    if (options.method == "HEAD")
      set(CURLOPT_NOBODY, 1L);
    else if (options.method != "GET") {
      set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(options.body.size()));
      set(CURLOPT_POSTFIELDS, options.body.data());
      if (options.method != "POST") set(CURLOPT_CUSTOMREQUEST, options.method.c_str());
    }
    // Removes the header "Expect". Some servers don't know this header, and a long body would be delayed by a second.
    transfer.headers = curl_slist_append(nullptr, "Expect:");
    for (const auto& [name, value] : options.headers)
      transfer.headers = curl_slist_append(transfer.headers, (name + (value.empty() ? ";" : ": " + value)).c_str());
    set(CURLOPT_HTTPHEADER, transfer.headers);

    set(CURLOPT_HEADERFUNCTION, &OnHeader);
    set(CURLOPT_HEADERDATA, &transfer);
    set(CURLOPT_WRITEFUNCTION, &OnBody);
    set(CURLOPT_WRITEDATA, &transfer);
    curl_multi_add_handle(multi_, curl);
  }

  static std::size_t OnHeader(char* bytes, std::size_t, std::size_t size, Transfer* transfer) {
    Impl& request = *transfer->request;
    std::string_view line(bytes, size);
    while (!line.empty() && std::isspace(static_cast<unsigned char>(line.back()))) line.remove_suffix(1);
    std::lock_guard guard(request.lock);
    if (line.starts_with("HTTP/")) {  // the first line of a reply; each redirect begins another reply
      request.statusLine = line;
      request.headers.clear();
    } else if (auto colon = line.find(':'); colon != line.npos) {
      auto value = line.substr(colon + 1);
      value.remove_prefix(std::min(value.size(), value.find_first_not_of(' ')));
      request.headers.emplace_back(line.substr(0, colon), value);
    }
    return size;
  }

  static int StatusOf(CURL* curl) {
    long status = 0;
    curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &status);
    return int(status);
  }

  static std::int64_t BodyLimit(const WebOptions& options) {
    if (options.atMost > 0) return options.atMost;
    return options.sink || !options.file.empty() ? kMaxElsewhere : kMaxInMemory;
  }
  static std::size_t OnBody(char* bytes, std::size_t, std::size_t size, Transfer* transfer) {
    Impl& request = *transfer->request;
    curl_off_t total = 0;
    curl_easy_getinfo(transfer->curl, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &total);
    request.total = total;
    request.status = StatusOf(transfer->curl);
    if (request.received + std::int64_t(size) > BodyLimit(request.options)) {
      std::lock_guard guard(request.lock);
      request.failure = "The answer is too long";
      return 0;
    }
    if (request.options.sink) {
      std::lock_guard guard(request.lock);
      if (request.block.size() + size > kBlock) {
        request.full = transfer->paused = true;
        return CURL_WRITEFUNC_PAUSE;
      }
      request.block.append(bytes, size);
      Impl::Notify(transfer->request);
    } else if (!request.options.file.empty()) {
      if (!request.file.write(bytes, std::streamsize(size))) return 0;
    } else {
      request.body.append(bytes, size);
    }
    request.received += std::int64_t(size);
    return size;
  }

  void End(Transfer& transfer, CURLcode result) {
    Impl& request = *transfer.request;
    request.status = StatusOf(transfer.curl);
    // if the file couldn't be opened or written, it is now in an error state, which the next line checks
    request.file.close();
    if (!request.options.file.empty() && !request.file && result == CURLE_OK) result = CURLE_WRITE_ERROR;
    Free(transfer);
    {
      std::lock_guard guard(request.lock);
      if (result != CURLE_OK && request.failure.empty()) request.failure = curl_easy_strerror(result);
      request.ended = true;
      Impl::Notify(transfer.request);
    }
    transfers_.remove_if([&](const Transfer& other) { return &other == &transfer; });
  }

  void Free(Transfer& transfer) {
    curl_multi_remove_handle(multi_, transfer.curl);
    curl_easy_cleanup(transfer.curl);
    curl_slist_free_all(transfer.headers);
  }

  CURLM* multi_;
  std::mutex lock_;
  std::vector<std::shared_ptr<Impl>> added_;
  std::list<Transfer> transfers_;
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};

Traffic& TheTraffic() {
  static Traffic traffic;
  return traffic;
}

// All requests that aren't done, in the order in which they were sent. The list is never destroyed, because tasks may
// wait for requests until the program ends.
std::vector<WebRequestRef>& running = *new std::vector<WebRequestRef>;
bool isSettling = false;

}  // namespace

void WebRequest::Impl::Refuse(const char* why) {
  std::lock_guard guard(lock);
  if (aborted.exchange(true)) return;
  failure = why;
  TheTraffic().Wake();
}

void WebRequest::Impl::Advance(WebRequest& request) {
  std::string taken;
  bool last, stood;
  {
    std::lock_guard guard(lock);
    taken.swap(block);
    posted = false;
    last = ended;
    stood = std::exchange(full, false);
  }
  if (stood) TheTraffic().Wake();
  if (!taken.empty() && !aborted) {
    bool accepted = false;
    Guarded("web request's sink", [&] { accepted = options.sink(taken); });
    if (!accepted) Refuse("The receiver refused the data");
  }
  if (!last || !running) return;
  running = nullptr;
  auto held = std::ranges::find(::running, &request, &WebRequestRef::get);
  WebRequestRef self = std::move(*held);
  ::running.erase(held);
  self->Finish();
}

WebRequest::~WebRequest() = default;
const std::string& WebRequest::Address() const { return impl_->address; }
std::int64_t WebRequest::Received() const { return impl_->received; }
int WebRequest::Status() const { return impl_->status; }
bool WebRequest::NetworkError() const { return Done() && !impl_->failure.empty(); }
bool WebRequest::HttpError() const { return Done() && !NetworkError() && Status() >= 400; }

const std::string& WebRequest::Error() const {
  static const std::string none;
  return NetworkError() ? impl_->failure : HttpError() ? impl_->statusLine : none;
}

const std::string& WebRequest::Body() const {
  static const std::string none;
  return Done() ? impl_->body : none;
}

std::string WebRequest::Header(std::string_view name) const {
  std::lock_guard guard(impl_->lock);
  for (const auto& [header, value] : impl_->headers)
    if (SameName(header, name)) return value;
  return {};
}

float WebRequest::Progress() const {
  if (Done()) return 1;
  std::int64_t total = impl_->total;
  return total > 0 ? std::min(1.0f, float(double(impl_->received) / double(total))) : 0;
}

void WebRequest::Abort() {
  if (!Done()) impl_->Refuse("The request was aborted");
}

bool WebRequest::Wait(double atMostSeconds) {
  Impl& impl = *impl_;
  auto until = std::chrono::steady_clock::now() + std::chrono::duration<double>(std::min(atMostSeconds, kForever));
  while (!Done()) {
    impl.Advance(*this);
    if (Done()) break;
    std::unique_lock guard(impl.lock);
    if (!impl.moved.wait_until(guard, until, [&] { return impl.ended || !impl.block.empty(); })) return false;
  }
  return true;
}

WebRequestRef Web::Send(const std::string& address, WebOptions options) {
  auto impl = std::make_shared<WebRequest::Impl>();
  impl->address = address;
  impl->url = ToUrl(address);
  impl->options = std::move(options);
  if (!impl->options.file.empty()) impl->file.open(impl->options.file, std::ios::binary);
  auto request = std::make_shared<WebRequest>(impl);
  impl->running = request.get();
  impl->isYoung = isSettling;
  running.push_back(request);
  TheTraffic().Add(std::move(impl));
  return request;
}

WebRequestRef Web::Get(const std::string& address, double timeOut) { return Send(address, {.timeOut = timeOut}); }
WebRequestRef Web::Head(const std::string& address, double timeOut) {
  return Send(address, {.method = "HEAD", .timeOut = timeOut});
}
WebRequestRef Web::Post(const std::string& address, std::string body, double timeOut) {
  return Send(address, {.method = "POST", .body = std::move(body), .timeOut = timeOut});
}

WebRequestRef Web::PostForm(const std::string& address, const WebFields& form, double timeOut) {
  std::string body;
  for (const auto& [name, value] : form) body += (body.empty() ? "" : "&") + Escape(name) + "=" + Escape(value);
  return Post(address, std::move(body), timeOut);
}

std::string Web::Escape(std::string_view text) { return Escaped(text, "-._~"); }

std::string Web::Unescape(std::string_view text) {
  int length = 0;
  char* plain = curl_easy_unescape(nullptr, text.data(), int(text.size()), &length);
  std::string result(plain, std::size_t(length));
  curl_free(plain);
  return result;
}

void Web::Settle() {
  // Doesn't wait for new requests that callbacks send meanwhile: that might never end.
  isSettling = true;
  for (const WebRequestRef& request : std::vector(running)) request->Wait(kForever);
  isSettling = false;
}

int Web::Running() { return int(running.size()); }
