#include "engine/window.h"

#include <SDL.h>

#include "engine/application.h"
#include "engine/audio.h"
#include "engine/device.h"
#include "engine/draw/art.h"
#include "engine/draw/picture_surface.h"
#include "engine/input.h"
#include "engine/log.h"
#include "engine/ui/screen.h"

namespace {

struct FreeWindow {
  void operator()(SDL_Window* window) const { SDL_DestroyWindow(window); }
};

Key KeyOf(SDL_Keycode code) {
  switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::Escape;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_DELETE:
      return Key::Delete;
    case SDLK_TAB:
      return Key::Tab;
    case SDLK_SPACE:
      return Key::Space;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_HOME:
      return Key::Home;
    case SDLK_END:
      return Key::End;
    case SDLK_g:
      return Key::G;
    case SDLK_m:
      return Key::M;
    case SDLK_t:
      return Key::T;
    default:
      return Key::Other;
  }
}

bool IsPaste(const SDL_Keysym& key) {
  return (key.sym == SDLK_v && (key.mod & KMOD_CTRL)) || (key.sym == SDLK_INSERT && (key.mod & KMOD_SHIFT));
}

}  // namespace

struct Window::Impl {
  static std::runtime_error NoWindow(const std::string& why) {
    return std::runtime_error("no window can be opened here (" + why + "); try --headless");
  }

  std::unique_ptr<Picture> memory;
  std::unique_ptr<SDL_Window, FreeWindow> window;
  // `renderer` and `painter` draw the scene on a graphics card. Without a graphics card, both are null, and `memory` is
  // copied to the window.
  std::unique_ptr<SDL_Renderer, FreeRenderer> renderer;
  std::unique_ptr<Painter> painter;

  bool lost = true;  // true: the window has lost its content, so that everything must be drawn again
  // after the sound device was lost: when to try again to open one, in milliseconds since the start
  std::optional<Uint64> soundFrom;

