#include "engine/resources.h"

#include <filesystem>

#include "engine/audio.h"
#include "engine/folders.h"
#include "engine/log.h"
#include "engine/material.h"

namespace fs = std::filesystem;

namespace {

constexpr int kKinds = int(AssetKind::Bundle) + 1;
constexpr std::string_view kNames[kKinds] = {"text",  "template", "sprite", "texture", "atlas",    "audio", "mixer",
                                             "video", "material", "shader", "mesh",    "animator", "scene", "bundle"};

constexpr std::pair<std::string_view, AssetKind> kExtensions[] = {
    {".png", AssetKind::Sprite},      {".jpg", AssetKind::Sprite},  {".jpeg", AssetKind::Sprite},
    {".layout", AssetKind::Template}, {".atlas", AssetKind::Atlas}, {".wav", AssetKind::Audio},
    {".ogg", AssetKind::Audio},       {".mp3", AssetKind::Audio},   {".mixer", AssetKind::Mixer},
    {".mp4", AssetKind::Video},       {".ab", AssetKind::Bundle},   {".pack", AssetKind::Bundle},
};

std::shared_ptr<Asset> ReadText(const AssetWanted&, std::string bytes) {
  auto text = std::make_shared<TextAsset>();
  text->text = std::move(bytes);
  return text;
}

// Reads an atlas with one sprite per line. "8 piggy": the sprite "8" shows the picture "piggy". Without a second word,
// the picture has the sprite's name.
std::shared_ptr<Asset> ReadAtlas(const AssetWanted& wanted, std::string bytes) {
  auto atlas = std::make_shared<SpriteAtlas>();
  std::istringstream lines(bytes);
  for (std::string line; std::getline(lines, line);) {
    std::istringstream words(line);
    std::string name, picture;
    if (!(words >> name)) continue;
    if (!(words >> picture)) picture = name;
    if (auto sprite = std::dynamic_pointer_cast<const Sprite>(MakeStandIn({AssetKind::Sprite, picture, wanted.bundle})))
      atlas->sprites[name] = sprite;
  }
  return atlas;
}

struct Rules {
  AssetReader readers[kKinds];
  AssetRule rules[kKinds];
  Rules() {
    readers[int(AssetKind::Text)] = ReadText;
    readers[int(AssetKind::Atlas)] = ReadAtlas;
    readers[int(AssetKind::Audio)] = ReadAudioClip;
    readers[int(AssetKind::Mixer)] = ReadAudioMixer;
  }
};

Rules& AllRules() {
  static Rules rules;
  return rules;
}

AssetRef<Asset> Named(std::shared_ptr<Asset> asset, const AssetWanted& wanted) {
  if (asset && asset->name.empty()) asset->name = wanted.name.substr(wanted.name.rfind('/') + 1);
  return asset;
}

std::map<std::pair<AssetKind, std::string>, AssetRef<Asset>>& Loaded() {
  static std::map<std::pair<AssetKind, std::string>, AssetRef<Asset>> loaded;
  return loaded;
}

// Finds a resource of a machine or a feature. Each of them has its own folder, which isn't part of the resource's name.
const fs::path* FindInOwnFolder(const std::string& name, AssetKind kind) {
  static std::multimap<std::string, fs::path> files;
  static std::string root;
  if (std::exchange(root, Folders::Resources()) != Folders::Resources()) {
    files.clear();
    std::error_code missing;
    for (const char* const all : {"themes", "features"})
      for (const auto& own : fs::directory_iterator(fs::path(root) / all, missing))
        for (const auto& file : fs::directory_iterator(own, missing)) files.emplace(file.path().stem(), file.path());
  }
  const auto [begin, end] = files.equal_range(name);
  const auto found =
      std::find_if(begin, end, [kind](const auto& file) { return SameKind(KindOfFile(file.second.native()), kind); });
  return found == end ? nullptr : &found->second;
}

// Returns the files in a folder. The list is cached until the folder changes.
const std::multimap<std::string, fs::path>& FilesIn(const fs::path& folder) {
  struct Listing {
    fs::file_time_type of;
    std::multimap<std::string, fs::path> files;
  };
  static std::map<std::string, Listing> all;
  std::error_code missing;
  const fs::file_time_type changed = fs::last_write_time(folder, missing);
  Listing& listing = all[folder.native()];
  if (listing.of != changed) {
    listing.files.clear();
    for (const auto& file : fs::directory_iterator(folder, missing))
      listing.files.emplace(file.path().stem(), file.path());
    // A folder that was changed just now isn't cached: a later change might have the same time stamp.
    const bool isOver = fs::file_time_type::clock::now() - changed > std::chrono::milliseconds(50);
    listing.of = isOver ? changed : fs::file_time_type::min();
  }
  return listing.files;
}

const fs::path* Find(const std::string& path, AssetKind kind) {
  const fs::path name = fs::path(path).relative_path().lexically_normal();
  if (name.empty() || *name.begin() == "..") return nullptr;
  const auto [begin, end] = FilesIn(Folders::Resources() / name.parent_path()).equal_range(name.filename());
  const auto found =
      std::find_if(begin, end, [kind](const auto& file) { return SameKind(KindOfFile(file.second.native()), kind); });
  if (found != end) return &found->second;
  return name.has_parent_path() || kind == AssetKind::Text ? nullptr : FindInOwnFolder(name, kind);
}

}  // namespace

