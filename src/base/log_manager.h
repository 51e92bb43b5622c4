#pragma once
// Loggers with names. A line of the logger "Debuger" looks like "[INFO] Debuger --- text".

#include <atomic>
#include <functional>
#include <initializer_list>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <typeinfo>

#include "base/singleton.h"
#include "base/slot_map.h"
#include "base/texts.h"

namespace SDK {
enum class LogLevel { ALL, DEBUG, INFO, WARN, ERROR, FATAL, OFF };
}

// Writes lines to the log. A Format function without arguments writes its text unchanged. No function throws.
class ILog {
 public:
  using Arguments = std::initializer_list<TextValue>;
  virtual ~ILog() = default;
  virtual void LogDebug(const TextValue& message) = 0;
  virtual void LogDebugFormat(std::string_view format, Arguments args = {}) = 0;
  virtual void Log(const TextValue& message) = 0;
  virtual void LogFormat(std::string_view format, Arguments args = {}) = 0;
  virtual void LogWarning(const TextValue& message) = 0;
  virtual void LogWarningFormat(std::string_view format, Arguments args = {}) = 0;
  virtual void LogError(const TextValue& message) = 0;
  virtual void LogErrorFormat(std::string_view format, Arguments args = {}) = 0;
  virtual void LogFatal(const TextValue& message) = 0;
  virtual void LogFatalFormat(std::string_view format, Arguments args = {}) = 0;
  virtual bool IsDebugEnabled() const = 0;
  virtual bool IsInfoEnabled() const = 0;
  virtual bool IsWarnEnabled() const = 0;
  virtual bool IsErrorEnabled() const = 0;
  virtual void SetLevel(SDK::LogLevel level) = 0;
  virtual SDK::LogLevel Level() const = 0;
};

class LogManager : public TBaseSingleton<LogManager> {
 public:
  // Returns the logger of that name. All calls with the same name return the same logger.
  ILog& GetLogger(std::string_view name);
  // Returns a logger with the type's short name. Types with the same short name have separate loggers.
  ILog& GetLogger(const std::type_info& type);
  template <class T>
  ILog& GetLogger() {
    return GetLogger(typeid(T));
  }

  void WriteLog(const std::string& msg);  // passes `msg` on to all listeners

  // Listeners get all lines of all loggers. They are called on the thread that writes the line.
  using LogMessage = std::function<void(const std::string& logInfo)>;
  int AddLogMessageListener(LogMessage listener);
  void RemoveLogMessageListener(int listener);

 private:
  friend TSingleton;
  LogManager() = default;
  ILog& GetLogger(const std::string& key, const std::string& name);

  std::mutex lock_;
  SlotMap<std::string, std::unique_ptr<ILog>> repositories;
  SlotMap<int, LogMessage> logMessageEvent;
  int lastListener_ = 0;
};
