#include "slot/machine/character.h"

namespace {

constexpr const char* kIdle = "loop";

// Default animations: breathing, hopping, beating the chest, and dancing.
AssetRef<ClipSet> Motions() {
  using enum AnimationClip::What;
  static const AssetRef<ClipSet> motions = [] {
    auto made = std::make_shared<ClipSet>();
    made->clips = {{.name = kIdle,
                    .length = 2.4F,
                    .tracks = {{Scale, {{0, {1, 1, 1}}, {1.2F, {0.985F, 1.025F, 1}}, {2.4F, {1, 1, 1}}}, {}}}},
                   {.name = "play",
                    .length = 0.9F,
                    .tracks = {{Scale,
                                {{0, {1, 1, 1}},
                                 {0.15F, {1.08F, 0.88F, 1}},
                                 {0.4F, {0.94F, 1.14F, 1}},
                                 {0.65F, {1.05F, 0.93F, 1}},
                                 {0.9F, {1, 1, 1}}},
                                {}}}},
                   {.name = "play3",
                    .length = 1.6F,
                    .tracks = {{Scale,
                                {{0, {1, 1, 1}},
                                 {0.2F, {1.2F, 1.12F, 1}},
                                 {0.4F, {1.05F, 1.02F, 1}},
                                 {0.6F, {1.22F, 1.14F, 1}},
                                 {0.8F, {1.05F, 1.02F, 1}},
                                 {1, {1.24F, 1.16F, 1}},
                                 {1.6F, {1, 1, 1}}},
                                {}}}},
                   {.name = "play2",
                    .length = 3,
                    .tracks = {{Rotation,
                                {{0, {}},
                                 {0.3F, {0, 0, 9}},
                                 {0.9F, {0, 0, -9}},
                                 {1.5F, {0, 0, 9}},
                                 {2.1F, {0, 0, -9}},
                                 {2.7F, {0, 0, 5}},
                                 {3, {}}},
                                {}},
                               {Scale,
                                {{0, {1, 1, 1}},
                                 {0.3F, {1.1F, 1.1F, 1}},
                                 {0.6F, {1, 1, 1}},
                                 {0.9F, {1.1F, 1.1F, 1}},
                                 {1.2F, {1, 1, 1}},
                                 {1.5F, {1.1F, 1.1F, 1}},
                                 {1.8F, {1, 1, 1}},
                                 {2.1F, {1.1F, 1.1F, 1}},
                                 {3, {1, 1, 1}}},
                                {}}}}};
    return made;
  }();
  return motions;
}

}  // namespace

Character::Character(Ref<Skeleton> body) : body_(std::move(body)) {
  if (!body_->clips) {
    body_->Stop();  // ends the layout's own animation, which IsIdle would take for a move
    body_->clips = Motions(), body_->resting = kIdle;
  }
  if (!body_->Current()) body_->Set(0, kIdle, true);
}

void Character::Play(const std::string& motion) {
  if (body_->Set(0, motion, false)) body_->Queue(0, kIdle, true);
}

void Character::Repeat(const std::string& motion) { body_->Set(0, motion, true); }

bool Character::IsIdle() const {
  const auto now = body_->Current();
  return !now || now->motion.Name() == kIdle;
}
