#include "looks/look.h"

#include <filesystem>
#include <nlohmann/json.hpp>

#include "engine/folders.h"
#include "engine/log.h"

using Json = nlohmann::json;

namespace {

Color Hex(const Json& text) { return Rgb(std::uint32_t(std::stoul(text.get<std::string>().substr(1), nullptr, 16))); }

std::vector<Standing> Row(const Json& from, const char* key) {
  std::vector<Standing> row;
  for (const Json& one : from.value(key, Json::array()))
    row.push_back({one.at(0), one.at(1).get<float>() / 100, one.at(2).get<float>() / 100,
                   one.size() > 3 ? one[3].get<float>() / 100 : 0});
  return row;
}

// Reads a scene. `own` has the scene's own values. Values that it lacks are taken from the scene of the base game.
Scenery ReadScene(const Json& look, const Json& own, const char* colors, const std::string& air) {
  Json all = look;
  all.update(own);
  const Json& tones = own.contains("colors") ? own.at("colors") : look.at(colors);
  const bool isLit = &own != &look || std::string_view(colors) != "colors";
  return {Hex(tones.at(0)),  Hex(tones.at(1)),
          Hex(tones.at(2)),  isLit && tones.size() > 3 ? Hex(tones.at(3)) : Color{},
          all.at("land"),    all.value("air", air),
          Row(all, "far"),   Row(all, "near"),
          Row(all, "ground")};
}

void ReadLetters(MachineLook& look, const Json& letters) {
  static const std::map<std::string, Face> kFaces = {
      {"sans", Face::Bold}, {"slant", Face::BoldItalic}, {"serif", Face::Serif}, {"mono", Face::Mono}};
  look.face = kFaces.at(letters.at(0));
  look.letterOn = letters.at(1);
  for (std::size_t i = 2; i < letters.size(); ++i) look.letterColors.push_back(Hex(letters[i]));
}

MachineLook Read(int machine, const Json& from) {
  MachineLook look{.machine = machine};
  const std::string name = from.at("name");
  const std::size_t gap = name.find(' ');
  look.first = name.substr(0, gap), look.second = gap == name.npos ? "" : name.substr(gap + 1);
  const Json& colors = from.at("colors");
  look.bed = Hex(colors.at(3)), look.frame = Hex(colors.at(4)), look.accent = Hex(colors.at(5));
  look.scenes[""] = ReadScene(from, from, "colors", "");
  look.scenes["free"] = ReadScene(from, Json::object(), "free", "stars");
  const Json scenes = from.value("scenes", Json::object()), things = from.value("things", Json::object());
  for (const auto& [scene, own] : scenes.items()) look.scenes[scene] = ReadScene(from, own, "free", "stars");
  look.host = from.value("host", "");
  for (std::size_t i = 0; i < 3; ++i) look.sign[i] = from.at("sign").at(i);
  ReadLetters(look, from.at("letters"));
  for (const auto& [number, shown] : from.at("symbols").items()) look.symbols[std::stoi(number)] = shown;
  for (const auto& [thing, figures] : things.items()) look.things[thing] = figures;
  int flight = 0;
  for (const Json& pair : from.value("collect", Json::array())) {
    const std::string number = flight ? ' ' + std::to_string(flight + 1) : "";
    look.things["flies" + number] = pair.at(0), look.things["fills" + number] = pair.at(1);
    ++flight;
  }
  return look;
}

std::string FolderOf(int machine) { return Folders::Resources() + "/themes/theme" + std::to_string(machine); }

}  // namespace

const Scenery& MachineLook::Scene(std::string_view name) const {
  const auto found = scenes.find(name);
  return found == scenes.end() ? scenes.at("") : found->second;
}

const std::string& MachineLook::Symbol(int number) const {
  static const std::string kBlank;
  auto above = symbols.upper_bound(number);
  return symbols.empty() ? kBlank : above == symbols.begin() ? above->second : std::prev(above)->second;
}

const MachineLook* LookOf(int machine) {
  static std::mutex lock;
  static std::map<int, std::optional<MachineLook>> all;
  const std::lock_guard guard(lock);
  const auto [at, isNew] = all.try_emplace(machine);
  if (isNew) {
    const std::string file = FolderOf(machine) + "/look.json";
    try {
      if (const auto text = ReadFile(file)) at->second = Read(machine, Json::parse(*text, nullptr, true, true));
    } catch (const std::exception& error) {
      LogError(file + ": " + error.what());
    }
  }
  return at->second ? &*at->second : nullptr;
}

std::vector<int> AllLooks() {
  std::vector<int> machines;
  std::error_code missing;
  for (const auto& folder : std::filesystem::directory_iterator(Folders::Resources() + "/themes", missing))
    if (std::filesystem::exists(folder.path() / "look.json"))
      machines.push_back(std::stoi(folder.path().filename().string().substr(std::string_view("theme").size())));
  std::ranges::sort(machines);
  return machines;
}

int MachineOf(int number) { return number < 10000 ? 10000 + number % 100 : number; }