  Impl(const std::string& title, const std::string& icon, int width, int height) {
    SDL_SetHint(SDL_HINT_APP_NAME, title.c_str());
    SDL_setenv("SDL_VIDEO_X11_WMCLASS", title.c_str(), 0);
    SDL_setenv("SDL_VIDEO_WAYLAND_WMCLASS", title.c_str(), 0);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) throw NoWindow(SDL_GetError());
    // Without a display, SDL may choose a driver that shows nothing. The game would run, but nobody would see it.
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (!SDL_getenv("SDL_VIDEODRIVER") && (driver == "offscreen" || driver == "dummy")) {
      SDL_QuitSubSystem(SDL_INIT_VIDEO);
      throw NoWindow("there is no display");
    }
    SDL_Rect desktop{0, 0, width, height};
    SDL_GetDisplayUsableBounds(0, &desktop);
    // The window is a little smaller than the desktop, to leave space for its frame.
    const float by = std::min({1.f, float(desktop.w) * 0.97f / float(width), float(desktop.h) * 0.93f / float(height)});
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    // With "0", the desktop keeps its visual effects while the game runs.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    window.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                  int(std::lround(float(width) * by)), int(std::lround(float(height) * by)),
                                  SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
    if (!window) throw std::runtime_error(std::string("the window did not open: ") + SDL_GetError());
    ShowIcon(icon);
    renderer.reset(SDL_CreateRenderer(window.get(), -1, SDL_RENDERER_ACCELERATED));
    if (renderer && !OnGraphicsCard()) renderer.reset();
    // Without a graphics card, SDL would copy each picture with its software renderer, which is slow. "0" prevents
    // this. On Wayland, SDL has no other way.
    if (!renderer && driver != "wayland") SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");
    if (!renderer && !SDL_GetWindowSurface(window.get())) throw NoWindow(SDL_GetError());
    if (renderer) painter = std::make_unique<Painter>(renderer.get());
    SDL_StartTextInput();
  }
  ~Impl() {
    painter.reset(), renderer.reset(), memory.reset(), window.reset();
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }

  void ShowIcon(const std::string& icon) const {
    constexpr int kSize = 64;
    if (icon.empty()) return;
    Bitmap drawn = StandInSprite(icon)->art->Draw(kSize, kSize, 1);
    if (SDL_Surface* const surface = SDL_CreateRGBSurfaceWithFormatFrom(drawn.pixels.data(), kSize, kSize, 32,
                                                                        kSize * 4, SDL_PIXELFORMAT_ARGB8888)) {
      SDL_SetWindowIcon(window.get(), surface);
      SDL_FreeSurface(surface);
    }
  }

  // False for a software renderer, which is slower than the game's own drawing.
  bool OnGraphicsCard() const {
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer.get(), &info);
    if (!(info.flags & SDL_RENDERER_ACCELERATED)) return false;
    using GetString = const unsigned char* (*)(unsigned);
    constexpr unsigned kRendererName = 0x1F01;
    const auto getString = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
    const unsigned char* text = getString && SDL_GL_GetCurrentContext() ? getString(kRendererName) : nullptr;
    const std::string_view name = text ? reinterpret_cast<const char*>(text) : "";
    return name.find("llvmpipe") == name.npos && name.find("softpipe") == name.npos && name.find("SWR") == name.npos;
  }

  SDL_Rect WindowSize() const {
    SDL_Rect size{0, 0, 1, 1};
    if (renderer)
      SDL_GetRendererOutputSize(renderer.get(), &size.w, &size.h);
    else
      SDL_GetWindowSize(window.get(), &size.w, &size.h);
    return {0, 0, std::max(1, size.w), std::max(1, size.h)};
  }

  // Gives the game's screen the window's shape. If both shapes are nearly the same, the picture is only scaled.
  void FollowWindow() {
    const SDL_Rect size = WindowSize();
    const Vec2 screen = ScreenSize();
    const float change = float(size.w) / float(size.h) * screen.y / screen.x;
    if (std::abs(change - 1) > 0.01f) Device().screenWidth = size.w, Device().screenHeight = size.h;
  }

  Vec2 ToScreen(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(window.get(), &width, &height);
    const Vec2 screen = ScreenSize();
    return {(float(x) + 0.5f) * screen.x / float(std::max(1, width)),
            screen.y - (float(y) + 0.5f) * screen.y / float(std::max(1, height))};
  }

  void Take(const SDL_Event& event, bool& open) {
    switch (event.type) {
      case SDL_QUIT:
        open = false;
        break;
      case SDL_MOUSEBUTTONDOWN:
        if (event.button.button == SDL_BUTTON_LEFT) Input::FeedDown(ToScreen(event.button.x, event.button.y));
        break;
      case SDL_MOUSEBUTTONUP:
        if (event.button.button == SDL_BUTTON_LEFT) Input::FeedUp(ToScreen(event.button.x, event.button.y));
        break;
      case SDL_MOUSEMOTION:
        Input::FeedMove(ToScreen(event.motion.x, event.motion.y));
        break;
      case SDL_MOUSEWHEEL: {
        int x = 0, y = 0;
        SDL_GetMouseState(&x, &y);
        Input::FeedWheel(ToScreen(x, y), {event.wheel.preciseX, event.wheel.preciseY});
        break;
      }
      case SDL_KEYDOWN:
        if (IsPaste(event.key.keysym))
          Input::FeedText(CopiedText());
        else
          Input::FeedKey(KeyOf(event.key.keysym.sym));
        break;
      case SDL_TEXTINPUT:
        Input::FeedText(event.text.text);
        break;
      case SDL_AUDIODEVICEREMOVED:
        if (!event.adevice.iscapture) Audio::Close(), soundFrom = SDL_GetTicks64();
        break;
      case SDL_RENDER_TARGETS_RESET:
      case SDL_RENDER_DEVICE_RESET:
        if (painter) painter = std::make_unique<Painter>(renderer.get());
        break;
      case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) FollowWindow();
        if (event.window.event == SDL_WINDOWEVENT_EXPOSED || event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
          lost = true;
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Application::SetFocused(true);
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Application::SetFocused(false);
        break;
      default:
        break;
    }
  }

  void ReopenSound() {
    constexpr Uint64 kRetryDelay = 3000;  // milliseconds until the next attempt
    if (!soundFrom || SDL_GetTicks64() < *soundFrom) return;
    soundFrom = SDL_GetTicks64() + kRetryDelay;
    if (Audio::Open()) soundFrom.reset();
  }

  void Show() {
    const SDL_Rect size = WindowSize();
    const bool all = std::exchange(lost, false);
    if (renderer) {
      if (all) painter->Forget();
      if (painter->Draw(size.w, size.h)) SDL_RenderPresent(renderer.get());
      return;
    }
    if (!memory || memory->impl_->surface->w != size.w || memory->impl_->surface->h != size.h)
      memory = std::make_unique<Picture>(size.w, size.h);
    if (!memory->Draw() && !all) return;
    SDL_Surface* shown = SDL_GetWindowSurface(window.get());
    if (!shown) return;
    const auto drawn = memory->impl_->painter->Changed();
    std::vector<SDL_Rect> changed(drawn.begin(), drawn.end());
    if (all) changed = {size};
    for (SDL_Rect& box : changed) {
      SDL_Rect to = box;
      SDL_BlitSurface(memory->impl_->surface.get(), &box, shown, &to);
    }
    SDL_UpdateWindowSurfaceRects(window.get(), changed.data(), int(changed.size()));
  }
};

Window::Window(const std::string& title, const std::string& icon, int width, int height)
    : impl_(std::make_unique<Impl>(title, icon, width, height)) {}
Window::~Window() = default;

bool Window::Pump() {
  bool open = true;
  for (SDL_Event event; SDL_PollEvent(&event);) impl_->Take(event, open);
  impl_->ReopenSound();
  return open;
}

void Window::Show() { impl_->Show(); }

bool Window::Minimised() const { return SDL_GetWindowFlags(impl_->window.get()) & SDL_WINDOW_MINIMIZED; }

bool Window::Await() {
  constexpr int kMaxWait = 500;  // milliseconds
  SDL_WaitEventTimeout(nullptr, kMaxWait);
  return Pump();
}

void CopyText(const std::string& text) {
  if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
}

std::string CopiedText() {
  if (!SDL_WasInit(SDL_INIT_VIDEO)) return {};
  char* const copied = SDL_GetClipboardText();
  std::string text = copied ? copied : "";
  SDL_free(copied);
  return text;
}

std::string FolderOfUser(const std::string& program) {
  char* const folder = SDL_GetPrefPath(nullptr, program.c_str());
  if (!folder) throw std::runtime_error(std::string("no folder can be made for the player: ") + SDL_GetError());
  std::string path = folder;
  SDL_free(folder);
  return path;
}

void ShowMessage(const std::string& title, const std::string& text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}
