#include "apps/pilot/Pilot.h"

#include <cstring>

#include "apps/pilot/Ears.h"
#include "platform/Input.h"
#include "platform/Runtime.h"
#include "platform/data/Files.h"
#include "platform/data/Json.h"
#include "platform/data/Picture.h"
#include "platform/display/Display.h"
#include "platform/display/FindOnStage.h"
#include "platform/display/PixelPage.h"
#include "platform/native/NativeStage.h"
#include "platform/net/Http.h"
#include "platform/page/WebPage.h"

using namespace platform;

constexpr int64_t kTick = 17;  // ms, so that what was done is also drawn

static Point InWindow(const Point& onStage);

// The words of one command, read from the left.
class Pilot::Words {
 public:
  explicit Words(std::string_view line) : fRest(Trimmed(line)) {}

  bool isEmpty() const { return fRest.empty(); }
  std::string rest() { return std::string(std::exchange(fRest, {})); }
  std::string next(const char* what) {
    if (fRest.empty()) throw std::invalid_argument(std::string("Missing: ") + what);
    const std::string_view word = fRest.substr(0, fRest.find_first_of(" \t"));
    fRest = Trimmed(fRest.substr(word.size()));
    return std::string(word);
  }
  double number(const char* what) {
    const std::string word = next(what);
    if (const std::optional<double> value = WholeReal(word)) return *value;
    throw std::invalid_argument("\"" + word + "\" is no number: " + what);
  }
  Point point() {  // in the window
    const double x = number("X");
    return InWindow({x, number("Y")});
  }
  size_t count() const {
    size_t words = 0;
    for (size_t i = 0; i < fRest.size(); ++i)
      words += !IsBlank(fRest[i]) && (i == 0 || IsBlank(fRest[i - 1]));
    return words;
  }
  // JSON, which may hold blanks: 5, true, {"a": "b c"}. Everything else is a text as it stands.
  Var value() {
    size_t end = 0;
    bool isQuoted = false;
    for (int open = 0; end < fRest.size() && (isQuoted || open > 0 || fRest[end] != ' '); ++end) {
      const char c = fRest[end];
      if (c == '"') isQuoted = !isQuoted;
      if (isQuoted && c == '\\') ++end;
      if (!isQuoted) open += (c == '{' || c == '[') - (c == '}' || c == ']');
    }
    const std::string word(fRest.substr(0, end));
    fRest = Trimmed(fRest.substr(std::min(end, fRest.size())));
    const bool isJson = std::strchr("{[\"", word[0]) || WholeReal(word) || word == "true" ||
                        word == "false" || word == "null";
    if (isJson)
      if (const auto json = ParseJson(word)) return *json;
    return word;
  }

 private:
  static bool IsBlank(char c) { return c == ' ' || c == '\t'; }
  std::string_view fRest;
};

// With the greatest number of words after the name: too many are refused before anything is done.
constexpr size_t kAny = ~size_t();
const Pilot::Command Pilot::kCommands[] = {
    {"wait", 1, &Pilot::Wait},         {"until", 2, &Pilot::Until},
    {"tap", 2, &Pilot::Tap},           {"press", 2, &Pilot::Press},
    {"move", 2, &Pilot::Move},         {"release", 2, &Pilot::Release},
    {"drag", 5, &Pilot::Drag},         {"wheel", 3, &Pilot::Wheel},
    {"pinch", 4, &Pilot::Pinch},       {"key", 3, &Pilot::Key},
    {"type", kAny, &Pilot::Type},      {"resize", 2, &Pilot::Resize},
    {"activate", 0, &Pilot::Activate}, {"deactivate", 0, &Pilot::Deactivate},
    {"tree", 1, &Pilot::Tree},         {"shot", kAny, &Pilot::Shot},
    {"log", 1, &Pilot::Log},           {"stats", 0, &Pilot::Stats},
    {"hear", kAny, &Pilot::Hear},      {"page", kAny, &Pilot::Page},
    {"quit", 0, &Pilot::Quit},
};

