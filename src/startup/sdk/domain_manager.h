#pragma once
// The game, and its group of servers, that the SDK currently serves. One program could serve several games in turn:
// each has its own state by domain (the game's ID) or by area (the group to which the game belongs).

#include <string>

#include "base/debuger.h"
#include "base/shared_notice.h"
#include "base/singleton.h"

template <class T>
class Sandbox : public TBaseSingleton<T> {
 public:
  // Published at each change: the last value, the new one, and whether the new value is the main one, which is the very
  // first.
  using Changed = SharedNotice<const std::string&, const std::string&, bool>;

 protected:
  // `logLine`: {0} is the new value, {1} the last one.
  Sandbox(std::string placeholder, const char* logLine)
      : _box(std::move(placeholder)), placeholder_(_box), logLine_(logLine) {}

  // Sets the value and publishes the change, but not for the very first value.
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
