#include "engine/twin.h"
#include "engine/ui.h"
#include "engine/ui/house.h"

void Dropdown::SetOptions(std::vector<std::string> texts) {
  options = std::move(texts);
  value_ = std::clamp(value_, 0, std::max(0, int(options.size()) - 1));
  if (caption) caption->SetText(options.empty() ? "" : options[std::size_t(value_)]);
}

void Dropdown::SetValue(int index) { Set(index, true); }
void Dropdown::SetValueQuietly(int index) { Set(index, false); }

void Dropdown::Set(int index, bool tell) {
  index = std::clamp(index, 0, std::max(0, int(options.size()) - 1));
  if (index == value_) return;
  value_ = index;
  if (caption) caption->SetText(options[std::size_t(index)]);
  if (tell) onChange(index);
}

void Dropdown::CopyFrom(const Component& other) {
  Control::CopyFrom(other);
  const auto& from = static_cast<const Dropdown&>(other);
  caption = TwinOf(from.caption, from, *this);
  options = from.options, value_ = from.value_;
}

// Opens the list of options below this element, and above all other elements. A press elsewhere closes the list.
void Dropdown::OnPointerClick(const PointerEvent&) {
  if (list_) return Close();
  if (!Usable() || options.empty()) return;
  const Vec2 row = node->Size();
  Node* list = Node::Create("Options", node);
  list_ = list;
  auto* canvas = list->Add<Canvas>();
  canvas->ownSorting = true, canvas->sortingOrder = 30000;
  list->anchorMin = list->anchorMax = {0.5f, 0}, list->pivot = {0.5f, 1};
  list->sizeDelta = {row.x, row.y * float(options.size()) + 16};
  Image* outside = AddImage(list, "Outside", {20000, 20000});
  outside->color = {0, 0, 0, 0};
  outside->node->Add<Button>()->Click([this] { Close(); });
  AddImage(list, "Panel", {}, house::Panel())->node->Fill();
  for (int i = 0; i < int(options.size()); ++i) {
    const std::string& text = options[std::size_t(i)];
    Button* option = AddButton(list, text, {row.x - 16, row.y - 6}, text);
    option->node->anchorMin = option->node->anchorMax = {0.5f, 1};
    option->node->anchoredPosition = {0, -8 - row.y * (float(i) + 0.5f)};
    option->Click([this, i] {
      Close();
      SetValue(i);
    });
  }
}

void Dropdown::OnDisable() {
  Control::OnDisable();
  Close();
}

void Dropdown::Close() {
  if (Node* list = list_.Get()) list->DestroyLater();
  list_ = nullptr;
}