std::string Pilot::answer(const std::string& line) {
  Bag answer;
  try {
    Words words(line);
    const std::string name = words.next("a command");
    const auto command =
        std::find_if(std::begin(kCommands), std::end(kCommands), [&](auto& c) { return c.name == name; });
    if (command == std::end(kCommands)) throw std::invalid_argument("There is no command \"" + name + "\"");
    if (words.count() > command->mostWords) throw std::invalid_argument("Too many words: " + words.rest());
    answer = {{"ok", true}};
    (this->*command->run)(words, answer);
    if (NativeStage::Current()->window().hasLeft()) {
      Put(answer, "left", true);
      fHasQuit = true;
    }
  } catch (const std::exception& e) {
    answer = {{"ok", false}, {"error", e.what()}};
  }
  return WriteJson(Make<Bag>(answer));
}

// Places are given and told in units of the GPU stage; before there is one, in pixels of the window.
static Point InWindow(const Point& onStage) {
  const Display& display = Display::Current();
  if (!display.stage()) return onStage;
  const Rect& view = display.viewPort();
  return {view.x + onStage.x * view.width / display.stage()->width(),
          view.y + onStage.y * view.height / display.stage()->height()};
}

static bool IsNative(const DisplayObject& object) { return object.stage() == NativeStage::Current(); }

static Rect PlaceOnStage(const DisplayObject& object) {
  const Rect own = object.getBounds(nullptr);
  const Display& display = Display::Current();
  if (!IsNative(object) || !display.stage()) return own;
  const Point from = display.toStage({own.x, own.y}), to = display.toStage({own.right(), own.bottom()});
  return {from.x, from.y, to.x - from.x, to.y - from.y};
}

static Ref<DisplayObject> Require(const std::string& id) {
  const Ref<DisplayObject> object = FindOnStage(id);
  if (!object) throw std::invalid_argument("Nothing visible has the id \"" + id + "\"");
  return object;
}

// What a touch at this point of the window belongs to: the class hit, and the first id on the way up.
static Var HitAt(const Point& inWindow) {
  const Display& display = Display::Current();
  Ref<DisplayObject> hit = NativeStage::Current()->hitTest(inWindow, true);
  if (hit == NativeStage::Current() && display.stage())
    hit = display.stage()->hitTest(display.toStage(inWindow), true);
  if (!hit || !hit->parent()) return nullptr;
  Ref<DisplayObject> named = hit;
  while (named && named->HelperId().empty()) named = named->parent();
  return Make<Bag>(Bag{{"class", ClassName(*hit)}, {"id", named ? named->HelperId() : ""}});
}

static void Pass(int64_t ms = kTick) { Runtime::Current().advance(ms); }

void Pilot::Wait(Words& words, Bag& answer) {
  Pass(int64_t(words.number("MS")));
  Put(answer, "now", Runtime::Current().counterMs());
}

void Pilot::Until(Words& words, Bag& answer) {
  const std::string id = words.next("ID");
  const int64_t end = Runtime::Current().counterMs() + int64_t(words.isEmpty() ? 10000 : words.number("MS"));
  while (!FindOnStage(id) && Runtime::Current().counterMs() < end) Pass();
  Put(answer, "found", FindOnStage(id) != nullptr);
  Put(answer, "now", Runtime::Current().counterMs());
}

void Pilot::Tap(Words& words, Bag& answer) {
  const std::string first = words.next("ID or X Y");
  Point at;
  if (const std::optional<double> x = WholeReal(first); x && !words.isEmpty()) {
    at = InWindow({*x, words.number("Y")});
  } else {
    if (!words.isEmpty()) throw std::invalid_argument("Too many words: " + words.rest());
    const Rect place = PlaceOnStage(*Require(first));
    at = InWindow({place.x + place.width / 2, place.y + place.height / 2});
  }
  Put(answer, "hit", HitAt(at));
  Input::Current().movePointer(at);
  Input::Current().pressPointer(at);
  Pass();
  Input::Current().releasePointer(at);
  Pass();
}

void Pilot::Press(Words& words, Bag& answer) {
  const Point at = words.point();
  Put(answer, "hit", HitAt(at));
  Input::Current().pressPointer(at);
  Pass();
}

void Pilot::Move(Words& words, Bag& answer) {
  const Point at = words.point();
  Put(answer, "hit", HitAt(at));
  Input::Current().movePointer(at);
  Pass();
}

void Pilot::Release(Words& words, Bag& answer) {
  const Point at = words.point();
  Put(answer, "hit", HitAt(at));
  Input::Current().releasePointer(at);
  Pass();
}

