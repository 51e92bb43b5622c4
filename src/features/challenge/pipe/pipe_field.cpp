#include "features/challenge/pipe/pipe_field.h"

#include "api/sound.h"
#include "engine/frame.h"
#include "engine/tween.h"
#include "rules/pipe_board.h"

namespace {

constexpr int kColumns = 10;
constexpr float kWidth = 54, kHeight = 92;
// Scale of a chest's key, as long as the player hasn't reached it.
constexpr float kDistantKeyScale = 0.6F;
constexpr Color kMissingColor{0.22F, 0.4F, 0.52F};  // colour of a pipe's pieces that aren't won yet

struct Figures {
  // Two pictures of what needs water, such as a flower, and the sound when the water arrives.
  const char *thirsty, *happy, *sound;
};
constexpr Figures kGoals[PipeBoard::kLevels] = {{"🌱", "🌻", "waterPipe_transition"}, {"🍂", "🌳", "waterPipe_leaf"},
                                                {"🦆", "🛁", "waterPipe_wash"},       {"🐪", "🌴", "waterPipe_water"},
                                                {"🏊", "🏖", "waterPipe_swim"},       {"🐶", "🚿", "waterPipe_shower"},
                                                {"🔥", "🚒", "waterPipe_fire"},       {"🐟", "🐳", "waterPipe_fish"}};

// One piece of a pipe: its cell, and whether the pipe comes in from the left and goes on to the right.
struct Bend {
  int column, row;
  bool fromLeft, toRight;
};
std::vector<Bend> WayOf(int joints) {
  const int columns = std::min(kColumns, (joints * 13 + 19) / 20), turns = joints - columns;
  std::vector<Bend> way;
  for (int i = 0, row = 0; i < columns; ++i) {
    const int column = kColumns - columns + i;
    const bool isTurn = (i + 1) * turns / columns > i * turns / columns;
    way.push_back({column, row, true, !isTurn});
    if (!isTurn) continue;
    row = 1 - row;
    way.push_back({column, row, false, true});
  }
  return way;
}

}  // namespace

Color PipeField::ColorOf(int pipe) {
  constexpr Color kColors[] = {{0.21F, 0.66F, 1}, {0.36F, 0.84F, 0.35F}, {1, 0.4F, 0.5F}};
  return kColors[std::clamp(pipe, 1, PipeBoard::kPipes) - 1];
}

const char* PipeField::HappyGoal(int level) { return kGoals[std::clamp(level, 1, PipeBoard::kLevels) - 1].happy; }

void PipeField::Paint(const Node& joint, int pipe, bool isLaid) {
  for (const Node* const part : joint.Children()) part->Get<Image>()->SetColor(isLaid ? ColorOf(pipe) : kMissingColor);
}
void PipeField::ShowCount(int pipe, int laid) {
  const int all = int(joints_[std::size_t(pipe) - 1].size());
  lanes_[pipe - 1]->Find("Laid")->Get<Text>()->SetText(std::to_string(std::min(laid, all)) + "/" + std::to_string(all));
}

void PipeField::Build(int level) {
  level_ = std::clamp(level, 1, PipeBoard::kLevels);
  for (const auto& pipe : joints_)
    for (const Ref<Node>& joint : pipe)
      if (joint) joint->Destroy();
  if (piece_) piece_->Destroy();
  key_->SetActive(false);
  joints_.assign(PipeBoard::kPipes, {});
  pbJoint.Original()->SetActive(false);
  for (int pipe = 1; pipe <= PipeBoard::kPipes; ++pipe) {
    const std::vector<Bend> way = WayOf(PipeBoard::JointsOf(level_, pipe));
    for (const Bend& step : way) {
      Node* const joint = pbJoint.Make(lanes_[pipe - 1]->Find("Way"));
      joint->SetLocalPosition(
          Vec2{(float(step.column) - float(kColumns - 1) / 2) * kWidth, (0.5F - float(step.row)) * kHeight});
      joint->Find("left")->SetActive(step.fromLeft);
      joint->Find("right")->SetActive(step.toRight);
      const bool isTurn = step.fromLeft != step.toRight;
      joint->Find("down")->SetActive(isTurn && step.row == 0);
      joint->Find("up")->SetActive(isTurn && step.row == 1);
      joint->Find("elbow")->SetActive(isTurn);
      joints_[std::size_t(pipe) - 1].push_back(joint);
    }
    lanes_[pipe - 1]->Find("Way/Lead")->SetWidth(float(way.front().column) * kWidth + kWidth / 4);
    goals_[pipe - 1]->SetSprite(mResLoader->LoadSync<Sprite>(kGoals[level_ - 1].thirsty));
  }
}

