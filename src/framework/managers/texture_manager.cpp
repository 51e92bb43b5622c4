#include "framework/managers/texture_manager.h"

#include <algorithm>
#include <bit>
#include <filesystem>

#include "base/debuger.h"
#include "base/main_thread.h"
#include "base/resources_manager.h"
#include "engine/web.h"

// A picture's size in graphics memory, in MB. Width and height are rounded up to powers of two.
static float SizeOf(const Texture& texture) {
  const auto side = [](float length) { return double(std::bit_ceil(unsigned(std::max(length, 0.0F)))); };
  return float(side(texture.size.x) * side(texture.size.y) * 4 / (1 << 20));
}

void TextureManager::Serve(const Ref<Node>& gameObject, bool isFor, const Call& callback,
                           const AssetRef<Texture>& texture) {
  if (isFor && !gameObject) return;  // the node that requested the picture was destroyed
  Common::SafeCall([&] {
    if (gameObject && texture) gameObject->SetActive(true);
    if (callback) callback({.gameObject = gameObject, .data = texture});
  });
}

void TextureManager::BeginLoad(Node* gameObject, const std::string& path, Call callback, bool isPermanent) {
  if (gameObject) {
    gameObject->SetActive(false);
    AbortflsLoading(*gameObject);
  }
  if (const auto found = loaded_.find(path); found != loaded_.end()) {
    found->second.usedAt = ++uses_;
    return Serve(gameObject, gameObject != nullptr, callback, found->second.texture);
  }
  for (std::list<Request>* const queue : {&toLoad_, &loading_})
    if (const auto same = std::ranges::find(*queue, path, &Request::path); same != queue->end()) {
      same->waiting.emplace_back(gameObject, std::move(callback));
      return;
    }
  toLoad_.push_back({.path = path, .isPermanent = isPermanent});
  toLoad_.back().waiting.emplace_back(gameObject, std::move(callback));
}

void TextureManager::BeginPreLoadToCache(const std::vector<std::string>& paths, bool showWait, Call whenAllAreThere,
                                         bool isPermanent) {
  jumpOneCheck = jumpOneCheck || showWait;
  const auto left = std::make_shared<std::size_t>(paths.size());
  for (const std::string& path : paths)
    BeginLoad(
        nullptr, path,
        [left, whenAllAreThere](const StTxtResponse& response) {
          if (--*left == 0 && whenAllAreThere) whenAllAreThere(response);
        },
        isPermanent);
}

// Stops loading the node's picture, unless other nodes wait for the same picture.
void TextureManager::AbortflsLoading(const Node& gameObject) {
  const auto isOnlyOne = [&](const Request& request) {
    return request.waiting.size() == 1 && request.waiting.front().first.Get() == &gameObject;
  };
  toLoad_.remove_if(isOnlyOne);
  for (Request& request : loading_)
    if (isOnlyOne(request)) request.waiting.clear();
}

void TextureManager::OnUpdate() {
  if (std::exchange(jumpOneCheck, false) || toLoad_.empty()) return;
  loading_.splice(loading_.end(), toLoad_, toLoad_.begin());
  StartCoroutine(CorLoadTexture(std::prev(loading_.end())));
}

Task<> TextureManager::CorLoadTexture(std::list<Request>::iterator request) {
  const std::string path = request->path;
  const std::string name = std::filesystem::path(path).replace_extension().string();
  const std::string builtIn = DataRef->GetResourcesAssetPath(name);
  AssetRef<Texture> texture;
  if (Resources::Has(builtIn, AssetKind::Texture)) texture = ResourcesManager::Instance().Load<Texture>(builtIn);
  if (!texture) {
    const bool isKept = std::filesystem::exists(DataRef->GetPersistentAssetPath(path));
    const std::string address =
        isKept ? DataRef->GetPersistentAssetPath_WWW(path) : DataRef->GetStreamingAssetsPath_WWW(path);
    const auto answer = Web::Send(address);
    co_await *answer;
    if (answer->Failed())
      Debuger::LogError("加载纹理失败 path = " + address +
                        ",uwr.isNetworkError = " + (answer->NetworkError() ? "True" : "False") +
                        ",uwr.isHttpError = " + (answer->HttpError() ? "True" : "False") + ",");
    else
      texture = ReadAsset<Texture>(path, answer->Body());
  }
  const Request done = std::move(*request);
  loading_.erase(request);
  if (texture && !done.waiting.empty()) Keep(done, texture);
  for (const auto& [gameObject, callback] : done.waiting) Serve(gameObject, gameObject != nullptr, callback, texture);
}

void TextureManager::Keep(const Request& request, const AssetRef<Texture>& texture) {
  loaded_[request.path] = {
      .texture = texture, .size = SizeOf(*texture), .usedAt = ++uses_, .isPermanent = request.isPermanent};
  bufferSize_ += SizeOf(*texture);
  if (bufferSize_ <= maxBufferSize) return;
  // The cache is full: removes the half of the pictures that hasn't been used for the longest time.
  std::vector<std::pair<std::uint64_t, std::string>> old;
  for (const auto& [path, entry] : loaded_)
    if (!entry.isPermanent) old.emplace_back(entry.usedAt, path);
  std::ranges::sort(old);
  old.resize(old.size() / 2);
  for (const auto& [usedAt, path] : old) {
    bufferSize_ -= loaded_.at(path).size;
    loaded_.erase(path);
  }
}
