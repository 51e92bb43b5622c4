#pragma once

#include "api/net_cut.h"
#include "framework/architecture.h"

class NetCutSystem : public AbstractSystem, public INetCutSystem {
 public:
  void ShowLoading() override;
  void HideLoading() override;
  bool HasDiskSpace() const override;

 private:
  void OnInit() override {}
};
