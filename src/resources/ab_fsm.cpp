#include "resources/ab_fsm.h"

void ABFSM::SetStatue(ABUpdateState state, const Values& value) {
  static const std::string abUpdateSatet_name[] = {"check",
                                                   "start",
                                                   "process",
                                                   "load",
                                                   "finsih",
                                                   "unzipstart",
                                                   "unzipprocess",
                                                   "unzipfinish",
                                                   "withoutSearchUp",
                                                   "checkSearchUpTimeout",
                                                   "needSearchUp",
                                                   "searchUpFinish",
                                                   "checkSearchUpCfg",
                                                   "skipSearchUp",
                                                   "xzResourceNoExit",
                                                   "xzFinish"};
  ABFSM_Action(state, abUpdateSatet_name[std::size_t(state)], value);
}
