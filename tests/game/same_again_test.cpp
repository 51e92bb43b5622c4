// Pages must show the same saved data after each step, when they are opened again, and after a new login.

#include "api/lobby.h"
#include "api/lobby_modules.h"
#include "api/panel_id.h"
#include "engine/preferences.h"
#include "engine/ui.h"
#include "gateway/database.h"
#include "gateway/player.h"
#include "monkey_player.h"
#include "seen.h"
#include "ui/panels/layer_manager.h"
#include "ui/panels/open_panels.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/ui_common_rule.h"

namespace {

using Id = Define::C_UILobby::LobbyBtnIDEnum;

struct Place {
  const char* name;
  const char* events;
  Id button;
  int level = 20;
  const char* panel = nullptr;  // panel of a feature that has no button in the lobby
};

struct Returning : MonkeyPlayer, testing::WithParamInterface<Place> {
  // The presses that lead from the lobby to a page.
  using Way = std::vector<std::string>;
  struct Step {
    std::string press;
    Ref<UIPanel> page;  // the page that is open after the press
  };
  std::vector<Step> steps;  // presses that have led to the current page
  std::set<Way> ways;       // all ways to pages that were found
  std::map<std::string, double> pressed;

  static Ref<UIPanel> Top() {
    Ref<UIPanel> top;
    for (UIPanel* const panel : UIKit::Table()) {
      const bool isPage = dynamic_cast<const SystemView*>(panel) && !dynamic_cast<const UICommonRule*>(panel);
      if (isPage && !IsPermanentPanel(*panel) && panel->node->Active() && !panel->Leaving()) top = panel;
    }
    return top;
  }
  void Open() {
    if (GetParam().panel)
      LayerManager::OpenPanel(Define::C_Layer::PanelId(GetParam().panel));
    else
      GameApp::Interface().GetSystem<ILobbySystem>()->GoToGuide(GetParam().button);
    game.Wait(2);
  }
  // All that the server and the phone have saved for the player, by name.
  std::map<std::string, std::string> Kept() const {
    std::map<std::string, std::string> kept;
    Database base(folder + "/players.db");
    for (const char* const rows : {"name, bytes FROM notes WHERE userID <> 0", "'player', * FROM players"})
      for (const Database::Row& row : base.Run(std::string("SELECT ") + rows))
        for (const Database::Value& value : row) {
          const auto* const text = std::get_if<std::string>(&value);
          kept[std::get<std::string>(row[0])] += (text ? *text : std::to_string(std::get<std::int64_t>(value))) + " ";
        }
    kept.erase("league");  // changes by itself, because other players play on in the league
    Preferences::Save();
    kept["phone"] = ReadFile(Folders::Data() + "/preferences").value_or("");
    return kept;
  }

