// bundle pack FILE FOLDER   packs all files in a folder into the bundle FILE
// bundle list FILE          lists the assets in a bundle, with their kinds and sizes.
#include <filesystem>
#include <iostream>

#include "engine/bundle.h"
#include "engine/folders.h"

int main(int count, char** arguments) {
  const std::vector<std::string> words(arguments + 1, arguments + count);
  if (words.size() == 3 && words[0] == "pack") {
    const std::string name = std::filesystem::path(words[1]).stem();
    if (!std::filesystem::is_directory(words[2])) return std::cerr << "there is no folder " << words[2] << "\n", 1;
    if (ReplaceFile(words[1], PackBundle(name, BundleItemsOf(words[2])))) return 0;
    return std::cerr << words[1] << " cannot be written\n", 1;
  }
  if (words.size() == 2 && words[0] == "list") {
    auto bundle = Bundle::FromFile(words[1]);
    if (!bundle) return 1;
    for (const auto& row : bundle->Contents())
      std::cout << NameOf(row.kind) << " " << row.name << " " << row.size << "\n";
    return 0;
  }
  return std::cerr << "bundle pack FILE FOLDER | bundle list FILE\n", 2;
}
