#pragma once
// The table at which the player is: a machine that several players share.

#include <memory>

#include "protocol/message.h"

namespace vexosdk {
struct TableTypeCfg;
}

struct TableInfo;

struct ITableModel {
  virtual bool IsInTable() const = 0;
  virtual void IsInTable(bool inTable) = 0;
  virtual void InitTableInfo(std::shared_ptr<TableInfo> info,
                             msg::Sub<vexosdk::TableTypeCfg> cfg) = 0;  // sets the table that the player has entered
  virtual std::shared_ptr<TableInfo> GetTableInfo() const = 0;  // none until the player has entered a first table
  virtual int GetMaxPlayerCount() const = 0;
  // the server's number of the machine; -1 until the player has entered a first table
  virtual int GetCurThemeId() const = 0;

 protected:
  ~ITableModel() = default;
};
