#include "machine_snapshot.h"

#include "api/machine_sound.h"
#include "engine/skeleton.h"
#include "engine/ui.h"
#include "framework/audio_kit.h"
#include "framework/ui_kit.h"
#include "machine_panels.h"
#include "slot/board/line_anim.h"
#include "slot/board/reel.h"
#include "slot/board/slot_game.h"
#include "slot/machine/table_meter.h"
#include "slot/social/seat_board.h"
#include "slot/systems/jackpot_score.h"
#include "slot/views/win_line_light.h"

// Returns true for parts that aren't compared, because they change by themselves or disappear after a turn.
static bool IsOfTheMoment(const Node& node) {
  constexpr std::string_view kNames[] = {"Tips",      "Greeting",        "nPrincess",  // disappear with the first spin
                                         "FreeTips",  "UICollect_10013", "TakenOnes",  // belong to the last spin
                                         "BonusTips", "Flights",         "Wave"};      // may still fade out
  return std::ranges::count(kNames, node.name) > 0 || node.name.starts_with("PrizeGlow") ||
         node.Get<SlotJPScoreChange>() || node.Get<UISocialSaveAvatar>() || node.Get<TableMeter>();
}

static bool IsSeen(const Node& node, Vec2 scale) {
  constexpr float kMinScale = 0.05F, kMinAlpha = 0.1F;
  const auto* const group = node.Get<CanvasGroup>();
  return node.ActiveSelf() && (!group || group->alpha > kMinAlpha) &&
         std::abs(scale.x * scale.y) > kMinScale * kMinScale;
}

// Returns the number in a text like "15,000,000"; 0 if the text contains anything else.
static std::int64_t CoinsIn(std::string words) {
  std::erase(words, ',');
  return words.find_first_not_of("0123456789") == words.npos ? std::atoll(words.c_str()) : 0;
}

void MachineSnapshot::Look() {
  const Ref<ISlotSound> machine = ISlotSound::instance;
  music_ = machine && machine->curMainBgm != AudioKit::MusicName() ? AudioKit::MusicName() : "";
  Parts parts;
  for (const Node* const layer : UIKit::Root().node->Children())
    for (const Node* const panel : layer->Children())
      if (IsOfMachine(*panel, ending_)) Read(*panel, panel->name, {}, parts);
  for (const Part& part : parts)
    if (std::ranges::count(ever_, part) == 0) ever_.push_back(part);
  if (IsSteady()) last_.pop_front();
  last_.push_back(std::move(parts));
}

void MachineSnapshot::Read(const Node& node, const std::string& path, const Place& around, Parts& parts) {
  constexpr float kMinAlpha = 0.1F;
  const Vec3 from = node.LocalPosition();
  const Place place{around.at + Vec2{from.x * around.scale.x, from.y * around.scale.y},
                    {around.scale.x * node.scale.x, around.scale.y * node.scale.y}};
  if (!IsSeen(node, place.scale) || IsOfTheMoment(node)) return;
  // machine 10019: this wheel shows its multipliers only when a turn ends
  if (reels_ == Reels::Read && node.name == "Disc0") return;
  if (ending_ == "_10050" && node.name == "JpNode") return;  // three jackpots are shown in turn at this place
  if (node.Get<UISGReel>() || node.Get<UILineAnim>() || node.Get<WinLineLight>()) return;
  if (reels_ != Reels::Skipped && node.Get<SlotGame>())
    ReadBoard(node, path + ":", OpenOf(*node.Get<SlotGame>()), parts);
  const auto* const graphic = node.Get<Graphic>();
  if (graphic && graphic->Enabled() && graphic->Alpha() > kMinAlpha) {
    if (const auto* const text = dynamic_cast<const Text*>(graphic); text && !text->GetText().empty()) {
      constexpr std::int64_t kCoins = 1'000;  // smaller numbers aren't coins
      if (const std::int64_t coins = CoinsIn(text->GetText()); coins > kCoins) sums_[path] = coins;
      parts.push_back({path + " \"" + text->GetText() + "\"", place.at});
    }
    if (const auto* const image = dynamic_cast<const Image*>(graphic)) {
      const bool isFigure = dynamic_cast<const Skeleton*>(image);  // figures move all the time
      parts.push_back({path + " " + (image->sprite ? image->sprite->name : ""), isFigure ? Vec2{} : place.at,
                       image->type == Image::Type::Filled ? image->fillAmount : 0});
    }
  }
  for (const Node* const child : node.Children()) Read(*child, path + "/" + child->name, place, parts);
}

