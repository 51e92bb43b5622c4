#include "engine/bundle.h"

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/folders.h"
#include "engine/log.h"
#include "engine/time.h"

namespace fs = std::filesystem;
using nlohmann::json;

namespace {

std::string Lower(std::string_view text) {
  std::string lower(text);
  std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return c < 128 ? std::tolower(c) : c; });
  return lower;
}

using Entry = Bundle::Entry;

struct Index {
  std::string name;
  std::vector<Entry> entries;
};

// Reads a bundle's index, and checks all its values: the file may come from a broken download.
std::optional<Index> ReadIndex(std::istream& in) {
  in.seekg(0, std::ios::end);
  const std::int64_t end = in.tellg();
  in.seekg(0);
  std::string word, version;
  std::int64_t length = 0;
  if (!(in >> word >> version >> length) || word != "bundle" || version != "1" || in.get() != '\n') return {};
  const std::int64_t start = std::int64_t(in.tellg()) + length;
  if (length <= 0 || start > end) return {};
  std::string text(std::size_t(length), '\0');
  in.read(text.data(), length);
  try {
    const json index = json::parse(text);
    Index read{index.at("name"), {}};
    for (const json& asset : index.at("assets")) {
      auto kind = KindOfName(asset.at("kind").get<std::string>());
      Entry entry{asset.at("name"), kind.value_or(AssetKind::Text), asset.at("offset"), asset.at("size")};
      const std::int64_t room = end - start;
      if (!kind || entry.offset < 0 || entry.size < 0 || entry.offset > room || entry.size > room - entry.offset)
        return {};
      entry.offset += start;
      read.entries.push_back(std::move(entry));
    }
    return read;
  } catch (const json::exception&) {
    return {};
  }
}

}  // namespace

struct Bundle::Impl {
  std::unique_ptr<std::istream> in;  // the bundle's file; null for an empty bundle made by StandIn
  std::vector<Entry> entries;
  std::vector<std::string> lowerNames;  // names of `entries` in lower case, in the same order
  std::map<std::pair<AssetKind, std::string>, AssetRef<Asset>> loaded;
  bool closed = false;

  static BundleRef Open(std::unique_ptr<std::istream> in, const std::string& name) {
    auto index = ReadIndex(*in);
    if (!index) {
      LogError("the bundle " + name + " is damaged");
      return nullptr;
    }
    auto bundle = std::make_shared<Bundle>(std::make_unique<Impl>());
    bundle->name = index->name;
    bundle->impl_->in = std::move(in);
    for (const Entry& entry : index->entries) bundle->impl_->lowerNames.push_back(Lower(entry.name));
    bundle->impl_->entries = std::move(index->entries);
    return bundle;
  }
  AssetRef<Asset> Read(const Entry& entry, AssetKind kind, const std::string& bundle) {
    std::string bytes(std::size_t(entry.size), '\0');
    in->clear();
    in->seekg(entry.offset);
    if (in->read(bytes.data(), entry.size)) return ReadAsset({kind, entry.name, bundle}, std::move(bytes));
    LogError("the bundle " + bundle + " could not be read");
    return nullptr;
  }
};

Bundle::Bundle(std::unique_ptr<Impl> impl) : impl_(std::move(impl)) {}
Bundle::~Bundle() = default;

BundleRef Bundle::FromFile(const std::string& path) {
  if (fs::is_regular_file(path)) return Impl::Open(std::make_unique<std::ifstream>(path, std::ios::binary), path);
  const AssetWanted wanted{AssetKind::Bundle, fs::path(path).filename(), {}};
  auto bundle = std::dynamic_pointer_cast<const Bundle>(MakeStandIn(wanted));
  if (!bundle) LogError("there is no bundle " + path);
  return bundle;
}

BundleRef Bundle::FromMemory(const std::string& name, std::string bytes) {
  return Impl::Open(std::make_unique<std::istringstream>(std::move(bytes)), name);
}

std::shared_ptr<Bundle> Bundle::StandIn(const std::string& name) {
  auto bundle = std::make_shared<Bundle>(std::make_unique<Impl>());
  bundle->name = name;
  return bundle;
}

