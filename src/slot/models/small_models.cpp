#include "slot/models/small_models.h"

#include "protocol/SDK_LoadAllGameCfg.msg.h"

void TableModel::InitTableInfo(std::shared_ptr<TableInfo> info, msg::Sub<vexosdk::TableTypeCfg> cfg) {
  inTable_ = true;
  info_ = std::move(info);
  cfg_ = std::move(cfg);
}

int TableModel::GetMaxPlayerCount() const { return cfg_ ? int(*cfg_->playerNumUpper) : 0; }
