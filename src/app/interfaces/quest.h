#pragma once
// The island journey.

struct IQuestSystem {
  virtual void LoadRookieIslandFinished() = 0;

 protected:
  ~IQuestSystem() = default;
};

struct IQuestModel {
  virtual bool IsInQuest() const = 0;        // on its panels or in one of its machines
  virtual bool IsInQuestRookie() const = 0;  // the same, on the island for new players

 protected:
  ~IQuestModel() = default;
};