void PipeField::Show(int pipe, int laid) {
  const auto& joints = joints_[std::size_t(pipe) - 1];
  for (std::size_t i = 0; i < joints.size(); ++i) Paint(*joints[i], pipe, int(i) < laid);
  ShowCount(pipe, laid);
  if (const int key = PipeBoard::KeyJoint(level_, pipe); key >= laid) PlaceKey(pipe, key, kDistantKeyScale);
}
void PipeField::PlaceKey(int pipe, int joint, float scale) {
  const auto& joints = joints_[std::size_t(pipe) - 1];
  key_->SetPosition(joints[std::size_t(std::clamp(joint, 0, int(joints.size()) - 1))]->Position());
  key_->SetAsLastSibling();
  key_->scale = {scale, scale, 1};
  key_->SetActive(true);
}

// Gives the new piece the shape of a joint: straight, or bent.
void PipeField::ShapePiece(int pipe, int joint) {
  const auto& joints = joints_[std::size_t(pipe) - 1];
  const Node& its = *joints[std::size_t(std::clamp(joint, 0, int(joints.size()) - 1))];
  for (const Node* const part : its.Children()) piece_->Find(part->name)->SetActive(part->ActiveSelf());
}
void PipeField::ShowPiece(int pipe, int joint, Vec3 place) {
  constexpr float kPieceScale = 2.4F, kGrowTime = 0.35F;
  piece_ = pbJoint.Make(node);
  ShapePiece(pipe, joint);
  Paint(*piece_, pipe, true);
  piece_->SetPosition(place);
  piece_->scale = {0, 0, 1};
  ScaleTo(*piece_, kPieceScale, kGrowTime)->SetEase(Ease::OutBack);
}
Task<> PipeField::ChangePiece(int pipe, int joint) {
  constexpr double kChangeTime = 1;
  ShapePiece(pipe, joint);
  GetSystem<ISoundSystem>()->PlaySound("waterPipe_changePipe");
  co_await Seconds(kChangeTime);
  Paint(*piece_, pipe, true);
}

Task<> PipeField::Lay(int pipe, int from, int to) {
  constexpr double kPause = 1, kLieTime = 1, kNextDelay = 0.75;
  constexpr float kFlightTime = 1, kPopTime = 0.2F;
  const Ref<Node> piece = piece_;
  from = std::max(from, 0), to = std::min(to, int(joints_[std::size_t(pipe) - 1].size()));
  co_await Seconds(kPause);
  for (int i = from; i < to; ++i) {
    const Ref<Node> joint = joints_[std::size_t(pipe) - 1][std::size_t(i)];
    if (i == from) {
      GetSystem<ISoundSystem>()->PlaySound("waterPipe_fly");
      ScaleTo(*piece, 1, kFlightTime);
      co_await MoveTo(*piece, joint->Position(), kFlightTime)->SetEase(Ease::InQuad)->Finished();
    }
    GetSystem<ISoundSystem>()->PlaySound("waterPipe_connect");
    if (i == from) co_await Seconds(kLieTime);
    Paint(*joint, pipe, true);
    ShowCount(pipe, i + 1);
    if (i == from) continue;
    joint->scale = {1.3F, 1.3F, 1};
    ScaleTo(*joint, 1, kPopTime)->SetEase(Ease::OutBack);
    co_await Seconds(kNextDelay);
  }
  piece->Destroy();
}

Task<> PipeField::ShowKey(int pipe, int laid) {
  constexpr float kGrowTime = 0.5F, kSwingTime = 0.7F;
  constexpr int kSwings = 4;
  const int ahead = PipeBoard::KeyJoint(level_, pipe);
  // The player has won the chest key on this pipe. If the key isn't visible yet, it appears at the newest piece.
  const bool isSeen = key_->ActiveSelf() && ahead >= 0 && ahead < laid;
  PlaceKey(pipe, isSeen ? ahead : laid - 1, isSeen ? kDistantKeyScale : 0);
  co_await ScaleTo(*key_, 1, kGrowTime)->SetEase(Ease::OutBack)->Finished();
  for (int i = 0; i < kSwings; ++i) {
    PunchScale(*key_, {0.3F, 0.3F, 0}, kSwingTime);
    co_await Seconds(kSwingTime);
  }
  key_->SetActive(false);
}

// Shows how the water runs through the finished pipe. It needs 4 seconds to the goal, whatever the pipe's length.
Task<> PipeField::Flow(int pipe) {
  constexpr double kStartDelay = 0.5, kOpenTime = 1, kRunTime = 4, kPause = 3;
  co_await Seconds(kStartDelay);
  GetSystem<ISoundSystem>()->PlaySound("waterPipe_open");
  co_await Seconds(kOpenTime);
  GetSystem<ISoundSystem>()->PlaySound("waterPipe_full");
  const std::vector<Ref<Node>> joints = joints_[std::size_t(pipe) - 1];
  for (const Ref<Node>& joint : joints) {
    PunchScale(*joint, {0.3F, 0.3F, 0}, 0.4F);
    co_await Seconds(kRunTime / double(joints.size()));
  }
  Image& goal = *goals_[pipe - 1];
  goal.SetSprite(mResLoader->LoadSync<Sprite>(HappyGoal(level_)));
  GetSystem<ISoundSystem>()->PlaySound(kGoals[level_ - 1].sound);
  PunchScale(*goal.node, {0.5F, 0.5F, 0}, 0.8F);
  co_await Seconds(kPause);
}
