#pragma once
// The current domain and the current area of the SDK. A domain is a game, identified by its ID. An area is a group of
// games that use the same servers.

#include <string>

#include "base/debuger.h"
#include "base/shared_notice.h"
#include "base/singleton.h"

template <class T>
class Sandbox : public TBaseSingleton<T> {
 public:
  // Published at each change. The arguments:
  //  - the previous value
  //  - the new value
  //  - true if the new value equals the very first one
  using Changed = SharedNotice<const std::string&, const std::string&, bool>;

 protected:
  // `logLine` is the log's text for a change. In it, {0} stands for the new value and {1} for the last one.
  Sandbox(std::string placeholder, const char* logLine)
      : _box(std::move(placeholder)), placeholder_(_box), logLine_(logLine) {}

  // Sets the value. Publishes the change, unless this is the first value.
  void Set(const std::string& value, const Changed& changed) {
    if (value == _box) return;
    if (_box == placeholder_) _mainBox = value;
    LastBox = std::exchange(_box, value);
    Debuger::LogDebugFormat(logLine_, {_box, LastBox});
    if (LastBox != placeholder_) changed(std::string(LastBox), std::string(_box), _box == _mainBox);
  }

  std::string _box, _mainBox, LastBox;

 private:
  const std::string placeholder_;
  const char* const logLine_;
};

class DomainManager : public Sandbox<DomainManager> {
 public:
  const std::string& Domain() const { return _box; }
  const std::string& LastDomain() const { return LastBox; }
  const std::string& MainDomain() const { return _mainBox; }
  void SetDomain(const std::string& domain) { Set(domain, domainChangeEvent); }
  Changed domainChangeEvent;

 private:
  friend TSingleton;
  DomainManager() : Sandbox("domain-0", "[SDK]:[Domain Manager] -> domain : {0},last domian :{1}") {}
};

class AreaManager : public Sandbox<AreaManager> {
 public:
  const std::string& Area() const { return _box; }
  const std::string& LastArea() const { return LastBox; }
  const std::string& MainArea() const { return _mainBox; }
  void SetArea(const std::string& area) { Set(area, onAreaUpdate_event_handle); }
  Changed onAreaUpdate_event_handle;

 private:
  friend TSingleton;
  AreaManager() : Sandbox("area-0", "[SDK]:[Area Manager] -> area : {0},last area :{1}") {}
};
