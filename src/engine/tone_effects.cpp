#include "engine/tone_rules.h"

namespace {

using Voice = Tune::Voice;
using Words = std::initializer_list<std::string_view>;
constexpr Voice kSoft = Voice::Soft, kBell = Voice::Bell, kBrass = Voice::Brass, kHum = Voice::Hum,
                kBreath = Voice::Breath;

// Returns the pitch of a note in hertz. `step`: its number in a scale with five notes per octave; a fraction while the
// note slides.
float StepHertz(float step) {
  constexpr float kHalfTones[] = {0, 2, 4, 7, 9, 12};
  const float octave = std::floor(step / 5), at = step - 5 * octave;
  const std::size_t below = std::min(std::size_t(at), std::size_t(4));
  return Hertz(12 * octave + std::lerp(kHalfTones[below], kHalfTones[below + 1], at - float(below)));
}

struct Part {
  float start, length;
  float from, to;  // pitch at the beginning and at the end, in steps above the lowest note; unused for noise
  float loudness = 0.25f;
  Voice voice = Voice::Pluck;
};
using Parts = std::vector<Part>;

// --- Long sounds ---

// A wheel ticks more and more slowly. The game stops this sound when the wheel stops.
Parts Ticks() {
  Parts ticks;
  for (float at = 0, pause = 0.06f; at < 10; at += pause, pause *= 1.025f) ticks.push_back({at, 0.05f, 11, 9, 0.5f});
  return ticks;
}

// Played while a reel turns longer, because something good may come: rising notes over a heartbeat.
Parts Climb() {
  constexpr int kNotes = 80;
  Parts notes;
  for (int i = 0; i < kNotes; ++i) {
    const float at = float(i) * 0.1f, grows = 1 + float(i) / kNotes, step = 3 + float(i / 6 + i % 2 * 2);
    notes.push_back({at, 0.22f, step, step, 0.2f * grows});
    if (i % 5 == 0) notes.push_back({at, 0.3f, 2, -3, 0.28f * grows, kSoft});
    if (i % 2 == 1) notes.push_back({at, 0.05f, 0, 0, 0.06f * grows, kBreath});
  }
  return notes;
}

// Played while coins are counted up. The game stops this sound when the count ends.
Parts Count(float loudness, float lowest, int notesInAll = 52) {
  constexpr float kChord[] = {0, 2, 3, 5};
  Parts notes;
  for (int i = 0; i < notesInAll; ++i) {
    const float at = float(i) * 0.1f, step = lowest + kChord[i % 4] + float(4 * i / notesInAll);
    notes.push_back({at, 0.25f, step, step, loudness});
    if (i % 4 == 0) notes.push_back({at, 0.4f, step - 5, step - 5, loudness});
  }
  return notes;
}

// A chord of a fanfare: brass with a drum, and higher bells.
struct Chord {
  float start, length;
  std::array<float, 3> steps;
};
Parts Fanfare(std::initializer_list<Chord> chords, float loudness) {
  constexpr float kBellInterval = 0.15f;
  Parts parts;
  for (const Chord& chord : chords) {
    for (const float step : chord.steps) parts.push_back({chord.start, chord.length, step, step, loudness, kBrass});
    parts.push_back({chord.start, 0.35f, 0, -5, 2 * loudness, kSoft});
    for (int i = 0; float(i) * kBellInterval < chord.length - 0.1f; ++i) {
      const float step = chord.steps[std::size_t(i % 3)] + 5;
      parts.push_back({chord.start + float(i) * kBellInterval, 0.4f, step, step, loudness, kBell});
    }
  }
  return parts;
}
// The sound of a jackpot's panel. A choir may sing the jackpot's name at the same time.
Parts Jackpot(Voice voice, float loudness) {
  Parts parts = Fanfare({{0, 0.16f, {5, 7, 8}},
                         {0.2f, 0.16f, {5, 7, 8}},
                         {0.4f, 0.16f, {5, 7, 8}},
                         {0.6f, 1.2f, {7, 8, 10}},
                         {1.8f, 0.3f, {6, 8, 9}},
                         {2.1f, 0.3f, {7, 8, 10}},
                         {2.4f, 1.6f, {8, 10, 12}},
                         {4, 0.16f, {7, 8, 10}},
                         {4.2f, 0.16f, {7, 8, 10}},
                         {4.4f, 0.16f, {8, 10, 12}},
                         {4.6f, 3.4f, {8, 10, 12}}},
                        loudness);
  for (Part& part : parts)
    if (part.voice == kBrass) part.voice = voice;
  return parts;
}
// The sound of the panel that starts a feature.
Parts Beginning() {
  return Fanfare({{0, 0.2f, {3, 5, 7}}, {0.25f, 0.2f, {5, 7, 8}}, {0.5f, 1, {7, 8, 10}}, {1.5f, 3.3f, {5, 8, 10}}},
                 0.1f);
}
// The sound of the panel that shows a feature's win.
Parts Ending() {
  return Fanfare({{0, 0.3f, {7, 8, 10}}, {0.4f, 0.3f, {6, 8, 9}}, {0.8f, 1.2f, {5, 7, 8}}, {2, 2, {5, 8, 10}}}, 0.09f);
}
// Played just before a large win is counted.
Parts Prize() {
  return Fanfare(
      {{0, 0.15f, {5, 7, 8}}, {0.2f, 0.15f, {5, 7, 8}}, {0.4f, 0.15f, {7, 8, 10}}, {0.6f, 2.6f, {8, 10, 12}}}, 0.1f);
}
// Played while the symbols that triggered a feature are shown.
Parts Ringing() {
  constexpr int kStrokes = 14;
  Parts parts;
  for (int i = 0; i < kStrokes; ++i)
    parts.push_back({float(i) * 0.14f, i + 1 < kStrokes ? 0.4f : 1.2f, 10, 10, 0.17f, kBell});
  return parts;
}
// Played while a transition sweeps over the screen; it ends in a glimmer.
Parts Sweep() {
  Parts parts = {{0, 1, -2, 10, 0.22f, kSoft}, {0.2f, 0.8f, 3, 12, 0.12f, kSoft}, {0, 0.9f, 0, 0, 0.1f, kBreath}};
  for (int i = 0; i < 8; ++i)
    parts.push_back({0.8f + 0.1f * float(i), 0.9f, 15 - float(i), 15 - float(i), 0.07f, kBell});
  return parts;
}
Parts Thunder() {
  Parts parts;
  for (int i = 0; i < 8; ++i) {
    const auto at = float(i);
    parts.push_back({at, 1, -2, -8, 0.45f, kSoft}), parts.push_back({at, 0.7f, 0, 0, 0.2f, kBreath});
  }
  return parts;
}
Parts DrumRoll() {
  Parts parts;
  for (int i = 0; i < 20; ++i) {
    const float at = 0.085f * float(i), grows = 0.4f + 0.03f * float(i);
    parts.push_back({at, 0.09f, 2, 0, 0.4f * grows, kSoft}), parts.push_back({at, 0.05f, 0, 0, 0.3f * grows, kBreath});
  }
  parts.push_back({1.7f, 0.5f, 0, -5, 0.45f, kSoft});
  return parts;
}
// A train whistles, and puffs faster and faster.
Parts Train() {
  Parts parts;
  for (const float step : {7.f, 8.f, 10.f}) parts.push_back({0, 0.9f, step, step, 0.1f, kBrass});
  for (float at = 0.3f, pause = 0.4f; at < 5; at += pause, pause *= 0.95f)
    parts.push_back({at, 0.2f, 0, 0, 0.22f, kBreath}), parts.push_back({at, 0.15f, 0, -3, 0.3f, kSoft});
  return parts;
}
// Played while the player moves over a map.
Parts Stroll() {
  constexpr float kSteps[] = {5, 7, 8, 10, 8, 7};
  Parts parts;
  for (int i = 0; i < 30; ++i) {
    const float step = kSteps[i % 6] + float(i / 12);
    parts.push_back({float(i) * 0.2f, 0.5f, step, step, 0.12f, kBell});
    if (i % 3 == 0) parts.push_back({float(i) * 0.2f, 0.6f, step - 5, step - 5, 0.14f});
  }
  return parts;
}
// Played while the player makes a choice, when there is no other sound.
Parts Pondering() {
  constexpr float kSteps[] = {5, 7, 8, 7, 3, 7, 10, 8};
  Parts parts;
  for (int i = 0; i < 32; ++i) {
    const float at = float(i) * 0.35f, step = kSteps[i % 8];
    parts.push_back({at, 0.9f, step, step, 0.14f, kBell});
    if (i % 4 == 0) parts.push_back({at, 1.5f, step - 5, step - 5, 0.2f, kSoft});
  }
  return parts;
}
// The sound for a spin's win. `size`: from 1 for a small win to 4 for a very large one.
Parts Cheer(int size) {
  Parts parts;
  for (int i = 0; i < 2 + size; ++i) {
    const float at = 0.12f * float(i), step = 5 + float(i), length = i == 1 + size ? 0.8f + 0.2f * float(size) : 0.2f;
    for (const float above : {0.f, 2.f, 3.f}) parts.push_back({at, length, step + above, step + above, 0.06f, kBrass});
  }
  return parts;
}
// Announces that a large win may follow.
Parts Promise(int count = 30) {
  Parts notes;
  for (int i = 0; i < count; ++i) {
    const float at = float(i) * 0.1f, grows = 1 + float(i) / float(count), step = 5 + float(i / 4 + i % 3);
    notes.push_back({at, 0.5f, step, step, 0.12f * grows, kBell});
    notes.push_back({at, 0.06f, 0, 0, 0.05f * grows, kBreath});
  }
  notes.push_back({0, float(count) * 0.1f, -2, 5, 0.2f, kSoft});
  return notes;
}

Parts Glimmer() {
  return {{0, 0.5f, 12, 12, 0.12f, kBell}, {0.06f, 0.5f, 14, 14, 0.1f, kBell}, {0.14f, 0.6f, 10, 10, 0.12f, kBell}};
}
// Played when something is pushed, and then moves by itself.
Parts Push() { return {{0, 0.3f, 0, 5, 0.2f, kSoft}, {0, 0.25f, 0, 0, 0.08f, kBreath}}; }

// --- Sounds by name: the first row with a word that the name contains is used ---

struct Figure {
  Words words;
  Parts parts;
  enum Kin { Alike, Varied } kin = Varied;  // Varied: pitch, order and voice of the notes differ for each name
};
const Figure kFigures[] = {
    // the sound of pushing the wheel; the wheel's ticking is another sound, "quest_wheel_round"
    {{"quest_wheel_spin"}, Push()},
    {{"<spin_click>"},
     {{0, 0.03f, 0, 0, 0.4f, kBreath}, {0, 0.12f, 8, 10, 0.4f}, {0.06f, 0.25f, 13, 13, 0.3f, kBell}},
     Figure::Alike},
    {{"rank_points", "ranking_points"}, {{0, 0.05f, 13, 13, 0.2f}}, Figure::Alike},

    {{"speed_up", "speedup", "slot_speed", "game_round>", "land_round>", "scatter_round>", "round_s>", "round_middle>",
      "_notify>", "_anti>", "anticipation", "draw>", "tingpai", "symbol_jackpot>", "extra_rewards>",
      "10030<reward_tips"},
     Climb(),
     Figure::Alike},
    {{"reward_wind"}, Promise(48), Figure::Alike},
    {{"reward_tips", "pickgame_tips", "forecast", "preview", "prepare", "running", "fireball_transition"},
     Promise(),
     Figure::Alike},
    {{"wheel_spin", "wheel_turn", "wheel_play", "wheel_round", "wheel_run", "wheel2_run", "wheel_roll", "wheel_dream",
      "spin_wheel", "lucky_spin>"},
     Ticks(),
     Figure::Alike},

    {{"map_open", "map_enter"}, Stroll(), Figure::Alike},
    {{"classic_"}, Count(0.22f, 4, 30), Figure::Alike},
    {{"reward_transition", "freegame_add>", "fg_add", "10002<option", "wheel_result", "10052<gold>", "coin_settle",
      "big_reward", "reward_big", "reward_win", "win_congrats>", "jackpot_win1", "jackpot_win2"},
     Prize(),
     Figure::Alike},
    {{"jackpot_win>", "jackpot_pop>", "jackpot_music", "jackpot_star>", "jackpot_sesult", "jp_popup>", "jp_dialog",
      "jp_music", "jp_trigger", "<jp_0>", "mg_quick", "rap_end", "cash_fire", "mini_dia>", "minor_dia>", "major_dia>",
      "grand_dia>"},
     Jackpot(kBrass, 0.21f),
     Figure::Alike},
    {{"mini_", "minor_", "monir_", "major_", "maxi_", "mega_j", "fortune_j", "grand_", "ultimate", "jp_popup_"},
     Jackpot(kHum, 0.05f),
     Figure::Alike},

    {{"<win_end>", "<win1end>", "<win_line1_end>", "<nice_win_end>", "<nicewin_end>", "<win2end>", "<win_line2_end>",
      "<win_ice>"},
     {{0, 0.9f, 5, 5, 0.14f}, {0, 0.9f, 7, 7, 0.11f}, {0, 0.9f, 8, 8, 0.11f}, {0.03f, 0.9f, 10, 10, 0.11f, kBell}},
     Figure::Alike},
    {{"<nice_win>", "<nicewin>", "<win2>", "<win_line2>"}, Count(0.16f, 6), Figure::Alike},
    {{"<win>", "<win_line1>"}, Count(0.13f, 5), Figure::Alike},
    {{"settlement_transition", "train_loop", "calculate_bgm", "10058<respin_change", "10080<respin_collection"},
     Count(0.26f, 5, 100),
     Figure::Alike},
    {{"unlimited"}, Cheer(4), Figure::Alike},
    {{"mega_win", "megawin"}, Cheer(3), Figure::Alike},
    {{"super_win", "superwin"}, Cheer(2), Figure::Alike},
    {{"<big_win>", "bigwin>"}, Cheer(1), Figure::Alike},

    {{"newer_star"}, Glimmer()},
    {{"star>", "start>", "start_show>", "trigger>", "intro>", "dialog>", "popup", "opening>"},
     Beginning(),
     Figure::Alike},

    {{"game_end>", "wheel_end>", "fg_end", "respin_end>", "bonus_end>", "social_feature_end", "freegame_result"},
     Ending(),
     Figure::Alike},

    {{"10005<secret_choose>", "10029<freegame_select>", "10080<scatter_select>"}, Pondering(), Figure::Alike},
    {{"click", "btn", "button", "tick", "choose", "select", "option", "confirm"},
     {{0, 0.09f, 8, 9}, {0, 0.03f, 0, 0, 0.1f, kBreath}}},
    {{"unlock"},
     {{0, 0.05f, 0, 0, 0.2f, kBreath}, {0.06f, 0.3f, 5, 5}, {0.14f, 0.3f, 7, 7}, {0.22f, 0.5f, 10, 10, 0.2f, kBell}}},
    {{"lock>", "freeze", "fail"}, {{0, 0.06f, 0, 0, 0.2f, kBreath}, {0, 0.16f, 3, 1}, {0.12f, 0.3f, 0, -2, 0.3f}}},
    {{"fg_trans>"}, Thunder(), Figure::Alike},
    {{"train_leave"}, Train(), Figure::Alike},
    {{"transit", "trans", "_tran_", "vortex"}, Sweep()},
    {{"drum"}, DrumRoll(), Figure::Alike},
    {{"close", "out>", "leave", "disappear"}, {{0, 0.2f, 7, 6}, {0.08f, 0.3f, 4, 2}}},
    {{"reel_stop"},
     {{0, 0.12f, -1, -6, 0.45f, kSoft}, {0, 0.05f, 12.5f, 12, 0.3f}, {0, 0.04f, 0, 0, 0.1f, kBreath}},
     Figure::Alike},
    {{"stop", "smart"}, {{0, 0.1f, 2, -3, 0.2f, kSoft}, {0.02f, 0.25f, 8, 8, 0.18f}}},
    {{"bell"}, Ringing(), Figure::Alike},
    {{"fly", "throw"},
     {{0, 0.5f, 2, 10, 0.22f, kSoft}, {0.1f, 0.4f, 5, 12, 0.12f, kSoft}, {0, 0.45f, 0, 0, 0.1f, kBreath}}},
    {{"scatter", "scattr", "sc_landing"},
     {{0, 0.12f, 0, -5, 0.35f, kSoft}, {0, 0.6f, 7, 7, 0.25f, kBell}, {0.07f, 0.5f, 9, 9, 0.2f, kBell}}},
    {{"land"}, {{0, 0.14f, 0, -5, 0.4f, kSoft}, {0, 0.04f, 12, 11, 0.15f}, {0.03f, 0.3f, 5, 5, 0.25f}}},
    {{"hit"}, {{0, 0.05f, 0, 0, 0.2f, kBreath}, {0, 0.1f, 5, 2, 0.3f}, {0.04f, 0.35f, 10, 10, 0.22f, kBell}}},
    {{"building", "boom", "break", "broken", "destroy", "crush", "collapse", "thud", "hammer", "thunder", "crackers"},
     {{0, 0.3f, -2, -8, 0.45f, kSoft}, {0, 0.25f, 0, 0, 0.2f, kBreath}, {0.2f, 0.3f, 3, 0, 0.25f}}},
    {{"move", "jump", "run", "walk", "roll"}, {{0, 0.24f, 1, 6, 0.3f, kSoft}, {0.3f, 0.12f, -2, -5, 0.35f, kSoft}}},
    {{"celebration", "award", "reward", "level", "complete", "congrat", "full"},
     {{0, 0.2f, 5, 5},
      {0.12f, 0.2f, 5, 5},
      {0.24f, 0.3f, 7, 7},
      {0.36f, 0.3f, 8, 8},
      {0.5f, 1, 10, 10, 0.25f, kBell},
      {0.5f, 1, 7, 7, 0.2f, kBell}}},
    {{"end>", "result", "clear", "total"},
     {{0, 0.9f, 5, 5}, {0.1f, 0.9f, 7, 7, 0.2f}, {0.2f, 0.9f, 8, 8, 0.2f}, {0.35f, 1.2f, 10, 10, 0.2f, kBell}}},
    {{"tips", "notice", "guide", "information"},
     {{0, 0.3f, 8, 8, 0.2f, kBell}, {0.15f, 0.3f, 6, 6, 0.2f, kBell}, {0.3f, 0.6f, 10, 10, 0.22f, kBell}}},
    {{"win"}, {{0, 0.2f, 5, 5}, {0.1f, 0.2f, 7, 7}, {0.2f, 0.2f, 8, 8}, {0.3f, 0.3f, 10, 10, 0.2f, kBell}}},
    {{"coin", "collect", "value", "gold", "cash", "buy"},
     {{0, 0.08f, 8, 8, 0.2f, kBell}, {0.07f, 0.45f, 11, 11, 0.25f, kBell}}},
    {{"change", "turn", "refresh", "cut", "rotat", "_round>"},
     {{0, 0.12f, 8, 5, 0.2f}, {0.1f, 0.12f, 5, 8, 0.2f}, {0.2f, 0.35f, 9, 9, 0.22f, kBell}}},
    {{"appear", "open", "show", "start", "in>", "pop", "enter"},
     {{0, 0.18f, 0, 0, 0.06f, kBreath}, {0, 0.2f, 3, 4}, {0.08f, 0.25f, 5, 6}, {0.16f, 0.4f, 8, 8}}},
    {{"egg", "shake"}, {{0, 0.1f, 7, 5, 0.25f}, {0.12f, 0.1f, 8, 6, 0.25f}, {0.24f, 0.1f, 7, 5, 0.25f}}},
    {{"light", "shin", "sparkle", "star"}, Glimmer()},
    {{"add", "up>", "rise", "times", "number", "upgrad", "double"},
     {{0, 0.12f, 5, 5}, {0.07f, 0.12f, 6, 6}, {0.14f, 0.35f, 8, 8}}},
    {{"spin"}, Push()},
    {{}, {{0, 0.25f, 5, 5}, {0.08f, 0.25f, 7, 7}, {0.16f, 0.4f, 8, 8}}},
};

// The program has no recorded voices. Speech is replaced by humming, with one note for each syllable.
Parts Murmur(const SoundName& name) {
  constexpr std::string_view kVowels = "aeiouy";
  std::minstd_rand random(name.seed);
  Parts parts;
  float at = 0, step = 3;
  bool wasVowel = false;
  for (const char c : name.text.substr(0, name.text.find('>'))) {
    const bool isVowel = kVowels.find(c) != kVowels.npos;
    if (isVowel && !wasVowel) {
      const float next = std::clamp(step + float(random() % 3) - 1, 2.f, 5.f);
      parts.push_back({at, 0.2f, step, next, 0.09f, kHum});
      step = next, at += 0.15f;
    } else if (c == '_') {
      at += 0.05f;
    }
    wasVowel = isVowel;
  }
  if (parts.empty()) parts.push_back({0, 0.3f, 4, 3, 0.09f, kHum});
  parts.back().length = 0.4f;
  return parts;
}

// Changes pitch, order and voice of a sound, depending on its name.
void Vary(Parts& parts, std::uint32_t seed) {
  constexpr float kHigher[] = {-1, 0, 1, 2};
  constexpr Voice kVoices[] = {Voice::Pluck, Voice::Pluck, Voice::Bell, Voice::Soft};
  const float higher = kHigher[seed % 4];
  const Voice voice = kVoices[seed / 4 % 4];
  const bool isTurned = seed / 16 % 2 == 0;
  const auto sings = [](const Part& part) { return part.voice != kBreath && part.from == part.to; };
  for (Part& part : parts) {
    part.from += higher, part.to += higher;
    if (part.voice == Voice::Pluck && sings(part)) part.voice = voice;
  }
  // Swaps the first two notes only: the last one decides whether the sound rises or falls.
  if (isTurned && parts.size() > 2 && sings(parts[0]) && sings(parts[1]))
    std::swap(parts[0].from, parts[1].from), std::swap(parts[0].to, parts[1].to);
}

}  // namespace

Tune EffectOf(const SoundName& name) {
  const Figure& figure = FirstFit(kFigures, name);
  const bool isMurmured = name.isSpoken && figure.kin == Figure::Varied;
  Parts parts = isMurmured ? Murmur(name) : figure.parts;
  if (!isMurmured && figure.kin == Figure::Varied) Vary(parts, name.seed);
  const float higher = isMurmured ? 0 : float(std::clamp(name.number, 1, 10) - 1);
  // Makes the sounds of panels quieter, since the game plays them at full volume, and all others at half volume.
  const bool isPanels = name.machine == 0 &&
                        !name.Has({"<common_", "<win_", "<reel_stop", "<spin_click", "rank_points", "ranking_points"});
  const float louder = isPanels ? 0.55f : 1;
  Tune tune;
  for (const Part& part : parts) {
    tune.notes.push_back({part.start, part.length, StepHertz(part.from + higher), StepHertz(part.to + higher),
                          part.loudness * louder, part.voice});
    tune.length = std::max(tune.length, part.start + part.length);
  }
  return tune;
}
