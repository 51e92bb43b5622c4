#pragma once
// Loads pictures by path: from the built-in resources, the persistent folder or the shipped files. Caches up to 20 MB.

#include <functional>
#include <list>
#include <string>
#include <unordered_map>
#include <vector>

#include "base/engine_manager.h"
#include "engine/resources.h"

struct StTxtResponse {
  Ref<Node> gameObject;    // the node that requested the picture; null if the picture was only loaded in advance
  AssetRef<Texture> data;  // null if there is no such picture
};

class TextureManager : public BaseEngineManager<TextureManager> {
 public:
  using Call = std::function<void(const StTxtResponse&)>;
  static constexpr float maxBufferSize = 20;  // cache size in MB

  // Loads a picture for a node, which is hidden until the picture is loaded. A second call for the same node replaces
  // the first.
  void BeginLoad(Node* gameObject, const std::string& path, Call callback, bool isPermanent = false);
  // Loads a picture in advance. `showWait`: loading starts one frame later, so that a loading message can appear first.
  void BeginPreLoadToCache(const std::string& path, bool showWait = false, Call callback = {},
                           bool isPermanent = false) {
    BeginPreLoadToCache(std::vector{path}, showWait, std::move(callback), isPermanent);
  }
  void BeginPreLoadToCache(const std::vector<std::string>& paths, bool showWait, Call whenAllAreThere,
                           bool isPermanent = false);
  void AbortflsLoading(const Node& gameObject);
  float CurBufferSize() const { return bufferSize_; }

 private:
  friend TSingleton;
  TextureManager() { DataRef = std::make_unique<BaseResPath>(ResDefine::texture_dir); }
  struct Request {
    std::string path;
    std::vector<std::pair<Ref<Node>, Call>> waiting;
    bool isPermanent = false;
  };
  struct Loaded {
    AssetRef<Texture> texture;
    float size = 0;
    std::uint64_t usedAt = 0;
    bool isPermanent = false;
  };
  void OnUpdate() override;
  Task<> CorLoadTexture(std::list<Request>::iterator request);
  void Keep(const Request& request, const AssetRef<Texture>& texture);
  static void Serve(const Ref<Node>& gameObject, bool isFor, const Call& callback, const AssetRef<Texture>& texture);

  std::list<Request> toLoad_, loading_;
  std::unordered_map<std::string, Loaded> loaded_;
  float bufferSize_ = 0;
  bool jumpOneCheck = false;
  std::uint64_t uses_ = 0;
};
