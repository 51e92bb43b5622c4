#include "screen_log.h"

#include "engine/ui.h"
#include "framework/ui_kit.h"
#include "seen.h"

static bool IsThere(const Node& node) {
  for (const Node* at = &node; at; at = at->Parent())
    if (!CanBeSeen(*at)) return false;
  return true;
}

// Returns the node of this name. If there are several, prefers a visible one. "Board/Words" is a node "Words" below a
// node "Board".
static const Node* Find(const Node& in, std::string_view name) {
  const std::size_t slash = name.find('/');
  const Node* hidden = nullptr;
  for (const Node* const child : in.Children()) {
    const Node* found = child->name != name.substr(0, slash) ? nullptr
                        : slash == name.npos                 ? child
                                                             : Find(*child, name.substr(slash + 1));
    if (!found) found = Find(*child, name);
    if (found && IsThere(*found)) return found;
    if (!hidden) hidden = found;
  }
  return hidden;
}

static std::string ShownAt(const std::string& place) {
  const Node& root = *UIKit::Root().node;
  if (const std::size_t number = place.find("{}"); number != place.npos) {
    std::string row;
    for (int i = 0;; ++i) {
      const Node* const one = Find(root, place.substr(0, number) + std::to_string(i) + place.substr(number + 2));
      if (one) row += IsThere(*one) ? 'x' : '.';
      // Skips a missing number 0, because some rows begin with number 1.
      if (!one && i > 0) return row.empty() ? "-" : row;
    }
  }
  const Node* const node = Find(root, place);
  if (!node || !IsThere(*node)) return "-";
  if (const auto* const text = node->GetBelow<Text>()) return text->GetText();
  const auto* const image = node->GetBelow<Image>();
  return image && image->sprite ? image->sprite->name : "there";
}

class ScreenLog::Eyes : public Component {
 public:
  std::string told;

  void Open(std::vector<std::string> places) {
    places_ = std::move(places);
    told = last_ = Look();
  }

 private:
  static constexpr int kFramesBetweenLooks = 2, kEqualLooks = 4;
  std::vector<std::string> places_;
  int frames_ = 0, stands_ = 0;
  std::string now_, last_;

  std::string Look() const {
    std::string now;
    for (const std::string& place : places_) now += ShownAt(place) + (&place == &places_.back() ? "\n" : " | ");
    return now;
  }
  void OnFrame() override {
    if (++frames_ % kFramesBetweenLooks != 0) return;
    std::string now = Look();
    stands_ = now == now_ ? stands_ + 1 : 0;
    now_ = std::move(now);
    if (stands_ == kEqualLooks && now_ != last_) told += last_ = now_;
  }
};

ScreenLog::ScreenLog(std::initializer_list<std::string> places) : eyes_(UIKit::Root().node->Add<Eyes>()) {
  eyes_->Open(places);
}
ScreenLog::~ScreenLog() {
  if (eyes_) eyes_->Destroy();
}
std::string ScreenLog::ReadNew() { return std::exchange(eyes_->told, {}); }