  // Returns the button that was pressed least. Leaves out buttons that change the account.
  Node* Chosen() {
    constexpr std::string_view kOther[] = {"BtnFaceLogin", "BtnFaceLogOut", "BtnGoogleLogOut", "BtnDelAccount"};
    constexpr double kExitPenalty = 1.5;
    double least = 1e9;
    Node* chosen = nullptr;
    for (Node* const node : Offered()) {
      if (std::ranges::count(kOther, node->name) > 0) continue;
      const bool isOut = node->name.find("lose") != std::string::npos || node->name == "Back";
      const double wish = pressed[PathOf(*node)] + Any(100) / 100.0 + (isOut ? kExitPenalty : 0);
      if (wish < least) least = wish, chosen = node;
    }
    return chosen;
  }
  // Presses a button. Returns true if this has changed the player's saved data.
  bool PressesSomething() {
    Node* const node = Chosen();
    if (!node) return game.Wait(1), false;
    const std::string path = PathOf(*node);
    const Ref<UIPanel> from = Top();
    const std::string press = from && node->IsBelow(from->node) ? PlaceOn(*from->node, *node) : "";
    const Seen before = from ? Look(*from->node) : Seen();
    const auto kept = Kept();
    Press(*node);
    game.Wait(1.5);
    const bool hasOnlyLooked = Kept() == kept;
    pressed[path] += hasOnlyLooked ? 1 : 0.4;
    const Ref<UIPanel> now = Top();
    const auto last = std::find_if(steps.rbegin(), steps.rend(), [&](const Step& step) { return step.page == now; });
    if (now != from && last != steps.rend()) {  // the press has led back to a page that an earlier press had opened
      steps.erase(last.base(), steps.end());
      // On the dream town's map, the press has chosen another town. The earlier presses would lead to the old one.
      if (path.find("/UIBuildDreamMap/") != path.npos) steps.clear();
      return !hasOnlyLooked;
    }
    const bool goesOn = !press.empty() && now && !steps.empty() && steps.back().page == from;
    if (goesOn && hasOnlyLooked && (now != from || Look(*now->node) != before)) steps.push_back({press, now});
    constexpr std::size_t kMaxSteps = 3;
    if (goesOn && steps.back().page == now && steps.size() <= kMaxSteps) ways.insert(WayHere());
    return !hasOnlyLooked;
  }
  // Returns true on the VIP page and in the store, if the player came from another page. Both have tests of their own.
  bool IsElsewhere() const {
    constexpr std::string_view kElsewhere[] = {"UINewVipInfo", "UILobbyShop"};
    const Ref<UIPanel> page = Top();
    return page && std::ranges::count(kElsewhere, page->node->name) > 0 &&
           (steps.empty() || !steps.front().page || steps.front().page->node->name != page->node->name);
  }
  Way WayHere() const {
    Way way;
    for (const Step& step : steps) way.push_back(step.press);
    return way;
  }
  static std::string Told(const Way& way) {
    std::string told = way.empty() ? "the lobby" : GetParam().name;
    for (const std::string& press : way) told += press.empty() ? "" : ", " + press;
    return told;
  }

  bool Goes(const Way& way) {
    Open();
    for (const std::string& press : way | std::views::drop(1)) {
      const Ref<UIPanel> page = Top();
      const auto offered = Offered();
      const auto found = std::ranges::find_if(offered, [&](const Node* node) {
        return page && node->IsBelow(page->node) && PlaceOn(*page->node, *node) == press;
      });
      if (found == offered.end()) return false;
      Press(**found);
      game.Wait(2);
    }
    return bool(Top());
  }
  // Reads the page without parts that come and go, such as tips.
  Seen WhatStays() {
    constexpr double kTipTime = 11;
    const Ref<UIPanel> page = Top();
    if (!page) return {};
    Seen seen = Look(*page->node);
    game.Wait(kTipTime);
    const Seen later = page ? Look(*page->node) : Seen();
    for (auto& [place, shown] : seen)
      if (const auto found = later.find(place); found == later.end() || found->second != shown) shown = kRestless;
    for (const auto& [place, shown] : later) seen.try_emplace(place, kRestless);
    for (auto& [place, shown] : seen)
      if (place.ends_with("/Placeholder") || place.ends_with("/up") || place.ends_with("/down")) shown = kRestless;
    // Also ignores texts about the last turn, prizes that depend on bets, and packs that depend on purchases.
    for (const std::string_view part : {"/Field/lNews", "/top_lineInfo/", "UIHalloweenGift/Frame/Packs/"})
      for (auto& [place, shown] : seen)
        if (place.find(part) != place.npos) shown = kRestless;
    return seen;
  }
  // Presses the page's tabs until the page looks like `wanted`, because it may open with another tab than last time.
  // Returns false if no tab looks like this.
  bool Finds(const Seen& wanted) {
    const Ref<UIPanel> page = Top();
    const auto kept = Kept();
    std::vector<Ref<Node>> tabs;
    for (Node* const node : Offered()) {
      const auto* const text = node->GetBelow<Text>();
      const auto says = [&](const char* word) { return text && text->GetText().find(word) != std::string::npos; };
      if (node->IsBelow(page->node) && !says("COLLECT") && !says("$")) tabs.push_back(node);
    }
    // Begins with buttons that look different, because these are probably the tabs. Others may lead elsewhere.
    const std::string differences = Difference(wanted, Look(*page->node));
    std::ranges::stable_partition(
        tabs, [&](const Ref<Node>& tab) { return differences.find(PlaceOn(*page->node, *tab)) != differences.npos; });
    for (const Ref<Node>& tab : tabs) {
      if (!page || !tab || !tab->Active()) return false;
      Press(*tab);
      game.Wait(1.5);
      if (const Ref<UIPanel> over = Top(); over && over != page) over->CloseSelf(), game.Wait(1);
      if (Kept() != kept) return false;
      if (page && Difference(wanted, Look(*page->node)).empty()) return true;
    }
    return false;
  }

