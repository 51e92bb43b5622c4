#include "framework/views/ui_button.h"

#include "engine/log.h"
#include "framework/managers/game_object_manager.h"
#include "framework/managers/sound_manager.h"

const ClickHandlers::Handler* ClickHandlers::FindHandler(const std::string& name) const {
  const auto found = handlers_.find(name);
  return found == handlers_.end() ? nullptr : &found->second;
}

void UIButton::BindSender(Component& sender, const std::string& soundName, const std::string& methonName) {
  _sender.emplace_back(&sender);
  if (methonName != _methonName) {
    _methonName = methonName;
    mName = "OnClick_" + (methonName.empty() ? node->name : methonName);
  }
  if (!soundName.empty() && !audioClip) audioClip = SoundManager::Instance().LoadAudioClip(soundName);
}

void UIButton::OnPointerDown(const PointerEvent&) {
  node->scale = downScale;
  if (!audioClip) return;
  LogInfo("播放音效");
  SoundManager::Instance().Play(audioClip, 1, 1);
}

void UIButton::OnPointerUp(const PointerEvent&) { node->scale = upScale; }

void UIButton::OnPointerClick(const PointerEvent&) {
  if (_sender.empty()) return LogInfo("uibutton error" + node->name);
  const std::vector<Ref<Component>> senders = _sender;  // a copy, because a handler may change `_sender`
  const Ref<Node> self = node;
  for (const Ref<Component>& sender : senders) {
    const auto* const handlers = dynamic_cast<const ClickHandlers*>(sender.Get());
    const ClickHandlers::Handler* const handler = handlers ? handlers->FindHandler(mName) : nullptr;
    if (handler && self) (*handler)(*self);
  }
}

void UIButtonManager::AddListenerByRoot(Component& sender, Node& root) const {
  AddComponentByName(sender, GameObjectManager::Instance().GetChildsGameObject(root));
}

void UIButtonManager::AddListenerByScene(Component& sender) const {
  AddComponentByName(sender, GameObjectManager::Instance().GetAllGameObjects());
}

void UIButtonManager::AddComponentByName(Component& sender, const std::vector<Node*>& nodes) {
  for (Node* const node : nodes) {
    if (!node->name.starts_with(UI_BUTTON)) continue;
    std::vector<std::string> parts;
    for (std::size_t begin = 0; begin <= node->name.size();) {
      const std::size_t end = std::min(node->name.find('#', begin), node->name.size());
      parts.push_back(node->name.substr(begin, end - begin));
      begin = end + 1;
    }
    if (parts.size() < 2) {
      LogWarning("uibutton, name error : " + node->name);
      continue;
    }
    auto* button = node->Get<UIButton>();
    if (!button && !node->Get<Button>()) button = node->Add<UIButton>();
    if (!button) continue;
    const bool sounds = parts.size() > 2;
    button->BindSender(sender, sounds ? parts[1] : "", sounds ? parts[2] : parts[1]);
  }
}