std::string_view NameOf(AssetKind kind) { return kNames[int(kind)]; }

std::optional<AssetKind> KindOfName(std::string_view name) {
  auto found = std::ranges::find(kNames, name);
  if (found == std::end(kNames)) return {};
  return AssetKind(found - std::begin(kNames));
}

AssetKind KindOfFile(std::string_view path) {
  std::string extension = fs::path(path).extension();
  std::ranges::transform(extension, extension.begin(), [](unsigned char c) { return std::tolower(c); });
  auto found = std::ranges::find(kExtensions, extension, [](const auto& row) { return row.first; });
  return found == std::end(kExtensions) ? AssetKind::Text : found->second;
}

bool SameKind(AssetKind stored, AssetKind wanted) {
  return stored == wanted || (stored == AssetKind::Sprite && wanted == AssetKind::Texture) ||
         (stored == AssetKind::Texture && wanted == AssetKind::Sprite);
}

void SetAssetReader(AssetKind kind, AssetReader reader) { AllRules().readers[int(kind)] = std::move(reader); }
void SetStandInRule(AssetKind kind, AssetRule rule) { AllRules().rules[int(kind)] = std::move(rule); }

AssetRef<Asset> ReadAsset(const AssetWanted& wanted, std::string bytes) {
  const AssetReader& reader = AllRules().readers[int(wanted.kind)];
  if (reader) return Named(reader(wanted, std::move(bytes)), wanted);
  LogError("nothing reads the " + std::string(NameOf(wanted.kind)) + " " + wanted.name);
  return nullptr;
}

AssetRef<Asset> MakeStandIn(const AssetWanted& wanted) {
  const AssetRule& rule = AllRules().rules[int(wanted.kind)];
  return rule ? Named(rule(wanted), wanted) : nullptr;
}

AssetRef<Asset> Resources::Load(std::string_view path, AssetKind kind) {
  auto& loaded = Loaded();
  std::pair key{kind, std::string(path)};
  if (auto found = loaded.find(key); found != loaded.end()) return found->second;
  const AssetWanted wanted{kind, key.second, {}};
  const fs::path* const file = Find(key.second, kind);
  auto bytes = file ? ReadFile(*file) : std::nullopt;
  AssetRef<Asset> asset = bytes ? ReadAsset(wanted, std::move(*bytes)) : MakeStandIn(wanted);
  if (asset) loaded.emplace(std::move(key), asset);
  return asset;
}

bool Resources::Has(std::string_view path, AssetKind kind) { return Find(std::string(path), kind) != nullptr; }

void Resources::UnloadUnused() {
  std::erase_if(Loaded(), [](const auto& entry) { return entry.second.use_count() == 1; });
}

AssetRef<Sprite> TakeSprite(const SpriteAtlas& atlas, std::string_view name) {
  if (auto found = atlas.sprites.find(name); found != atlas.sprites.end())
    return std::make_shared<Sprite>(*found->second);
  return std::dynamic_pointer_cast<const Sprite>(MakeStandIn({AssetKind::Sprite, std::string(name), atlas.name}));
}

AssetRef<Sprite> SpriteOf(const Texture& texture) {
  auto sprite = std::make_shared<Sprite>();
  sprite->name = texture.name;
  sprite->size = texture.size;
  sprite->art = texture.art;
  return sprite;
}
