#include "demo.h"

#include "engine/element.h"
#include "engine/tween.h"
#include "engine/ui/house.h"

namespace {

class DemoScreen : public Component {
  Element<Text> title{*this, "title"}, coins{*this, "coins"}, message{*this, "message"};
  Element<Image> coinIcon{*this, "coinIcon"}, gemIcon{*this, "gemIcon"}, giftIcon{*this, "giftIcon"};
  Element<InputField> playerName{*this, "playerName"};
  Element<Slider> volume{*this, "volume"};
  Element<Toggle> music{*this, "music"}, vibration{*this, "vibration"};
  Element<Button> btnCollect{*this, "btnCollect"}, btnSpin{*this, "btnSpin"};

  void OnWake() override {
    title->SetText("Welcome");
    message->SetText("Good luck! 祝你好运 🍀");
    volume->SetValue(0.7f);
    music->SetOn(true);
    Count();
    btnCollect->Click([this] {
      collected_ += 1000;
      Count();
      Sequence(*coinIcon->node)
          ->Append(ScaleTo(*coinIcon->node, 1.2f, 0.1f))
          ->Append(ScaleTo(*coinIcon->node, 1, 0.15f));
    });
    btnSpin->Click([this] { RotateTo(*gemIcon->node, {0, 0, gemIcon->node->rotation.z + 360}, 1); });
  }
  void Count() { coins->SetText(std::to_string(collected_) + " coins"); }

  long collected_ = 0;
};

}  // namespace

void StartDemo() {
  Node* canvas = AddCanvas("Demo");
  AddImage(canvas, "Backdrop", {}, house::Backdrop())->node->Fill();
  Node* screen = Node::Create("DemoScreen", canvas);
  screen->Fill();
  screen->Add<DemoScreen>();
}
