#pragma once
// The island journey.

struct IQuestSystem {
 protected:
  ~IQuestSystem() = default;
};

struct IQuestModel {
  virtual bool IsInQuest() const = 0;  // in the machine of a quest

 protected:
  ~IQuestModel() = default;
};
