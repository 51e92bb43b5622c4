#include <chrono>

#include "api/activities.h"
#include "api/client_state.h"
#include "api/level.h"
#include "api/level_model.h"
#include "api/plat.h"
#include "api/product_model.h"
#include "api/server_clock.h"
#include "base/texts.h"
#include "base/time_units.h"
#include "engine/frame.h"
#include "engine/templates.h"
#include "engine/tween.h"
#include "features/levels/level_parts.h"
#include "features/levels/level_system.h"
#include "features/levels/rush_data.h"
#include "protocol/PlatData/levels.msg.h"
#include "protocol/PlatData/props.msg.h"
#include "ui/words.h"

using Define::C_Common::PropId;
namespace SubPropID = Define::C_Common::SubPropID;
using enum ShowType;

namespace {

// A boost, with the two texts that are shown for it: its name, and its time left.
struct Boost {
  PropId prop;
  int kind;
  ShowType name, time;
  const char* text;
};
const Boost kBoosts[] = {
    {PropId::DOUBLE_EXP, int(SubPropID::X5), X5_XP, X5_XP_TIME, "X5 XP"},
    {PropId::DOUBLE_EXP, int(SubPropID::Double), DOUBLE_XP, DOUBLE_XP_TIME, "DOUBLE XP"},
    {PropId::DOUBLE_COIN, int(SubPropID::X5), X5_COIN, X5_COIN_TIME, "X5 LEVEL BURST"},
    {PropId::DOUBLE_COIN, int(SubPropID::Double), DOUBLE_BURST, DOUBLE_BURST_TIME, "LEVEL BURST"},
};

std::int64_t EndOf(const IProductModel& products, const Boost& boost) {
  const auto& props = products.PropExpireInfos();
  const auto found = props.find(int(boost.prop));
  if (found == props.end() || found->second.empty()) return 0;
  const auto entry = found->second.find(boost.kind);
  return *(entry == found->second.end() ? found->second.begin() : entry)->second->expireTime;
}

std::string DaysLeft(std::int64_t days) { return FormatText("{0} DAYS LEFT", days); }

}  // namespace

void UIDoubleShow::OnInit() {
  AbstractMonoController::OnInit();
  root->SetActive(false);
  back->Show(false);
  UpdateShowType();
  UpdateShow();
  Every(*this, 1, [this] { UpdateShow(); });
}

void UIDoubleShow::OnListenButton() {
  BtnEntry->Click([this] {
    const auto lines = Lines();
    const ShowType shown = viewIndex_ < showTypes_.size() ? showTypes_[viewIndex_] : NULL_;
    const bool isOldRush = shown == LEVEL_RUSH || shown == LEVEL_RUSH_TIME;
    if (!isOldRush && std::ranges::count(lines, NEW_LEVEL_RUSH) > 0)
      PlayerLevels().ShowNewSprintLevelMain(0, false);
    else
      PlayerLevels().ShowSprintLevelMain();
  });
}

void UIDoubleShow::OnListenEvent() {
  Listen<UpdateDoubleEvent>([this](const UpdateDoubleEvent& event) {
    UpdateShowType();
    GoTo(event.showType);
  });
  Listen<UpdateDoubleShowEvent>([this](const UpdateDoubleShowEvent& event) { GoTo(event.showType); });
}

std::vector<ShowType> UIDoubleShow::Lines() {
  const Ref<IClientState> state = GetModel<IClientState>();
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  std::vector<ShowType> lines;
  const auto add = [&lines](ShowType name, ShowType time) { lines.insert(lines.end(), {name, time}); };
  // If the player has two boosts with the same effect, only the larger one counts, and is shown.
  PropId last{};
  for (const Boost& boost : kBoosts) {
    const auto& props = GetModel<IProductModel>()->PropExpireInfos();
    const auto found = props.find(int(boost.prop));
    const bool isLarge = boost.kind == int(SubPropID::X5);
    if (last == boost.prop || found == props.end() || found->second.empty() ||
        (isLarge && !found->second.contains(boost.kind)) || EndOf(*GetModel<IProductModel>(), boost) <= now)
      continue;
    add(boost.name, boost.time);
    last = boost.prop;
  }
  const auto runs = [&](const auto& rush) {
    return rush && !rush->tasks.empty() && now < rush->expireTime &&
           GetModel<ILevelModel>()->PerformLevel() < rush->tasks.back()->reachLevel;
  };
  const auto levelRushInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserLevelRushInfo>();
  if (levelRushInfo && state->BShowLevelRush() && runs(levelRushInfo)) add(LEVEL_RUSH, LEVEL_RUSH_TIME);
  if (state->BShowNewLevelRush() && runs(GetSystem<ICLevelSystem>()->GetNewLevelRushInfo()))
    add(NEW_LEVEL_RUSH, NEW_LEVEL_RUSH_TIME);
  return lines;
}

