#include "changes.h"

#include <map>

#include "engine/ui.h"
#include "features/tablemates/ui_theme_user.h"
#include "seen.h"
#include "slot/systems/jackpot_score.h"

static bool IsInView(const Node& node) {
  const auto* const list = node.GetAbove<ScrollView>();
  if (!list || !list->Enabled() || !list->content || !node.IsBelow(list->content.Get())) return true;
  const Rect view = (list->viewport ? *list->viewport : *list->node).WorldRect();
  return view.Contains(node.WorldRect().Center());
}

static std::string Trimmed(std::string text) {
  while (text.ends_with(' ')) text.pop_back();
  return text;
}

// Removes a word that both texts begin with: "fill_level 3% -> fill_level 5%" becomes "3% -> 5%".
static std::string Step(std::string before, std::string after) {
  const std::size_t word = before.find(' ') + 1;
  if (word > 0 && before.find('"') > word && after.starts_with(before.substr(0, word)))
    before.erase(0, word), after.erase(0, word);
  return before + " -> " + after;
}

void Changes::Read(const Node& page, const Node& node, int depth, Parts& parts) {
  if (!CanBeSeen(node) || !IsInView(node) || node.Get<SlotJPScoreChange>() || node.Get<UIThemeUser>()) return;
  parts.push_back({PlaceOn(page, node), Trimmed(ShownBy(node)), depth});
  for (const Node* const child : node.Children()) Read(page, *child, depth + 1, parts);
}

Changes::Parts Changes::Read() const {
  Parts parts;
  if (!game_.Sees(page_)) return parts;
  const Node& page = game_.Find(page_);
  Read(page, page, 0, parts);
  return parts;
}

Changes::Changes(const Driver& game, const std::string& page) : game_(game), page_(page), before_(Read()) {}

std::string Changes::ReadNew() {
  const Parts before = std::exchange(before_, Read());
  std::map<std::string, const Part*> was, is;
  // For each ending of a path: how many elements have it. A unique ending is enough to name an element.
  std::map<std::string, int> endings;
  const auto add = [&](const Parts& parts, std::map<std::string, const Part*>& to, const auto& known) {
    for (const Part& part : parts) {
      to[part.place] = &part;
      if (known.contains(part.place)) continue;
      for (std::size_t at = part.place.rfind('/'); at != std::string::npos && at > 0;
           at = part.place.rfind('/', at - 1))
        ++endings[part.place.substr(at + 1)];
    }
  };
  add(before, was, is);
  add(before_, is, was);
  const auto nameOf = [&](const std::string& place) {
    for (std::size_t at = place.rfind('/'); at != std::string::npos && at > 0; at = place.rfind('/', at - 1))
      if (endings[place.substr(at + 1)] == 1) return place.substr(at + 1);
    return place;
  };
  std::string told;
  // Reports elements that have appeared or disappeared. The elements inside such an element aren't reported, only their
  // texts.
  const auto tell = [&](const Parts& parts, const auto& others, const char* what, bool withWords) {
    for (std::size_t i = 0; i < parts.size(); ++i) {
      const Part& part = parts[i];
      if (const auto other = others.find(part.place); other != others.end()) {
        if (withWords && other->second->shows != part.shows)
          told += nameOf(part.place) + ": " + Step(other->second->shows, part.shows) + "\n";
        continue;
      }
      told += nameOf(part.place) + ": " + what;
      std::string words;
      std::size_t next = i;
      do {
        if (const std::size_t from = parts[next].shows.find('"'); from != std::string::npos)
          words += " " + parts[next].shows.substr(from, parts[next].shows.rfind('"') + 1 - from);
      } while (++next < parts.size() && parts[next].depth > part.depth);
      told += (withWords && !words.empty() ? "," + words : "") + "\n";
      i = next - 1;
    }
  };
  tell(before, is, "gone", false);
  tell(before_, was, "there", true);
  std::erase(told, '"');
  return told;
}
