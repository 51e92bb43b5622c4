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
  // Opens a bundle. If the file is missing, returns a bundle with generated assets. Returns null if the file is
  // damaged, or if nothing can be generated.
  static BundleRef FromFile(const std::string& path);
  static BundleRef FromMemory(const std::string& name, std::string bytes);
  // An empty bundle. Assets that are loaded from it are generated.
  static std::shared_ptr<Bundle> StandIn(const std::string& name);

  // Loads an asset by name, ignoring upper and lower case. Without `kind`, returns the first asset with that name.
  AssetRef<Asset> Load(std::string_view asset, std::optional<AssetKind> kind = {}) const;
  template <class T>
  AssetRef<T> Load(std::string_view asset) const {
    return std::dynamic_pointer_cast<const T>(Load(asset, kKindOf<T>));
  }
  std::vector<AssetRef<Asset>> LoadAll() const;
  struct Entry {
    std::string name;
    AssetKind kind;
    std::int64_t offset, size;  // `offset`: position of the asset's first byte in the file
  };
  const std::vector<Entry>& Contents() const;

  // Closes the bundle: nothing more can be loaded from it. Loaded assets stay valid.
  void Close() const;
  bool Closed() const;

  struct Impl;
  explicit Bundle(std::unique_ptr<Impl> impl);
  ~Bundle() override;

 private:
  std::unique_ptr<Impl> impl_;
};

// Open a bundle, or load an asset from it. The result always comes in the next frame.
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
// Returns all files in a folder and its subfolders. An item is named like its file, without the extension.
std::vector<BundleItem> BundleItemsOf(const std::string& folder);

// --- The store's asset packs ---

struct PackPlace {
  std::string file;
  std::int64_t offset = 0, size = 0;
};
// Files that the app store delivers with the app, such as "install.pack" for the pack "install".
class AssetPack : public Operation {
 public:
  static std::shared_ptr<AssetPack> Request(const std::string& name);  // the operation is done in a later frame
  const std::string& Error() const { return error_; }                  // empty if the pack was found
  std::optional<PackPlace> Find(const std::string& asset) const;

 private:
  static Task<> Open(std::shared_ptr<AssetPack> pack, std::string name);
  std::string error_;
  std::map<std::string, PackPlace> places_;
};
