#pragma once
// Tells who listens how the check of the resources goes on.

#include <cstdint>
#include <string>
#include <vector>

#include "base/singleton.h"
#include "engine/notice.h"

class ABFSM : public TSingleton<ABFSM> {
 public:
  enum class ABUpdateState : std::int32_t {
    check,
    start,
    process,
    load,
    finish,  // announced as "finsih"
    unzipstart,
    unzipprocess,
    unzipfinish,
    withoutSearchUp,
    checkSearchUpTimeout,
    needSearchUp,
    searchUpFinish,
    checkSearchUpCfg,
    skipSearchUp,
    xzResourceNoExit,
    xzFinish,
  };
  using Values = std::vector<std::string>;

  Notice<ABUpdateState, const std::string&, const Values&> ABFSM_Action;  // the state, its name, what belongs to it
  void SetStatue(ABUpdateState state, const Values& value = {});

 private:
  friend TSingleton;
  ABFSM() = default;
};