AssetRef<Asset> Bundle::Load(std::string_view asset, std::optional<AssetKind> kind) const {
  if (impl_->closed) return nullptr;
  const std::string lower = Lower(asset);
  const Entry* entry = nullptr;
  for (std::size_t i = 0; i < impl_->entries.size() && !entry; ++i)
    if (impl_->lowerNames[i] == lower && (!kind || SameKind(impl_->entries[i].kind, *kind))) entry = &impl_->entries[i];
  if (!entry && !kind) return nullptr;
  const AssetKind as = kind ? *kind : entry->kind;
  AssetRef<Asset>& loaded = impl_->loaded[{as, lower}];
  if (!loaded) loaded = entry ? impl_->Read(*entry, as, name) : MakeStandIn({as, std::string(asset), name});
  return loaded;
}

std::vector<AssetRef<Asset>> Bundle::LoadAll() const {
  std::vector<AssetRef<Asset>> all;
  for (const Entry& entry : impl_->entries)
    if (auto asset = Load(entry.name, entry.kind)) all.push_back(std::move(asset));
  return all;
}

const std::vector<Bundle::Entry>& Bundle::Contents() const { return impl_->entries; }

void Bundle::Close() const {
  impl_->closed = true;
  impl_->loaded.clear();
  impl_->in.reset();
}
bool Bundle::Closed() const { return impl_->closed; }

Task<BundleRef> LoadBundleAsync(std::string path) {
  co_await NextFrame();
  co_return Bundle::FromFile(path);
}
Task<BundleRef> LoadBundleAsync(std::string name, std::string bytes) {
  co_await NextFrame();
  co_return Bundle::FromMemory(name, std::move(bytes));
}
Task<AssetRef<Asset>> LoadAssetAsync(BundleRef bundle, std::string asset, std::optional<AssetKind> kind) {
  co_await NextFrame();
  co_return bundle ? bundle->Load(asset, kind) : nullptr;
}

std::string PackBundle(const std::string& name, std::span<const BundleItem> items) {
  json assets = json::array();
  std::size_t offset = 0;
  for (const BundleItem& item : items) {
    assets.push_back(
        {{"name", item.name}, {"kind", NameOf(item.kind)}, {"offset", offset}, {"size", item.bytes.size()}});
    offset += item.bytes.size();
  }
  const std::string index = json{{"name", name}, {"assets", std::move(assets)}}.dump();
  std::string bundle = "bundle 1 " + std::to_string(index.size()) + "\n" + index;
  bundle.reserve(bundle.size() + offset);
  for (const BundleItem& item : items) bundle += item.bytes;
  return bundle;
}

std::vector<BundleItem> BundleItemsOf(const std::string& folder) {
  std::vector<fs::path> files;
  for (const auto& file : fs::recursive_directory_iterator(folder))
    if (file.is_regular_file()) files.push_back(file.path());
  std::ranges::sort(files);
  std::vector<BundleItem> items;
  for (const fs::path& file : files) items.push_back({file.stem(), KindOfFile(file.native()), ReadFile(file).value()});
  return items;
}

std::shared_ptr<AssetPack> AssetPack::Request(const std::string& name) {
  auto pack = std::make_shared<AssetPack>();
  Open(pack, name).Detach();
  return pack;
}

Task<> AssetPack::Open(std::shared_ptr<AssetPack> pack, std::string name) {
  co_await NextFrame();
  const std::string file = Folders::Content() + "/" + name + ".pack";
  std::ifstream in(file, std::ios::binary);
  auto index = in ? ReadIndex(in) : std::nullopt;
  if (!index)
    pack->error_ = in ? file + " is damaged" : "there is no " + file;
  else
    for (const Entry& entry : index->entries) pack->places_[entry.name] = {file, entry.offset, entry.size};
  pack->Finish();
}

std::optional<PackPlace> AssetPack::Find(const std::string& asset) const {
  auto found = places_.find(asset);
  if (found == places_.end()) return {};
  return found->second;
}