void Pilot::Drag(Words& words, Bag& answer) {
  const Point from = words.point(), to = words.point();
  const int64_t ms = int64_t(words.number("MS"));
  Put(answer, "hit", HitAt(from));
  Input& input = Input::Current();
  input.movePointer(from);
  input.pressPointer(from);
  Pass();
  for (int64_t passed = kTick; passed < ms; passed += kTick) {
    const double part = double(passed) / double(ms);
    input.movePointer({from.x + (to.x - from.x) * part, from.y + (to.y - from.y) * part});
    Pass();
  }
  input.movePointer(to);
  Pass();
  input.releasePointer(to);
  Pass();
}

void Pilot::Wheel(Words& words, Bag& answer) {
  const Point at = words.point();
  const double notches = words.number("D");
  Put(answer, "hit", HitAt(at));
  Input::Current().movePointer(at);
  Input::Current().turnWheel(at, notches);
  Pass();
}

// Two fingers, level, that begin 100 apart.
void Pilot::Pinch(Words& words, Bag& answer) {
  const Point middle = words.point();
  const double factor = words.number("FACTOR");
  const int64_t ms = int64_t(words.number("MS"));
  Put(answer, "hit", HitAt(middle));
  Input& input = Input::Current();
  const auto finger = [&](int side, double part) {
    return Point{middle.x + side * 50 * (1 + (factor - 1) * part), middle.y};
  };
  input.pressFinger(1, finger(-1, 0));
  input.pressFinger(2, finger(1, 0));
  Pass();
  for (int64_t passed = kTick; passed < ms + kTick; passed += kTick) {
    const double part = std::min(1.0, double(passed) / double(ms));
    input.moveFinger(1, finger(-1, part));
    input.moveFinger(2, finger(1, part));
    Pass();
  }
  input.releaseFinger(1, finger(-1, 1));
  input.releaseFinger(2, finger(1, 1));
  Pass();
}

static int KeyCode(const std::string& name) {
  using K = platform::Key;
  static const std::map<std::string, int> codes = {{"backspace", K::BACKSPACE},
                                                   {"tab", K::TAB},
                                                   {"enter", K::ENTER},
                                                   {"escape", K::ESCAPE},
                                                   {"space", K::SPACE},
                                                   {"end", K::END},
                                                   {"home", K::HOME},
                                                   {"left", K::LEFT},
                                                   {"up", K::UP},
                                                   {"right", K::RIGHT},
                                                   {"down", K::DOWN},
                                                   {"delete", K::DELETE},
                                                   {"f1", K::F1},
                                                   {"back", K::BACK}};
  std::string lower = name;
  for (char& c : lower) c = char(std::tolower(uint8_t(c)));
  if (const auto found = codes.find(lower); found != codes.end()) return found->second;
  if (name.size() == 1 && std::isalnum(uint8_t(name[0]))) return std::toupper(uint8_t(name[0]));
  throw std::invalid_argument("There is no key \"" + name + "\"");
}

void Pilot::Key(Words& words, Bag&) {
  const int code = KeyCode(words.next("NAME"));
  KeyModifiers modifiers;
  while (!words.isEmpty()) {
    const std::string modifier = words.next("ctrl or shift");
    if (modifier != "ctrl" && modifier != "shift")
      throw std::invalid_argument("Neither ctrl nor shift: " + modifier);
    (modifier == "ctrl" ? modifiers.ctrl : modifiers.shift) = true;
  }
  Input::Current().pressKey(code, modifiers);
  Pass();
  Input::Current().releaseKey(code, modifiers);
  Pass();
}

void Pilot::Type(Words& words, Bag&) {
  Input::Current().type(words.rest());
  Pass();
}

void Pilot::Resize(Words& words, Bag&) {
  const int width = int(words.number("W"));
  Input::Current().resize(width, int(words.number("H")));
  Pass();
}

void Pilot::Activate(Words&, Bag&) {
  Input::Current().activate();
  Pass();
}

void Pilot::Deactivate(Words&, Bag&) {
  Input::Current().deactivate();
  Pass();
}

static double Rounded(double length) { return std::round(length * 100) / 100; }

