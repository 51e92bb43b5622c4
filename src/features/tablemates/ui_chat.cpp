// The table's chat: quick texts and emojis to choose from.

#include "api/constants.h"
#include "engine/draw/art.h"
#include "features/tablemates/chat_system.h"
#include "ui/panels/system_view.h"
#include "ui/widgets/tab_look.h"

class UIChat : public SystemView {
  Element<Button> mask{*this, "mask"}, ToggleText{*this, "ToggleText"}, ToggleEmoji{*this, "ToggleEmoji"};
  Element<Node> root{*this, "root"}, nTextBox{*this, "nTextBox"}, nEmojiBox{*this, "nEmojiBox"};
  static constexpr float kHiddenX = 700, kSlideTime = 0.5F;
  // Time from which the next message may be sent. Static, so that closing the panel doesn't end the pause.
  inline static double allowedFrom_ = 0;

 public:
  UIChat() { NeedStopSpin = false; }

 private:
  void OnListenButton() override {
    mask->Click([this] {
      AnchorMoveTo(*root, {kHiddenX, root->anchoredPosition.y}, kSlideTime)->OnComplete([this] { CloseSelf(); });
    });
    ToggleText->Click([this] { Select(true); });
    ToggleEmoji->Click([this] { Select(false); });
  }
  void OnInit() override {
    for (const std::string_view words : Define::C_UIChat::STR_CHAT_COMMON)
      AddButton(nTextBox.Get(), std::string(words), {300, 76}, words)->Click([this, words] {
        Send(std::string(words), ChatMsgType::Text);
      });
    for (std::size_t i = 0; i < std::size(kChatEmotes); ++i)
      AddImage(nEmojiBox.Get(), "Emoji" + std::to_string(i), {110, 110}, StandInSprite(kChatEmotes[i]))
          ->node->Add<Button>()
          ->Click([this, i] { Send(std::to_string(i), ChatMsgType::Emoji); });
    Select(false);
  }
  void OnShow() override {
    root->anchoredPosition.x = kHiddenX;
    AnchorMoveTo(*root, {0, root->anchoredPosition.y}, kSlideTime);
  }

  void Select(bool texts) {
    nTextBox->SetActive(texts);
    nEmojiBox->SetActive(!texts);
    for (const auto& [tab, isChosen] : {std::pair(&ToggleText, texts), std::pair(&ToggleEmoji, !texts)})
      ShowTabAs(*(*tab)->node, isChosen);
  }
  void Send(const std::string& content, ChatMsgType type) {
    constexpr double kPause = 4;
    if (Time::Now() < allowedFrom_ && allowedFrom_ - Time::Now() <= kPause) return CloseSelf();
    allowedFrom_ = Time::Now() + kPause;
    ChatSystem::Instance().SendChatMsg(content, type);
    CloseSelf();
  }
};
template const PanelClass& PanelOf<UIChat>();
