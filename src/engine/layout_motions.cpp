#include "engine/layout_motions.h"

namespace {

using What = AnimationClip::What;

struct Kind {
  std::string_view name;
  What what;
  // Number of values in a keyframe, after its time. A scale may also have one value, for both width and height.
  std::size_t values;
};
constexpr Kind kKinds[] = {{"at", What::Position, 2},
                           {"scale", What::Scale, 2},
                           {"turn", What::Rotation, 1},
                           {"alpha", What::Opacity, 1},
                           {"shown", What::Active, 1}};

AnimationClip::Track ReadTrack(const std::string& path, const std::string& name, const nlohmann::json& keys) {
  const auto kind = std::ranges::find(kKinds, std::string_view(name), &Kind::name);
  if (kind == std::end(kKinds)) throw std::runtime_error("no motion changes \"" + name + "\"");
  AnimationClip::Track track{.what = kind->what, .path = path == "." ? "" : path};
  for (const nlohmann::json& key : keys) {
    const auto values = key.get<std::vector<float>>();
    const bool isBoth = kind->what == What::Scale && values.size() == 2;
    if (values.size() != kind->values + 1 && !isBoth)
      throw std::runtime_error("a key of \"" + name + "\" has other values");
    Vec3 value{values[1], isBoth ? values[1] : kind->values > 1 ? values[2] : 0};
    if (kind->what == What::Rotation) value = {0, 0, values[1]};
    if (kind->what == What::Scale) value.z = 1;
    track.keys.push_back({values[0], value});
  }
  return track;
}

}  // namespace

AssetRef<ClipSet> ReadMotions(const nlohmann::json& motions) {
  auto set = std::make_shared<ClipSet>();
  for (const auto& [name, motion] : motions.items()) {
    AnimationClip clip{.name = name, .length = motion.value("seconds", 1.F), .loop = motion.value("loops", false)};
    for (const auto& [path, tracks] : motion.items())
      if (tracks.is_object())
        for (const auto& [what, keys] : tracks.items()) clip.tracks.push_back(ReadTrack(path, what, keys));
    set->clips.push_back(std::move(clip));
  }
  return set;
}
