#pragma once
// Publishes the progress of the resource check.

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
    finish,  // published as "finsih"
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

  Notice<ABUpdateState, const std::string&, const Values&> ABFSM_Action;  // the state, its name, its values
  void SetStatue(ABUpdateState state, const Values& value = {});

 private:
  friend TSingleton;
  ABFSM() = default;
};
