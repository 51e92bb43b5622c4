#include "ui/panels/panel_classes.h"

#include "api/layers.h"
#include "engine/templates.h"

namespace {
std::vector<PanelRow> table;
}

void SetPanelClasses(std::span<const PanelRow> rows) {
  table.clear();
  AddPanelClasses(rows);
}

void AddPanelClasses(std::span<const PanelRow> rows) {
  table.insert(table.end(), rows.begin(), rows.end());
  for (const PanelRow& row : rows) {
    Define::C_Layer::AddLayer(row.id);
    const PanelClass& panel = row.panel();
    const Define::C_Layer::LayerCfg* cfg = Define::C_Layer::GetLayerCfg(row.id);
    const bool named = !cfg->prefabName.empty();
    Templates::Add(named ? std::string(cfg->prefabName) : panel.Name(), [&panel](Node& root) { panel.on(root); });
  }
}

const PanelClass* FindPanelClass(int id) {
  const auto row = std::ranges::find(table, id, &PanelRow::id);
  return row == table.end() ? nullptr : &row->panel();
}
