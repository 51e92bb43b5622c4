#pragma once
// Small models of machines: counters of features, and the table.

#include "api/auto_spin.h"
#include "api/free_games.h"
#include "api/table.h"
#include "sdk/modules/table_info.h"
#include "slot/models/model_ex.h"

class FreeGameModel : public AbstractModelEx, public IFreeGameModel {
 public:
  void Reset() override { AbstractModelEx::Reset(); }

 protected:
  void OnInit() override { OnReset(); }
  void OnReset() override { RemainTimes = TotalTimes = ExtraTimes = AutoTimes = 0; }
};

class ReSpinGmaeModel : public AbstractModel, public IReSpinGmaeModel {
  void OnInit() override {}
};

class AutoSpinModel : public AbstractModel, public IAutoSpinModel {
  void OnInit() override {}
};

class TableModel : public AbstractModel, public ITableModel {
 public:
  bool IsInTable() const override { return inTable_; }
  void IsInTable(bool inTable) override { inTable_ = inTable; }
  void InitTableInfo(std::shared_ptr<TableInfo> info, msg::Sub<vexosdk::TableTypeCfg> cfg) override;
  std::shared_ptr<TableInfo> GetTableInfo() const override { return info_; }
  int GetMaxPlayerCount() const override;
  int GetCurThemeId() const override { return info_ ? info_->gameType : -1; }

 protected:
  void OnInit() override {}

 private:
  bool inTable_ = false;
  std::shared_ptr<TableInfo> info_;
  msg::Sub<vexosdk::TableTypeCfg> cfg_;
};
