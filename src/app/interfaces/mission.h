#pragma once
// Missions, passes of new machines, tasks of new players.

struct IMissionSystem {
  virtual void ParseRspNormalTask() = 0;  // applies the progress that the server told

 protected:
  ~IMissionSystem() = default;
};

struct INewSlotsPassSystem {
  virtual void InitNewSlotsData() = 0;

 protected:
  ~INewSlotsPassSystem() = default;
};

struct INewTaskSystem {
 protected:
  ~INewTaskSystem() = default;
};

struct IMissionModel {
  virtual void TakeConfig(const std::string& json) = 0;  // the feature's configuration text
  virtual void Reset() = 0;

 protected:
  ~IMissionModel() = default;
};

struct INewSlotsPassModel {
 protected:
  ~INewSlotsPassModel() = default;
};

struct INewTaskModel {
 protected:
  ~INewTaskModel() = default;
};
