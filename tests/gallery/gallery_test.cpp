#include "gallery.h"

#include <gtest/gtest.h>

#include "api/game_app.h"
#include "base/utf.h"
#include "engine/driver.h"
#include "engine/frame.h"
#include "engine/log.h"
#include "engine/stand_ins.h"
#include "engine/ui.h"
#include "engine/ui/names.h"
#include "exhibits.h"
#include "framework/kit_adapters.h"
#include "framework/res_kit.h"
#include "framework/stand_in_bundles.h"
#include "framework/ui_kit.h"
#include "game/game_nets.h"

static void PrintTo(const Exhibit& exhibit, std::ostream* out) { *out << exhibit.name; }

namespace {

struct Gallery : testing::TestWithParam<Exhibit> {
  std::vector<std::string> errors;
  Engine engine;
  Driver visitor;

  Gallery() {
    SetLogLevel(LogLevel::Off);
    SetLogHook([this](LogLevel level, const std::string& text, const std::string&) {
      if (level >= LogLevel::Error) errors.push_back(text);
    });
    UseStandIns();
    UseStandInBundles();
    UseGameNets();
    ResKit::Init();
    UIKitWithResKitInit::Init();
    GameApp::Interface();
    OpenGallery();
  }
  ~Gallery() override { SetLogHook({}); }

  // Returns true for texts inside a mask. They move behind its edge, so they needn't be visible as a whole.
  static bool Slides(const Text& text) { return text.node->GetAbove<RectMask>(); }
  static void ExpectWholeTexts(const std::string& when) {
    for (const Text* text : UIKit::Root().node->GetAllBelow<Text>()) {
      if (GroupsOver(*text->node).alpha == 0 || text->node->WorldScale().x == 0 || Slides(*text)) continue;
      EXPECT_EQ(text->VisibleCharacters(), Utf16Length(text->GetText())) << when << ": " << text->GetText();
      const Rect screen = UIKit::Root().GetVisibleSize(), place = text->node->WorldRect();
      EXPECT_TRUE(place.Left() >= screen.Left() && place.Right() <= screen.Right() && place.Top() <= screen.Top() &&
                  place.Bottom() >= screen.Bottom())
          << when << ": " << text->GetText() << " leaves the screen";
    }
  }
};

// Opens each widget of the gallery, and presses each of its buttons once. A new widget in exhibits.cpp is tested, too.
TEST_P(Gallery, ShowsItsWidgetsWithoutErrorsAndWithWholeTexts) {
  const std::string name(GetParam().name);
  visitor.Tap(name);
  visitor.Wait(0.5);
  ExpectWholeTexts(name);
  std::vector<std::string> buttons;
  for (const Node* child : visitor.Find("Stage").Children())
    if (const auto* button = child->Get<Button>(); button && button->Interactable()) buttons.push_back(child->name);
  for (const std::string& button : buttons) {
    visitor.Tap("Stage/" + button);
    visitor.Wait(1);
    ExpectWholeTexts(name + ", " + button);
    UIKit::CloseAllPanel();
    visitor.Wait(0.1);
  }
  visitor.Tap("Back");
  visitor.Until("List");
  EXPECT_TRUE(errors.empty()) << errors.front();
}

INSTANTIATE_TEST_SUITE_P(All, Gallery, testing::ValuesIn(Exhibits().begin(), Exhibits().end()),
                         [](const auto& exhibit) { return std::string(exhibit.param.name); });

}  // namespace
