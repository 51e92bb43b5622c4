#include "features/challenge/merge/merge_guide.h"

#include "api/storage.h"
#include "engine/frame.h"

static constexpr std::string_view kLearned = "MergeLearned";

void MergeGuide::Follow(Node* newItem, const std::vector<Ref<MergeItem>>& pair) {
  StopAllRoutines();
  auto* const group = node->GetOrAdd<CanvasGroup>();
  group->Set(false);
  if (GetSystem<IStorageSystem>()->GetDataByIdOr<int>(kLearned) != 0) return;
  if (!pair.empty())
    StartRoutine(Show(pair.front()->node, pair.back()->node, "Two of the same item merge!\nDrag one onto the other."));
  else if (newItem)
    StartRoutine(Show(newItem, newItem, "Press NEW ITEM!\nYour Tavern Coins pay for it."));
}

void MergeGuide::Learned() { GetSystem<IStorageSystem>()->SetDataById(kLearned, 1); }

Task<> MergeGuide::Show(Ref<Node> from, Ref<Node> to, const char* words) {
  constexpr double kArrives = 1, kMoves = 1.2;  // what is new is still on its way
  // At a button it points from its corner: in its middle stands the price.
  const auto target = [to](float below) -> Vec3 {
    const Rect button = to->WorldRect();
    return Vec2{button.Right() - button.width * 0.13F, button.Bottom() + button.height * (0.4F - below)};
  };
  co_await Seconds(kArrives);
  Words->SetText(words);
  node->Get<CanvasGroup>()->alpha = 1;
  while (from && to) {
    nFinger->SetPosition(from == to ? target(0.5F) : from->Position());
    co_await MoveTo(*nFinger, from == to ? target(0) : to->Position(), kMoves)->Finished();
  }
}
