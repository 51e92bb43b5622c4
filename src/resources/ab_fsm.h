#pragma once
// Publishes the progress while the game checks its resources.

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
    finish,  // its published name is "finsih", with this typing error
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

  // Published at each change; the arguments are the state, its name, and its values.
  Notice<ABUpdateState, const std::string&, const Values&> ABFSM_Action;
  void SetStatue(ABUpdateState state, const Values& value = {});

 private:
  friend TSingleton;
  ABFSM() = default;
};