static Var Describe(const DisplayObject& object) {
  const Rect at = PlaceOnStage(object);
  const Ref<Vars> children = Make<Vars>();
  if (const Container* container = dynamic_cast<const Container*>(&object))
    for (const Ref<DisplayObject>& child : container->children())
      if (child->visible()) children->push_back(Describe(*child));
  const Var enabled = GetProperty(object, "IsEnabled");
  return Make<Bag>(Bag{{"class", ClassName(object)},
                       {"id", object.HelperId()},
                       {"x", Rounded(at.x)},
                       {"y", Rounded(at.y)},
                       {"w", Rounded(at.width)},
                       {"h", Rounded(at.height)},
                       {"text", GetProperty(object, "Text")},
                       {"enabled", IsNull(enabled) || Truthy(enabled)},
                       {"children", children}});
}

// The native stage, when it shows something, is the last child of the whole: it lies above all.
void Pilot::Tree(Words& words, Bag& answer) {
  if (!words.isEmpty()) return Put(answer, "tree", Describe(*Require(words.next("ID"))));
  const Ref<Stage>& stage = Display::Current().stage();
  const Var native = Describe(*NativeStage::Current());
  Var tree = stage ? Describe(*stage) : native;
  const Var above = Field(native, "children");
  if (stage && !IsNull(Item(above, 0))) std::get<Ref<Vars>>(Field(tree, "children"))->push_back(native);
  Put(answer, "tree", tree);
}

void Pilot::Shot(Words& words, Bag& answer) {
  const std::string path = words.isEmpty() ? words.next("FILE.png") : words.rest();
  const Ref<Bitmap> picture = Display::Current().picture();
  if (!picture) throw std::runtime_error("There is no picture");
  const size_t slash = path.rfind('/') + 1;  // 0 for a bare name
  Folder folder(slash ? path.substr(0, slash) : ".");
  if (!folder.write(path.substr(slash), EncodePng(*picture)))
    throw std::runtime_error("Cannot write " + path);
  Put(answer, "w", picture->width());
  Put(answer, "h", picture->height());
}

void Pilot::Hear(Words& words, Bag&) {
  const std::string path = words.isEmpty() ? words.next("FILE.wav") : words.rest();
  const Ref<Ears> ears = std::make_shared<Ears>(path);
  if (!ears->isOpen()) throw std::runtime_error("Cannot write " + path);
  fEars = ears;
  Runtime::Current().frames().add(ears);
}

void Pilot::Log(Words& words, Bag& answer) {
  constexpr const char* names[] = {"", "debug", "info", "warn", "error", "fatal"};
  int from = 0;
  if (!words.isEmpty()) {
    const std::string level = words.next("LEVEL");
    from = int(std::find(std::begin(names) + 1, std::end(names), level) - std::begin(names));
    if (from == int(std::size(names))) throw std::invalid_argument("There is no level \"" + level + "\"");
  }
  const Ref<Vars> entries = Make<Vars>();
  const std::vector<LogEntry>& log = util::Log::Entries();
  for (; fLogRead < log.size(); ++fLogRead) {
    const LogEntry& entry = log[fLogRead];
    if (entry.Severity >= from)
      entries->emplace_back(Make<Bag>(Bag{{"level", names[entry.Severity]}, {"message", entry.Message}}));
  }
  Put(answer, "entries", entries);
}

void Pilot::Stats(Words&, Bag& answer) {
  const Ref<Bag> objects = Make<Bag>();
  for (const auto& [name, count] : InstanceCounter::Counts()) objects->emplace_back(name, count);
  const Display::Frame& frame = Display::Current().lastFrame();
  Put(answer, "objects", objects);
  Put(answer, "textures", platform::PixelPage::Count());
  Put(answer, "drawCalls", frame.drawn.drawCalls);
  Put(answer, "milliseconds", frame.milliseconds);
  Put(answer, "timers", Runtime::Current().pendingTimers());
  Put(answer, "requests", Http::Current().pendingRequests());
}

void Pilot::Page(Words& words, Bag& answer) {
  const std::string name = words.next("NAME");
  if (!WebPage::Current().hasCallback(name))
    throw std::invalid_argument("The game gave the page no function \"" + name + "\"");
  Vars arguments;
  while (!words.isEmpty()) arguments.push_back(words.value());
  Put(answer, "result", WebPage::Current().receive(name, arguments));
  Pass();
}

void Pilot::Quit(Words&, Bag&) { fHasQuit = true; }
