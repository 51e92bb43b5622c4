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
    StartRoutine(Show(newItem, newItem, "Press NEW ITEM!\nYour tokens pay for it."));
}

void MergeGuide::Learned() { GetSystem<IStorageSystem>()->SetDataById(kLearned, 1); }

Task<> MergeGuide::Show(Ref<Node> from, Ref<Node> to, const char* words) {
  constexpr double kArrives = 1, kMoves = 1.2;  // what is new is still on its way
  constexpr Vec3 kBelow{0, -50, 0};
  co_await Seconds(kArrives);
  Words->SetText(words);
  node->Get<CanvasGroup>()->alpha = 1;
  while (from && to) {
    nFinger->SetPosition(from == to ? to->Position() + kBelow : from->Position());
    co_await MoveTo(*nFinger, to->Position(), kMoves)->Finished();
  }
}
