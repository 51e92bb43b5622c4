#include "slot/config/machine_data.h"

#include "api/table.h"

std::string KeyOfMachine(const std::string& key) {
  return key + '_' + std::to_string(GameApp::Interface().GetModel<ITableModel>()->GetCurThemeId());
}