  // Removes marks such as "NEW", which disappear once the player has seen them.
  static Seen WithoutNews(Seen seen) {
    for (const std::string_view mark : {"/NoMaskEffect", "/spNew"})
      std::erase_if(seen, [mark](const auto& part) { return part.first.find(mark) != std::string::npos; });
    return seen;
  }

  void Leave() {
    ASSERT_TRUE(GetsToTheLobby()) << MonkeyPlayer::Told();
    steps.clear();
  }
  // Opens the page again, and checks that it looks the same as after the last press.
  void LooksAgain() {
    if (!Top() || steps.empty() || steps.back().page != Top()) return;
    const Way way = WayHere();
    const std::string name = Top()->node->name;
    if (name == "UIHalloweenMarble") return;       // a turn may wait for the next press
    if (name == "UILotty") return;                 // chosen numbers are lost unless the player confirms them
    if (name == "UIHalloweenExchangePop") return;  // a chosen quantity is lost unless the player confirms it
    if (name == "UIWaterPipeMain" && (game.Text("tv_spin") == "STOP" || !game.Find("btn_spin").Get<Button>()->Usable()))
      return;  // a turn is still going on
    // Skips the dream town's ranking and menu, because opening the dream town again may show a town instead.
    if (game.Sees("dreamRank") || game.Sees("btn_menuClose")) return;
    const auto kept = Kept();
    const Seen before = WithoutNews(WhatStays());
    Leave();
    Note("looks again");
    if (!Goes(way) || Top()->node->name != name || Kept() != kept) return;
    const std::string difference = Difference(before, WhatStays());
    if (!difference.empty() && Top() && !Finds(before))
      ADD_FAILURE() << Told(way) << ", when it was opened again:\n" << difference << Story();
  }
  void Play(double seconds) {
    ways = {{""}};
    for (const double end = Time::RealNow() + seconds; Time::RealNow() < end;) {
      if (InLobby()) {
        Open();
        steps = {{"", Top()}};
      }
      if (Any(PressesSomething() ? 2 : 12) == 0) LooksAgain();
      if (IsElsewhere()) Leave();
    }
    Leave();
    game.Wait(5);
    Leave();
  }
  // Returns what each page looks like. Leaves out pages that change the saved data when they open.
  std::map<Way, Seen> LookAround() {
    std::map<Way, Seen> seen;
    for (const Way& way : std::vector(ways.begin(), ways.end())) {
      const auto kept = Kept();
      if (Goes(way)) seen[way] = WhatStays();
      Leave();
      if (Kept() == kept) continue;
      ways.erase(way);
      return LookAround();
    }
    seen[{}] = Look(*LayerManager::FindPanel("UILobby")->node);
    // Leaves out the league's button. Its arrow says whether the player moves up or down, and may be a minute old.
    std::erase_if(seen[{}], [](const auto& part) { return part.first.find("/BtnItem/Rank/") != std::string::npos; });
    return seen;
  }
};

TEST_P(Returning, SeesTheSamePages) {
  Player::newcomer.level = GetParam().level;
  LogIn(GetParam().events);
  Leave();
  Play(EnvNumber("PLAY", 120));
  const auto before = LookAround();
  Note("logs out and in");
  LogOut();
  game.Tap("BtnLater");
  game.Wait(5);
  Leave();
  const auto after = LookAround();
  for (const auto& [way, seen] : before) {
    const auto found = after.find(way);
    if (found == after.end() || !IsSamePage(seen, found->second)) continue;  // another page has opened over this one
    const std::string difference = Difference(seen, found->second);
    EXPECT_EQ(difference, "") << Told(way) << ", after a new start\n" << Story();
  }
  Reported("服务器异常消息");  // ignores errors about presses that the gateway refuses
}

constexpr Place kPlaces[] = {
    {"Club", "club 3 0\nclub points 450\nclub asks 8\n", Id::Club},
    {"Missions", "missions 4\nmissions week 1\nmissions stars 100\n", Id::Mission},
    {"Island", "cities 2\n", Id::Quest},
    {"Journey", "journey\ncities 6\nskips 20\ncases 2 3\ncases 4 1\n", Id::Quest},
    {"League", "league 12 5\n", Id::Rank},
    {"Store", "vip 3 3725\nstore points 2000\nkeys 3\ncoupon 10\n", Id::Shop},
    {"Pigs", "pig full\n", Id::PiggyBank},
    {"Merge", "tokens 900\nboosts 60\nmerge level 3\n", Id::Challenge_Merge},
    {"Pipes", "tokens 900\nboosts 60\npipe level 2\npipe turn 1\npipe turn 2\npipe turn 3\n", Id::Challenge_Merge},
    {"Gems", "gem 3\n", Id::WishGem},
    {"Stamps", "stamps 5 14 14\nmagic stamp 8\n", Id::Stamp},
    {"Mail", "mail 500000\nbingo card 3\n", Id::Email},
    {"DreamTown", "lounge 36\ndream box 1 60\ndream box 5 9\n", Id::BuildDream, 30, "UIBuildDreamMain"},
    {"Holiday", "holiday 4\nholiday points 300\nmarbles 50 100\n", Id::Halloween},
    {"Marbles", "holiday 1\nmarbles 500 300\n", Id::Halloween, 20, "UIHalloweenMarble"},
    {"Welcome", "welcome day 2 1\n", Id::NewTask},
    {"Bonus", "", Id::BonusGame},
    {"Vip", "vip 3 3725\n", Id::Vip},
    {"MonthCard", "month card 30\n", Id::MonthCard, 20, "UIMonthCard"},
    {"Days", "signed 6 4\n", Id::Sign},
    {"GrowthFund", "", Id::GrowthFund, 22},
    {"Treasure", "treasure day 2\nkey 0 1\nkey 1\n", Id::Treasure},
    {"Settings", "", Id::Set},
    {"Lounge", "lounge 36\npoints 950\n", Id::Lounge},
    {"WorldHunt", "hunt points 100\n", Id::WorldHunt, 20, "UIWorldHuntMain"},
    {"GoldenSlot", "hunt points 100\n", Id::ThreeDExtraBet},
    {"Pyramid", "activity 15\npyramid 900\n", Id::Pyramid},
    {"Profile", "", Id::None, 20, "UILobbyUserInfo"},
    {"Wheel", "activity 4\nspins 20\n", Id::None, 60, "UIClevelWheel"},
    {"Trail", "activity 1\n", Id::None, 60, "UIInfiShop"},
    {"Lottery", "activity 5\ntickets 9\n", Id::None, 60, "UILotty"},
    {"StarJourney", "activity 0\nstars 40\n", Id::None, 60, "UIStarJounery"},
    {"StarStamps", "activity 7\nstars 40\n", Id::None, 60, "UIStarStamp"},
    {"Gifts", "gift special\ngift boost\ngift regular\n", Id::NormalGift},
    {"MachinePass", "machine stars 640\nmachine cards 4\n", Id::NewSlots},
    {"Rush", "rush\n", Id::SprintLevel},
    {"More", "", Id::SliderBar},
};
INSTANTIATE_TEST_SUITE_P(Each, Returning, testing::ValuesIn(kPlaces),
                         [](const auto& place) { return std::string(place.param.name); });

}  // namespace
