#pragma once
// What all machines share.

struct IBetSystem {
 protected:
  ~IBetSystem() = default;
};

struct IJackPotSystem {
 protected:
  ~IJackPotSystem() = default;
};

struct ISlotGameSystem {
 protected:
  ~ISlotGameSystem() = default;
};

struct IFreeGameSystem {
 protected:
  ~IFreeGameSystem() = default;
};

struct IReSpinGameSystem {
 protected:
  ~IReSpinGameSystem() = default;
};

struct IAutoSpinSystem {
 protected:
  ~IAutoSpinSystem() = default;
};

struct ISpinFinishSystem {
 protected:
  ~ISpinFinishSystem() = default;
};

struct IReSpinGmaeModel {
 protected:
  ~IReSpinGmaeModel() = default;
};

struct IJackPotModel {
 protected:
  ~IJackPotModel() = default;
};

struct ISlotGameModel {
 protected:
  ~ISlotGameModel() = default;
};

struct IFreeGameModel {
 protected:
  ~IFreeGameModel() = default;
};

struct ITableModel {
 protected:
  ~ITableModel() = default;
};

struct IAutoSpinModel {
 protected:
  ~IAutoSpinModel() = default;
};
