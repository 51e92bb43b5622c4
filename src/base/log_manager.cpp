#include "base/log_manager.h"

#include "base/type_name.h"
#include "engine/log.h"

namespace {

using Level = SDK::LogLevel;

class DefaultLog : public ILog {
 public:
  explicit DefaultLog(std::string name) : name(std::move(name)) {}

  void LogDebug(const TextValue& message) override { Write("LogDebug", Level::DEBUG, message); }
  void Log(const TextValue& message) override { Write("Log", Level::INFO, message); }
  void LogWarning(const TextValue& message) override { Write("LogWarning", Level::WARN, message); }
  void LogError(const TextValue& message) override { Write("LogError", Level::ERROR, message); }
  void LogFatal(const TextValue& message) override { Write("LogFatal", Level::FATAL, message); }
  void LogDebugFormat(std::string_view format, Arguments args) override {
    Write("LogDebugFormat", Level::DEBUG, format, args);
  }
  void LogFormat(std::string_view format, Arguments args) override { Write("LogFormat", Level::INFO, format, args); }
  void LogWarningFormat(std::string_view format, Arguments args) override {
    Write("LogWarningFormat", Level::WARN, format, args);
  }
  void LogErrorFormat(std::string_view format, Arguments args) override {
    Write("LogErrorFormat", Level::ERROR, format, args);
  }
  void LogFatalFormat(std::string_view format, Arguments args) override {
    Write("LogFatalFormat", Level::FATAL, format, args);
  }

  bool IsDebugEnabled() const override { return IsEnabled(Level::DEBUG); }
  bool IsInfoEnabled() const override { return IsEnabled(Level::INFO); }
  bool IsWarnEnabled() const override { return IsEnabled(Level::WARN); }
  bool IsErrorEnabled() const override { return IsEnabled(Level::ERROR); }
  void SetLevel(SDK::LogLevel level) override { _level = level; }
  SDK::LogLevel Level() const override { return _level; }

 private:
  bool IsEnabled(SDK::LogLevel level) const { return level >= _level; }

  void Write(const char* operation, SDK::LogLevel level, const TextValue& message, Arguments args = {}) {
    if (!IsEnabled(level)) return;
    static constexpr const char* kTags[] = {"", "DEBUG", "INFO", "WARN", "ERROR", "FATAL"};
    try {
      std::string text = TextOf(message);
      if (args.size() > 0) text = FormatTexts(text, {args.begin(), args.size()});
      const std::string line = std::string("[") + kTags[int(level)] + "] " + name + " --- " + text;
      LogManager::Instance().WriteLog(line);
      ::Log(level <= Level::INFO   ? ::LogLevel::Info
            : level == Level::WARN ? ::LogLevel::Warning
                                   : ::LogLevel::Error,
            line);
    } catch (const std::exception& failure) {
      ::LogError(std::string(operation) + " Error" + failure.what());
    } catch (...) {
      ::LogError(std::string(operation) + " Error");
    }
  }

  const std::string name;
  std::atomic<SDK::LogLevel> _level = SDK::LogLevel::ALL;
};

}  // namespace

ILog& LogManager::GetLogger(std::string_view name) { return GetLogger(std::string(name), std::string(name)); }
ILog& LogManager::GetLogger(const std::type_info& type) { return GetLogger(FullTypeName(type), ShortTypeName(type)); }

ILog& LogManager::GetLogger(const std::string& key, const std::string& name) {
  std::lock_guard lock(lock_);
  std::unique_ptr<ILog>& logger = repositories[key];
  if (!logger) logger = std::make_unique<DefaultLog>(name);
  return *logger;
}

void LogManager::WriteLog(const std::string& msg) {
  std::vector<LogMessage> listeners;
  {
    std::lock_guard lock(lock_);
    for (const auto& [id, listener] : logMessageEvent) listeners.push_back(listener);
  }
  for (const LogMessage& listener : listeners) listener(msg);
}

int LogManager::AddLogMessageListener(LogMessage listener) {
  std::lock_guard lock(lock_);
  logMessageEvent.Add(++lastListener_, std::move(listener));
  return lastListener_;
}

void LogManager::RemoveLogMessageListener(int listener) {
  std::lock_guard lock(lock_);
  logMessageEvent.Remove(listener);
}
