#include "engine/time.h"
#include "engine/ui.h"
#include "exhibits.h"
#include "ui/widgets/time_left_update.h"
#include "ui/widgets/time_txt_countdown.h"
#include "ui/widgets/timestamp_converter.h"

void ShowTimers(Node& stage) {
  const std::int64_t now = Time::WallMillis() / 1000;
  float y = 600;
  for (const int left : {10, 3600, 100'000, 1'000'000}) {
    Text* const label = AddText(&stage, "Left" + std::to_string(left), {500, 60}, "", 40);
    label->node->anchoredPosition = {0, y -= 80};
    label->node->GetOrAdd<TimeLeftUpdate>()->InitData(
        now + left, [label](const std::string& text, std::chrono::seconds) { label->SetText(text); },
        [label] { label->SetText("It is over"); }, true);
  }
  for (const int hours : {5, 30, 100}) {
    Text* const label = AddText(&stage, "Event" + std::to_string(hours), {500, 60}, "", 40);
    label->node->anchoredPosition = {0, y -= 80};
    auto* const countdown = label->node->Add<TimeTxtCountdown>();
    countdown->countdownTime = now + hours * 3600;
    countdown->UpdateDay();
  }
  AddText(&stage, "Date", {500, 60}, TimestampConverter::ConvertTimestamp(now), 40)->node->anchoredPosition = {0,
                                                                                                               y -= 80};
  Text* const count = AddText(&stage, "Count", {500, 60}, "0", 40);
  count->node->anchoredPosition = {0, y -= 80};
  Timer::Schedule({*count, [count] { count->SetText(std::to_string(std::stoi(count->GetText()) + 1)); }}, 0, true,
                  0.1f);
}