// Returns a function that says whether a place on the board is visible. Closed rows aren't.
MachineSnapshot::Open MachineSnapshot::OpenOf(const SlotGame& board) {
  std::vector<Rect> columns;
  for (int x = 0; x < int(board.Reels.size()) / std::max(board.cellRows, 1); ++x)
    columns.push_back(board.VisibleArea(x));
  return [&board, columns](Vec2 at) {
    const Vec2 on = board.node->FromWorld(at);
    return std::ranges::any_of(columns, [&](const Rect& column) { return column.Contains(on); });
  };
}

// Reads the symbols on the board's cells, whether they belong to a reel or move above it.
void MachineSnapshot::ReadBoard(const Node& node, const std::string& path, const Open& open, Parts& parts) {
  if (!node.ActiveSelf() || node.Get<WinLineLight>() || node.name.find("Kuang") != node.name.npos) return;
  const auto* const graphic = node.Get<Graphic>();
  const Vec2 at = node.WorldRect().Center();
  const bool isOnCells = (reels_ == Reels::Read && node.GetAbove<UISGReel>()) || node.GetAbove<UILineAnim>();
  if (isOnCells && graphic && graphic->Enabled() && graphic->Alpha() > 0.1F && open(at)) {
    const auto* const text = dynamic_cast<const Text*>(graphic);
    const auto* const image = dynamic_cast<const Image*>(graphic);
    const std::string shows = text ? text->GetText() : image && image->sprite ? image->sprite->name : "";
    if (!shows.empty()) parts.push_back({path + " " + shows, at});
  }
  for (const Node* const child : node.Children()) ReadBoard(*child, path, open, parts);
}

bool MachineSnapshot::IsStill() const {
  const auto isLast = [&](const Parts& look) { return look == last_.back(); };
  return IsSteady() && std::ranges::all_of(last_, isLast);
}

MachineSnapshot::Picture MachineSnapshot::Last() const {
  // Without the offset, a part at 10 would lie halfway between two grid lines, and might be rounded to either.
  constexpr float kGrid = 20, kGridOffset = 0.3F;
  const auto rounded = [](float at) { return " " + std::to_string(std::lround(at / kGrid + kGridOffset)); };
  Picture picture;
  for (const Part& part : last_.back())
    picture.push_back(part.shows + rounded(part.at.x) + rounded(part.at.y) + rounded(part.filled * 100));
  std::ranges::sort(picture);
  return picture;
}

bool MachineSnapshot::Part::operator==(const Part& other) const {
  constexpr float kGrid = 20, kTolerance = 0.03F;
  return (at - other.at).Length() < kGrid && std::abs(filled - other.filled) < kTolerance && shows == other.shows;
}

std::string MachineSnapshot::MissedBy(const MachineSnapshot& other, const char* sign) const {
  std::string missed;
  for (const Part& part : last_.back()) {
    const auto hasIt = [&](const Parts& look) { return std::ranges::count(look, part) > 0; };
    if (std::ranges::all_of(last_, hasIt) && !hasIt(other.ever_)) missed += sign + part.shows + "\n";
  }
  return missed;
}

std::string MachineSnapshot::Against(const MachineSnapshot& before) const {
  return before.MissedBy(*this, "- ") + MissedBy(before, "+ ");
}

std::string MachineSnapshot::SumsLostSince(const MachineSnapshot& before) const {
  std::string lost;
  for (const auto& [what, coins] : before.sums_)
    if (const auto now = sums_.find(what); now != sums_.end() && now->second < coins)
      lost += what + " falls from " + std::to_string(coins) + " to " + std::to_string(now->second) + "\n";
  return lost;
}

std::string MachineSnapshot::MusicLostSince(const MachineSnapshot& before) const {
  if (before.music_.empty() || music_ == before.music_) return "";
  return "the music " + before.music_ + " has become " + music_ + "\n";
}
