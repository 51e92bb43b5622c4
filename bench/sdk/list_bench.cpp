// Measures frames of a list with 10,000 rows while a finger drags it.

#include <benchmark/benchmark.h>

#include "engine/frame.h"
#include "engine/picture.h"
#include "framework/widgets/ui_infinite_table.h"

static void LongListFrameDrawn(benchmark::State& state) {
  Engine engine;
  ScrollView* const view = AddScrollView(AddCanvas("canvas"), "list", {680, 1400});
  Node* const row = AddImage(nullptr, "row", {660, 100})->node;
  AddText(row, "text", {600, 80}, "row");
  row->SetActive(false);
  view->content->SetActive(false);
  auto* const table = view->content->Add<UIInfiniteTable>();
  table->mLayout = UIInfiniteTable::Layout::Vertical;
  table->mItemSize = {660, 110};
  table->itemPrefab = row;
  table->onReposition = [](Node& go, int entry, int) {
    go.Find("text")->Get<Text>()->SetText("Player " + std::to_string(entry));
  };
  view->content->SetActive(true);
  table->SetTableDataCount(10'000);
  engine.RunFor(1);
  Picture picture(720, 1560);
  float at = 0;
  for (auto _ : state) {
    view->SetContentPosition({0, at += 37});
    if (at > 1'000'000) at = 0;
    engine.RunFrame(1.0 / 60);
    picture.Draw();
  }
  state.counters["rows"] = double(view->content->ChildCount());
}
BENCHMARK(LongListFrameDrawn)->Unit(benchmark::kMicrosecond);
