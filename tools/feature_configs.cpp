#include "feature_configs.h"

#include <nlohmann/json.hpp>

#include "api/config_texts/jackpots.h"
#include "api/config_texts/missions.h"
#include "api/config_texts/shop.h"
#include "api/lobby_modules.h"
#include "base/json/json_text.h"
#include "features/challenge/challenge_data.h"
#include "features/dream_town/town_config.h"
#include "features/quest/quest_config.h"
#include "features/ranks/ranks_config.h"
#include "features/road/road_config.h"
#include "features/stamps/stamp_name_config.h"
#include "gateway/features/shop/shop_products.h"

namespace {

ShopProductInfo Packs() {
  ShopProductInfo config;
  for (const StorePack& pack : kStorePacks) {
    config.ShopProduct.push_back({.itemID = pack.itemID, .iconUrl = pack.icon});
    // Packs with a price of 100 or more are only sold in the lounge.
    if (pack.price < 100) config.ISShopProduct.push_back(config.ShopProduct.back());
  }
  return config;
}

// The jackpots in the lobby. Each grows by a fifth within an hour, and then begins again.
JackPotConfig JackPots() {
  JackPotConfig config;
  for (const int times : {10, 20, 25, 50, 100, 200, 500, 1000, 2000, 5000})
    config.JPThemeCfg.push_back(
        {.jp_mul = times, .incre_random = 0.05f, .incre_speed = 0.0001f, .incre_max = 0.2f, .incre_time = 3600});
  const char* const about =
      "the best prize of the lobby's mini slot: incre_max takes back what the offset adds at least";
  config.JPSystemCfg = {{.jp_type_detail = about,
                         .jp_scene_type = 1,
                         .jp_mul = 1000,
                         .incre_random = 0,
                         .incre_speed = 0.1f,
                         .incre_max = -0.001f,
                         .incre_time = 3600,
                         .incre_base = 1000}};
  config.JPThemeMaxMulCfg = {{1000, 1000}, {1001, 1000}};
  return config;
}

QuestConfig Journey() {
  QuestConfig config;
  int island = 0;
  for (const char* name :
       {"Palm Island", "Coral Island", "Lantern Island", "Frost Island", "Cactus Island", "Castle Island"}) {
    ++island;
    const std::string number = std::to_string(island);
    config.JouneyChapterCfg.push_back({island, name, "island_" + number, "island_effect_" + number, ""});
  }
  const std::vector<const char*> sights[] = {
      {"Pier", "Hammock", "Coconut", "Lagoon", "Parrot", "Canoe", "Sunset", "Turtle", "Bonfire", "Waterfall"},
      {"Reef", "Seahorse", "Anchor", "Pearl", "Starfish", "Wreck", "Diver", "Dolphin", "Grotto", "Lighthouse", "Kelp"},
      {"Bridge", "Temple", "Kite", "Bamboo", "Teahouse", "Drum", "Koi", "Garden", "Pagoda", "Festival", "Fan", "Moon"},
      {"Glacier", "Sledge", "Penguin", "Aurora", "Igloo", "Geyser", "Seal", "Snowman", "Ice Palace", "Husky"}};
  for (int page = 1; page <= int(std::size(sights)); ++page)
    for (int number = 1; const char* sight : sights[page - 1]) {
      config.QuestStampNameCfg.push_back({page * 100 + number, sight, (number - 1) / 4});
      ++number;
    }
  return config;
}

RanksConfig League() {
  RanksConfig config;
  for (const char* metal : {"Bronze", "Silver", "Gold", "Platinum", "Diamond"})
    for (const char* step : {"III", "II", "I"})
      config.RanksInfo.push_back({int(config.RanksInfo.size()) + 1, std::string(metal) + " " + step});
  return config;
}

BuildDreamConfig Towns() {
  const std::vector<LocalBuildDreamCfg> towns = {
      {1,
       "Harbor Town",
       "Ships from all over the world call here.",
       {"Boathouse", "Market", "Inn", "Shipyard", "Lighthouse"}},
      {2,
       "Flower Valley",
       "Fountains, gardens, and a wedding every day.",
       {"Cottage", "School", "Fountain", "Chapel", "Wedding Hall"}},
      {3, "Oasis", "Shade and cool water.", {"Camp", "Caravan", "Bazaar", "Bath", "Palace"}},
      {4, "Snow Village", "Warm lights in long nights.", {"Cabin", "Sauna", "Ice Rink", "Ski Lift", "Castle"}},
      {5, "Jungle Camp", "What the vines have hidden.", {"Tree House", "Stone Head", "Gate", "Temple", "Pagoda"}},
      {6, "Sky City", "Fun above the clouds.", {"Carousel", "Roller Coaster", "Stadium", "Statue", "Big Wheel"}},
      {7, "Crown Square", "The best builders meet here.", {"Gate", "Fountain", "Theater", "Town Hall", "Monument"}}};
  return {.Season1 = towns, .Season2 = towns};
}

RookieInfoList Introductions() {
  return {{{4, "Missions", "Finish missions every day\\nand collect rewards!", "4"},
           {6, "Stamp Album", "Collect stamps\\nand complete the album!", "6"},
           {7, "Quest", "Travel from island to island!", "7"},
           {8, "Piggy Bank", "Each bet saves coins in your piggies.\\nOpen them when they are full!", "8"},
           {9, "Challenge", "Spin to play Merge Game\\nand Pipe Connect!", "9"},
           {10, "Clubs", "Play with others!", "10"},
           {12, "Gift", "Coins and a magic stamp for you!", "14", 1},
           {15, "Qualifying League", "Climb up the ranks!", "15"},
           {18, "World Hunt", "Spin to earn points,\\nand get cards from all over the world!", "18"},
           {23, "Lounge", "Members play for more\\nin a room of their own!", "23"},
           {27, "Wish Gem", "Spin to win gems,\\nand watch them open!", "27"}}};
}

// The texts of the missions. If a text ends in "time", the game adds an "s" for numbers above 1.
MissionTypeOut Missions() {
  struct Kind {
    int event;
    const char* text;
    int icon;
  } constexpr kKinds[] = {{1, "Spin {0} time", 1},
                          {2, "Hit a Big Win {0} time", 4},
                          {3, "Hit a Super Win {0} time", 5},
                          {4, "Bet {0} coins in total", 0},
                          {5, "Win {0} coins in total", 3},
                          {6, "Win {1} coins in one spin ({0}x)", 3},
                          {7, "Win {1} coins within {0} spins, {2} to go", 3},
                          {8, "Trigger free games {0} time", 2},
                          {9, "Play the feature game {0} time", 2},
                          {10, "Win {0} coins in free games", 3},
                          {11, "Win {0} coins in the feature game", 3},
                          {12, "Collect the Big Bonus {0} time", 0},
                          {13, "Collect the Huge Bonus {0} time", 0},
                          {14, "Spin on {0} different machines", 1},
                          {16, "Use {0} items in the challenge", 0},
                          {17, "Trigger a bonus {0} time", 2},
                          {18, "Win {0} coins in bonus games", 3},
                          {19, "Trigger {1} {0} time", 2},
                          {20, "Win {0} coins with {1}", 3},
                          {21, "Collect {1} {0} time", 2},
                          {22, "Win {0} coins from {1}", 3},
                          {27, "Land {1} {0} time", 6},
                          {28, "Land {0} {1} in one spin", 6},
                          {29, "Fill {1} {0} time", 7}};
  using Button = Define::C_UILobby::LobbyBtnIDEnum;
  constexpr int kMergeItems = 16;
  MissionTypeOut texts;
  for (const Kind& kind : kKinds) {
    const std::string_view text = kind.text;
    MissionTypeConfig row{.eventID = kind.event, .content = std::string(text), .iconIdx = kind.icon};
    for (const char* number : {"{0}", "{1}", "{2}"})
      if (text.find(number) != text.npos) row.replaceChar.push_back(number);
    row.tag = text.ends_with("time");
    // The button that leads to the place where the mission is done.
    row.btnID = int(kind.event == kMergeItems ? Button::Challenge_Merge : Button::Theme);
    texts.DailyMission.push_back(row);
  }
  texts.WeeklyMission = texts.DailyMission;
  texts.SpeacialDes = {{1, 19, 0, "the bonus"}, {1, 20, 0, "wild symbols"},  {1, 21, 0, "a jackpot"},
                       {1, 22, 0, "jackpots"},  {1, 27, 0, "a wild symbol"}, {1, 28, 0, "wild symbols"},
                       {1, 29, 0, "the meter"}};
  constexpr int kMissionsOfNewMachines = 15;
  for (int id = 1; id <= kMissionsOfNewMachines; ++id) texts.NewSlotsPassMisson.push_back({{id, 0, 0, ""}});
  return texts;
}

// The names of all stamps: 21 books with nine stamps each. Their pictures are in content/resources/features/stamps.
StampNameConfig Stamps() {
  constexpr const char* kNames[][9] = {
      {"Anchor", "Sailboat", "Shell", "Herring", "Crab", "Octopus", "Steamer", "Lobster", "Trident"},
      {"Cactus", "Camel", "Lizard", "Snake", "Vase", "Scorpion", "Sun", "Oasis", "Genie"},
      {"Palm", "Bananas", "Frog", "Monkey", "Butterfly", "Parrot", "Crocodile", "Leopard", "Idol"},
      {"Tent", "Balloon", "Popcorn", "Juggler", "Top Hat", "Elephant", "Clown", "Carousel", "Lion"},
      {"Castle", "Steed", "Bow", "Key", "Shield", "Swords", "Prince", "Crown", "Dragon"},
      {"Daisy", "Bee", "Snail", "Tulip", "Ladybug", "Clover", "Fox", "Rainbow", "Unicorn"},
      {"Taco", "Mustang", "Cowboy", "Campfire", "Buffalo", "Eagle", "Bear", "Sunrise", "Wolf"},
      {"Bamboo", "Tea", "Lantern", "Panda", "Dolls", "Carp Kites", "Kimono", "Pagoda", "Guardian"},
      {"Angelfish", "Squid", "Turtle", "Shrimp", "Pufferfish", "Dolphin", "Whale", "Shark", "Mermaid"},
      {"Violin", "Toast", "Slipper", "Peacock", "Columns", "Clock", "Painting", "Ring", "Princess"},
      {"Sunflower", "Carrot", "Caterpillar", "Rabbit", "Strawberry", "Rose", "Hedgehog", "Blossom", "Swan"},
      {"Apple", "Baguette", "Grapes", "Cheese", "Basket", "Honey", "Pie", "Scales", "Cake"},
      {"Coconut", "Pineapple", "Hibiscus", "Canoe", "Flamingo", "Cocktail", "Volcano", "Island", "Map"},
      {"Mushroom", "Fir", "Squirrel", "Maple Leaf", "Boar", "Owl", "Deer", "Cottage", "Fairy"},
      {"Rooster", "Corn", "Sheep", "Cow", "Pig", "Dog", "Tractor", "Wheat", "Turkey"},
      {"Ticket", "Score", "Drum", "Trumpet", "Saxophone", "Piano", "Microphone", "Masks", "Dancer"},
      {"Snowflake", "Gloves", "Snowman", "Penguin", "Sled", "Skier", "Peak", "Blue Whale", "Santa"},
      {"Duck", "Fishing Rod", "Blue Frog", "Otter", "Speedboat", "Bridge", "Valley", "Hippo", "Wave"},
      {"Ice Cream", "Volleyball", "Melon", "Sunglasses", "Kite", "Parasol", "Surfer", "Sunset", "Sunshine"},
      {"Star", "Moon", "Rocket", "Telescope", "Alien", "Satellite", "Comet", "Saturn", "Saucer"},
      {"Giraffe", "Zebra", "Koala", "Kangaroo", "Sloth", "Raccoon", "Gorilla", "Rhino", "Tiger"}};
  StampNameConfig config;
  for (const auto& book : kNames)
    for (const std::string name : book)
      config.Section1.push_back({int(config.Section1.size()) + 1, name, name, name, name, name});
  return config;
}

// The items of the merge game. Most families have items that merge from level to level. Items of some families bring a
// reward when they are pressed, and two items are wild.
Define::Challenge::ChallengeConfig Merging() {
  enum Type { kPlain, kPays, kWild = 3 };
  Define::Challenge::ChallengeConfig config;
  const auto add = [&](int id, const std::string& name, const char* family, int familyId, int level, int type,
                       const char* content = "") {
    config.MergeGame.push_back({.serverID = id,
                                .name = name,
                                .contentType = family,
                                .content = content,
                                .contentTypeID = familyId,
                                .level = level,
                                .type = type,
                                .spriteName = std::to_string(id)});
  };
  const std::vector<const char*> families[] = {
      {"Drinks", "Milk", "Tea", "Coffee", "Beer", "Wine", "Cocktail", "Tropical Drink", "Champagne"},
      {"Meals", "Bread", "Cheese", "Fries", "Sandwich", "Burger", "Pizza", "Pasta", "Steak"},
      {"Sweets", "Candy", "Lollipop", "Cookie", "Donut", "Chocolate", "Ice Cream", "Pie", "Cake"},
      {"Music", "Bell", "Drum", "Guitar", "Violin", "Trumpet", "Saxophone", "Piano", "Microphone"},
      {"Games", "Yo-yo", "Die", "Puzzle", "Darts", "Billiards", "Bowling", "Joystick", "Slot Machine"},
      {"Coins", "Coin", "Purse", "Sack of Coins", "Gold Bars", "Chest of Coins"},
      {"Diamonds", "Small Diamond", "Diamond", "Large Diamond"}};
  for (int family = 1; family <= int(std::size(families)); ++family)
    for (int level = 1; level < int(families[family - 1].size()); ++level)
      add(family * 100 + level, families[family - 1][level], families[family - 1][0], family, level,
          family < 6 ? kPlain : kPays);
  add(801, "Small Joker", "Jokers", 9, 1, kWild, "Merges with any item below level 5.");
  add(802, "Joker", "Jokers", 9, 2, kWild, "Merges with any item.");
  add(901, "Gift", "Gifts", 8, 1, kPays);
  return config;
}

}  // namespace

std::vector<std::pair<std::string, nlohmann::ordered_json>> FeatureTexts() {
  const auto tree = [](const auto& record) { return WriteJsonTree(TypeOf<std::decay_t<decltype(record)>>(), &record); };
  return {{"ShopConfig", tree(Packs())},       {"JackPotConfig", tree(JackPots())},
          {"QuestConfig", tree(Journey())},    {"RankConfig", tree(League())},
          {"BuildDreamConfig", tree(Towns())}, {"RookieLoadConfig", tree(Introductions())},
          {"MissionConfig", tree(Missions())}, {"StampNameConfig", tree(Stamps())},
          {"ChallengeConfig", tree(Merging())}};
}
