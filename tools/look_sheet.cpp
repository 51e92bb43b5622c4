// look_sheet FOLDER [MACHINE...]
//   draws how the machines look, and saves the pictures in FOLDER. signs.png shows all signs. boards-1.png and so on
//   show for each machine its board, the background of its free games, its symbols with their numbers, and other
//   pictures.

#include <cstdio>
#include <filesystem>

#include "engine/draw/art.h"
#include "looks/drawings.h"
#include "looks/fill.h"
#include "looks/pictures.h"
#include "themes/themes.h"

namespace {

constexpr Color kGround = Rgb(0x201040);

Bitmap Picture(const MachineLook& look, const std::string& name, int width, int height, float scale = 1) {
  return StandInSprite("theme" + std::to_string(look.machine) + "/" + name)->art->Draw(width, height, scale);
}

Bitmap Sign(const MachineLook& look) { return Picture(look, "sign", 200, 181, 0.8F); }

// Draws the middle part of a machine's screen at half its size. The board has plain and special symbols.
Bitmap Screen(const MachineLook& look, const std::string& stage, bool isWhole) {
  constexpr float kScale = 0.5F;
  constexpr int kWidth = 360, kHeight = 780, kCropTop = 170, kCropHeight = 400, kCropHeightWithoutBoard = 170;
  const BoardShape board{std::vector<int>(5, 3)};
  Bitmap screen = Picture(look, stage, kWidth, kHeight, kScale);
  const float cell = float(board.Cell()) * kScale, foot = kHeight / 2 - BoardShape::kFoot * kScale;
  const int width = int(cell * 5), height = int(cell * 3), left = (kWidth - width) / 2, top = int(foot) - height;
  const int rim = int(BoardShape::kRim * kScale);
  if (!look.host.empty()) {
    const Bitmap host = DrawFigure(look.host, 84);
    screen.Put(host, 60 - host.width / 2, top - rim + 2 - host.height);
  }
  if (isWhole) {
    screen.Put(Picture(look, "rim", width + 2 * rim, height + 2 * rim, kScale), left - rim, top - rim);
    screen.Put(Picture(look, "bed", width, height, kScale), left, top);
    std::vector<int> plain, special;
    for (const auto& [number, text] : look.symbols) {
      const bool hasWords = text.find(' ') != text.npos;
      if (!text.empty()) (hasWords || number > 14 ? special : plain).push_back(number);
    }
    if (special.empty()) special = plain;
    for (int i = 0; i < 15; ++i) {
      const auto& from = i % 5 == 2 || i == 14 ? special : plain;
      const int number = from[std::size_t(Chance(i + look.machine) * float(from.size()))];
      screen.Put(Picture(look, "symbol_" + std::to_string(number), int(cell) - 6, int(cell) - 6, kScale),
                 left + 3 + int(float(i % 5) * cell), top + 3 + int(float(i / 5) * cell));
    }
  }
  Bitmap part(kWidth, isWhole ? kCropHeight : kCropHeightWithoutBoard);
  part.Put(screen, 0, -kCropTop);
  return part;
}

Bitmap Board(const MachineLook& look) {
  constexpr int kCell = 36, kColumns = 10;
  Bitmap all(360, 830);
  FillRound(all, {0, 0, float(all.width), float(all.height)}, 0, Rgb(0x2c2050));
  all.Put(Screen(look, "stage", true), 0, 0);
  all.Put(Screen(look, "stage_free", false), 0, 404);
  PutWords(all, std::to_string(look.machine) + "  " + look.first + ' ' + look.second, {180, 590}, {300, 16});
  int i = 0;
  const auto add = [&](const std::string& name, const std::string& under) {
    const int x = i % kColumns * kCell, y = 606 + i / kColumns * 50;
    ++i;
    all.Put(Picture(look, name, kCell - 2, kCell - 2, 0.3F), x + 1, y);
    PutWords(all, under, {float(x) + kCell / 2, float(y) + 41}, {kCell - 4, 8}, {.edge = 0.02F});
  };
  for (const auto& [number, text] : look.symbols) add("symbol_" + std::to_string(number), std::to_string(number));
  for (const auto& [name, figures] : look.things) add(name, name);
  return all;
}

// Draws the machines side by side in several rows, and saves this as one picture.
void SaveSheet(const std::string& file, std::span<const int> machines, int columns,
               Bitmap (*draw)(const MachineLook&)) {
  constexpr int kGap = 8;
  std::vector<Bitmap> parts;
  for (const int machine : machines)
    if (const MachineLook* const look = LookOf(machine)) parts.push_back(draw(*look));
  if (parts.empty()) return;
  const int width = parts[0].width + kGap, height = parts[0].height + kGap;
  const int rows = (int(parts.size()) + columns - 1) / columns;
  Bitmap sheet(columns * width + kGap, rows * height + kGap);
  FillRound(sheet, {0, 0, float(sheet.width), float(sheet.height)}, 0, kGround);
  for (int i = 0; i < int(parts.size()); ++i)
    sheet.Put(parts[std::size_t(i)], kGap + i % columns * width, kGap + i / columns * height);
  WritePng(sheet, file);
}

}  // namespace

int main(int count, char** words) {
  if (count < 2) return std::puts("look_sheet FOLDER [MACHINE...]"), 1;
  UseLooks();
  AddThemes();  // some machines have pictures that are drawn by their own code
  const std::string folder = words[1];
  std::filesystem::create_directories(folder);
  std::vector<int> machines;
  for (int i = 2; i < count; ++i) machines.push_back(std::atoi(words[i]));
  if (machines.empty()) machines = AllLooks();
  SaveSheet(folder + "/signs.png", machines, 8, Sign);
  constexpr std::size_t kMachinesPerSheet = 8;
  for (std::size_t i = 0; i < machines.size(); i += kMachinesPerSheet)
    SaveSheet(folder + "/boards-" + std::to_string(i / kMachinesPerSheet + 1) + ".png",
              std::span(machines).subspan(i, std::min(kMachinesPerSheet, machines.size() - i)), 4, Board);
}
