#pragma once
// One picture, frame or lobby theme in the lists that the player chooses from.

#include "api/base_classes.h"
#include "api/goods.h"
#include "engine/element.h"
#include "features/lobby/profile/profile_events.h"

template <class Chosen>
class ChooseItem : public AbstractMonoController {
 public:
  enum class Type { UnChoose, Choose, New, Lock };

  // `callback` gets the item when the player chooses it, before the event `Chosen` is sent.
  void Show(const LocalItemsCfg& data, bool locked, std::function<void(const LocalItemsCfg&)> callback) {
    node->name = std::to_string(data.goodsID);
    _index = data.goodsID;
    _type = locked ? Type::Lock : Type::UnChoose;
    SetType(_type);
    Draw(_index);
    node->GetOrAdd<Button>()->Click([this, data, callback = std::move(callback)] {
      callback(data);
      SendCommand<Publish<Chosen>>(Chosen{.ChooseIndex = _index, .IsEffective = true, .IsLock = _type == Type::Lock});
    });
  }
  void ShowLock() { SetType(_type = Type::Lock); }  // called when the item has expired

 protected:
  virtual void Draw(int index) = 0;
  virtual void SetType(Type type) {
    for (const auto& part : {&ChooseLight, &arrow}) (*part)->SetActive(type == Type::Choose);
    New->SetActive(type == Type::New);
    if (type == Type::Lock) Lock->SetActive(true);  // a locked item keeps its lock, even if it is chosen
  }

  void OnInit() override {
    Lock->SetActive(false);
    AbstractMonoController::OnInit();
  }
  void OnListenEvent() override {
    Listen<Chosen>([this](const Chosen& event) {
      if (event.IsEffective) SetType(event.ChooseIndex == _index ? Type::Choose : Type::UnChoose);
    });
  }

 private:
  Element<Node> ChooseLight{*this, "ChooseLight"}, arrow{*this, "arrow"}, New{*this, "New"}, Lock{*this, "Lock"};
  int _index = 0;
  Type _type = Type::UnChoose;
};

class ChooseHead : public ChooseItem<ChooseHeadEvent> {
  Element<Image> Head{*this, "Head"};
  Element<Node> HeadLockMask{*this, "HeadLockMask"};
  void OnInit() override;
  void Draw(int index) override;
  void SetType(Type type) override;
};
class ChooseFrame : public ChooseItem<ChooseFrameEvent> {
  Element<Image> Frame{*this, "Frame"};
  void Draw(int index) override;
};
class ChooseTheme : public ChooseItem<ChooseThemeEvent> {
  Element<Image> Frame{*this, "Frame"};
  void Draw(int index) override;
};