void UIDoubleShow::UpdateShowType() {
  const std::size_t before = showTypes_.size();
  showTypes_ = Lines();
  if (showTypes_.size() != before) updateViewTime_ = 0, viewIndex_ = 0;
  root->SetActive(!showTypes_.empty());
  BtnEntry->Show(
      std::ranges::any_of(showTypes_, [](ShowType type) { return type == LEVEL_RUSH || type == NEW_LEVEL_RUSH; }));
}

void UIDoubleShow::GoTo(ShowType type) {
  // LEVEL_RUSH also finds the text of the newer level rush.
  const auto line = std::ranges::find_if(
      showTypes_, [type](ShowType each) { return each == type || (type == LEVEL_RUSH && each == NEW_LEVEL_RUSH); });
  if (type != NULL_ && line != showTypes_.end()) {
    viewIndex_ = std::size_t(line - showTypes_.begin());
    updateViewTime_ = 0;
  }
  UpdateShow();
}

void UIDoubleShow::UpdateShow() {
  if (Lines() != showTypes_) {  // something has expired or has been added since the last update
    RemoveExpired();
    UpdateShowType();
  }
  if (showTypes_.empty()) return;
  const std::string text = TextOf(showTypes_[viewIndex_]);
  if (text.empty()) return;
  UpdateText(text, updateViewTime_ == 0);
  if (++updateViewTime_ < UPDATE_VIEW) return;
  updateViewTime_ = 0;
  viewIndex_ = (viewIndex_ + 1) % showTypes_.size();
}

// Drops expired boosts, so that nothing else on the screen still counts them.
void UIDoubleShow::RemoveExpired() {
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  const Ref<IProductModel> products = GetModel<IProductModel>();
  bool isAny = false;
  for (const Boost& boost : kBoosts) {
    const auto found = products->PropExpireInfos().find(int(boost.prop));
    if (found == products->PropExpireInfos().end()) continue;
    const auto entry = found->second.find(boost.kind);
    if (entry == found->second.end() || entry->second->expireTime > now) continue;
    products->RemovePropExpireInfo(int(boost.prop), boost.kind);
    isAny = true;
  }
  if (isAny) GetArchitecture().SendEvent(UpdateDoubleEvent{});
}

std::string UIDoubleShow::TextOf(ShowType type) {
  const std::int64_t now = GetSystem<IServerClock>()->GetServerTime();
  for (const Boost& boost : kBoosts) {
    const std::int64_t left = EndOf(*GetModel<IProductModel>(), boost) - now;
    if (type != boost.name && type != boost.time) continue;
    if (left <= 0) return "";
    if (type == boost.name) return boost.text;
    return left < kDaySeconds ? Words::RemainingTime(std::chrono::seconds(left))
                              : DaysLeft((left + kDaySeconds - 1) / kDaySeconds);
  }
  if (type == LEVEL_RUSH) return "LEVEL RUSH";
  const auto rush = GetSystem<ICLevelSystem>()->GetNewLevelRushInfo();
  if (type == NEW_LEVEL_RUSH) {
    const int levels = GetSystem<ICLevelSystem>()->GetNextLevelRush(rush);
    return levels > 0 ? std::to_string(levels) + " LEVEL LEFT" : "";
  }
  const auto levelRushInfo = GetModel<IPlatModel>()->Section<PlatEvent::UserLevelRushInfo>();
  const std::int64_t end = type == NEW_LEVEL_RUSH_TIME ? (rush ? std::int64_t(rush->expireTime) : 0)
                           : levelRushInfo             ? std::int64_t(levelRushInfo->expireTime)
                                                       : 0;
  const std::int64_t left = end - now;
  if (left <= 0) return "";
  return left < kDaySeconds ? Words::RemainingTime(std::chrono::seconds(left)) : DaysLeft(left / kDaySeconds);
}

// Shows a text. `slides`: the text slides in, and pushes the previous one out.
void UIDoubleShow::UpdateText(const std::string& text, bool slides) {
  constexpr float kSlideTime = 0.8F;
  if (!slides || !front->node->ActiveSelf() || front->GetText() == text) {
    front->Show(true);
    front->SetText(text);
    return;
  }
  const float way = room->Size().y;
  Text* const gone = front.Get();
  Text* const next = back.Get();
  front.Set(next), back.Set(gone);
  for (Text* const each : {gone, next}) Tweens::Kill(each->node, Ending::Complete);
  next->Show(true);
  next->SetText(text);
  next->node->anchoredPosition.y = way;
  AnchorMoveTo(*next->node, {0, 0}, kSlideTime);
  AnchorMoveTo(*gone->node, {0, -way}, kSlideTime)->OnComplete([gone] { gone->Show(false); });
}

void AddLevelParts() {
  Templates::Add<UILevelTip>("UILevelTip");
  Templates::Add<UIDoubleShow>("UIDoubleShow");
}
