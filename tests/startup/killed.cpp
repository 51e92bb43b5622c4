#include "killed.h"

#include <fcntl.h>
#include <sys/ptrace.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <initializer_list>

namespace {

bool ChangesAFile(std::uint64_t call, const std::uint64_t* arguments) {
  if (call == SYS_openat) return arguments[2] & (O_CREAT | O_TRUNC);
  if (call == SYS_write) return arguments[0] > STDERR_FILENO;
  for (const long other : {SYS_unlinkat, SYS_renameat, SYS_renameat2, SYS_mkdirat, SYS_ftruncate,
#ifdef SYS_unlink
                           SYS_unlink, SYS_rename, SYS_mkdir, SYS_rmdir,
#endif
                           SYS_pwrite64, SYS_writev})
    if (call == std::uint64_t(other)) return true;
  return false;
}

}  // namespace

Ended RunAndKill(int change, const std::function<void()>& program) {
  const pid_t child = fork();
  if (child == 0) {
    const bool traced = ptrace(PTRACE_TRACEME, 0, nullptr, nullptr) == 0;
    if (!traced) _exit(1);
    raise(SIGSTOP);
    program();
    _exit(0);
  }
  int status = 0, signal = 0;
  waitpid(child, &status, 0);
  if (!WIFSTOPPED(status)) return Ended::NotTraced;
  ptrace(PTRACE_SETOPTIONS, child, nullptr, PTRACE_O_TRACESYSGOOD | PTRACE_O_EXITKILL);
  for (;;) {
    ptrace(PTRACE_SYSCALL, child, nullptr, signal);
    waitpid(child, &status, 0);
    if (!WIFSTOPPED(status)) return Ended::ByItself;
    signal = 0;
    if (WSTOPSIG(status) != (SIGTRAP | 0x80)) {
      signal = WSTOPSIG(status);
      continue;
    }
    __ptrace_syscall_info info{};
    ptrace(PTRACE_GET_SYSCALL_INFO, child, sizeof info, &info);
    if (info.op != PTRACE_SYSCALL_INFO_ENTRY || !ChangesAFile(info.entry.nr, info.entry.args)) continue;
    if (--change > 0) continue;
    kill(child, SIGKILL);
    waitpid(child, &status, 0);
    return Ended::Killed;
  }
}
