#include "game/phone_pages.h"

#include "engine/application.h"
#include "engine/native_layer.h"
#include "engine/resources.h"
#include "engine/templates.h"
#include "engine/ui.h"
#include "engine/window.h"

namespace {

struct Page {
  int action;
  std::string_view part;  // the page is only shown if the call's data contains this text; empty: always
  const char *title, *words;
  bool leaves = false;  // true: on a phone, this page is another app, so the game is in the background while it is open
};
constexpr Page kPages[] = {
    {123, "", "RATING", "Here the phone asks how many stars you give."},
    {126, "", "SUPPORT",
     "Here the phone opens the chat with the support.\n\nThis game runs without a phone: nobody answers."},
    {188, "\"type\":1", "TERMS", "Play for fun. Coins are not money: nothing here costs any, and nothing is paid out."},
    {188, "", "PRIVACY", "What you do here stays on this computer, unless you play on another server."},
    {409, "", "DELETE ACCOUNT",
     "On a phone, you would delete your account here.\n\nThis game keeps its player in a folder: delete the folder "
     "to start over."},
    {1115, "", "APP STORE", "Here the phone opens the game's page in its app store."},
    {1121, "whatsapp", "MESSAGES", "Here the phone opens a chat with the support.", true},
    {1121, "", "ANOTHER APP", "Here the phone opens the game's page in another app.", true},
    {1172, "", "MESSAGES", "Here the phone writes a message to the support.", true},
};

std::string Show(const NativeCall& call) {
  std::string text = call.text;
  std::erase(text, ' ');
  const auto page = std::ranges::find_if(
      kPages, [&](const Page& row) { return row.action == call.code && text.find(row.part) != text.npos; });
  const auto layout = Resources::Load<Template>("PhonePage");
  if (page == std::end(kPages) || !layout) return {};
  constexpr int kTopOrder = 500;  // drawing order; high enough to be in front of the game, even while the game starts
  Node* shown = AddCanvas("Phone", kTopOrder);
  layout->Instantiate(shown);
  shown->FindDeep("Title")->Get<Text>()->SetText(page->title);
  shown->FindDeep("Words")->Get<Text>()->SetText(page->words);
  shown->FindDeep("BtnClose")->Get<Button>()->Click([shown = Ref<Node>(shown), leaves = page->leaves] {
    shown->Destroy();
    // Notifies the game that the player was away and has come back.
    if (leaves) Application::SetPaused(true), Application::SetPaused(false);
  });
  return {};
}

}  // namespace

void UsePhonePages() {
  for (const Page& page : kPages) NativeLayer::SetAction(page.action, Show);
  constexpr int kCopy = 1;
  NativeLayer::SetAction(kCopy, [](const NativeCall& call) {
    CopyText(call.text);
    return std::string();
  });
}
