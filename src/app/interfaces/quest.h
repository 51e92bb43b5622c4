#pragma once
// The island journey.

struct IQuestSystem {
 protected:
  ~IQuestSystem() = default;
};

struct IQuestModel {
 protected:
  ~IQuestModel() = default;
};
