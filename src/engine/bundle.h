#pragma once
// Bundles: files that hold many assets.
//
// The format: one line "bundle 1 N", then N bytes of JSON, then the assets' bytes one after the other:
//   {"name": "common_sprites", "assets": [{"name": "jd4", "kind": "sprite", "offset": 0, "size": 5120}, ...]}
// Offsets count from the first byte behind the JSON text. `tools/bundle` writes and lists such files.

#include <cstdint>
#include <optional>
#include <span>

#include "engine/operation.h"
#include "engine/resources.h"
#include "engine/task.h"

using BundleRef = AssetRef<Bundle>;

class Bundle : public Asset {
 public:
  // None, with a log line, when the file is missing or damaged. Where a stand-in rule for bundles answers, a missing
  // file gives what that made.
  static BundleRef FromFile(const std::string& path);
  static BundleRef FromMemory(const std::string& name, std::string bytes);
  // Holds nothing itself: all that is asked of it is made by the rules.
  static std::shared_ptr<Bundle> StandIn(const std::string& name);

  // By name, whatever its case. Without a kind: the first of that name. A loaded asset is shared until it is unloaded.
  AssetRef<Asset> Load(std::string_view asset, std::optional<AssetKind> kind = {}) const;
  template <class T>
  AssetRef<T> Load(std::string_view asset) const {
    return std::dynamic_pointer_cast<const T>(Load(asset, kKindOf<T>));
  }
  std::vector<AssetRef<Asset>> LoadAll() const;
  struct Entry {
    std::string name;
    AssetKind kind;
    std::int64_t offset, size;  // the offset from the beginning of the file
  };
  const std::vector<Entry>& Contents() const;

  // From now on it loads nothing, and what it loaded goes as soon as nobody holds it: never from under its users.
  void Close() const;
  bool Closed() const;

  struct Impl;
  explicit Bundle(std::unique_ptr<Impl> impl);
  ~Bundle() override;

 private:
  std::unique_ptr<Impl> impl_;
};

// The same in a later frame. Always the same number of frames, so that every run is alike.
Task<BundleRef> LoadBundleAsync(std::string path);
Task<BundleRef> LoadBundleAsync(std::string name, std::string bytes);
Task<AssetRef<Asset>> LoadAssetAsync(BundleRef bundle, std::string asset, std::optional<AssetKind> kind);

// --- Writing ---

struct BundleItem {
  std::string name;
  AssetKind kind = AssetKind::Text;
  std::string bytes;
};
std::string PackBundle(const std::string& name, std::span<const BundleItem> items);
// All files below a folder: named after their file without extension, of the kind that their extension tells.
std::vector<BundleItem> BundleItemsOf(const std::string& folder);

// --- The store's asset packs ---

struct PackPlace {
  std::string file;
  std::int64_t offset = 0, size = 0;
};
// "install" stands for the file "install.pack" beside the shipped folder: a bundle of bundles.
class AssetPack : public Operation {
 public:
  static std::shared_ptr<AssetPack> Request(const std::string& name);  // done in a later frame
  const std::string& Error() const { return error_; }                  // empty when it is there
  std::optional<PackPlace> Find(const std::string& asset) const;

 private:
  static Task<> Open(std::shared_ptr<AssetPack> pack, std::string name);
  std::string error_;
  std::map<std::string, PackPlace> places_;
};
